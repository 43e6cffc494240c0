import { useMutation, useQuery } from '@tanstack/react-query'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { useItemSender } from '@/hooks/editing/useComposer'
import { createGroupResource, createGroupStory, deleteGroupResource } from '@/lib/groups/api'
import { groupListChanged, groupResourcesQuery, groupStoriesQuery } from '@/lib/groups/cache'
import type { GroupStory } from '@/lib/groups/records'
import { uploadMedia } from '@/lib/media/api'
import { uploadPosted, useWriter } from './useGroupFeed'

export const useGroupStories = (groupId: string) => useQuery(groupStoriesQuery(groupId))

export interface NewStory {
  mediaType: GroupStory['media_type']
  caption: string
  file: File
}

export function useCreateGroupStory(groupId: string) {
  const writer = useWriter(groupId)
  return useMutation({
    mutationFn: async ({ mediaType, caption, file }: NewStory) => {
      const { org_id, memberId } = writer()
      const { url: media_url } = await uploadPosted(mediaType, file, org_id)
      const story = { group_id: groupId, org_id, author_member_id: memberId, media_type: mediaType, media_url }
      return createGroupStory({ ...story, caption: caption || null })
    },
    meta: { failed: 'Upload failed' },
    onSuccess: () => groupListChanged('stories', groupId),
  })
}

export const useGroupResources = (groupId: string) => useQuery(groupResourcesQuery(groupId))

/** How a resource names its kind: "PDF", "image", "video"; nothing when the browser doesn't know. */
const resourceType = ({ type }: File) => (type.includes('pdf') ? 'PDF' : type.split('/')[0]!)

export function useUploadGroupResource(groupId: string) {
  const orgId = useOrgId()
  const { user } = useAuth()
  // Chosen again after a lost answer, it is the same one.
  const attempt = useItemSender()
  return useMutation({
    mutationFn: (file: File) =>
      attempt(async () => {
        const { url } = await uploadMedia(file, 'group', orgId)
        await createGroupResource({
          group_id: groupId,
          org_id: orgId,
          name: file.name,
          file_url: url,
          file_type: resourceType(file),
          file_size: file.size,
          uploaded_by: user ? String(user.id) : null,
        })
      }),
    meta: { failed: 'Failed to upload the resource' },
    onSettled: () => groupListChanged('resources', groupId),
  })
}

export const useDeleteGroupResource = (groupId: string) =>
  useMutation({
    mutationFn: deleteGroupResource,
    meta: { failed: 'Failed to delete the resource' },
    onSuccess: (_nothing, id) => {
      toastDeleted('Resource deleted', id)
      return groupListChanged('resources', groupId)
    },
  })

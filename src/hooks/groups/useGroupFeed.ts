import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { isHoverlessDevice } from '@/hooks/layout'
import { asShownPicture } from '@/hooks/media/shownPicture'
import type { ChangeSince } from '@/lib/base/objects'
import { Refusal } from '@/lib/core/failures'
import {
  createGroupComment,
  createGroupPost,
  deleteGroupPost,
  toggleGroupReaction,
  updateGroupPost,
} from '@/lib/groups/api'
import { groupCommentsQuery, groupListChanged, groupPostsQuery, groupReactionsQuery } from '@/lib/groups/cache'
import type { DraftAttachment } from '@/lib/groups/posts'
import type { GroupPost, PostAttachment } from '@/lib/groups/records'
import { deleteMediaQuietly, uploadMedia } from '@/lib/media/api'
import { useActingMember } from './useGroupMembers'

export const useGroupPosts = (groupId: string) => useQuery(groupPostsQuery(groupId))
export const useGroupComments = (groupId: string) => useQuery(groupCommentsQuery(groupId))
export const useGroupReactions = (groupId: string) => useQuery(groupReactionsQuery(groupId))

/** The coach's own member id, needed for everything that is written in a group. */
export function useWriter(groupId: string) {
  const orgId = useOrgId()
  const acting = useActingMember(groupId)
  return () => {
    if (!acting || !orgId) throw new Refusal('This group has no coach yet, or its members have not loaded.')
    return { org_id: orgId, memberId: acting.id }
  }
}

/** Uploads what comes with a post or story: a photo as everybody can see it. */
export const uploadPosted = async (type: PostAttachment['type'], file: File, orgId: string) =>
  uploadMedia(type === 'photo' ? await asShownPicture(file) : file, 'group', orgId)

export interface NewPost {
  body: string
  attachments: DraftAttachment[]
  /** Its files can take minutes to upload: nothing is made of them when it was discarded meanwhile. */
  isDiscarded: () => Promise<boolean>
  /** Called when its files have arrived and it goes out itself: from then on nothing stops it. */
  onGoingOut: () => void
}

/** The new post, or nothing when it was discarded while its files were on their way. */
export function useCreateGroupPost(groupId: string) {
  const writer = useWriter(groupId)
  return useMutation({
    mutationFn: async ({ body, attachments, isDiscarded, onGoingOut }: NewPost) => {
      const { org_id, memberId } = writer()
      const attachments_json: PostAttachment[] = []
      const paths: string[] = []
      for (const { file, ...attachment } of attachments) {
        const upload = file && !(await isDiscarded()) && (await uploadPosted(attachment.type, file, org_id))
        if (upload) paths.push(upload.path)
        attachments_json.push(upload ? { ...attachment, url: upload.url } : attachment)
      }
      if (await isDiscarded()) {
        for (const path of paths) void deleteMediaQuietly(path)
        return null
      }
      onGoingOut()
      return createGroupPost({ group_id: groupId, org_id, author_member_id: memberId, body, attachments_json })
    },
    meta: { failed: 'Could not create the post' },
    onSuccess: () => groupListChanged('posts', groupId),
  })
}

export const useUpdateGroupPost = (groupId: string) =>
  useMutation({
    mutationFn: ({ id, ...changes }: { id: string } & ChangeSince<GroupPost>) => updateGroupPost(id, changes),
    meta: { failed: 'Could not save the post' },
    onSuccess: () => groupListChanged('posts', groupId),
  })

export const useDeleteGroupPost = (groupId: string) =>
  useMutation({
    mutationFn: deleteGroupPost,
    meta: { failed: 'Could not delete the post' },
    onSuccess: (_nothing, id) => {
      // By touch it was asked about.
      if (!isHoverlessDevice()) toastDeleted('Post deleted', id)
      return groupListChanged('posts', groupId)
    },
  })

export function useAddGroupComment(groupId: string) {
  const writer = useWriter(groupId)
  return useMutation({
    mutationFn: async ({ postId, body }: { postId: string; body: string }) => {
      const { org_id, memberId } = writer()
      return createGroupComment({ post_id: postId, org_id, author_member_id: memberId, body })
    },
    meta: { failed: 'Could not add the comment' },
    onSuccess: () => groupListChanged('comments', groupId),
  })
}

export function useToggleGroupReaction(groupId: string) {
  const writer = useWriter(groupId)
  return useMutation({
    mutationFn: async ({ postId, emoji }: { postId: string; emoji: string }) => {
      const { org_id, memberId } = writer()
      return toggleGroupReaction({ org_id, target_type: 'post', target_id: postId, member_id: memberId, emoji })
    },
    meta: { failed: 'Could not save the reaction' },
    onSuccess: () => groupListChanged('reactions', groupId),
  })
}

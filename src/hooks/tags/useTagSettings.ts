/*
 * Gives the tag settings their list and the three ways to change it. Each mutation shows a toast
 * and has the tags read anew once it succeeds. Changing or deleting a tag also concerns the lists
 * of clients, while a tag just created is on no client yet.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { ApiError } from '@/lib/core/apiError'
import { Refusal } from '@/lib/core/failures'
import { createTag, deleteTag, type NewTag, type TagChanges, updateTag } from '@/lib/tags/api'
import { clientTagsChanged, tagsChanged, tagsQuery } from '@/lib/tags/cache'
import type { Tag } from '@/lib/tags/records'

/** All tags of the organisation, and what the settings do with them. */
export function useTagSettings(orgId: string) {
  // Lists of clients show their tags' names and colours.
  const changed = () => {
    void clientTagsChanged(orgId)
    // Only this is returned, so the mutation waits for the tags but not for the clients' lists.
    return tagsChanged(orgId)
  }
  const create = useMutation({
    mutationFn: (tag: Omit<NewTag, 'org_id'>) =>
      createTag({ ...tag, org_id: orgId }).catch((error) => {
        // Told by the wording of the server's message. Such a failure becomes a refusal that names
        // the reason, and other errors are passed on as they came.
        const isDouble = error instanceof ApiError && error.message.includes('duplicate')
        throw isDouble ? new Refusal('A tag with this name already exists in this category') : error
      }),
    meta: { failed: 'Failed to create tag' },
    onSuccess: () => {
      toast.success('Tag created')
      return tagsChanged(orgId)
    },
  })
  const update = useMutation({
    mutationFn: ({ id, ...changes }: Pick<Tag, 'id'> & TagChanges) => updateTag(id, changes),
    meta: { failed: 'Failed to update tag' },
    onSuccess: () => {
      toast.success('Tag updated')
      return changed()
    },
  })
  const remove = useMutation({
    mutationFn: deleteTag,
    meta: { failed: 'Failed to delete tag' },
    onSuccess: (_nothing, id) => {
      toastDeleted('Tag deleted', id)
      return changed()
    },
  })
  return { query: useQuery(tagsQuery(orgId)), create, update, remove }
}

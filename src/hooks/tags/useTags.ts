import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { createTag } from '@/lib/tags/api'
import { tagCreated, tagsChanged, tagsQuery } from '@/lib/tags/cache'
import { TAG_CATEGORY_COLORS, type TagCategory } from '@/lib/tags/records'

export function useTags(category: TagCategory) {
  return useQuery(tagsQuery(useOrgId(), category))
}

/** Makes a tag by its name, in the colour of its category. */
export function useCreateTag(category: TagCategory) {
  const orgId = useOrgId()
  return useMutation({
    meta: { failed: 'Failed to create tag' },
    mutationFn: (name: string) => {
      if (!orgId) throw new Error('No org')
      return createTag({ org_id: orgId, name: name.trim(), color: TAG_CATEGORY_COLORS[category], category })
    },
    onSuccess: (tag) => tagCreated(tag),
  })
}

/** Makes one of the coach's own client tags; it has no colour until one is chosen. */
export const useCreateClientTag = (orgId: string) =>
  useMutation({
    meta: { failed: 'Failed to create tag' },
    mutationFn: (name: string) => createTag({ org_id: orgId, name, category: 'client' }),
    onSuccess: () => tagsChanged(orgId),
  })

import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchClientTags, listTags } from './api'
import type { Tag, TagCategory } from './records'

const tagKeys = {
  ofOrg: (orgId: string) => ['tags', orgId] as const,
  ofCategory: (orgId: string, category: TagCategory) => ['tags', orgId, category] as const,
  ofClient: (clientId: string) => ['client-tags', clientId] as const,
}

/** The tags of an organisation, all of them or those of one category. */
export const tagsQuery = (orgId: string, category?: TagCategory) =>
  queryOptions({
    queryKey: category ? tagKeys.ofCategory(orgId, category) : tagKeys.ofOrg(orgId),
    queryFn: () => listTags(orgId, category),
    enabled: Boolean(orgId),
  })

export const clientTagsQuery = (clientId: string) =>
  queryOptions({
    queryKey: tagKeys.ofClient(clientId),
    queryFn: () => fetchClientTags(clientId),
    enabled: Boolean(clientId),
  })

/** A tag was made, changed or deleted: every category's list is read again. */
export function tagsChanged(orgId: string) {
  return queryClient.invalidateQueries({ queryKey: tagKeys.ofOrg(orgId) })
}

/** A new tag stands in its category's list at once. */
export function tagCreated(tag: Tag) {
  const { queryKey } = tagsQuery(tag.org_id, tag.category)
  queryClient.setQueryData(queryKey, (tags) => tags && [...tags, tag])
  void tagsChanged(tag.org_id)
}

/** Clients got or lost tags. The clients list carries them too. */
export function clientTagsChanged(orgId: string) {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['client-tags'] }),
    queryClient.invalidateQueries({ queryKey: ['clients', orgId] }),
  ])
}

/*
 * Sends the requests for tags and for the tags of clients, and unwraps the data of each reply that
 * is used. Failures aren't caught here, so they reach the caller. Cached lists aren't touched
 * either: after a change they stay as they were until the functions in cache.ts update or
 * invalidate them.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type { Tag, TagCategory } from './records'

export async function listTags(orgId: string, category?: TagCategory): Promise<Tag[]> {
  // Without a category the parameter is left out altogether, which asks for all tags.
  const reply = await apiGet<Tag[]>('/tags', { org_id: orgId, ...(category && { category }) })
  return reply.data
}

export type NewTag = Pick<Tag, 'org_id' | 'name' | 'category'> & { color?: string }

export async function createTag(tag: NewTag): Promise<Tag> {
  return (await apiPost<Tag>('/tags', tag)).data
}

export type TagChanges = ChangeSince<Pick<Tag, 'name' | 'color' | 'category'>>

export async function updateTag(tagId: string, changes: TagChanges): Promise<Tag> {
  return (await apiPatch<Tag>(path`/tags/${tagId}`, changes)).data
}

export async function deleteTag(tagId: string): Promise<void> {
  await apiDelete(path`/tags/${tagId}`)
}

export async function fetchClientTags(clientId: string): Promise<Tag[]> {
  return (await apiGet<Tag[]>(path`/clients/${clientId}/tags`)).data
}

/** Adds and removes tags on all the given clients in one request. */
export async function bulkUpdateClientTags(
  orgId: string,
  clientIds: string[],
  addTagIds: string[] = [],
  removeTagIds: string[] = [],
): Promise<void> {
  // A list that the caller omits is sent empty, not left out.
  await apiPost('/clients/bulk-tags', {
    org_id: orgId,
    client_ids: clientIds,
    add_tag_ids: addTagIds,
    remove_tag_ids: removeTagIds,
  })
}

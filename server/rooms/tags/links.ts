import type { Tag, TagCategory } from '@/lib/tags/records'
import { notFound } from '../../errors'
import { collection, type Row, type Store, type Stored } from '../../store'

export type TagRow = Stored<Tag> & { created_by?: string | null }

/** That a record carries a tag. Any kind of record can be tagged: its id is enough. */
interface TagLink extends Row {
  org_id: string
  record_id: string
  tag_id: string
  /** Set on the links of clients, so that they go with the client. */
  client_id?: string
}

export const tags = collection<TagRow>('tags', { org: 'org_id', label: 'Tag' })
const links = collection<TagLink>('tag_links', {
  org: 'org_id',
  client: 'client_id',
  parent: 'record_id',
  key: 'tag_id',
  label: 'Tag',
})

export function tagIdsOf(store: Store, recordIds: string[]): Map<string, string[]> {
  const found = new Map<string, string[]>(recordIds.map((id) => [id, []]))
  for (const link of store.list(links, { record_id: recordIds })) found.get(link.record_id)?.push(link.tag_id)
  return found
}

/** The names of the tags that an organisation put on its records of one kind, by record. */
export function tagNamesOf(store: Store, orgId: string, category: TagCategory): Map<string, string[]> {
  const found = new Map<string, string[]>()
  for (const tag of store.list(tags, { org_id: orgId })) {
    if (tag.category !== category) continue
    for (const { record_id } of store.list(links, { tag_id: tag.id })) {
      found.set(record_id, [...(found.get(record_id) ?? []), tag.name])
    }
  }
  return found
}

interface Tagged {
  id: string
  org_id: string
}

/** Adding a tag twice, or removing one that is not there, changes nothing. */
export function addTags(store: Store, record: Tagged, tagIds: string[], clientId?: string) {
  for (const tag_id of tagIds) {
    if (store.must(tags, tag_id).org_id !== record.org_id) throw notFound('Tag')
    const id = `${record.id}:${tag_id}`
    if (store.get(links, id)) continue
    store.insert(links, { id, org_id: record.org_id, record_id: record.id, tag_id, client_id: clientId })
  }
}

export function removeTags(store: Store, recordId: string, tagIds: string[]) {
  for (const tagId of tagIds) store.remove(links, `${recordId}:${tagId}`)
}

/** Leaves the record with exactly these tags, but for those that somebody has deleted meanwhile. */
export function setTags(store: Store, record: Tagged, tagIds: string[]) {
  const before = tagIdsOf(store, [record.id]).get(record.id)!
  removeTags(
    store,
    record.id,
    before.filter((id) => !tagIds.includes(id)),
  )
  addTags(
    store,
    record,
    tagIds.filter((id) => store.get(tags, id)),
  )
}

/** The record is gone, and so is what it carried. */
export const forgetTagsOf = (store: Store, recordId: string) => store.removeWhere(links, { record_id: recordId })

/** The tag is gone from every record. */
export const forgetTag = (store: Store, tagId: string) => store.removeWhere(links, { tag_id: tagId })

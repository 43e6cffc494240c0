import { z } from 'zod'
import { TAG_CATEGORIES } from '@/lib/tags/records'
import { clientOf, isOwn, memberOf } from '../../access'
import { type Call, route } from '../../app'
import { forbidden, invalid, notFound } from '../../errors'
import { idList } from '../../fields'
import { resource } from '../../resource'
import { whenPutBack } from '../../undo'
import { addTags, forgetTag, removeTags, type TagRow, tagIdsOf, tags } from './links'

/** Tags on clients are each coach's own; all others are shared by the organisation. */
const isSeenBy = (call: Call, tag: Partial<TagRow>) =>
  tag.category !== 'client' || isOwn(call, tag.org_id!, tag.created_by)

function refuseSameName(call: Call, tag: Partial<TagRow>) {
  const name = tag.name!.toLowerCase()
  const isTaken = call.store
    .list(tags, { org_id: tag.org_id, category: tag.category })
    .some((one) => one.id !== tag.id && one.name.toLowerCase() === name && isSeenBy(call, one))
  if (isTaken) throw invalid('name', `This is a duplicate: there is already a tag "${tag.name}".`)
}

resource<TagRow>({
  path: '/tags',
  of: tags,
  write: 'member',
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the tag a name.').max(60),
    category: z.enum(TAG_CATEGORIES),
    color: z
      .string()
      .max(40)
      .regex(/^$|^#[0-9a-f]{3,8}$|^bg-[a-z]+-\d{2,3}$/i, 'This is no colour.')
      .nullish(),
  }),
  defaults: () => ({ color: null }),
  notStored: ['is_system'],
  filters: ['category'],
  order: 'name',
  present: (found, call) => found.filter((tag) => isSeenBy(call, tag)),
  beforeWrite: (changes, call, before) => {
    if (before && !isSeenBy(call, before)) throw notFound('Tag')
    const tag = { ...before, ...changes }
    // The owner may have one like it from a coach who has left: both stay editable.
    if (tag.name !== before?.name || tag.category !== before?.category) refuseSameName(call, tag)
    const becomesClientTag = before && before.category !== 'client' && tag.category === 'client'
    return {
      ...changes,
      is_system: before?.is_system ?? false,
      // Client tags are one coach's own: that of whoever made it one.
      ...(becomesClientTag && { created_by: call.user?.id }),
    }
  },
  beforeRemove: (tag, call) => {
    if (!isSeenBy(call, tag)) throw notFound('Tag')
    if (tag.is_system) throw forbidden('System tags cannot be deleted.')
    forgetTag(call.store, tag.id)
  },
  undoable: true,
})
whenPutBack(tags, (tag, call) => {
  refuseSameName(call, tag)
  return tag
})

/** The tags that the caller has put on each of these clients. */
export function clientTagsFor(call: Call, orgId: string, clientIds: string[]): Map<string, TagRow[]> {
  const own = call.store
    .list(tags, { org_id: orgId, category: 'client' }, { order: 'name' })
    .filter((tag) => isSeenBy(call, tag))
  const ids = own.length > 0 ? tagIdsOf(call.store, clientIds) : new Map<string, string[]>()
  const tagsOf = (id: string) => {
    const given = ids.get(id)
    return given?.length ? own.filter((tag) => given.includes(tag.id)) : []
  }
  return new Map(clientIds.map((id) => [id, tagsOf(id)]))
}

route('GET', '/clients/:id/tags', (call) => {
  const client = clientOf(call, call.params.id!)
  return clientTagsFor(call, client.org_id, [client.id]).get(client.id)
})

const tagIds = idList.max(100)
const bulkChange = z.object({
  org_id: z.string(),
  client_ids: idList,
  add_tag_ids: tagIds.default([]),
  remove_tag_ids: tagIds.default([]),
})

route('POST', '/clients/bulk-tags', 'member', (call) => {
  const { org_id, client_ids, add_tag_ids, remove_tag_ids } = bulkChange.parse(call.body)
  memberOf(call, org_id)
  for (const id of add_tag_ids) {
    const tag = call.store.must(tags, id)
    if (tag.category !== 'client' || !isSeenBy(call, tag)) throw notFound('Tag')
  }
  const own = remove_tag_ids.filter((id) => isSeenBy(call, call.store.get(tags, id) ?? {}))
  for (const id of new Set(client_ids)) {
    const client = clientOf(call, id)
    if (client.org_id !== org_id) throw notFound('Client')
    addTags(call.store, client, add_tag_ids, client.id)
    removeTags(call.store, client.id, own)
  }
  return null
})

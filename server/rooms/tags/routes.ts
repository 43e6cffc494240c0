import { z } from 'zod'
import type { TagCategory } from '@/lib/tags/records'
import { type Need, reachable } from '../../access'
import { type Call, route } from '../../app'
import { invalid } from '../../errors'
import { idList } from '../../fields'
import type { Collection, Row } from '../../store'
import { addTags, removeTags, setTags, tagIdsOf, tags } from './links'

const tagChoice = z.object({
  tag_ids: idList,
  /** The tags that were changed into these: what a colleague has put there or taken away since then stays so. */
  seen_tag_ids: idList.optional(),
})

/** The tags that a record gets by this request; `before` are those that it has. */
export function chosenTags(call: Call, before: string[]): string[] {
  const { tag_ids, seen_tag_ids: seen = before } = tagChoice.parse(call.body)
  const kept = before.filter((id) => !seen.includes(id) || tag_ids.includes(id))
  return [...kept, ...tag_ids.filter((id) => !before.includes(id) && !seen.includes(id))]
}

/** Declares the routes for the tags of one record. With a category only tags made for such records are taken. */
export function tagsOfOne<T extends Row & { org_id: string }>(
  path: string,
  of: Collection<T>,
  category?: TagCategory,
  write: Need = 'can_edit_training',
) {
  route('GET', `${path}/:id/tags`, (call) => {
    const record = reachable(call, of, call.params.id!, undefined, true)
    return tagIdsOf(call.store, [record.id]).get(record.id)
  })

  route('PUT', `${path}/:id/tags`, write, (call) => {
    const record = reachable(call, of, call.params.id!)
    const tagIds = chosenTags(call, tagIdsOf(call.store, [record.id]).get(record.id)!)
    refuseOthers(call, tagIds, category)
    setTags(call.store, record, tagIds)
    return tagIdsOf(call.store, [record.id]).get(record.id)
  })
}

/** Adds tags to many records at once, and takes others away. */
export function tagsOfMany<T extends Row & { org_id: string }>(
  path: string,
  of: Collection<T>,
  category?: TagCategory,
) {
  const tagIds = idList.max(100).default([])
  const body = z.object({ ids: idList, add_tag_ids: tagIds, remove_tag_ids: tagIds })
  route('POST', `${path}/bulk-tags`, 'can_edit_training', (call) => {
    const { ids, add_tag_ids, remove_tag_ids } = body.parse(call.body)
    refuseOthers(call, add_tag_ids, category)
    for (const id of new Set(ids)) {
      const record = reachable(call, of, id)
      addTags(call.store, record, add_tag_ids)
      removeTags(call.store, record.id, remove_tag_ids)
    }
    return null
  })
}

function refuseOthers({ store }: Call, tagIds: string[], category?: TagCategory) {
  if (category && store.list(tags, { id: tagIds }).some((tag) => tag.category !== category)) {
    throw invalid('tag_ids', `Only ${category} tags can be put here.`)
  }
}

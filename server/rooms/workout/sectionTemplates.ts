import { z } from 'zod'
import type { SectionTemplate } from '@/lib/workout/records'
import { coachMemberships, memberOf, reachable } from '../../access'
import { type Call, Reply, route } from '../../app'
import { invalid } from '../../errors'
import { type Resource, resource } from '../../resource'
import { collection, type Stored } from '../../store'
import { addTags, forgetTagsOf, removeTags, setTags, tagIdsOf, tags } from '../tags/links'
import { followRevision } from './revisions'

const RIGHT = 'can_edit_training'

export type SectionTemplateRow = Stored<Omit<SectionTemplate, 'tag_ids'>>

export const sectionTemplates = collection<SectionTemplateRow>('section_templates', {
  org: 'org_id',
  label: 'Template',
})

const presentAll = (found: SectionTemplateRow[], { store }: Pick<Call, 'store'>) => {
  const linked = tagIdsOf(
    store,
    found.map((template) => template.id),
  )
  return found.map((template) => ({ ...template, tag_ids: linked.get(template.id) ?? [] }))
}

const declared: Resource<SectionTemplateRow> = {
  path: '/section-templates',
  of: sectionTemplates,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the template a name.').max(300),
    instructions_text: z.string().max(20_000).nullable().default(''),
    groups_json: z.array(z.looseObject({})).nullable().default([]),
    timed_json: z.looseObject({}).nullable().default(null),
  }),
  order: '-created_at',
  write: RIGHT,
  present: presentAll,
  beforeWrite: (sent, _call, before) => {
    const changes: Partial<SectionTemplateRow> & { tag_ids?: unknown } = { ...sent }
    // Tags are links of their own.
    delete changes.tag_ids
    return followRevision(changes, before, (template) => [
      template.instructions_text,
      template.groups_json,
      template.timed_json,
    ])
  },
  beforeRemove: (template, call) => forgetTagsOf(call.store, template.id),
}
resource(declared)

const idList = z.array(z.string()).max(5000)

route('POST', '/section-templates/:id/duplicate', (call) => {
  const { id, created_at: _, updated_at: __, ...source } = reachable(call, sectionTemplates, call.params.id!, RIGHT)
  const copy = call.store.insert(sectionTemplates, { ...source, name: `${source.name} (Copy)` })
  addTags(call.store, copy, tagIdsOf(call.store, [id]).get(id)!)
  return presentAll([copy], call)[0]
})

/** Ids that are gone already, or that belong to others, are left alone. */
route('POST', '/section-templates/bulk-delete', (call) => {
  const { ids } = z.object({ ids: idList }).parse(call.body)
  const own = coachMemberships(call).map((member) => member.org_id)
  const found = call.store.list(sectionTemplates, { id: ids, org_id: own })
  for (const orgId of new Set(found.map((template) => template.org_id))) memberOf(call, orgId, RIGHT)
  for (const template of found) {
    forgetTagsOf(call.store, template.id)
    call.store.remove(sectionTemplates, template.id)
  }
  return new Reply(null, { deleted: found.length, ids: found.map((template) => template.id) })
})

/** Only tags made for sections: the lists of templates know no others. */
function sectionTags(call: Call, tagIds: string[]): string[] {
  if (call.store.list(tags, { id: tagIds }).some((tag) => tag.category !== 'section')) {
    throw invalid('tag_ids', 'Only section tags can be put on a section template.')
  }
  return tagIds
}

route('POST', '/section-templates/bulk-tags', (call) => {
  const body = z.object({ ids: idList, add_tag_ids: idList.default([]), remove_tag_ids: idList.default([]) })
  const { ids, add_tag_ids, remove_tag_ids } = body.parse(call.body)
  for (const id of ids) {
    const template = reachable(call, sectionTemplates, id, RIGHT)
    addTags(call.store, template, sectionTags(call, add_tag_ids))
    removeTags(call.store, template.id, remove_tag_ids)
  }
  return null
})

route('GET', '/section-templates/:id/tags', (call) => {
  const template = reachable(call, sectionTemplates, call.params.id!, undefined, true)
  return tagIdsOf(call.store, [template.id]).get(template.id)
})

route('PUT', '/section-templates/:id/tags', (call) => {
  const template = reachable(call, sectionTemplates, call.params.id!, RIGHT)
  const { tag_ids } = z.object({ tag_ids: idList }).parse(call.body)
  setTags(call.store, template, sectionTags(call, tag_ids))
  return tag_ids
})

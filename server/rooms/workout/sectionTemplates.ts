/*
 * Keeps reusable workout sections with their groups, timing and tags, and serves them over HTTP.
 * `declared` gives the usual routes their fields, rights and order; duplicating and bulk deletion
 * are written out beside it. Tags are links stored apart from the template, so replies fill
 * `tag_ids` through `presentAll`, and both ways of deleting have to clear the links.
 */
import { z } from 'zod'
import type { SectionTemplate } from '@/lib/workout/records'
import { reachable } from '../../access'
import { type Call, route } from '../../app'
import { freeForm } from '../../fields'
import { bulkRemove, type Resource, resource } from '../../resource'
import { collection, type Stored } from '../../store'
import { addTags, forgetTagsOf, tagIdsOf } from '../tags/links'
import { tagsOfMany, tagsOfOne } from '../tags/routes'
import { sectionGroups } from './fields'

export type SectionTemplateRow = Stored<Omit<SectionTemplate, 'tag_ids'>>

export const sectionTemplates = collection<SectionTemplateRow>('section_templates', {
  org: 'org_id',
  label: 'Template',
})

/**
 * Looks up the links for the whole list in one call. A template without any shows an empty list.
 */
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
    groups_json: sectionGroups.nullable().default([]),
    timed_json: freeForm(20, z.looseObject({})).nullable().default(null),
    count_on_volume: z.boolean().nullish(),
  }),
  // Tags are links of their own.
  notStored: ['tag_ids'],
  order: '-created_at',
  write: 'can_edit_training',
  present: presentAll,
  // A change to any of these is new content, while a new name is not. The default makes a missing
  // `count_on_volume` equal to null, so that older records do not seem changed.
  revisions: ({ instructions_text, groups_json, timed_json, count_on_volume = null }) => [
    instructions_text,
    groups_json,
    timed_json,
    count_on_volume,
  ],
  beforeRemove: (template, call) => forgetTagsOf(call.store, template.id),
}
resource(declared)

route('POST', '/section-templates/:id/duplicate', 'can_edit_training', (call) => {
  // Id and dates are left out because the copy is a record of its own; the other stored fields go
  // along.
  const { id, created_at: _, updated_at: __, ...source } = reachable(call, sectionTemplates, call.params.id!)
  const copy = call.store.insert(sectionTemplates, { ...source, name: `${source.name} (Copy)` })
  addTags(call.store, copy, tagIdsOf(call.store, [id]).get(id)!)
  return presentAll([copy], call)[0]
})

route('POST', '/section-templates/bulk-delete', 'can_edit_training', (call) =>
  bulkRemove(call, sectionTemplates, ['groups_json'], ({ id }) => {
    // Bulk deletion brings its own removal, so it clears the links here as `beforeRemove` does for
    // a single template.
    forgetTagsOf(call.store, id)
    call.store.remove(sectionTemplates, id)
  }),
)

// The lists of templates know no tags but those made for sections.
tagsOfOne(declared.path, sectionTemplates, 'section')
tagsOfMany(declared.path, sectionTemplates, 'section')

/*
 * Describes the library of section templates as data: its texts, paths, card, table columns,
 * filters and server calls. The card and the two count columns draw on the same helpers, which
 * read the groups stored in a template, so both views agree on the figures. A timed template is
 * first turned into a section, because the label of its protocol is derived from that form. The
 * preview component is imported dynamically, apart from this module.
 */
import { Layers } from 'lucide-react'
import { createdColumn, tagsColumn, tagsFilter } from '@/components/ui/library/columns'
import type { LibrarySettings } from '@/components/ui/library/settings'
import { preloadable } from '@/components/ui/preloadable'
import { pluralize } from '@/lib/base/text'
import type { Tag } from '@/lib/tags/records'
import { sectionTemplatesChanged } from '@/lib/workout/cache'
import type { SectionTemplate } from '@/lib/workout/records'
import { sectionFromTemplate } from '@/lib/workout/sections'
import {
  bulkDeleteSectionTemplates,
  bulkTagSectionTemplates,
  deleteSectionTemplate,
  duplicateSectionTemplate,
} from '@/lib/workout/sectionTemplates/api'
import { timedSectionSummary } from '@/lib/workout/timed/timedSummary'

export interface TaggedSectionTemplate extends SectionTemplate {
  tags: Tag[]
}

/**
 * The stored groups may be null or not a list at all; both count as no groups, so the helpers
 * below needn't check again.
 */
const groupsOf = ({ groups_json }: SectionTemplate) => (Array.isArray(groups_json) ? groups_json : [])
const groupCount = (template: SectionTemplate) => groupsOf(template).length
/**
 * Adds up the exercises over the groups: groups of 3 and 1 give 4. A group without an exercise
 * list adds 0.
 */
const exerciseCount = (template: SectionTemplate) =>
  groupsOf(template).reduce((sum, group) => sum + (group.exercises?.length ?? 0), 0)
const tagsOf = (template: TaggedSectionTemplate) => template.tags

const countColumn = (key: string, title: string, count: (template: SectionTemplate) => number) => ({
  key,
  title,
  className: 'w-28',
  // Sorts by the number and not by the text of the cell, so 10 comes after 9 and a dash sorts as
  // 0.
  compare: (a: SectionTemplate, b: SectionTemplate) => count(a) - count(b),
  // A count of 0 is falsy and becomes a dash here, whereas the card spells it out as "0 groups".
  cell: (template: SectionTemplate) => count(template) || '-',
})

export const SECTION_TEMPLATES: LibrarySettings<TaggedSectionTemplate> = {
  title: 'Section Templates',
  subtitle: 'Reusable workout sections to speed up your workflow',
  viewKey: 'section-templates-view',
  newPath: '/section-template/new',
  right: 'can_edit_training',
  // The id is encoded so that a slash or question mark in it can't change the route.
  editPath: (id) => `/section-template/edit/${encodeURIComponent(id)}`,
  words: {
    item: 'template',
    Item: 'Template',
    newItem: 'New Template',
    nameTitle: 'Name',
    search: 'Search templates...',
    selectAll: 'Select all templates',
    noneDuplicated: (count) => `Failed to duplicate ${pluralize(count, 'template')}`,
    // Mode and tag count are ignored: adding and removing tags give the same message.
    tagged: (_mode, _tagCount, itemCount) => `Tags updated on ${pluralize(itemCount, 'template')}`,
    noMatch: { title: 'No templates found', description: 'Try a different search term or clear filters' },
    empty: {
      title: 'No section templates yet',
      description: 'Save sections from the workout builder or create new templates here',
      action: 'Create Template',
    },
  },

  icon: Layers,
  iconColorClass: 'bg-tone-weight-bg text-tone-weight',
  // Group and exercise counts are shown even at 0. The protocol label follows as a third figure
  // when isTimed is set; the section built for it is used for this label alone and then dropped.
  card: (template) => ({
    description: template.instructions_text,
    stats: [
      { label: pluralize(groupCount(template), 'group') },
      { label: pluralize(exerciseCount(template), 'exercise') },
      ...(template.timed_json?.isTimed
        ? [{ label: timedSectionSummary(sectionFromTemplate(template, 0)).protocolLabel }]
        : []),
    ],
    tags: template.tags,
  }),
  detail: (template) => template.instructions_text,
  columns: [
    countColumn('groups', 'Groups', groupCount),
    countColumn('exercises', 'Exercises', exerciseCount),
    tagsColumn(tagsOf),
    createdColumn,
  ],
  filters: [tagsFilter(tagsOf, 'No section tags yet')],

  calls: {
    duplicate: duplicateSectionTemplate,
    remove: deleteSectionTemplate,
    removeMany: bulkDeleteSectionTemplates,
    tagMany: bulkTagSectionTemplates,
    changed: sectionTemplatesChanged,
  },
  tagCategory: 'section',
  Preview: preloadable(async () => (await import('./SectionTemplatePreview')).default),
}

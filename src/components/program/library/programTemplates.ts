/*
 * Configures the shared template library for programs: wording, paths, card, table columns,
 * filters and the calls behind its actions. The settings object holds no state; the library hands
 * a program to its callbacks and shows what they return. Length and phase count come from two
 * small helpers, so the card, the cells and the sorting agree. The preview sits behind a dynamic
 * import, which keeps its modal out of the initial load.
 */
import { Layers } from 'lucide-react'
import { PlannedPhasesNote } from '@/components/goals/PlannedPhasesNote'
import { createdColumn, tagsColumn } from '@/components/ui/library/columns'
import type { LibraryFilter, LibrarySettings } from '@/components/ui/library/settings'
import { preloadable } from '@/components/ui/preloadable'
import { pluralize } from '@/lib/base/text'
import { bulkDeletePrograms, deleteProgram, duplicateProgram } from '@/lib/program/api'
import { programsChanged } from '@/lib/program/cache'
import { type Program, programLength } from '@/lib/program/records'
import { programTags } from '@/lib/program/tags'
import { AssignProgramsDialog } from './AssignProgramsDialog'

const weeksOf = (program: Program) => programLength(program.phases)
/**
 * A program without a phase list counts as 0, so it can be sorted and labelled like the others.
 */
const phaseCount = ({ phases }: Program) => phases?.length ?? 0

/** A filter by a word on the program itself; there only while a program has one. */
const wordFilter = (id: 'goal' | 'difficulty', label: string, emptyText: string): LibraryFilter<Program> => ({
  id,
  label,
  emptyText,
  hidesWhenEmpty: true,
  // Gives one value or none: a goal of "Strength" yields one option, while null or an empty word
  // yields an empty list and adds no blank option.
  valuesOf: (program) => {
    const value = program[id]
    return value ? [{ value, label: value }] : []
  },
})

export const PROGRAM_TEMPLATES: LibrarySettings<Program> = {
  title: 'Master Programs',
  subtitle: 'Build and manage program templates with phases',
  viewKey: 'master-programs-view',
  newPath: '/program/new',
  right: 'can_edit_training',
  // The id is encoded so that it stays one path segment: "a/b" becomes "a%2Fb".
  editPath: (id) => `/program/edit/${encodeURIComponent(id)}`,
  words: {
    item: 'program',
    Item: 'Program',
    newItem: 'New Program',
    nameTitle: 'Program Name',
    search: 'Search programs...',
    selectAll: 'Select all programs',
    tagged: () => 'Tags updated',
    noneDuplicated: () => 'Failed to duplicate the selected programs',
    noMatch: { title: 'No programs match', description: 'Try adjusting your search or filters' },
    empty: { title: 'No programs yet', description: 'Create your first program template to get started' },
  },
  icon: Layers,
  card: (program) => ({
    description: program.description || undefined,
    imageUrl: program.image_url ?? undefined,
    typeBadge: program.goal ?? undefined,
    stats: [{ label: `${weeksOf(program)}w` }, { label: pluralize(phaseCount(program), 'phase') }],
    tags: programTags(program),
  }),
  // Uses || so that an empty description gets the fallback too, not just a missing one.
  detail: ({ description }) => description || 'No description',
  columns: [
    {
      key: 'duration',
      title: 'Duration',
      className: 'w-28',
      // Compares the numbers, not the cell texts: 4 - 12 is negative, so 4 weeks sort before 12,
      // while as text "12 weeks" would come first.
      compare: (a, b) => weeksOf(a) - weeksOf(b),
      cell: (program) => pluralize(weeksOf(program), 'week'),
    },
    {
      key: 'phases',
      title: 'Phases',
      className: 'w-24',
      compare: (a, b) => phaseCount(a) - phaseCount(b),
      cell: phaseCount,
    },
    tagsColumn(programTags),
    createdColumn,
  ],
  filters: [
    {
      id: 'tags',
      label: 'Tags',
      emptyText: 'No tags yet',
      // By name: some tags are only names on their program.
      valuesOf: (program) =>
        programTags(program).map(({ name, color }) => ({ value: name, label: name, swatchClass: color })),
    },
    wordFilter('goal', 'Goal', 'No goals set'),
    wordFilter('difficulty', 'Difficulty', 'No difficulties set'),
  ],
  calls: {
    duplicate: duplicateProgram,
    remove: deleteProgram,
    removeMany: bulkDeletePrograms,
    changed: programsChanged,
  },
  Preview: preloadable(async () => (await import('./ProgramTemplatePreview')).default),
  Assign: AssignProgramsDialog,
  DeletionNote: PlannedPhasesNote,
}

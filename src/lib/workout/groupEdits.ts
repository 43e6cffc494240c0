import { newId } from '@/lib/base/ids'
import { DEFAULT_SETS } from './counts'
import { copyExerciseRow, newRestGroup } from './factories'
import { normalizeSectionGroups, renumberOrderIndex } from './groups'
import type { ExerciseGroup, ExerciseRow, WorkoutSection } from './records'
import { mapRowsBelow } from './rows/rowFields'
import type { TimedField } from './timed/timedSummary'

/* Changes inside one section: each gives its new groups, or null when there is nothing to do. */

type Grouped = Pick<WorkoutSection, 'groups'>

const withGroup = ({ groups }: Grouped, groupId: string, change: (group: ExerciseGroup) => ExerciseGroup) =>
  groups.map((group) => (group.id === groupId ? change(group) : group))

export const removeGroup = ({ groups }: Grouped, groupId: string): ExerciseGroup[] =>
  normalizeSectionGroups(groups.filter((group) => group.id !== groupId))

/** Puts a copy right below the group. */
export function duplicateGroup({ groups }: Grouped, groupId: string): ExerciseGroup[] | null {
  const index = groups.findIndex((group) => group.id === groupId)
  const group = groups[index]
  if (!group) return null
  const copy = { ...group, id: newId(), exercises: group.exercises.map(copyExerciseRow) }
  return renumberOrderIndex(groups.toSpliced(index + 1, 0, copy))
}

export const patchGroup = (section: Grouped, groupId: string, patch: Partial<ExerciseGroup>): ExerciseGroup[] =>
  withGroup(section, groupId, (group) => ({ ...group, ...patch }))

export const appendRest = ({ groups }: Grouped): ExerciseGroup[] => [...groups, newRestGroup(groups.length)]

const withSets = (group: ExerciseGroup, setsCount: number): ExerciseGroup => ({
  ...group,
  exercises: group.exercises.map((row) => (row.setsCount === setsCount ? row : { ...row, setsCount })),
})

/** The number of sets belongs to the superset: all its rows carry it. */
export const shareSets = (section: Grouped, groupId: string, setsCount: number): ExerciseGroup[] =>
  withGroup(section, groupId, (group) => withSets(group, setsCount))

const setsOf = (row: ExerciseRow | undefined) => row?.setsCount ?? DEFAULT_SETS
const isUneven = (group: ExerciseGroup) =>
  group.type === 'superset' && group.exercises.some((row) => setsOf(row) !== setsOf(group.exercises[0]))

/** Gives every superset the sets of its first row; null when all agree. Timed sections count rounds instead. */
export function alignSharedSets({ groups, isTimed }: WorkoutSection): ExerciseGroup[] | null {
  if (isTimed || !groups.some(isUneven)) return null
  return groups.map((group) => (isUneven(group) ? withSets(group, setsOf(group.exercises[0])) : group))
}

/** Copies a field of a timed row to all rows below it in the section. */
export function fillDownTimedField({ groups }: Grouped, rowId: string, field: TimedField): ExerciseGroup[] | null {
  const source = groups.flatMap((group) => group.exercises).find((row) => row.id === rowId)
  const value = source?.timed?.[field]
  if (value === undefined || value === '') return null
  return mapRowsBelow(groups, rowId, (row) =>
    row.timed?.[field] === value ? row : { ...row, timed: { ...row.timed, [field]: value } },
  )
}

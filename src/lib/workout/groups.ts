import { newId } from '@/lib/base/ids'
import { newExerciseGroup } from './factories'
import type { ExerciseGroup, ExerciseRow } from './records'

/** Each item's `orderIndex` becomes its position; items that are right already stay the same objects. */
export const renumberOrderIndex = <T extends { orderIndex: number }>(items: T[]): T[] =>
  items.map((item, index) => (item.orderIndex === index ? item : { ...item, orderIndex: index }))

/**
 * Brings the groups of a section into their only allowed form: a single group holds one row, a superset at least two,
 * and a section is never without a group. Ids of groups and rows are kept wherever there is something to keep.
 */
export function normalizeSectionGroups(groups: ExerciseGroup[] | null | undefined): ExerciseGroup[] {
  const normalized = (groups ?? []).flatMap((group) => {
    const rows = group.exercises ?? []
    if (group.type === 'rest') return group.exercises ? group : { ...group, exercises: [] }
    if (rows.length === 0) return []
    if (group.type === 'superset') return rows.length > 1 ? group : singleGroupFromSuperset(group)
    return rows.length === 1 ? group : splitIntoSingles(group)
  })
  return renumberOrderIndex(normalized.length > 0 ? normalized : [newExerciseGroup()])
}

/** What is left of a superset with one row. Its shared rounds become the row's own. */
export function singleGroupFromSuperset({ id, orderIndex, exercises, timedRounds }: ExerciseGroup): ExerciseGroup {
  return { id, type: 'single', orderIndex, exercises: [ownRounds(exercises[0]!, timedRounds)] }
}

/** The row alone in its group, with the rounds that it shared in a superset. */
export function ownRounds(row: ExerciseRow, timedRounds: number | undefined): ExerciseRow {
  if (timedRounds === undefined) return row.orderIndex === 0 ? row : { ...row, orderIndex: 0 }
  return { ...row, orderIndex: 0, timed: { ...row.timed, rounds: timedRounds } }
}

/** For groups that are taken into another workout, maybe more than once. */
export const withFreshGroupIds = (groups: ExerciseGroup[] | null | undefined): ExerciseGroup[] =>
  (groups ?? []).map((group, orderIndex) => ({
    ...group,
    id: newId(),
    orderIndex,
    exercises: (group.exercises ?? []).map((row, position) => ({ ...row, id: newId(), orderIndex: position })),
  }))

function splitIntoSingles(group: ExerciseGroup): ExerciseGroup[] {
  return group.exercises.map((row, index) => ({
    id: index === 0 ? group.id : newId(),
    type: 'single',
    orderIndex: group.orderIndex,
    exercises: [{ ...row, orderIndex: 0 }],
  }))
}

import { newId } from '@/lib/base/ids'
import { DEFAULT_SETS } from './counts'
import { newExerciseGroup } from './factories'
import { normalizeSectionGroups, ownRounds, renumberOrderIndex } from './groups'
import type { EditorWorkout, ExerciseGroup, ExerciseRow, WorkoutSection } from './records'

/*
 * Changes to the structure of a workout. Each takes the whole workout and gives a new one, or null when it does not
 * apply, so that the caller keeps what it had and undo gets no empty step. Positions are counted before the moved item
 * is taken out. What an operation doesn't touch stays the same object.
 */

type Sectioned = Pick<EditorWorkout, 'sections'>

const withSection = <W extends Sectioned>(workout: W, section: WorkoutSection): W => ({
  ...workout,
  sections: workout.sections.map((one) => (one.id === section.id ? section : one)),
})

export const findSection = (workout: Sectioned, sectionId: string) =>
  workout.sections.find((section) => section.id === sectionId)

/** The workout with these groups in the section, brought into their allowed form. */
export function replaceSectionGroups<W extends Sectioned>(workout: W, sectionId: string, groups: ExerciseGroup[]): W {
  const section = findSection(workout, sectionId)
  return section ? withSection(workout, { ...section, groups: normalizeSectionGroups(groups) }) : workout
}

export interface ExerciseLocation {
  section: WorkoutSection
  group: ExerciseGroup
  exercise: ExerciseRow
}

export function findExerciseLocation(workout: Sectioned, rowId: string): ExerciseLocation | null {
  for (const section of workout.sections) {
    for (const group of section.groups) {
      const exercise = group.exercises.find((row) => row.id === rowId)
      if (exercise) return { section, group, exercise }
    }
  }
  return null
}

export const timedRoundsOf = (rows: ExerciseRow[]): number[] =>
  rows.map((row) => row.timed?.rounds).filter((rounds) => typeof rounds === 'number')

/** The section's last group when it is a single one: where an appended exercise goes. */
export function lastSingleGroupId(section: WorkoutSection | null | undefined): string | null {
  const last = section?.groups.at(-1)
  return last?.type === 'single' ? last.id : null
}

const clamp = (position: number, length: number) => Math.min(Math.max(position, 0), length)
const insertAt = <T>(items: T[], position: number, item: T): T[] =>
  items.toSpliced(clamp(position, items.length), 0, item)

const withoutRows = (group: ExerciseGroup, isGone: (row: ExerciseRow) => boolean): ExerciseGroup =>
  group.exercises.some(isGone)
    ? { ...group, exercises: renumberOrderIndex(group.exercises.filter((row) => !isGone(row))) }
    : group

const hasContent = (group: ExerciseGroup) => group.type === 'rest' || group.exercises.length > 0

/** Gives the row a group of its own at a position among the section's groups. */
export function moveExerciseToGroupSlot<W extends Sectioned>(
  workout: W,
  sectionId: string,
  rowId: string,
  position: number,
): W | null {
  const found = findExerciseLocation(workout, rowId)
  const target = findSection(workout, sectionId)
  if (!found || !target) return null
  const { section, group, exercise } = found
  const isAlone = group.exercises.length === 1
  const staysInSection = section.id === sectionId
  if (group.type === 'single' && isAlone && staysInSection) {
    return moveGroup(workout, { sectionId, groupId: group.id }, sectionId, position)
  }

  const disappearsBefore = isAlone && staysInSection && section.groups.indexOf(group) < position
  const remaining = section.groups.map((one) => (one === group ? withoutRows(one, (row) => row.id === rowId) : one))
  const left = replaceOrKeep(workout, section, remaining.filter(hasContent), staysInSection)
  const own: ExerciseGroup = { ...newExerciseGroup(), exercises: [{ ...exercise, orderIndex: 0 }] }
  const groups = findSection(left, sectionId)!.groups
  return replaceSectionGroups(left, sectionId, insertAt(groups, disappearsBefore ? position - 1 : position, own))
}

/** In the section that receives the row, the groups are brought into form once, after the insertion. */
const replaceOrKeep = <W extends Sectioned>(
  workout: W,
  section: WorkoutSection,
  groups: ExerciseGroup[],
  raw: boolean,
) => (raw ? withSection(workout, { ...section, groups }) : replaceSectionGroups(workout, section.id, groups))

/** Moves the row into an existing group, at a row position or at its end. */
export function moveExerciseToGroup<W extends Sectioned>(
  workout: W,
  dragged: { sectionId: string; groupId: string; exerciseId: string },
  sectionId: string,
  groupId: string,
  position?: number,
): W | null {
  const found = findExerciseLocation(workout, dragged.exerciseId)
  const target = findSection(workout, sectionId)?.groups.find((group) => group.id === groupId)
  if (!found || !target || target.type === 'rest') return null

  const oldIndex = found.group.id === groupId ? found.group.exercises.indexOf(found.exercise) : -1
  const movesDown = position !== undefined && oldIndex >= 0 && oldIndex < position
  const receive = (group: ExerciseGroup): ExerciseGroup => {
    const rest = group.exercises.filter((row) => row.id !== found.exercise.id)
    const slot = position === undefined ? rest.length : position - (movesDown ? 1 : 0)
    return { ...group, exercises: renumberOrderIndex(insertAt(rest, slot, found.exercise)) }
  }
  const change = (group: ExerciseGroup) => {
    if (group.id === groupId) return receive(group)
    return group === found.group ? withoutRows(group, (row) => row === found.exercise) : group
  }
  return {
    ...workout,
    sections: workout.sections.map((section) =>
      section.id === sectionId || section === found.section
        ? { ...section, groups: normalizeSectionGroups(section.groups.map(change)) }
        : section,
    ),
  }
}

export function moveGroup<W extends Sectioned>(
  workout: W,
  dragged: { sectionId: string; groupId: string },
  sectionId: string,
  position: number,
): W | null {
  const holds = (section: WorkoutSection) => section.groups.some((group) => group.id === dragged.groupId)
  const source = findSection(workout, dragged.sectionId) ?? workout.sections.find(holds)
  const target = findSection(workout, sectionId)
  const index = source?.groups.findIndex((group) => group.id === dragged.groupId) ?? -1
  if (!source || !target || index < 0) return null
  const group = source.groups[index]!
  const remaining = source.groups.toSpliced(index, 1)
  if (source.id === target.id) {
    const slot = clamp(index < position ? position - 1 : position, remaining.length)
    return slot === index ? null : replaceSectionGroups(workout, sectionId, insertAt(remaining, slot, group))
  }
  const left = replaceSectionGroups(workout, source.id, remaining)
  return replaceSectionGroups(left, sectionId, insertAt(target.groups, position, group))
}

const selectedRows = (section: WorkoutSection, ids: ReadonlySet<string>) =>
  section.groups.flatMap((group) => group.exercises).filter((row) => ids.has(row.id))

/** Joins the selected rows in one superset, where the first of them stands. */
export function groupIntoSuperset<W extends Sectioned>(
  workout: W,
  sectionId: string,
  rowIds: ReadonlySet<string>,
): W | null {
  const section = findSection(workout, sectionId)
  const rows = section ? selectedRows(section, rowIds) : []
  const first = rows[0]
  if (!section || !first || rows.length < 2) return null
  const timedRounds = section.isTimed ? timedRoundsOf(rows)[0] : undefined
  const superset: ExerciseGroup = {
    ...newExerciseGroup(0, 'superset'),
    exercises: renumberOrderIndex(rows),
    ...(timedRounds === undefined ? {} : { timedRounds }),
  }
  const groups = section.groups.flatMap((group): ExerciseGroup[] => {
    const rest = withoutRows(group, (row) => rowIds.has(row.id))
    const place = group.exercises.indexOf(first)
    if (place < 0) return hasContent(rest) || rest === group ? [rest] : []
    if (group.type === 'superset') return place === 0 ? [superset, rest] : [rest, superset]
    const after = rest.exercises.filter((row) => group.exercises.findIndex((one) => one.id === row.id) > place)
    const before = rest.exercises.slice(0, rest.exercises.length - after.length)
    return [{ ...rest, exercises: before }, superset, { ...newExerciseGroup(), exercises: renumberOrderIndex(after) }]
  })
  return replaceSectionGroups(workout, sectionId, groups)
}

export interface SupersetShareInfo {
  kind: 'station' | 'superset'
  /** The number that all rows take over, when it is new to some of them. */
  sharedSets: number | null
}

/** What the selected rows would share as a superset, for the message after grouping them. */
export function supersetShareInfo(
  workout: Sectioned,
  sectionId: string,
  rowIds: ReadonlySet<string>,
): SupersetShareInfo | null {
  const section = findSection(workout, sectionId)
  if (!section) return null
  const rows = selectedRows(section, rowIds)
  const values = rows.map((row) => (section.isTimed ? (row.timed?.rounds ?? 1) : (row.setsCount ?? DEFAULT_SETS)))
  const shared = section.isTimed ? (timedRoundsOf(rows)[0] ?? 1) : (rows[0]?.setsCount ?? DEFAULT_SETS)
  return {
    kind: section.isTimed ? 'station' : 'superset',
    sharedSets: values.some((value) => value !== shared) ? shared : null,
  }
}

/** Splits a superset into single groups in its place. */
export function ungroupSuperset<W extends Sectioned>(workout: W, sectionId: string, groupId: string): W | null {
  const section = findSection(workout, sectionId)
  const superset = section?.groups.find((group) => group.id === groupId)
  if (!section || superset?.type !== 'superset') return null
  const singles = superset.exercises.map(
    (row, index): ExerciseGroup => ({
      id: index === 0 ? superset.id : newId(),
      type: 'single',
      orderIndex: superset.orderIndex,
      exercises: [ownRounds(row, superset.timedRounds)],
    }),
  )
  return replaceSectionGroups(
    workout,
    sectionId,
    section.groups.flatMap((group) => (group === superset ? singles : group)),
  )
}

export type InsertTarget = { groupId: string; index?: number } | { groupIndex?: number }

/** Places a new row into a group, or as a group of its own, and opens the section. */
export function insertExercise<W extends Sectioned>(
  workout: W,
  sectionId: string,
  row: ExerciseRow,
  target: InsertTarget,
): W | null {
  const section = findSection(workout, sectionId)
  if (!section) return null
  const place = (groups: ExerciseGroup[]) => withSection(workout, { ...section, isCollapsedUI: false, groups })

  if (!('groupId' in target)) {
    const groups = section.groups.filter((group) => group.type !== 'single' || group.exercises.length > 0)
    const own: ExerciseGroup = { ...newExerciseGroup(), exercises: [{ ...row, orderIndex: 0 }] }
    return place(normalizeSectionGroups(insertAt(groups, target.groupIndex ?? groups.length, own)))
  }

  const group = section.groups.find((one) => one.id === target.groupId)
  if (!group || group.type === 'rest') return null
  const member = group.type === 'superset' && !section.isTimed ? withSharedSets(row, group) : row
  const exercises = renumberOrderIndex(insertAt(group.exercises, target.index ?? group.exercises.length, member))
  const filled: ExerciseGroup = { ...group, exercises }
  const groups = section.groups.map((one) => (one === group ? filled : one))
  // A superset is filled one exercise at a time, so here it may hold a single one.
  return place(group.type === 'superset' ? normalizeAround(groups, filled) : normalizeSectionGroups(groups))
}

/** The number of sets belongs to the superset, so a row that joins takes it over. */
function withSharedSets(row: ExerciseRow, group: ExerciseGroup): ExerciseRow {
  const first = group.exercises[0]
  return first ? { ...row, setsCount: first.setsCount } : row
}

function normalizeAround(groups: ExerciseGroup[], spared: ExerciseGroup): ExerciseGroup[] {
  const placeholder: ExerciseGroup = { ...spared, type: 'rest' }
  const normalized = normalizeSectionGroups(groups.map((group) => (group === spared ? placeholder : group)))
  return normalized.map((group) => (group.id === spared.id ? { ...spared, orderIndex: group.orderIndex } : group))
}

export function removeExercisesFromSection<W extends Sectioned>(
  workout: W,
  sectionId: string,
  rowIds: readonly string[],
): W | null {
  const section = findSection(workout, sectionId)
  const ids = new Set(rowIds)
  if (!section || selectedRows(section, ids).length === 0) return null
  return replaceSectionGroups(
    workout,
    sectionId,
    section.groups.map((group) => withoutRows(group, (row) => ids.has(row.id))),
  )
}

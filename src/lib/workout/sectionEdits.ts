/*
 * Edits the sections of a workout without mutating it, so the caller can compare or keep the old
 * state. The functions are generic over anything with `sections` and return the same shape, with
 * the other fields carried over. Copying and moving renumber the order afterwards and answer null
 * when there is nothing to do, which the caller must check before storing the result. Content
 * taken from elsewhere gets new ids, because rows and groups are looked up by id.
 */
import { newId } from '@/lib/base/ids'
import { copyExerciseRow, defaultTimedSettings, newSection } from './factories'
import { normalizeSectionGroups, renumberOrderIndex, withFreshGroupIds } from './groups'
import type { EditorWorkout, ExerciseRow, WorkoutContent, WorkoutSection } from './records'
import { normalizeSections } from './sections'
import { findSection } from './structure'

type Sectioned = Pick<EditorWorkout, 'sections'>

/**
 * Sections that do not match keep their object identity. An unknown id is no error: the result is
 * a new workout with the same sections.
 */
export const updateSectionIn = <W extends Sectioned>(
  workout: W,
  sectionId: string,
  patch: Partial<WorkoutSection>,
): W => ({
  ...workout,
  sections: workout.sections.map((section) => (section.id === sectionId ? { ...section, ...patch } : section)),
})

/** Lets a section run by the clock, or no longer. Protocol and settings outlive that, for the next time. */
export const timedSwitch = (section: WorkoutSection, isTimed: boolean): Partial<WorkoutSection> =>
  isTimed
    ? {
        isTimed,
        timedSchemaVersion: 2,
        timedProtocol: section.timedProtocol ?? 'general',
        timedSettings: section.timedSettings ?? defaultTimedSettings(),
      }
    : { isTimed }

/**
 * The three ids must match along the path; a row id under the wrong group changes nothing.
 */
export const updateRowIn = <W extends Sectioned>(
  workout: W,
  sectionId: string,
  groupId: string,
  rowId: string,
  patch: Partial<ExerciseRow>,
): W => ({
  ...workout,
  sections: workout.sections.map((section) => {
    if (section.id !== sectionId) return section
    const groups = section.groups.map((group) => {
      if (group.id !== groupId) return group
      return { ...group, exercises: group.exercises.map((row) => (row.id === rowId ? { ...row, ...patch } : row)) }
    })
    return { ...section, groups }
  }),
})

/** Puts a collapsed copy below the section; everything in it gets ids of its own. */
export function duplicateSectionIn<W extends Sectioned>(workout: W, sectionId: string): W | null {
  const section = findSection(workout, sectionId)
  if (!section) return null
  // The clone keeps nested settings from being shared with the original. Its groups are replaced
  // at once by ones with new ids, so the later `groups` key has to stay below the spread.
  const copy: WorkoutSection = {
    ...structuredClone(section),
    id: newId(),
    name: `${section.name} (Copy)`,
    isCollapsedUI: true,
    groups: section.groups.map((group) => ({
      ...structuredClone(group),
      id: newId(),
      exercises: group.exercises.map(copyExerciseRow),
    })),
  }
  // `indexOf` compares by reference, so `section` must be the very object from `workout.sections`.
  // A clone would give -1 and put the copy at the top.
  const sections = workout.sections.toSpliced(workout.sections.indexOf(section) + 1, 0, copy)
  return { ...workout, sections: renumberOrderIndex(sections) }
}

/** Swaps the section with its neighbour above (-1) or below (+1). */
export function moveSectionIn<W extends Sectioned>(workout: W, sectionId: string, step: -1 | 1): W | null {
  const index = workout.sections.findIndex((section) => section.id === sectionId)
  const neighbour = workout.sections[index + step]
  // Both checks are needed: for an unknown id, -1 + 1 would find the first section as a neighbour,
  // and at either end the neighbour is undefined.
  if (index < 0 || !neighbour) return null
  // The second `with` reads from the untouched workout. Moving B down in A, B, C gives A, C, C and
  // then A, C, B.
  const sections = workout.sections.with(index, neighbour).with(index + step, workout.sections[index]!)
  return { ...workout, sections: renumberOrderIndex(sections) }
}

/** The sections of a library workout as new sections, to be added to another one. */
export function sectionsFromWorkout(
  workout: { name: string; content_json?: Partial<WorkoutContent> | null },
  firstPosition: number,
): WorkoutSection[] {
  // Cloned before normalising, so that the new sections share no nested objects with the library
  // workout.
  const stored = workout.content_json?.sections
  const sections = normalizeSections(Array.isArray(stored) ? structuredClone(stored) : [])
  if (sections.length === 0) return [{ ...newSection(firstPosition), name: workout.name }]
  return sections.map((section, index) => {
    // A nameless section takes the workout's name, numbered only if there are several: "Legs 1",
    // "Legs 2".
    const fallback = sections.length > 1 ? `${workout.name} ${index + 1}` : workout.name
    return {
      ...section,
      id: newId(),
      name: section.name?.trim() ? section.name : fallback,
      orderIndex: firstPosition + index,
      isCollapsedUI: false,
      groups: normalizeSectionGroups(withFreshGroupIds(section.groups)),
    }
  })
}

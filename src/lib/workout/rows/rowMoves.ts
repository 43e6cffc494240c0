import { copyExerciseRow, newExerciseGroup } from '../factories'
import { normalizeSectionGroups, renumberOrderIndex } from '../groups'
import type { EditorWorkout, ExerciseGroup, ExerciseRow, WorkoutSection } from '../records'
import { findSection, timedRoundsOf } from '../structure'

type Sectioned = Pick<EditorWorkout, 'sections'>

/** Rewrites the rows of the first group that holds the row; null when none does or nothing is to be done. */
function changeRowsAround<W extends Sectioned>(
  workout: W,
  rowId: string,
  change: (rows: ExerciseRow[], index: number) => ExerciseRow[] | null,
): W | null {
  for (const section of workout.sections) {
    for (const group of section.groups) {
      const index = group.exercises.findIndex((row) => row.id === rowId)
      if (index < 0) continue
      const rows = change(group.exercises, index)
      if (!rows) return null
      const changed: ExerciseGroup = { ...group, exercises: renumberOrderIndex(rows) }
      // Only this group: an empty superset beside it may be waiting for its exercises.
      const groups = section.groups.flatMap((one) => (one === group ? normalizeSectionGroups([changed]) : one))
      const rebuilt = { ...section, groups: renumberOrderIndex(groups) }
      return { ...workout, sections: workout.sections.map((one) => (one === section ? rebuilt : one)) }
    }
  }
  return null
}

/** Swaps the row with its neighbour above (-1) or below (+1). A row never leaves its group this way. */
export function moveExerciseInGroup<W extends Sectioned>(workout: W, rowId: string, step: -1 | 1): W | null {
  return changeRowsAround(workout, rowId, (rows, index) => {
    const neighbour = rows[index + step]
    return neighbour ? rows.with(index, neighbour).with(index + step, rows[index]!) : null
  })
}

/** Puts a copy right below the row: into its superset, else as a group of its own, which moves by itself. */
export function duplicateExerciseRow<W extends Sectioned>(workout: W, rowId: string): W | null {
  return changeRowsAround(workout, rowId, (rows, index) => rows.toSpliced(index + 1, 0, copyExerciseRow(rows[index]!)))
}

/** Dropping one row on another makes them a superset, or lets the dragged one join the target's. */
export function dropExerciseOnExercise<W extends Sectioned>(
  workout: W,
  draggedId: string,
  targetId: string,
  sectionId: string,
): W | null {
  const section = findSection(workout, sectionId)
  const rows = section?.groups.flatMap((group) => group.exercises) ?? []
  const dragged = rows.find((row) => row.id === draggedId)
  const target = rows.find((row) => row.id === targetId)
  if (!section || !dragged || !target || dragged === target) return null

  const groups = section.groups.flatMap((group): ExerciseGroup[] => {
    const others = group.exercises.filter((row) => row !== dragged)
    const place = others.indexOf(target)
    if (place >= 0 && group.type === 'superset') {
      return [{ ...group, exercises: renumberOrderIndex(others.toSpliced(place + 1, 0, dragged)) }]
    }
    if (place >= 0) {
      return [
        { ...group, exercises: renumberOrderIndex(others.slice(0, place)) },
        supersetOf(target, dragged, section),
        { ...newExerciseGroup(), exercises: renumberOrderIndex(others.slice(place + 1)) },
      ]
    }
    return others.length === group.exercises.length ? [group] : [{ ...group, exercises: renumberOrderIndex(others) }]
  })
  const changed = { ...section, groups: normalizeSectionGroups(groups) }
  return { ...workout, sections: workout.sections.map((one) => (one === section ? changed : one)) }
}

/** In a timed section the rounds move from the rows to their superset, or they would be lost. */
function supersetOf(target: ExerciseRow, dragged: ExerciseRow, section: WorkoutSection): ExerciseGroup {
  const [timedRounds] = section.isTimed ? timedRoundsOf([target, dragged]) : []
  return {
    ...newExerciseGroup(0, 'superset'),
    exercises: renumberOrderIndex([target, dragged]),
    ...(timedRounds === undefined ? {} : { timedRounds }),
  }
}

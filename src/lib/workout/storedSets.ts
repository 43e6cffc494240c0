import { exerciseSetCount, isCounted } from './counts'
import type { EditorWorkout, ExerciseRow, WorkoutSection } from './records'

const lacksCount = (row: ExerciseRow) => isCounted(row) && row.setsCount == null
const untimedRows = (section: WorkoutSection) =>
  section.isTimed ? [] : section.groups.flatMap((group) => group.exercises)

/**
 * Editors show a number of sets for every exercise of an untimed section, previews only a stored one. So an exercise
 * that an edit has brought into such a section stores the number shown. Rows that were there without one stay so.
 */
export function storeShownSets(edited: EditorWorkout, before: EditorWorkout): EditorWorkout {
  const changed = edited.sections.filter((section) => !before.sections.includes(section))
  const lacking = changed.flatMap(untimedRows).filter(lacksCount)
  if (lacking.length === 0) return edited

  const older = before.sections.flatMap(untimedRows).filter(lacksCount)
  const olderExercises = new Map(older.map((row) => [row.id, row.exerciseId]))
  const entered = new Set(lacking.filter((row) => olderExercises.get(row.id) !== row.exerciseId))
  if (entered.size === 0) return edited

  const sections = edited.sections.map((section) => {
    if (!untimedRows(section).some((row) => entered.has(row))) return section
    const groups = section.groups.map((group) => {
      if (!group.exercises.some((row) => entered.has(row))) return group
      const withCount = (row: ExerciseRow) => ({ ...row, setsCount: exerciseSetCount(row, group) })
      return { ...group, exercises: group.exercises.map((row) => (entered.has(row) ? withCount(row) : row)) }
    })
    return { ...section, groups }
  })
  return { ...edited, sections }
}

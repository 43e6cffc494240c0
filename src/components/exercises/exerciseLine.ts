/*
 * Joins the labels that exist, so a missing muscle or an empty equipment list leaves no stray
 * separator: with only "Chest" known, the result is "Chest".
 */
import type { LibraryExercise } from '@/lib/exercises/records'
import { taxonomyLabel } from '@/lib/exercises/taxonomyLabels'

/** "Chest · Barbell": the first muscle and the first equipment. */
export function exerciseLine({ primaryMuscle, equipment }: LibraryExercise, separator: string): string {
  const muscle = primaryMuscle && taxonomyLabel('muscle', primaryMuscle)
  const tool = equipment[0] && taxonomyLabel('equipment', equipment[0])
  return [muscle, tool].filter(Boolean).join(separator)
}

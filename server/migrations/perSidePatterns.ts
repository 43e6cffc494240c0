import { UNILATERAL_PATTERNS } from '@/lib/training-log/logEntry'
import type { ExerciseGroup } from '@/lib/workout/records'
import { exerciseOverrides, exercises } from '../rooms/exercises/records'
import { workouts } from '../rooms/workout/records'
import { sectionTemplates } from '../rooms/workout/sectionTemplates'
import { PLATFORM_EXERCISES } from '../seed/exercises/platform'
import type { Store } from '../store'

/** The platform's one-sided exercises get the pattern that says so; so do overrides of them, and the copies in rows. */
export function addPerSidePatterns(store: Store) {
  const sideOf = new Map(
    PLATFORM_EXERCISES.map(({ id, secondary_patterns_json }) => [
      id,
      secondary_patterns_json?.find((pattern) => UNILATERAL_PATTERNS.includes(pattern)),
    ]),
  )

  /** Null when nothing is missing. */
  function completed(exerciseId: string, stored: unknown): string[] | null {
    const side = sideOf.get(exerciseId)
    const patterns: string[] = Array.isArray(stored) ? stored : []
    return side && !patterns.includes(side) ? [...patterns, side] : null
  }

  /** Changes the rows in place, and returns whether it did. */
  function completeRows(groups: ExerciseGroup[]): boolean {
    let isChanged = false
    for (const row of groups.flatMap((group) => listOf(group.exercises))) {
      const patterns = completed(row.exerciseId, row.exercise?.secondaryPatterns)
      if (!patterns || !row.exercise) continue
      row.exercise = { ...row.exercise, secondaryPatterns: patterns }
      isChanged = true
    }
    return isChanged
  }

  for (const exercise of store.list(exercises, { id: [...sideOf.keys()] })) {
    const patterns = completed(exercise.id, exercise.secondary_patterns_json)
    if (patterns) store.put(exercises, { ...exercise, secondary_patterns_json: patterns })
  }
  for (const override of store.list(exerciseOverrides)) {
    // One without a list of its own reads the platform's.
    const patterns =
      override.secondary_patterns_json && completed(override.platform_exercise_id, override.secondary_patterns_json)
    if (patterns) store.put(exerciseOverrides, { ...override, secondary_patterns_json: patterns })
  }
  for (const workout of store.list(workouts)) {
    const groups = listOf(workout.content_json?.sections).flatMap((section) => listOf(section.groups))
    if (completeRows(groups)) store.put(workouts, workout)
  }
  for (const template of store.list(sectionTemplates)) {
    if (completeRows(listOf(template.groups_json))) store.put(sectionTemplates, template)
  }
}

/** Stored content can have any shape, and a migration that throws stops the start. */
const listOf = <T>(list: T[] | null | undefined): T[] => (Array.isArray(list) ? list.filter(Boolean) : [])

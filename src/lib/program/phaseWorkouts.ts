import { pluralize } from '@/lib/base/text'
import type { WorkoutSession, WorkoutType } from '@/lib/workout/records'

/** What the builder keeps of a phase's workout. */
export interface PhaseWorkoutItem {
  id: string
  name: string
  workout_type: WorkoutType
  estimated_minutes: number | null
  tags_json: string[] | null
  is_optional: boolean
}

export const phaseWorkoutOf = (workout: WorkoutSession): PhaseWorkoutItem => ({
  id: workout.id,
  name: workout.name,
  workout_type: workout.workout_type,
  estimated_minutes: workout.estimated_minutes,
  tags_json: Array.isArray(workout.tags_json) ? workout.tags_json : null,
  is_optional: Boolean(workout.is_optional),
})

/** The exercise rows of a stored workout, with or without an exercise. */
export const countExerciseRows = ({ content_json }: Pick<WorkoutSession, 'content_json'>) =>
  (content_json?.sections ?? [])
    .flatMap((section) => section.groups ?? [])
    .reduce((sum, group) => sum + (group.exercises?.length ?? 0), 0)

export const WORKOUT_TYPE_LABELS: Record<string, string> = {
  structured: 'Structured',
  cardio: 'Cardio',
  pdf: 'PDF',
  interval: 'Interval',
}

/** "5 exercises · 45 min · Optional", or its type while the exercises are not known. */
export function workoutSummary(
  { workout_type, estimated_minutes, is_optional }: Omit<PhaseWorkoutItem, 'id' | 'name' | 'tags_json'>,
  exerciseCount?: number,
): string {
  return [
    exerciseCount === undefined
      ? (WORKOUT_TYPE_LABELS[workout_type] ?? workout_type)
      : pluralize(exerciseCount, 'exercise'),
    ...(estimated_minutes ? [`${estimated_minutes} min`] : []),
    ...(is_optional ? ['Optional'] : []),
  ].join(' · ')
}

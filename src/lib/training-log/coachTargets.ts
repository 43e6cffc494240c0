/*
 * Turns a stored workout's untyped content into a flat list of what the coach prescribed for each
 * exercise. `contentRows` walks the sections and drops rows without an exercise id, and each
 * remaining row becomes one `CoachTarget`.
 */
import { isProgressionMetric, visibleSetMetric } from '@/lib/workout/metrics'
import type { ExerciseRow } from '@/lib/workout/records'
import { contentRows, rowExerciseName } from './contentRows'

/** What the coach prescribed for one exercise of a workout. */
export interface CoachTarget
  extends Partial<Pick<ExerciseRow, 'setsCount' | 'metric1Type' | 'metric1Value' | 'metric2Type' | 'metric2Value'>> {
  exerciseId: string
  exerciseName: string
  progressionInstructions?: string
  restTime?: string
  tempo?: string
  coachNotes?: string
  sets?: { reps?: string; load?: string }[]
}

/** The exercises of a stored workout's `content_json`, in order; none without one. */
export function exercisesOfWorkout(content: unknown): CoachTarget[] {
  return contentRows(content).map(({ exerciseId, row, section }) => {
    // The second metric is copied only if its type is no progression metric. The progression text
    // is trimmed first, so a value of blanks leaves `progressionInstructions` out instead of
    // setting it to an empty string.
    const progression = visibleSetMetric(row as ExerciseRow, { timed: section.isTimed })?.value.trim()
    return {
      exerciseId,
      exerciseName: rowExerciseName(row),
      setsCount: row.setsCount,
      metric1Type: row.metric1Type,
      metric1Value: row.metric1Value,
      ...(!isProgressionMetric(row.metric2Type) && { metric2Type: row.metric2Type, metric2Value: row.metric2Value }),
      ...(progression && { progressionInstructions: progression }),
      restTime: row.restTime,
      tempo: row.tempo,
      coachNotes: row.coachNotesClientVisible,
      sets: row.sets,
    }
  })
}

import { isCardioRow } from './cardio'
import { DEFAULT_SETS } from './counts'
import { parseDurationSeconds } from './durations'
import { toIntOrUndefined } from './numbers'
import type { ExerciseRow, WorkoutSection } from './records'
import { timedSectionSummary } from './timed/timedSummary'

/** Work counted for a set whose first metric is not a readable time. */
export const DEFAULT_WORK_SECONDS_PER_SET = 40
/** Rest counted after a set when the row's rest text names none. */
export const DEFAULT_SET_REST_SECONDS = 90

/** A week. What a slip in a rest or duration makes longer must not keep the workout from being saved. */
export const LONGEST_WORKOUT_MINUTES = 7 * 24 * 60

/** The length of a workout in whole minutes, at least 1; null when there is nothing to do, or a run names only its distance. */
export function estimateWorkoutMinutes(sections: WorkoutSection[]): number | null {
  let total = 0
  for (const section of sections) {
    if (section.isTimed) {
      total += timedSectionSummary(section).estimatedSec ?? 0
      continue
    }
    for (const group of section.groups ?? []) {
      if (group.type === 'rest') total += toIntOrUndefined(group.restSeconds) ?? 60
      for (const row of group.exercises) {
        const seconds = rowSeconds(row)
        if (seconds === null) return null
        total += seconds
      }
    }
  }
  return total > 0 ? Math.min(LONGEST_WORKOUT_MINUTES, Math.max(1, Math.round(total / 60))) : null
}

/** Here an unset number of sets is always 3, also inside a superset. None where nobody can tell: 14 km are no 40 seconds. */
export function rowSeconds(row: Partial<ExerciseRow>): number | null {
  const byTime = row.metric1Type === 'time'
  const time = byTime ? parseDurationSeconds(row.metric1Value) : null
  if (time === null && isCardioRow(row) && hasDistance(row)) return null
  const work = time ?? DEFAULT_WORK_SECONDS_PER_SET
  const rest = parseDurationSeconds(row.restTime) ?? (byTime ? 0 : DEFAULT_SET_REST_SECONDS)
  return (row.setsCount ?? DEFAULT_SETS) * (work + rest)
}

const hasDistance = (row: Partial<ExerciseRow>) =>
  [
    [row.metric1Type, row.metric1Value],
    [row.metric2Type, row.metric2Value],
  ].some(([type, value]) => type === 'distance' && value)

import { memoize } from '@/lib/base/memoize'
import { type WorkoutLog, workoutLogDay } from './records'
import { workingSets } from './sets'

export interface LoggedExerciseEntry {
  exerciseId: string
  exerciseName: string
  /** The client's day, "yyyy-MM-dd", of the latest finished log with a working set; empty when none is finished. */
  lastLoggedDate: string
}

/** Every exercise that a client has done, by name. */
export const listLoggedExercises = memoize((logs: WorkoutLog[]): LoggedExerciseEntry[] => {
  const entries = new Map<string, LoggedExerciseEntry>()
  for (const log of logs) {
    const date = (log.completed_at && workoutLogDay(log)) || ''
    for (const { exercise_id: exerciseId, exercise_name } of workingSets(log.set_logs)) {
      const known = entries.get(exerciseId)
      if (!known || date > known.lastLoggedDate) {
        entries.set(exerciseId, { exerciseId, exerciseName: exercise_name ?? '', lastLoggedDate: date })
      }
    }
  }
  return [...entries.values()]
    .filter((entry) => entry.exerciseName !== '')
    .sort((a, b) => a.exerciseName.localeCompare(b.exerciseName))
})

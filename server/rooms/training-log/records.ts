import { isCardioLog } from '@/lib/training-log/history'
import type { CardioSample, SetLog, WorkoutLog, WorkoutLogComment } from '@/lib/training-log/records'
import { countsAsActivity } from '../../engines/activity'
import { collection, type Row, type Store, type Stored } from '../../store'
import { exerciseNames } from '../exercises/records'

/** A log is read with who commented and reacted; the names are looked up for each reader. */
export type WorkoutLogRow = Stored<Omit<WorkoutLog, 'coach_comment' | 'coach_reactions' | 'scheduled_date'>> & {
  set_logs: SetLog[]
  comment?: CommentRow | null
  reactions?: ReactionRow[]
}

export type CommentRow = Pick<WorkoutLogComment, 'body' | 'created_at' | 'updated_at'> & {
  user_id: string
  /** The chat message that carries the comment to the client. */
  message_id?: string | null
}

export interface ReactionRow {
  emoji: string
  user_id: string
}

export const workoutLogs = collection<WorkoutLogRow>('workout_logs', {
  org: 'org_id',
  client: 'client_id',
  parent: 'client_session_id',
  day: 'log_date',
  key: 'source_workout_session_id',
  label: 'Workout log',
})

countsAsActivity(workoutLogs)

/**
 * Logs whose last set was removed, or last figure of cardio. They are no workout done, so nobody reads them; with new sets
 * they come back, with the client's notes and all.
 */
export const emptiedLogs = collection<WorkoutLogRow>('emptied_workout_logs', {
  org: 'org_id',
  client: 'client_id',
  label: 'Workout log',
})

/** One without a status is from before there was any. */
export const isFinished = (log: Pick<WorkoutLogRow, 'status'>) => log.status !== 'in_progress'

/** Sets, or the figures of cardio. */
export function hasContent(log: WorkoutLogRow): boolean {
  const { set_logs, duration_minutes, distance_m, avg_hr, max_hr, calories_kcal } = log
  const figures = isCardioLog(log) ? [duration_minutes, distance_m, avg_hr, max_hr, calories_kcal] : []
  return set_logs.length > 0 || figures.some((figure) => Number(figure) > 0)
}

/** Sets are typed in, and nobody has pressed "Save workout" yet: it is neither done nor missed. */
export const isUnfinished = (log: WorkoutLogRow) => !isFinished(log) && hasContent(log)

/** The logs with the names that the exercises have now; one that has left the library keeps the name it was logged with. */
export function withPresentNames<Log extends WorkoutLogRow>(store: Store, logs: Log[]): Log[] {
  const ids = new Set(logs.flatMap((log) => log.set_logs.map((set) => set.exercise_id)))
  const names = exerciseNames(store, logs[0]?.org_id ?? '', [...ids])
  const named = (set: SetLog): SetLog => {
    const exercise_name = names.get(set.exercise_id)
    // There are many thousand, and hardly ever is one renamed.
    return exercise_name === undefined || exercise_name === set.exercise_name ? set : { ...set, exercise_name }
  }
  return logs.map((log) => ({ ...log, set_logs: log.set_logs.map(named) }))
}

/** The recording of a log; has the log's id. */
interface Recording extends Row {
  client_id: string
  samples: CardioSample[]
}

export const recordings = collection<Recording>('cardio_recordings', { client: 'client_id', label: 'Recording' })

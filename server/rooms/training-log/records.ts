import type { CardioSample, SetLog, WorkoutLog, WorkoutLogComment } from '@/lib/training-log/records'
import { countsAsActivity } from '../../engines/activity'
import { collection, type Row, type Stored } from '../../store'

/** A log is read with who commented and reacted; the names are looked up for each reader. */
export type WorkoutLogRow = Stored<Omit<WorkoutLog, 'coach_comment' | 'coach_reactions'>> & {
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

/** One without a status is from before there was any. */
export const isFinished = (log: Pick<WorkoutLogRow, 'status'>) => log.status !== 'in_progress'

/** The recording of a log; has the log's id. */
interface Recording extends Row {
  client_id: string
  samples: CardioSample[]
}

export const recordings = collection<Recording>('cardio_recordings', { client: 'client_id', label: 'Recording' })

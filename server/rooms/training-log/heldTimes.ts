import { readAmount, sizeOf } from '@/lib/training-log/amounts'
import { contentRows } from '@/lib/training-log/contentRows'
import { buildLogRows, type RowOverrides } from '@/lib/training-log/logEntry'
import type { SetLog } from '@/lib/training-log/records'
import type { Store } from '../../store'
import { overridesOfSessions } from '../client-training/planned'
import { clientSessions } from '../client-training/records'
import { workouts } from '../workout/records'
import type { WorkoutLogRow } from './records'

type LoggedFor = Pick<WorkoutLogRow, 'client_session_id' | 'source_workout_session_id'>
type Counted = Partial<SetLog> & Pick<SetLog, 'exercise_id'>

/** From a writer that knows no times of sets, and puts the seconds of a plank where repetitions stand. */
const mayBeTime = (set: Counted) => set.duration_sec === undefined && set.reps_numeric != null

/**
 * Sets whose repetitions are the seconds that their row asked for get these as their time. That is certain only for the
 * very number asked, in a row that asks for no repetitions: 12 in half a minute may be 12 burpees.
 */
export function withHeldTimes<S extends Counted>(store: Store, log: LoggedFor, sets: S[]): S[] {
  if (!sets.some(mayBeTime)) return sets
  const content = store.get(workouts, log.source_workout_session_id ?? '')?.content_json
  const session = store.get(clientSessions, log.client_session_id ?? '')
  const seconds = secondsAsked(content, session && overridesOfSessions(store, [session]).get(session.id))
  return sets.map((set) => {
    const asked = seconds.get(`${set.program_row_id} ${set.exercise_id}`)
    const reps = set.reps_numeric ?? 0
    const isTime = asked && mayBeTime(set) && reps >= asked.least && reps <= asked.most
    return isTime ? { ...set, reps_numeric: null, duration_sec: reps } : set
  })
}

function secondsAsked(content: unknown, overrides?: RowOverrides) {
  const rows = contentRows(content)
  return new Map(
    buildLogRows(content, overrides).flatMap(({ rowId, exerciseId, amounts = [], isWithoutReps }, at) => {
      const [time, ...others] = amounts
      // "20" on a bike may be minutes.
      const isClear = rows[at]?.row.rowKind !== 'cardio' && isWithoutReps && others.length === 0
      if (!time?.asked || time.type !== 'time' || !isClear) return []
      const bounds = time.asked.split(/[-–]/).map((one) => (readAmount(one, time) ?? Number.NaN) * sizeOf(time))
      return [[`${rowId} ${exerciseId}`, { least: Math.min(...bounds), most: Math.max(...bounds) }] as const]
    }),
  )
}

import { type AmountField, type Amounts, readAmount, sizeOf, typedAmount } from '@/lib/training-log/amounts'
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

/** From a writer that knows repetitions alone, and puts the seconds of a plank or the metres of a carry there. */
const mayBeAmount = (set: Counted) => set.duration_sec === undefined && set.reps_numeric != null

/**
 * Sets whose repetitions are the seconds or metres that their row asked for get these as their time or distance. That is
 * certain only for the very number asked, in a row that asks for no repetitions: 12 in half a minute may be 12 burpees.
 */
export function withAskedAmounts<S extends Counted>(store: Store, log: LoggedFor, sets: S[]): S[] {
  if (!sets.some(mayBeAmount)) return sets
  const content = store.get(workouts, log.source_workout_session_id ?? '')?.content_json
  const session = store.get(clientSessions, log.client_session_id ?? '')
  const fields = fieldsAsked(content, session && overridesOfSessions(store, [session]).get(session.id))
  return sets.map((set) => {
    const field = fields.get(`${set.program_row_id} ${set.exercise_id}`)
    const { time, distance } = (field && mayBeAmount(set) && amountAsked(set.reps_numeric!, field)) || {}
    if (time == null && distance == null) return set
    return { ...set, reps_numeric: null, ...(time == null ? { distance_m: distance } : { duration_sec: time }) }
  })
}

/** The number as typed in the field's unit, or in seconds or metres: 2 or 120 for two minutes. */
function amountAsked(number: number, field: AmountField): Amounts | null {
  const bounds = field.asked!.split(/[-–]/).map((one) => readAmount(one, field) ?? Number.NaN)
  const isAsked = (one: number) => one >= Math.min(...bounds) && one <= Math.max(...bounds)
  if (isAsked(number)) return typedAmount(number, field)
  return isAsked(number / sizeOf(field)) ? { [field.type]: number } : null
}

function fieldsAsked(content: unknown, overrides?: RowOverrides) {
  const rows = contentRows(content)
  return new Map(
    buildLogRows(content, overrides).flatMap(({ rowId, exerciseId, amounts = [], isWithoutReps }, at) => {
      const [field, ...others] = amounts
      // "20" on a bike may be minutes.
      const isClear = rows[at]?.row.rowKind !== 'cardio' && isWithoutReps && others.length === 0
      return field?.asked && isClear ? [[`${rowId} ${exerciseId}`, field] as const] : []
    }),
  )
}

import { type DayRange, daysBetween } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { liftedKg } from '@/lib/training-log/bestSets'
import { contentRows, type StoredExerciseRow } from '@/lib/training-log/contentRows'
import { isCardioLog, toLoggedSet } from '@/lib/training-log/history'
import type { SetLog, TestedRecords } from '@/lib/training-log/records'
import { workingSets } from '@/lib/training-log/sets'
import type { DoneVolume } from '@/lib/training-log/statistics'
import type { WorkoutSection } from '@/lib/workout/records'
import { asksForSets } from '@/lib/workout/volume'
import { clients } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { testedRecords } from '../../engines/exerciseRecords'
import type { Store } from '../../store'
import { earlierContentFinder } from '../workout/earlier'
import { workouts } from '../workout/records'
import { isFinished, type WorkoutLogRow, workoutLogs } from './records'

type KeptFields =
  | 'id'
  | 'client_session_id'
  | 'source_workout_session_id'
  | 'plan_id'
  | 'is_optional'
  | 'duration_minutes'
  | 'distance_m'
  | 'completed_at'
  | 'created_at'

/** What a finished log adds to days and weeks. Its sets themselves take long to read: years of them are megabytes. */
export interface LoggedWork extends Pick<WorkoutLogRow, KeptFields> {
  log_date: string
  isCardio: boolean
  /** From 1 to 5, as the client answered. */
  effort: number
  /** Working sets by exercise, and by the row of the workout that asked for them. */
  done: (DoneVolume & { tonnes_kg: number; row_id: string | null })[]
}

const workOf = (log: WorkoutLogRow): LoggedWork => ({
  id: log.id,
  log_date: log.log_date!,
  client_session_id: log.client_session_id,
  source_workout_session_id: log.source_workout_session_id,
  plan_id: log.plan_id,
  is_optional: log.is_optional,
  duration_minutes: log.duration_minutes,
  distance_m: log.distance_m,
  completed_at: log.completed_at,
  created_at: log.created_at,
  isCardio: isCardioLog(log),
  effort: Number(log.feedback_json?.rpe),
  done: doneByRow(log.set_logs),
})

const doneByRow = (sets: SetLog[]) =>
  [...groupBy(workingSets(sets), (set) => `${set.exercise_id} ${set.program_row_id}`).values()].map((own) => ({
    exercise_id: own[0]!.exercise_id,
    row_id: own[0]!.program_row_id ?? null,
    sets: own.length,
    tonnes_kg: own.reduce((sum, set) => sum + liftedKg(toLoggedSet(set)), 0),
  }))

interface Training {
  work: LoggedWork[]
  records: Map<string, TestedRecords>
}

const trainingOf = cachedByOwner((store, clientIds): Map<string, Training> => {
  const logs = store.list(workoutLogs, { client_id: clientIds }).filter((log) => isFinished(log) && log.log_date)
  return new Map(
    [...groupBy(logs, (log) => log.client_id)].map(([clientId, own]) => [
      clientId,
      { work: own.map(workOf), records: testedRecords(own) },
    ]),
  )
})

/** So few days are read as they are: a page about all clients must not read years of each. */
const SHORT_SPAN_DAYS = 70

/** The finished logs of these days. */
export function loggedWork(store: Store, client_id: string, days: DayRange): LoggedWork[] {
  if (daysBetween(days.from, days.to) <= SHORT_SPAN_DAYS) {
    return store.list(workoutLogs, { client_id, log_date: days }).filter(isFinished).map(workOf)
  }
  const { work = [] } = trainingOf(store, [client_id])(client_id) ?? {}
  return work.filter(({ log_date }) => log_date >= days.from && log_date <= days.to)
}

/**
 * The same without the sets of rows that asked for none when the workout was done, such as runs, and warm-ups. Rows that
 * nobody can look up any more still count.
 */
export function workOnVolume(
  store: Store,
  client_id: string,
  days: DayRange,
  counts: (section: WorkoutSection, workoutType: string | undefined, row: StoredExerciseRow) => boolean = asksForSets,
): LoggedWork[] {
  const logs = loggedWork(store, client_id, days)
  const ids = [...new Set(logs.flatMap((log) => log.source_workout_session_id ?? []))]
  const contentThen = earlierContentFinder(store, ids, store.get(clients, client_id)?.timezone)
  const types = store.fieldOf(workouts, ids, 'workout_type')
  const rowsOf = (id: string, content: unknown) =>
    new Set(
      contentRows(content).flatMap(({ row, section }) => (counts(section, types.get(id), row) ? [] : (row.id ?? []))),
    )
  const now = new Map(store.list(workouts, { id: ids }).map(({ id, content_json }) => [id, rowsOf(id, content_json)]))
  return logs.map((log) => {
    const id = log.source_workout_session_id ?? ''
    const then = contentThen(id, log.log_date, () => log.completed_at ?? log.created_at)
    const rows = then ? rowsOf(id, then.content_json) : now.get(id)
    return rows?.size ? { ...log, done: log.done.filter(({ row_id }) => !row_id || !rows.has(row_id)) } : log
  })
}

/** What a finished log says about its day, without the work done. */
export type LoggedDay = Pick<
  LoggedWork,
  'id' | 'log_date' | 'client_session_id' | 'plan_id' | 'is_optional' | 'isCardio'
>

/** The same logs for a count of days: of a few weeks their sets need not be read. */
export function loggedDays(store: Store, client_id: string, days: DayRange): LoggedDay[] {
  if (daysBetween(days.from, days.to) > SHORT_SPAN_DAYS) return loggedWork(store, client_id, days)
  const own = ['id', 'log_date', 'client_session_id', 'plan_id', 'is_optional'] as const
  const fields = [...own, 'status', 'workout_type', 'activity_type'] as const
  const found = store.pick(workoutLogs, { client_id, log_date: days }, [...fields]).filter(isFinished)
  return found.map((log) => ({ ...log, isCardio: isCardioLog(log) })) as LoggedDay[]
}

/** The heaviest sets that a client has really lifted, by exercise. */
export const recordsOfClient = (store: Store, clientId: string): Map<string, TestedRecords> =>
  trainingOf(store, [clientId])(clientId)?.records ?? new Map()

import { changedFields } from '@/lib/base/objects'
import { isCardioLog } from './history'
import {
  buildLogRows,
  fillLogRows,
  type LoadUnit,
  type LogRow,
  type LogRowState,
  type RowOverrides,
  setRowHasInput,
  toSetLogs,
  unitOfSets,
} from './logEntry'
import { logTimestampForDay } from './logTime'
import {
  numberOrNull,
  type SetLog,
  type SetLogInput,
  type WorkoutLog,
  type WorkoutLogCompletion,
  type WorkoutLogInput,
} from './records'

/** A workout on a client's calendar, to be logged. */
export interface LogSessionRef {
  id: string
  /** "yyyy-MM-dd" */
  date: string
  timezone: string
  name: string
  /** The stored workout, if it still exists. */
  workoutSessionId: string | null
  planId: string | null
  cardio: boolean
  overrides: RowOverrides | null
}

/** What the log-workout dialog opens on. */
export type LogTarget = { kind: 'session'; session: LogSessionRef } | { kind: 'log'; logId: string }

/** Everything that the dialog edits. Plain data, so that unfinished work can be kept. */
export interface LogForm {
  rows: LogRow[]
  /** One for each row. */
  states: LogRowState[]
  /** Lines taken away: the sets stored for them are to be deleted. */
  removedIds: string[]
  unit: LoadUnit
  notes: string
  durationMinutes: number | null
  distanceKm: number | null
  avgHr: number | null
  maxHr: number | null
  calories: number | null
  isCompleted: boolean
}

export const EMPTY_LOG_FORM: LogForm = {
  rows: [],
  states: [],
  removedIds: [],
  unit: 'kg',
  notes: '',
  durationMinutes: null,
  distanceKm: null,
  avgHr: null,
  maxHr: null,
  calories: null,
  isCompleted: false,
}

export const findTargetLog = (logs: WorkoutLog[], target: LogTarget): WorkoutLog | undefined =>
  logs.find((log) => (target.kind === 'log' ? log.id === target.logId : log.client_session_id === target.session.id))

export const isCardioTarget = (target: LogTarget, log: WorkoutLog | undefined): boolean =>
  target.kind === 'session' ? target.session.cardio : Boolean(log && isCardioLog(log))

const isLogCompleted = (log: Pick<WorkoutLog, 'status'> | undefined) => Boolean(log) && log?.status !== 'in_progress'

const hasLoad = ({ load_numeric, load_left, load_right }: SetLog) =>
  [load_numeric, load_left, load_right].some((load) => load != null)

/** The form as it opens: the stored log, if there is one, on the rows of its workout. Loads begin in the client's unit. */
export function logFormOf(
  target: LogTarget,
  log: WorkoutLog | undefined,
  content: unknown,
  clientUnit: LoadUnit,
): LogForm {
  const isCardio = isCardioTarget(target, log)
  const overrides = target.kind === 'session' ? target.session.overrides : null
  const sets = log?.set_logs ?? []
  return {
    ...(isCardio ? { rows: [], states: [] } : fillLogRows(buildLogRows(content, overrides), sets)),
    removedIds: [],
    unit: sets.some(hasLoad) ? unitOfSets(sets) : clientUnit,
    notes: log?.notes ?? '',
    durationMinutes: log?.duration_minutes ?? null,
    distanceKm: log?.distance_m == null ? null : Number(log.distance_m) / 1000,
    avgHr: numberOrNull(log?.avg_hr),
    maxHr: numberOrNull(log?.max_hr),
    calories: numberOrNull(log?.calories_kcal),
    isCompleted: isLogCompleted(log),
  }
}

const setLogsOfForm = ({ rows, states, unit }: LogForm) => toSetLogs(rows, states, unit)

export const filledSetCount = ({ states }: LogForm) =>
  states.reduce((count, { sets }) => count + sets.filter(setRowHasInput).length, 0)

/** Whether anything is left that a workout was done by: a set, or a figure of cardio. */
export const hasContent = (form: LogForm, isCardio: boolean): boolean =>
  isCardio
    ? [form.durationMinutes, form.distanceKm, form.avgHr, form.maxHr, form.calories].some(Boolean)
    : filledSetCount(form) > 0

/** Lines that hold nothing any more. */
const emptiedIds = ({ states, removedIds }: LogForm) => [
  ...removedIds,
  ...states.flatMap(({ sets }) => sets.filter((set) => !setRowHasInput(set)).map((set) => set.id)),
]

const whole = (value: number | null) => value && Math.round(value)

export const notesOf = ({ notes }: LogForm) => notes.trim() || null

const figuresOf = (form: LogForm, isCardio: boolean): LogFigures => ({
  duration_minutes: whole(form.durationMinutes),
  ...(isCardio && {
    distance_m: form.distanceKm && Math.round(form.distanceKm * 1000),
    avg_hr: whole(form.avgHr),
    max_hr: whole(form.maxHr),
    calories_kcal: whole(form.calories),
  }),
})

/** What two forms would store. Further empty lines are no change. */
export const storedPartsOf = (form: LogForm) => ({
  sets: setLogsOfForm(form),
  figures: figuresOf(form, true),
  notes: notesOf(form),
  isCompleted: form.isCompleted,
})

type LogFigures = Omit<WorkoutLogCompletion, 'notes'>

export interface LogWrite {
  figures: LogFigures
  sets: SetLogInput[]
  setIdsToDelete: string[]
}

/** One weight: its number says nothing without the unit, nor the unit without a number. */
const LOAD_FIELDS = ['load_numeric', 'load_unit', 'load_left', 'load_right']

/**
 * Knows what the server may hold of the log that one opening of the dialog writes to: which of its sets are to be
 * deleted, and what a save that failed may have stored. What the coach left alone since the last save is not sent: the
 * client may be correcting it.
 */
export class LogMemory {
  readonly #setIds: Set<string>
  /** All sets that were ever shown or sent here. */
  readonly #seen: Set<string>
  /** The fields sent since the last save that got through, by set, and such figures. */
  readonly #triedFields = new Map<string, Set<string>>()
  readonly #triedFigures = new Set<string>()
  /** What the coach has seen and tried to store as the note of a set since then. */
  readonly #seenNotes = new Map<string, Set<string>>()

  constructor(start: LogForm, stored: Pick<SetLog, 'id'>[] = []) {
    this.#setIds = new Set(setLogsOfForm(start).map(({ id }) => id))
    this.#seen = new Set(stored.map(({ id }) => id))
  }

  /** What to send for this state. A request that fails may have arrived all the same: its sets count as known. */
  writeOf(form: LogForm, before: LogForm, isCardio: boolean): LogWrite {
    const sets = isCardio ? [] : setLogsOfForm(form)
    const setsBefore = new Map(setLogsOfForm(before).map((set) => [set.id, set]))
    for (const set of sets) {
      this.#setIds.add(set.id)
      this.#seen.add(set.id)
      const old = setsBefore.get(set.id)
      const differing = Object.keys(changedFields<Partial<SetLog>>(old ?? {}, set))
      const changed = differing.filter((field) => !LOAD_FIELDS.includes(field))
      const isLoadHere = hasLoad(set) || (old && hasLoad(old))
      if (isLoadHere && changed.length < differing.length) changed.push(...LOAD_FIELDS)
      const tried = this.#triedFields.get(set.id) ?? []
      if (changed.length > 0) this.#triedFields.set(set.id, new Set([...tried, ...changed]))
      const seen = this.#seenNotes.get(set.id) ?? []
      this.#seenNotes.set(set.id, new Set([...seen, old?.notes ?? '', set.notes ?? '']))
    }
    const figures = figuresOf(form, isCardio)
    for (const field of Object.keys(changedFields(figuresOf(before, true), figures))) this.#triedFigures.add(field)
    return {
      sets: sets.flatMap((set) => {
        const changed = this.#triedFields.get(set.id)
        return changed ? { ...set, changed: [...changed], seen_notes: [...this.#seenNotes.get(set.id)!] } : []
      }),
      figures: Object.fromEntries(Object.entries(figures).filter(([field]) => this.#triedFigures.has(field))),
      setIdsToDelete: isCardio ? [] : emptiedIds(form).filter((id) => this.#setIds.has(id)),
    }
  }

  saved() {
    this.#triedFields.clear()
    this.#triedFigures.clear()
    this.#seenNotes.clear()
  }

  deleted(ids: string[]) {
    for (const id of ids) {
      this.#setIds.delete(id)
      // Filled in again, it has to be stored again.
      this.#triedFields.set(id, new Set(['id']))
    }
  }

  /** Whether somebody has logged sets that don't show here. */
  lacks = (stored: Pick<SetLog, 'id'>[]) => stored.some(({ id }) => !this.#seen.has(id))
}

/** The whole log of a calendar session, as it is created or updated. One that was completed stays so, and its moment too. */
export function sessionLogInput(
  session: LogSessionRef,
  log: WorkoutLog | undefined,
  form: LogForm,
  { figures, sets }: Pick<LogWrite, 'figures' | 'sets'>,
  ids: Pick<WorkoutLogInput, 'id' | 'org_id' | 'client_id' | 'client_session_id'>,
  now = new Date(),
): WorkoutLogInput {
  const completed_at = form.isCompleted
    ? (isLogCompleted(log) && log?.completed_at) || logTimestampForDay(session.date, session.timezone, now)
    : undefined
  return {
    ...ids,
    ...(session.workoutSessionId && { workout_session_id: session.workoutSessionId }),
    ...(session.planId && { client_plan_id: session.planId }),
    status: form.isCompleted ? 'completed' : 'in_progress',
    ...(completed_at && { completed_at }),
    ...figures,
    ...(sets.length > 0 && { set_logs: sets }),
    ...(session.cardio && { source: log?.source ?? 'manual', started_at: startOf(completed_at, form, log) }),
  }
}

function startOf(completedAt: string | undefined, { durationMinutes }: LogForm, log: WorkoutLog | undefined) {
  const isRecorded = log?.source === 'device'
  if (isRecorded || !completedAt || durationMinutes === null) return log?.started_at ?? completedAt ?? null
  return new Date(Date.parse(completedAt) - durationMinutes * 60_000).toISOString()
}

import { newId } from '@/lib/base/ids'
import { parseIntegerInput, roundTo } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { withMetricUnit } from '@/lib/workout/amountTexts'
import { isProgressionMetric } from '@/lib/workout/metrics'
import {
  type AmountField,
  type Amounts,
  type AmountType,
  amountField,
  amountsOf,
  amountsToStore,
  isAmountType,
} from './amounts'
import { type ContentRow, contentRows, rowExerciseName, type StoredExerciseRow } from './contentRows'
import { KG_PER_LB, loadToKg } from './loads'
import type { SetLog } from './records'
import { SET_FIELD_LABELS, type SetKind, setKindOf } from './sets'

export type LoadUnit = SetLog['load_unit']

/** One set line of the log-workout dialog. */
export interface SetEntryRow {
  id: string
  type: SetKind
  reps: number | null
  load: number | null
  rpe: number | null
  rir: number | null
  repsL: number | null
  repsR: number | null
  /** Loads per side can't be typed here. They are written back until the coach types one load for the set. */
  loadL: number | null
  loadR: number | null
  isLoadTyped: boolean
  /** In seconds, metres and kilocalories. */
  amounts?: Amounts
  origNote: string | null
  /** The unit of stored loads that are not in the dialog's unit. */
  ownUnit: LoadUnit | null
  /** What a stored set was logged in, where its exercise would have it otherwise. */
  repFields: RepFields | null
  /** The row that a stored set names, where that row is gone or holds another exercise. */
  programRowId: string | null
}

export type RepFields = 'total' | 'sides' | 'both'

/** What the coach has entered for one exercise. */
export interface LogRowState {
  note: string
  sets: SetEntryRow[]
}

/** One exercise to log, with what was prescribed for it. */
export interface LogRow {
  /** None for an exercise that only the log contains. */
  rowId: string | null
  exerciseId: string
  name: string
  unilateral: boolean
  /** What its sets are counted in besides repetitions. */
  amounts?: AmountField[]
  /** Nobody counts the repetitions of a plank. */
  isWithoutReps?: boolean
  /** "3 sets", "Reps: 8-10", "Rest: 90" */
  targetBits: string[]
  /** This week's progression. */
  progress?: string
  coachNotes?: string
  /** How many lines are offered at first. */
  setsCount: number
  prescriptions: { reps?: string; load?: string }[]
}

type Override = Partial<
  Record<'sets' | 'metric1' | 'metric2' | 'metric3' | 'rest' | 'tempo' | 'progression', string | number | null>
>

/** What one calendar session changes of its workout, by exercise row. */
export type RowOverrides = Record<string, Override>

export function newSetRow(): SetEntryRow {
  return {
    id: newId(),
    type: 'normal',
    reps: null,
    load: null,
    rpe: null,
    rir: null,
    repsL: null,
    repsR: null,
    loadL: null,
    loadR: null,
    isLoadTyped: false,
    origNote: null,
    ownUnit: null,
    repFields: null,
    programRowId: null,
  }
}

/** Only such lines are saved. */
export const setRowHasInput = ({ reps, load, rpe, rir, repsL, repsR, amounts = {} }: SetEntryRow): boolean =>
  [reps, load, rpe, rir, repsL, repsR, ...Object.values(amounts)].some((value) => value != null)

export const UNILATERAL_PATTERNS = ['single-arm', 'single-leg', 'unilateral', 'ipsilateral', 'rotation']

/** Whether sets of the exercise are logged per side: its movement pattern or one of its secondary patterns says so. */
export function isUnilateralPattern(
  exercise: { movementPattern?: string | null; secondaryPatterns?: string[] | null } | null | undefined,
): boolean {
  const patterns = [exercise?.movementPattern ?? '', ...(exercise?.secondaryPatterns ?? [])]
  return patterns.some((pattern) => UNILATERAL_PATTERNS.includes(pattern))
}

const MOST_LINES = 50
const DEFAULT_LINES = 3

/** The exercises of a stored workout's `content_json`, as a session changes them. */
export function buildLogRows(content: unknown, overrides?: RowOverrides | null): LogRow[] {
  return contentRows(content).map(({ exerciseId, row, section }) => {
    const override = (row.id && overrides?.[row.id]) || {}
    const setsCount = Math.min(
      MOST_LINES,
      Math.max(1, parseIntegerInput(textOf(override.sets ?? row.setsCount)) ?? DEFAULT_LINES),
    )
    const { bits, progression, ...counted } = metricsOf(row, section, override)
    const rest = textOf(override.rest ?? (row.hiddenRest ? '' : row.restTime))
    const tempo = textOf(override.tempo ?? row.tempo)
    const progress = textOf(override.progression ?? progression).trim()
    return {
      rowId: row.id ?? null,
      exerciseId,
      name: rowExerciseName(row) || 'Exercise',
      unilateral: isUnilateralPattern(row.exercise),
      ...counted,
      targetBits: [
        pluralize(setsCount, 'set'),
        ...bits,
        ...(rest ? [`Rest: ${rest}`] : []),
        ...(tempo ? [`Tempo: ${tempo}`] : []),
      ],
      ...(progress && { progress }),
      ...(row.coachNotesClientVisible && { coachNotes: row.coachNotesClientVisible }),
      setsCount,
      prescriptions: (row.sets ?? []).map(({ reps, load }) => ({ reps, load })),
    }
  })
}

const textOf = (value: string | number | null | undefined) => String(value ?? '')

function metricsOf(row: StoredExerciseRow, section: ContentRow['section'], override: Override) {
  const slots = [
    { type: row.metric1Type || 'reps', value: row.metric1Value, changed: override.metric1 },
    { type: row.metric2Type, value: row.metric2Value, changed: override.metric2, isHidden: row.hiddenMetric2 },
    { type: row.metric3Type, value: row.metric3Value, changed: override.metric3, isHidden: row.hiddenMetric3 },
  ]
  const bits = slots.flatMap(({ type, value, changed, isHidden }) => {
    const text = textOf(changed ?? value)
    if (isHidden || isProgressionMetric(type) || !text.trim()) return []
    return `${type ? (SET_FIELD_LABELS[type] ?? type) : 'Value'}: ${text}`
  })
  const shown = slots.filter(({ isHidden }) => !isHidden)
  const amounts = shown.flatMap(({ type, value, changed }) =>
    isAmountType(type) ? amountField(type, withMetricUnit(textOf(changed ?? value), type, textOf(value))) : [],
  )
  // Work by the clock is counted in what was done until it rang.
  const isByClock = section.isTimed === true
  if (isByClock && row.timed?.workSec && !amounts.some(({ type }) => type === 'time')) amounts.push(amountField('time'))
  return {
    bits,
    // The week's progression shows also where its column is hidden.
    progression: slots.find(({ type }) => isProgressionMetric(type))?.value,
    amounts,
    isWithoutReps: amounts.length > 0 && !isByClock && !shown.some(({ type }) => type === 'reps'),
  }
}

/** The unit that a log's loads are shown in: pounds when its first load is. */
export const unitOfSets = (sets: SetLog[]): LoadUnit => unitOf(sets.find((set) => set.load_unit)?.load_unit)

const unitOf = (unit: string | null | undefined): LoadUnit => (loadToKg(1, unit) === 1 ? 'kg' : 'lb')

/**
 * Lays stored sets onto the rows that they were logged for. What fits no row gets one of its own at the end, so that
 * every stored set is shown once.
 */
export function fillLogRows(rows: LogRow[], stored: SetLog[]): { rows: LogRow[]; states: LogRowState[] } {
  const unit = unitOfSets(stored)
  const left = new Set(stored)
  const take = (fits: (set: SetLog) => boolean) => {
    const taken = [...left].filter(fits)
    for (const set of taken) left.delete(set)
    return taken
  }
  const own = rows.map((row) => {
    const sameExercise = (set: SetLog) => set.exercise_id === row.exerciseId
    const sets = row.rowId ? take((set) => sameExercise(set) && set.program_row_id === row.rowId) : []
    return filledRow(row, sets.length > 0 ? sets : take((set) => sameExercise(set) && !set.program_row_id), unit)
  })
  const extra = [...groupBy(left, (set) => set.exercise_id)].map(([exerciseId, sets]) => {
    const row: LogRow = {
      rowId: null,
      exerciseId,
      name: sets.find((set) => set.exercise_name)?.exercise_name || 'Exercise',
      unilateral: false,
      isWithoutReps: sets.every((set) => amountsOf(set) && !hasReps(set)),
      targetBits: [],
      setsCount: 1,
      prescriptions: [],
    }
    return filledRow(row, sets, unit)
  })
  const all = [...own, ...extra]
  return { rows: all.map(({ row }) => row), states: all.map(({ state }) => state) }
}

const hasReps = ({ reps_numeric, reps_left, reps_right }: SetLog) =>
  [reps_numeric, reps_left, reps_right].some((reps) => reps != null)

/** What was logged has its field also where the row asks for something else. */
function filledRow(row: LogRow, stored: SetLog[], unit: LoadUnit): { row: LogRow; state: LogRowState } {
  const asked = row.amounts ?? []
  const logged = new Set(
    stored.flatMap((set) =>
      Object.entries(amountsOf(set) ?? {}).flatMap(([type, amount]) => (amount == null ? [] : (type as AmountType))),
    ),
  )
  const more = [...logged].filter((type) => !asked.some((field) => field.type === type))
  const shown = {
    ...row,
    amounts: [...asked, ...more.map((type) => amountField(type))],
    isWithoutReps: row.isWithoutReps && !stored.some(hasReps),
  }
  return { row: shown, state: stateOf(shown, stored, unit) }
}

function stateOf(row: LogRow, stored: SetLog[], unit: LoadUnit): LogRowState {
  const inOrder = stored.toSorted((a, b) => (a.set_index ?? 0) - (b.set_index ?? 0))
  const notes = inOrder.map((set) => set.notes?.trim() || null)
  const note = notes.find(Boolean) ?? ''
  const sets = inOrder.map(
    (set, index): SetEntryRow => ({
      id: set.id,
      type: setKindOf(set),
      reps: set.reps_numeric,
      load: set.load_numeric,
      rpe: set.rpe_numeric,
      rir: set.rir_numeric,
      repsL: set.reps_left,
      repsR: set.reps_right,
      loadL: set.load_left,
      loadR: set.load_right,
      isLoadTyped: false,
      amounts: amountsOf(set),
      origNote: index === notes.indexOf(note) ? null : notes[index]!,
      ownUnit: unitOf(set.load_unit) === unit ? null : unitOf(set.load_unit),
      repFields: repFieldsOf(set, row),
      programRowId: row.rowId ? null : set.program_row_id,
    }),
  )
  while (sets.length < row.setsCount) sets.push(newSetRow())
  return { note, sets }
}

function repFieldsOf(set: SetLog, row: LogRow): RepFields | null {
  const hasTotal = set.reps_numeric !== null
  const hasSides = set.reps_left !== null || set.reps_right !== null
  if (hasTotal && hasSides) return 'both'
  if (hasTotal === hasSides || hasSides === row.unilateral) return null
  return hasSides ? 'sides' : 'total'
}

/** From the other unit into this one. */
const FACTOR_TO = { kg: KG_PER_LB, lb: 1 / KG_PER_LB }

/** A load in the other unit, to two decimals. */
const converted = (load: number | null, to: LoadUnit) => load && roundTo(load * FACTOR_TO[to], 2)

/** The load as the line shows it while the dialog is in this unit. */
export const shownLoad = ({ load, ownUnit, isLoadTyped }: SetEntryRow, unit: LoadUnit): number | null =>
  ownUnit && ownUnit !== unit && !isLoadTyped ? converted(load, unit) : load

export type SetChange = Partial<
  Pick<SetEntryRow, 'type' | 'reps' | 'load' | 'rpe' | 'rir' | 'repsL' | 'repsR' | 'amounts'>
>

/** A typed load is in the dialog's unit and holds for both sides. Cleared again, it leaves the stored ones as they were. */
export const changeSet = (set: SetEntryRow, change: SetChange): SetEntryRow => ({
  ...set,
  ...change,
  ...('load' in change && { isLoadTyped: change.load !== null }),
})

const BETWEEN_NOTES = ' · '

/** What to store as a set's note: words that somebody else has written there, unseen here, stay before those typed now. */
export function noteBesideUnseen(standing: string | null, typed: string | null, seen: string[]): string | null {
  const there = standing?.trim() ?? ''
  const own = seen
    .toSorted((a, b) => b.length - a.length)
    .find((note) => there === note || there.endsWith(BETWEEN_NOTES + note))
  const unseen = own === undefined ? there : there.slice(0, -(BETWEEN_NOTES + own).length)
  return [unseen, typed].filter(Boolean).join(BETWEEN_NOTES) || null
}

const rounded = (value: number | null) => value && Math.round(value)

/** The filled lines as the server stores them, numbered within their row. */
export function toSetLogs(rows: LogRow[], states: LogRowState[], unit: LoadUnit): SetLog[] {
  return rows.flatMap((row, at) => {
    const { note, sets } = states[at]!
    return sets.filter(setRowHasInput).map(
      (set, index): SetLog => ({
        id: set.id,
        exercise_id: row.exerciseId,
        set_index: index + 1,
        reps_numeric: set.reps,
        ...amountsToStore(set.amounts),
        load_numeric: set.load,
        load_unit: (!set.isLoadTyped && set.ownUnit) || unit,
        rpe_numeric: set.rpe,
        rir_numeric: set.rir,
        reps_left: rounded(set.repsL),
        reps_right: rounded(set.repsR),
        load_left: set.isLoadTyped ? null : set.loadL,
        load_right: set.isLoadTyped ? null : set.loadR,
        set_type: set.type,
        program_row_id: row.rowId ?? set.programRowId,
        notes: [index === 0 && note.trim(), set.origNote].filter(Boolean).join(BETWEEN_NOTES) || null,
      }),
    )
  })
}

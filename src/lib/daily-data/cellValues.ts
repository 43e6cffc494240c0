/*
 * Builds the cells of one client's daily sheet from already loaded sources, as values that carry
 * their own text. createDayValues indexes the columns and the period days once and returns
 * functions that share them. cellFor first settles the cells that need no value, then hands the
 * column to the maker that byKind holds for its kind. Measured and nutrition values end in
 * numberCell, which adds the text, the judgement against the target and the origin. Finished cells
 * are kept, so changed sources need a new call of createDayValues.
 */
import { clientClockTime } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatValueWithUnit } from '@/lib/goals/overviewGoals'
import type { EffectiveValue } from '@/lib/metrics/effectiveMetrics'
import { type MetricEntry, recordedIn } from '@/lib/metrics/entries'
import { cycleDayOn, cycleLengthOn, cyclePhaseOfDay, periodStarts, periodTiming } from '@/lib/progress/cycle'
import type { TargetDay } from '@/lib/training-log/statistics'
import { type DailyDataCellValue, type DayNote, type DaySessions, EMPTY, FAILED, FUTURE } from './cells'
import type { ColumnKind, DailyDataColumn } from './columnRecords'
import { DAILY_NOTE_KEY } from './columns'
import type { EntryIndex } from './entryIndex'
import type { HabitEntry } from './habits'
import { ADHERENCE_METRIC_KEY } from './metricCatalog'
import { metricOf, missesTarget, targetForColumn, targetsInUnit } from './targets'
import { comparedUnit, inUnit } from './units'
import { isAutomaticSource, valueSourceText } from './valueSources'
import { clockOfMinutes, formatColumnValue } from './valueTexts'

/** Everything that the cells of one client are made of. */
export interface CellSources {
  columns: DailyDataColumn[]
  from: IsoDay
  to: IsoDay
  today: IsoDay
  timezone: string | null | undefined
  entries: EntryIndex
  effectiveLookup: (metric: string, date: IsoDay) => EffectiveValue | undefined
  habitAnswer: (habit: string, date: IsoDay) => HabitEntry | undefined
  sessions: ReadonlyMap<IsoDay, DaySessions>
  targetDays: ReadonlyMap<IsoDay, TargetDay>
  accountTolerance: number | null | undefined
  periodDays: IsoDay[]
  /** What counts while the marked periods don't tell. */
  usualCycle: number | undefined
  /** The kinds of columns whose source could not be read. */
  failedKinds: ReadonlySet<ColumnKind>
}

/** The server keeps and compares weights in kilograms. */
const WEIGHT_KEY = 'sys-weight'
/**
 * A weight saved without a unit counts as kilograms; other metrics without one stay unitless. An
 * empty unit is treated like a missing one.
 */
const storedUnit = ({ metric_key, unit }: Pick<MetricEntry, 'metric_key' | 'unit'>) =>
  unit || (metric_key === WEIGHT_KEY ? 'kg' : null)

/** An effective value in the unit of its column, or as a text in its own where it can't be told in that. */
export function inColumnUnit({ metricKey, unit }: DailyDataColumn, value: number): number | string {
  // The value comes without a unit of its own, so comparedUnit tells which one it is in. Callers
  // have to check the type of the result: a string can't be compared with a target.
  const own = comparedUnit(metricKey ?? '', unit)
  return inUnit(value, own, unit) ?? formatValueWithUnit(value, own)
}

/** Asked as yes or no at one time and as a percentage at another, a question has answers of both kinds. */
const isYesOrNo = ({ unit, value }: MetricEntry) => unit !== '%' && (value === 0 || value === 1)

export function createDayValues(sources: CellSources) {
  const { from, to, today, timezone, entries, effectiveLookup, habitAnswer, sessions, targetDays } = sources
  const { accountTolerance, usualCycle, failedKinds } = sources
  const columns = new Map(sources.columns.map((column) => [column.key, column]))
  const periodDays = new Set(sources.periodDays)
  const starts = periodStarts(sources.periodDays)

  // The day's targets are converted to the column's unit first, because the values they are
  // compared with are already in it.
  const targetFor = (column: DailyDataColumn, date: IsoDay) =>
    targetForColumn(column, targetsInUnit(targetDays.get(date), metricOf(column), column.unit), accountTolerance)

  // Null means that the entry can't be told in the column's unit; the callers then fall back to
  // asEntered.
  const inUnitOf = (column: DailyDataColumn, entry: MetricEntry) =>
    recordedIn(entry.value as number, entry, storedUnit(entry), column.unit)

  /** A value that can't be told in the unit of its column says its own. */
  const asEntered = ({ value, unit }: MetricEntry) => formatValueWithUnit(value!, unit)

  /** What the client recorded on that day, as the column writes it. */
  function clientValueFor(column: DailyDataColumn, date: IsoDay): string | null {
    // Nutrition entries are stored under the metric, not under the column's key, so the metric's
    // key goes first here.
    const metric = column.kind === 'nutrition' ? (column.metricKey ?? column.key) : column.key
    const entry = entries.clientEntryFor(metric, date)
    const value = entry && inUnitOf(column, entry)
    // Null is kept for a day without a client entry. An entry that can't be converted still gives
    // a text, in its own unit.
    return entry ? (value == null ? asEntered(entry) : formatColumnValue(column, value)) : null
  }

  // Expects the value in the column's unit already, as both the text and the target check rely on
  // that. With isCoachs set, the client's own record is looked up too, so that a coach's 80 over a
  // client's 82 still tells of the 82.
  function numberCell(
    column: DailyDataColumn,
    date: IsoDay,
    value: number,
    effective: EffectiveValue | undefined,
    isCoachs: boolean,
  ): DailyDataCellValue {
    const clientValue = isCoachs ? clientValueFor(column, date) : null
    // An automatic source takes precedence: the two spreads below exclude each other, so a cell
    // names one origin or none. A manual value without a client record beneath it gets none.
    const isAutomatic = isAutomaticSource(effective?.source)
    return {
      kind: 'number',
      value,
      text: formatColumnValue(column, value),
      outside: missesTarget(targetFor(column, date), value),
      corrected: effective?.source === 'client_correction',
      ...(isAutomatic && { source: effective?.source, sourceTitle: valueSourceText(effective?.source, effective) }),
      ...(!isAutomatic &&
        clientValue !== null && {
          source: 'manual',
          sourceTitle: `${valueSourceText('manual')}. The client recorded ${clientValue} that day.`,
        }),
    }
  }

  // Without a number, the words "true" and "false" decide and any other text leaves the cell
  // empty. With a number, exactly 1 means yes, and a text that is not one of those words becomes
  // the note: 0 with "travelling" is a no with that note.
  function yesNoCell({ value, text_value }: MetricEntry): DailyDataCellValue {
    const isWord = text_value === 'true' || text_value === 'false'
    if (value === null) return isWord ? { kind: 'bool', value: text_value === 'true' ? 1 : 0 } : EMPTY
    return { kind: 'bool', value: value === 1 ? 1 : 0, note: isWord ? null : text_value }
  }

  // An entry with a number comes before the effective value, which then only adds its source and
  // correction mark. The effective value itself is shown only where the day has no entered number.
  function measured(column: DailyDataColumn, date: IsoDay): DailyDataCellValue {
    const entry = entries.entryFor(column.key, date)
    const effective = effectiveLookup(column.key, date)
    if (entry && entry.value !== null) {
      // Answers of 0 or 1 without a percent sign are shown as no or yes even in a numeric column;
      // otherwise a yes would read as the number 1.
      if (column.key === ADHERENCE_METRIC_KEY && isYesOrNo(entry)) return yesNoCell(entry)
      const value = inUnitOf(column, entry)
      // A text cell is not judged against the target, since the two have no unit in common.
      if (value === null) return { kind: 'text', text: asEntered(entry) }
      return numberCell(column, date, value, effective, entry.source_type === 'manual')
    }
    // Only automatic sources may fill a day without an entered number; an effective value from
    // elsewhere leaves the cell empty. A value of 0 passes, as only null and undefined are caught.
    if (effective?.value == null || !isAutomaticSource(effective.source)) return EMPTY
    // The source is automatic by now, hence the false: there is no coach's value under which to
    // look for the client's.
    const value = inColumnUnit(column, effective.value)
    return typeof value === 'string' ? { kind: 'text', text: value } : numberCell(column, date, value, effective, false)
  }

  // Typed as a full Record, so a new column kind does not compile until it has a maker here.
  const byKind: Record<ColumnKind, (column: DailyDataColumn, date: IsoDay) => DailyDataCellValue> = {
    number: measured,
    scale: measured,
    bp: measured,
    bool: ({ key }, date) => {
      const entry = entries.entryFor(key, date)
      if (!entry) return EMPTY
      // The counterpart of the check in measured: an adherence answer such as 80, or 1 with the
      // unit "%", becomes a percentage even in a yes-or-no column. It is never marked as outside a
      // target.
      const isPercentage = key === ADHERENCE_METRIC_KEY && entry.value !== null && !isYesOrNo(entry)
      if (!isPercentage) return yesNoCell(entry)
      return {
        kind: 'number',
        value: entry.value as number,
        text: `${Math.round(entry.value as number)}%`,
        outside: false,
      }
    },
    // An answer that matches no option still gets a cell: text "Good" with number 2 keeps the
    // label "Good" and the value 2, but has no colour.
    choice: ({ key, options = [] }, date) => {
      const entry = entries.entryFor(key, date)
      if (!entry) return EMPTY
      const { value, text_value } = entry
      // An option that was removed may have left its number to a newer one: its answers keep their own name.
      const option = options.find((one) =>
        text_value ? [one.value, one.label].includes(text_value) : value !== null && one.numeric_value === value,
      )
      return {
        kind: 'choice',
        value: option?.numeric_value ?? value,
        label: option?.label ?? (text_value || String(value)),
        color: option?.color,
      }
    },
    time: ({ key }, date) => {
      const entry = entries.entryFor(key, date)
      // A written time wins over the number. The number is tested against null, so 0 minutes is
      // still turned into a clock time.
      const text = entry?.text_value || (entry?.value == null ? '' : clockOfMinutes(entry.value))
      return text ? { kind: 'time', text } : EMPTY
    },
    text: ({ key }, date) => {
      const text = entries.entryFor(key, date)?.text_value
      return text ? { kind: 'text', text } : EMPTY
    },
    habit_number: (column, date) => {
      const answer = habitAnswer(column.key, date)
      // A habit that was ticked off without a number shows as a yes; one with neither stays empty.
      // A recorded 0 goes on as a number.
      if (answer?.value == null) return answer?.completed ? { kind: 'bool', value: 1 } : EMPTY
      const value = Number(answer.value)
      return {
        kind: 'number',
        value,
        text: formatColumnValue(column, value),
        outside: missesTarget(targetFor(column, date), value),
      }
    },
    habit_bool: ({ key }, date) => {
      const answer = habitAnswer(key, date)
      // No answer and a "no" differ: without an answer the cell is empty, with an uncompleted one
      // it holds 0.
      return answer ? { kind: 'bool', value: answer.completed ? 1 : 0 } : EMPTY
    },
    nutrition: (column, date) => {
      const metric = column.metricKey as string
      const effective = effectiveLookup(metric, date)
      // Entries are asked only when there is no effective record at all. A record whose value is
      // null leaves the cell empty.
      const value = effective ? effective.value : entries.entryFor(metric, date)?.value
      return value == null ? EMPTY : numberCell(column, date, value, effective, effective?.source === 'manual')
    },
    compliance: (_column, date) => {
      const calories = effectiveLookup('sys-calories', date)?.value ?? entries.entryFor('sys-calories', date)?.value
      const target = Number(targetDays.get(date)?.nutrition?.calories ?? 0)
      // Written as !(target > 0) so that a target that is not a number is refused along with zero
      // and negative ones, before the division. For example, 1900 of 2000 calories give 95%.
      if (calories == null || !(target > 0)) return EMPTY
      const value = Math.round((calories / target) * 100)
      return { kind: 'compliance', value, text: `${value}%` }
    },
    strength: (_column, date) => {
      const day = sessions.get(date)
      // A rest day gets a cell with an empty list of sessions; a day with neither strength
      // training nor rest is empty.
      return day && (day.strength.length > 0 || day.rest)
        ? { kind: 'strength', sessions: day.strength, rest: day.rest }
        : EMPTY
    },
    cardio: (_column, date) => {
      const day = sessions.get(date)
      // Null and 0 minutes both leave the cell empty, even if the day lists cardio sessions.
      return day?.cardioMinutes ? { kind: 'cardio', minutes: day.cardioMinutes, sessions: day.cardio } : EMPTY
    },
    post_workout: ({ feedbackKey }, date) => {
      const answer = feedbackKey && sessions.get(date)?.feedback?.[feedbackKey]
      // The empty string needs its own check because Number('') is 0 and would pass as a rating. A
      // real 0 is kept, and "4" becomes the value 4 with the text "4".
      if (answer === undefined || answer === null || answer === '' || Number.isNaN(Number(answer))) return EMPTY
      return { kind: 'rating', value: Number(answer), text: String(answer) }
    },
    cycle_day: (_column, date) => {
      const day = cycleDayOn(starts, date)
      return day === null ? EMPTY : { kind: 'cycle_day', text: `Day ${day}` }
    },
    cycle_phase: (_column, date) => {
      const phase = cyclePhaseOfDay(starts, date, usualCycle)
      if (!phase) return EMPTY
      const { label, color, textColor } = phase
      return { kind: 'cycle_phase', label, color, textColor }
    },
    period: (_column, date) => {
      if (!periodDays.has(date)) return EMPTY
      // Only the first of several marked days in a row is "Day 1". With the 3rd to the 5th marked,
      // the 3rd gets it and the other two get the dot.
      const dayBefore = shiftIsoDate(date, -1)
      if (periodDays.has(dayBefore)) return { kind: 'period', display: '●' }
      // The length is asked for the day before, which still belongs to the cycle that this start
      // brings to an end.
      const expectedLength = cycleLengthOn(starts, dayBefore, usualCycle)
      return { kind: 'period', display: 'Day 1', earlyLate: periodTiming(starts, date, expectedLength) }
    },
  }

  const made = new Map<string, DailyDataCellValue>()
  /** Each cell is made once, when it is first asked for: the sheet holds years of them, the screen a few weeks. */
  function cellFor(date: IsoDay, columnKey: string): DailyDataCellValue {
    // The order matters: a coming day is FUTURE even in a column that failed or is unknown. ISO
    // days sort as text in calendar order, so plain comparison works, and both ends of the range
    // are included.
    if (date > today) return FUTURE
    const column = columns.get(columnKey)
    if (!column || date < from || date > to) return EMPTY
    // Checked before the maker runs, so a source that could not be read is not mistaken for one
    // without values.
    if (failedKinds.has(column.kind)) return FAILED
    const place = `${date} ${columnKey}`
    const known = made.get(place)
    if (known) return known
    const cell = byKind[column.kind](column, date)
    made.set(place, cell)
    return cell
  }

  /** Where the value of that day comes from. */
  function sourceFor({ key, metricKey }: DailyDataColumn, date: IsoDay): string | undefined {
    const metric = metricKey ?? key
    // The effective value's source comes first; the entry's own is used when there is none.
    return effectiveLookup(metric, date)?.source ?? entries.entryFor(metric, date)?.source_type
  }

  function noteFor(date: IsoDay): DayNote | null {
    const entry = entries.entryFor(DAILY_NOTE_KEY, date)
    // A note of nothing but spaces counts as no note. The text of a real one is returned
    // untrimmed.
    if (!entry?.text_value?.trim()) return null
    return { text: entry.text_value, time: clientClockTime(timezone, entry.created_at) }
  }

  return { cellFor, targetFor, clientValueFor, sourceFor, noteFor }
}

export type DayValues = ReturnType<typeof createDayValues>

/*
 * Works out the one figure that sums up a column's week, with its text and whether it meets the
 * week's target. The column's kind decides the source: strength and cardio are added up from the
 * sessions, the others are drawn from the seven daily cells. What a check-in said about the whole
 * week steps in only for cardio and the numeric kinds, and only when the days themselves give
 * nothing. Each result is built on one empty figure, so the target is there even when no value is.
 */
import type { IsoDay } from '@/lib/base/dates'
import { formatNumber } from '@/lib/base/formats'
import { meanOf } from '@/lib/base/numbers'
import type { EffectiveWeekValue } from '@/lib/metrics/effectiveMetrics'
import type { TargetDay } from '@/lib/training-log/statistics'
import type { CellLookup, ColumnWeekFigure, DailyDataCellValue, DaySessions } from './cells'
import { inColumnUnit } from './cellValues'
import { mostFrequentChoice, nearestEntryByValue } from './changes'
import type { DailyDataColumn } from './columnRecords'
import type { DailyLogOption } from './dailyLogRecords'
import { daysOfWeek } from './sessions'
import { type DailyDataTarget, metricOf, missesTarget, targetsInUnit, weekTargetForColumn } from './targets'
import { formatMinutesPrime, meanDecimals } from './valueTexts'

interface WeekSources {
  cellFor: CellLookup
  sessions: ReadonlyMap<IsoDay, DaySessions>
  targetDays: ReadonlyMap<IsoDay, TargetDay>
  accountTolerance: number | null | undefined
  /** What a check-in said about the week as a whole. */
  weekSummary: (weekStart: IsoDay, metric: string) => EffectiveWeekValue | undefined
  today: IsoDay
}

/**
 * Cells of another kind are dropped, so a mean runs over the answered days only and a gap doesn't
 * count as 0. The cast is needed because a generic kind doesn't narrow the union.
 */
const valuesOf = <Kind extends 'number' | 'rating' | 'compliance' | 'bool'>(cells: DailyDataCellValue[], kind: Kind) =>
  cells.flatMap((cell) => (cell.kind === kind ? (cell as { value: number }).value : []))

/** The figure of a column for the week that begins on a day. */
export function columnWeekFigure(column: DailyDataColumn, weekStart: IsoDay, sources: WeekSources): ColumnWeekFigure {
  const { cellFor, sessions, targetDays, accountTolerance, today } = sources
  const days = daysOfWeek(weekStart)
  // Each day's targets are put into the column's unit before they are averaged, so that the mean
  // can be compared with the values shown.
  const target = weekTargetForColumn(
    column,
    days.map((date) => targetsInUnit(targetDays.get(date), metricOf(column), column.unit)),
    accountTolerance,
  )
  const none: ColumnWeekFigure = { value: null, text: '—', met: null, target }
  // For figures that aren't judged: `met` stays null.
  const plain = (value: number, text: string): ColumnWeekFigure => ({ ...none, value, text })
  const judged = (value: number, text: string) => ({ ...plain(value, text), met: isMet(target, value) })
  // A summary from any other source is ignored.
  const answered = () => {
    const summary = column.metricKey ? sources.weekSummary(weekStart, column.metricKey) : undefined
    return summary?.source === 'week_answer' ? summary : undefined
  }
  // A function, so that strength and cardio, which read the sessions, look up no cells.
  const cells = () => days.map((date) => cellFor(date, column.key))

  switch (column.kind) {
    case 'strength': {
      // A week still to come stays empty, while one that has begun without a session shows 0.
      if (weekStart > today) return none
      const count = days.reduce((sum, date) => sum + (sessions.get(date)?.strength.length ?? 0), 0)
      return plain(count, String(count))
    }
    case 'cardio': {
      const done = days.reduce((sum, date) => sum + (sessions.get(date)?.cardioMinutes ?? 0), 0)
      // No logged minutes give way to the answer of the check-in: 0 logged and 90 answered reads
      // "1h 30′". The two are never added.
      const minutes = done || answered()?.sum
      return minutes == null ? none : judged(minutes, formatMinutesPrime(minutes))
    }
    case 'number':
    case 'scale':
    case 'bp':
    case 'nutrition':
    case 'habit_number': {
      const values = valuesOf(cells(), 'number')
      const summary = values.length ? undefined : answered()
      // The average comes first, as the days are averaged too; a sum is used only when there is
      // none.
      const said = summary?.avg ?? summary?.sum
      const value = values.length ? meanOf(values) : said == null ? null : inColumnUnit(column, said)
      // A string from the conversion is shown as it is, with no number to judge.
      if (typeof value === 'string') return { ...none, text: value }
      // The unrounded mean is judged: 69.96 may read "70.0" and still miss a minimum of 70.
      return value === null ? none : judged(value, formatNumber(value, meanDecimals(column, value)))
    }
    case 'bool':
    case 'habit_bool': {
      const answers = valuesOf(cells(), 'bool')
      if (answers.length === 0) return none
      // A day without an answer to a habit counts as not done.
      const past = Math.max(1, days.filter((date) => date <= today).length)
      // Three yes in four days so far make 75% for a habit; a yes/no question with just those
      // three answers has 100%. The minimum of 1 above keeps the division from being by 0.
      const yes = answers.filter((answer) => answer === 1).length
      const percent = Math.round((yes / (column.kind === 'bool' ? answers.length : past)) * 100)
      return plain(percent, `${percent}%`)
    }
    case 'choice':
      return choiceFigure(column, cells(), none)
    case 'post_workout': {
      const ratings = valuesOf(cells(), 'rating')
      return ratings.length ? plain(meanOf(ratings), formatNumber(meanOf(ratings), 1)) : none
    }
    case 'compliance': {
      const shares = valuesOf(cells(), 'compliance')
      return shares.length ? plain(meanOf(shares), `${formatNumber(meanOf(shares), 1)}%`) : none
    }
    default:
      return none
  }
}

/**
 * A target in a unit of its own gives null here, because `missesTarget` returns false for it and
 * it would otherwise pass as met.
 */
const isMet = (target: DailyDataTarget | null, value: number) =>
  target && !target.unit ? !missesTarget(target, value) : null

type ChoiceCell = Extract<DailyDataCellValue, { kind: 'choice' }>

/** A week in which an answer was called otherwise names it as it was then. */
function wordedAsGiven(option: DailyLogOption | undefined, choices: ChoiceCell[]): DailyLogOption | undefined {
  // The option keeps its present name if even one of the matching answers bears it; otherwise the
  // label of the first one is taken.
  const given = choices.filter((choice) => choice.value === option?.numeric_value)
  if (!option || given.length === 0 || given.some(({ label }) => label === option.label)) return option
  const { label } = given[0]!
  return { ...option, value: label, label }
}

function choiceFigure(
  { options = [], ordered }: DailyDataColumn,
  cells: DailyDataCellValue[],
  none: ColumnWeekFigure,
): ColumnWeekFigure {
  const choices = cells.flatMap((cell) => (cell.kind === 'choice' ? cell : []))
  // Ordered answers are averaged by their numbers: 3, 4 and 4 give a value of about 3.67, while
  // the text is the label of the option found for it.
  if (ordered && options.length > 0) {
    const values = choices.flatMap((choice) => choice.value ?? [])
    if (values.length === 0) return none
    const value = meanOf(values)
    const option = wordedAsGiven(nearestEntryByValue(options, value), choices)
    return { ...none, value, text: option?.label ?? formatNumber(value, 1), option }
  }
  // Labels are turned into option values before counting; one that no option bears any more is
  // counted under itself.
  const answerOf = (label: string) => options.find((option) => option.label === label)?.value ?? label
  const winner = mostFrequentChoice(
    choices.map((choice) => answerOf(choice.label)),
    options,
  )
  if (!winner) return none
  const { value, label, count } = winner
  const option = options.find((one) => one.value === value) ?? { value, label }
  // Unordered answers have no mean, so `value` stays null and the count tells how often the winner
  // was given.
  return { ...none, text: `${label} ×${count}`, option, count }
}

/*
 * Turns weekly figures of a column into the short texts of a panel: one week's figure, the change
 * between two weeks, a four-week average and a hint on direction. The average has the form of a
 * week's figure, so it can be passed on to the summary and change functions like any week. The
 * column's kind decides the wording throughout, and a dash stands where there is nothing to tell.
 */
import { formatNumber } from '@/lib/base/formats'
import { meanOf, roundTo } from '@/lib/base/numbers'
import type { ColumnWeekFigure } from './cells'
import type { DailyDataColumn } from './columnRecords'
import type { DailyLogOption } from './dailyLogRecords'
import { formatMinutesPrime, meanDecimals, unitAfterNumber } from './valueTexts'

type Figure = Pick<ColumnWeekFigure, 'value' | 'text'> & { option?: DailyLogOption }

/** A week's figure with its unit: "72.5 kg", "3 sessions", "80%". */
export function weekSummaryText(column: DailyDataColumn, { value, text, option }: Figure): string {
  // A zero is a real figure and goes on; only null without an option gives the dash.
  if (value === null && !option) return '–'
  switch (column.kind) {
    case 'bool':
    case 'habit_bool':
      return `${Math.round(value as number)}%`
    case 'choice':
      return text
    case 'strength':
      return `${value} ${value === 1 ? 'session' : 'sessions'}`
    case 'cardio':
      return formatMinutesPrime(value as number)
    case 'compliance':
      return `${formatNumber(value, 1)}%`
    default:
      return `${text}${unitAfterNumber(column.unit)}`
  }
}

const WHOLE_UNITS = ['kcal', 'g', '%']

/** How far one week lies from another: "−1.2 kg", "Low → High". */
export function weekChangeText(column: DailyDataColumn, from: Figure, to: Figure): string {
  // Choices are compared by the stored answer and not by the number or label.
  if (column.kind === 'choice') {
    if (!from.option || !to.option) return '–'
    return from.option.value === to.option.value ? 'same' : `${from.option.label} → ${to.option.label}`
  }
  if (from.value === null || to.value === null) return '–'
  const difference = to.value - from.value
  // The sign is set apart from the size, which is formatted without one: 72.5 to 71.3 gives "−"
  // and 1.2. No change has no sign.
  const sign = difference > 0 ? '+' : difference < 0 ? '−' : ''
  return `${sign}${sizeText(column, Math.abs(difference), to.value)}`
}

function sizeText(column: DailyDataColumn, size: number, mean: number): string {
  const { kind, decimals, unit, custom } = column
  if (kind === 'cardio') return formatMinutesPrime(size)
  if (kind === 'strength') return String(size)
  if (kind === 'bool' || kind === 'habit_bool') return `${Math.round(size)} pts`
  // Means of whole numbers can differ by less than one, so such columns show a tenth, except in
  // kcal, g and %, where the column's own decimals hold.
  const hasTenth = kind === 'scale' || kind === 'post_workout' || (decimals === 0 && !WHOLE_UNITS.includes(unit ?? ''))
  // A coach's own metric changes by what its weeks show.
  const places = custom ? meanDecimals(column, mean) : hasTenth ? 1 : decimals
  return `${formatNumber(size, places)}${unitAfterNumber(unit)}`
}

/** The mean of the last four weeks, as far as they have a value, in the form of a week's figure. */
export function fourWeekAverage(column: DailyDataColumn, figures: ColumnWeekFigure[]): Figure | null {
  // The last four weeks are taken before empty ones drop out: 5, none, 7, none, 9 averages 7 and 9
  // to 8, and the 5 is not drawn in.
  const values = figures.slice(-4).flatMap((figure) => figure.value ?? [])
  if (values.length === 0) return null
  const value = meanOf(values)
  if (column.kind === 'strength') return { value: roundTo(value, 1), text: String(roundTo(value, 1)) }
  if (column.kind === 'choice') {
    // The mean is rounded to find an answer: 2.6 looks for number 3. If no option has that number,
    // the mean itself is the text.
    const option = column.options?.find((one) => one.numeric_value === Math.round(value))
    return { value, text: option?.label ?? formatNumber(value, 1), option }
  }
  return { value, text: formatNumber(value, meanDecimals(column, value)) }
}

/** What a rise of the column means. */
export function directionHint({ direction, custom }: Pick<DailyDataColumn, 'direction' | 'custom'>): string {
  if (direction === 'up') return 'Higher is better: changes show green or red'
  if (direction === 'down') return 'Lower is better: changes show green or red'
  return custom
    ? 'Your own metric with no direction set: changes show gray'
    : "Better depends on the client's goal: changes show gray"
}

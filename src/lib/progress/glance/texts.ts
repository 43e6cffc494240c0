import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatInt, formatNumber } from '@/lib/base/formats'
import { toTenth } from '@/lib/base/numbers'
import { formatSignedPercent } from '@/lib/base/signed'
import { pluralize } from '@/lib/base/text'
import type { GlanceNutritionDay, GlanceSleepQuestion } from './week'

/** "850", "8k", "12.3k" */
export function formatCompactCount(value: number): string {
  const whole = Math.round(value)
  return Math.abs(whole) < 1000 ? String(whole) : `${tenths(value / 1000)}k`
}

/** To a tenth, and without one where there is none: "7", "7.5". */
const tenths = (value: number) => String(toTenth(value))

const isScale = (unit: string) => unit.startsWith('/')

/** The unit after a number: "72.5 kg", "7/10". Steps and things without a unit need none. */
export const glanceUnit = (unit: string) => (!unit || unit === 'steps' ? '' : isScale(unit) ? unit : ` ${unit}`)

export function formatGlanceValue(value: number | null | undefined, unit: string, decimals: number): string {
  if (value == null) return '-'
  return unit === 'steps' ? formatCompactCount(value) : formatNumber(value, decimals)
}

/** "−0.4 kg vs week before" */
export function formatWeekDelta(delta: number | null | undefined, unit: string, decimals: number): string | null {
  if (delta == null) return null
  const size = formatGlanceValue(Math.abs(unit === 'steps' ? Math.round(delta) : delta), unit, decimals)
  const sign = /[1-9]/.test(size) ? (delta > 0 ? '+' : '−') : '±'
  return `${sign}${size}${isScale(unit) ? '' : glanceUnit(unit)} vs week before`
}

type Bound = number | null | undefined

/** "8-10k", "8k" */
export function formatStepsGoal(min: Bound, max: Bound): string {
  if (min != null && max != null && max > min) {
    return `${max < 1000 ? formatCompactCount(min) : tenths(min / 1000)}-${formatCompactCount(max)}`
  }
  const bound = min ?? max
  return bound == null ? '' : formatCompactCount(bound)
}

/** "7-9 h", "7.5 h" */
export function formatHoursGoal(min: Bound, max: Bound): string {
  if (min != null && max != null && max > min) return `${tenths(min)}-${tenths(max)} h`
  const bound = min ?? max
  return bound == null ? '' : `${tenths(bound)} h`
}

/** The labels where they are few and short, else their number. */
export function summarizeQuestionLabels(labels: string[]): string {
  const text = labels.join(', ')
  return labels.length <= 3 && text.length <= 34 ? text : pluralize(labels.length, 'question')
}

const WEEKDAYS = ['Su', 'Mo', 'Tu', 'We', 'Th', 'Fr', 'Sa']

export function dayHeaderParts(day: IsoDay) {
  const date = fromIsoDate(day)
  return { weekday: WEEKDAYS[date.getDay()]!, date: date.getDate() }
}

/** Minutes after midnight: "23:30". */
export function formatClockMinutes(minutes: number): string {
  const whole = Math.round(minutes)
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}

/** An average of answers of a kind, or one of them. */
const formatAnswer = (value: number, kind: GlanceSleepQuestion['kind']) =>
  kind === 'time' ? formatClockMinutes(value) : formatNumber(value, 1)

export const formatAnswerAverage = (value: Bound, kind: GlanceSleepQuestion['kind'] = 'number') =>
  value == null ? '-' : formatAnswer(value, kind)

export function formatQuestionSummary({ kind, yes, answered, avg }: GlanceSleepQuestion): string {
  if (kind !== 'yesno') return formatAnswerAverage(avg, kind)
  return answered ? `${yes} of ${answered}` : '-'
}

/** "75%" */
export const formatShare = (share: Bound) => (share == null ? '-' : `${Math.round(share * 100)}%`)

/** With one decimal, or a dash without a value. */
export const formatTenth = (value: Bound) => (value == null ? '-' : formatNumber(value, 1))

export interface TooltipLine {
  label: string
  value?: string
}

const MACRO_LABELS = { protein: 'Protein', carbs: 'Carbs', fat: 'Fat' } as const

/** What a day's food came to, next to its goal. Without `today` no day is still to come. */
export function nutritionDayLines(day: GlanceNutritionDay, today: IsoDay | null): TooltipLine[] {
  const lines: TooltipLine[] = [{ label: formatDayLabel(day.date) }]
  if (today !== null && day.date > today) return [...lines, { label: 'not yet' }]
  if (day.status === 'nodata' || day.status === 'not_logging') return [...lines, { label: 'not logged' }]
  if (day.status === 'nogoal') return [...lines, { label: 'no goal' }]
  const { calories, goal_calories: goal } = day
  if (calories !== null && goal) {
    lines.push({
      label: `Calories ${formatInt(calories)} of ${formatInt(goal)}`,
      value: formatSignedPercent(((calories - goal) / goal) * 100),
    })
  } else if (calories !== null) {
    lines.push({ label: `Calories ${formatInt(calories)}` })
  }
  const judged = (Object.keys(MACRO_LABELS) as (keyof typeof MACRO_LABELS)[]).filter((key) => day.macros[key] !== null)
  const off = judged.filter((key) => day.macros[key] !== 'on')
  if (off.length > 0) lines.push({ label: `off on ${off.map((key) => MACRO_LABELS[key]).join(', ')}` })
  else if (judged.length > 0) lines.push({ label: 'all macros on target' })
  return lines
}

/** Whether a usual share is a good one: from three quarters on it is, below one half it isn't. */
export function usualShareTone(share: Bound): 'ok' | 'miss' | null {
  if (share == null) return null
  return share >= 0.75 ? 'ok' : share < 0.5 ? 'miss' : null
}

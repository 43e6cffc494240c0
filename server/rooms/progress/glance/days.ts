import type { IsoDay } from '@/lib/base/dates'
import { average, roundTo } from '@/lib/base/numbers'
import type { EffectiveMetricDay } from '@/lib/metrics/effectiveMetrics'
import type { GlanceTrend } from '@/lib/progress/glance/week'
import type { TargetDay } from '@/lib/training-log/statistics'

/** What every part of the week at a glance is worked out from. */
export interface GlanceDays {
  /** The seven days of the week that is shown. */
  week: IsoDay[]
  /** The days of up to eight weeks before it, each in the order of the shown one. */
  usual: IsoDay[][]
  today: IsoDay
  /** As coaches read them, carbohydrate on the organisation's basis. */
  values: ReadonlyMap<IsoDay, EffectiveMetricDay['values']>
  targets: ReadonlyMap<IsoDay, TargetDay>
  /** Nothing was asked of the client on this day: what was reached counts, and nothing was missed. */
  isPaused: (day: IsoDay) => boolean
  /** What the client answered for the week that begins on a day, as a daily average. */
  answeredFor: (week: IsoDay, metric: string) => number | null
}

/** Without days to come: nothing can be said of these yet. */
export const valueOn = ({ values, today }: GlanceDays, metric: string, day: IsoDay): number | null =>
  day <= today ? (values.get(day)?.[metric]?.value ?? null) : null

export const valuesOn = (days: GlanceDays, metric: string, dates: IsoDay[]): number[] =>
  dates.flatMap((date) => valueOn(days, metric, date) ?? [])

/** For what adds up over a day: today has only begun. */
export const fullDays = ({ today }: GlanceDays, dates: IsoDay[]) => dates.filter((date) => date < today)

/** Where none of these days has a value, what the client answered for the whole week stands for each day of it. */
export function valuesOfWeek(days: GlanceDays, metric: string, week: IsoDay[], counted = week): number[] {
  const values = valuesOn(days, metric, counted)
  const answer = values.length > 0 ? null : days.answeredFor(week[0]!, metric)
  return answer === null ? values : week.map(() => answer)
}

/** One part of the glance: the week itself, how it compares, and what each weekday is usually like. */
export interface PartFigures<Week, Usual, Weekday> {
  week: Week
  usual: Usual | null
  weekdays: (Weekday | null)[]
  /** The past days of the week on which this part was missed. */
  missed: IsoDay[]
}

/** What each weekday of the usual weeks comes to. */
export const byWeekday = <Result>({ week, usual }: GlanceDays, sumUp: (days: IsoDay[]) => Result): Result[] =>
  week.map((_, weekday) => sumUp(usual.map((days) => days[weekday]!)))

export const mean = average

/** Fewer weeks say nothing about what is usual. */
const LEAST_USUAL_WEEKS = 2

interface Comparison {
  now: number | null
  usual: number | null
  /** How many of the usual weeks have anything to say. */
  weeks: number
}

const trend = (difference: number, least: number): GlanceTrend =>
  Math.abs(difference) < least ? 'same' : difference > 0 ? 'better' : 'worse'

/** Ten points make a difference between shares, of which the higher is the better one. */
export function shareTrend({ now, usual, weeks }: Comparison, { lowerIsBetter = false } = {}): GlanceTrend {
  if (now === null || usual === null || weeks < LEAST_USUAL_WEEKS) return null
  return trend(roundTo(lowerIsBetter ? usual - now : now - usual, 3), 0.1)
}

/** Five percent make a difference between averages, of which the higher is the better one. */
export function averageTrend({ now, usual, weeks }: Comparison, { lowerIsBetter = false } = {}): GlanceTrend {
  if (now === null || usual === null || weeks < LEAST_USUAL_WEEKS) return null
  const rise = usual === 0 ? Math.sign(now) : (now - usual) / Math.abs(usual)
  return trend(roundTo(lowerIsBetter ? -rise : rise, 3), 0.05)
}

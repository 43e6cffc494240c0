/*
 * Sums up what the daily log asks about the night besides the hours slept. sleepColumns picks the
 * columns, clockValues reads their clock times as minutes, and sleepAnswers works out the figures
 * of the week, of the weeks before it and of each weekday. sleepAnswers reads nothing but the days
 * it is given, so the clock times have to be merged into those days first.
 */
import type { IsoDay } from '@/lib/base/dates'
import type { ColumnKind, DailyDataColumn } from '@/lib/daily-data/columnRecords'
import type { MetricDirection } from '@/lib/daily-data/directions'
import { clockToMinutes } from '@/lib/metrics/coachEntry'
import type { GlanceSleepQuestion, GlanceUsual, GlanceUsualDay } from '@/lib/progress/glance/week'
import { type DayValues, valuesByDay } from '../../../engines/dayValues'
import type { Store } from '../../../store'
import { metricEntries } from '../../metrics/entries'
import { averageTrend, byWeekday, type GlanceDays, mean, shareTrend, valueOn, valuesOn } from './days'

/**
 * A column kind left out here is dropped by sleepColumns, which is what lets sleepAnswers take its
 * kind as given.
 */
const KINDS: Partial<Record<ColumnKind, GlanceSleepQuestion['kind']>> = {
  bool: 'yesno',
  time: 'time',
  scale: 'number',
  number: 'number',
}

/** What else the daily log asks about the night. */
export const sleepColumns = (columns: DailyDataColumn[]) =>
  columns.filter(({ group, key, kind }) => group === 'sleep' && key !== 'sys-sleep' && KINDS[kind])

/** Clock times as minutes, also where only the text was recorded. */
export function clockValues(store: Store, client_id: string, columns: DailyDataColumn[], days: [IsoDay, IsoDay]) {
  const keys = columns.filter(({ kind }) => kind === 'time').map(({ key }) => key)
  if (keys.length === 0) return new Map<IsoDay, DayValues>()
  const [from, to] = days
  const recorded = store.list(metricEntries, { client_id, metric_key: keys, recorded_date: { from, to } })
  // A recorded number wins, also a 0 for midnight, as ?? passes over only null and undefined; the
  // text is parsed when there is none.
  return valuesByDay(
    recorded.map((entry) => ({ ...entry, value: entry.value ?? clockToMinutes(entry.text_value ?? '') })),
  )
}

type Usual = NonNullable<GlanceUsual['sleep_questions']>[string]
type Weekday = NonNullable<GlanceUsualDay['sleep_questions']>[string]

interface SleepAnswers {
  question: GlanceSleepQuestion
  usual: Usual
  weekdays: (Weekday | null)[]
}

export function sleepAnswers(
  days: GlanceDays,
  { key, label, kind: columnKind }: DailyDataColumn,
  direction: MetricDirection,
): SleepAnswers {
  const kind = KINDS[columnKind]!
  const answersOn = (dates: IsoDay[]) => valuesOn(days, key, dates)
  const averageOf = kind === 'time' ? clockMean : mean
  const week = answersOn(days.week)
  const before = answersOn(days.usual.flat())
  // Counts the earlier weeks with at least one answer, not all the weeks looked at.
  const weeks = days.usual.filter((dates) => answersOn(dates).length > 0).length
  const isYesNo = kind === 'yesno'
  const lowerIsBetter = direction === 'down'
  // Neither an early nor a late hour is the better one by itself, and of a coach's own question nobody may have said.
  const isJudged = kind !== 'time' && direction !== 'neutral'

  const comparison = { now: averageOf(week), usual: averageOf(before), weeks }
  const shares = { now: yesShare(week), usual: yesShare(before), weeks }
  return {
    question: {
      key,
      label,
      kind,
      answered: week.length,
      yes: isYesNo ? countYes(week) : 0,
      lower_is_better: lowerIsBetter,
      avg: comparison.now,
      days: days.week.map((date) => ({ date, value: valueOn(days, key, date) })),
    },
    usual: isYesNo
      ? {
          trend: isJudged ? shareTrend(shares, { lowerIsBetter }) : null,
          week_pct: shares.now,
          usual_pct: shares.usual,
        }
      : { trend: isJudged ? averageTrend(comparison, { lowerIsBetter }) : null, usual_avg: comparison.usual },
    weekdays: byWeekday(days, (dates) => {
      const values = answersOn(dates)
      // Past this point there is at least one answer, so neither the share nor the mean can be
      // null.
      if (values.length === 0) return null
      if (isYesNo) return { kind: 'yesno', pct: yesShare(values)!, yes: countYes(values), answered: values.length }
      return { kind, avg: averageOf(values)! }
    }),
  }
}

const countYes = (values: number[]) => values.filter((value) => value > 0.5).length
const yesShare = (values: number[]) => (values.length ? countYes(values) / values.length : null)

const DAY_MINUTES = 1440

/** The middle of clock times: of 23:30 and 0:30 that is midnight, not noon. */
export function clockMean(minutes: number[]): number | null {
  if (minutes.length === 0) return null
  const angles = minutes.map((value) => (value / DAY_MINUTES) * 2 * Math.PI)
  const sum = (part: (angle: number) => number) => angles.reduce((total, angle) => total + part(angle), 0)
  // Each time is a point on a circle, and the direction of their sum is the middle. 1410 and 30
  // minutes lie at -7.5 and +7.5 degrees: the sines cancel out, the angle is 0 and so is the
  // result, where a plain mean gives 720.
  const middle = (Math.atan2(sum(Math.sin), sum(Math.cos)) / (2 * Math.PI)) * DAY_MINUTES
  // atan2 gives negative angles for times after noon: 1320 and 1380 come out as -90, which becomes
  // 1350, or 22:30. The remainder turns a full 1440 back into 0.
  return (Math.round(middle) + DAY_MINUTES) % DAY_MINUTES
}

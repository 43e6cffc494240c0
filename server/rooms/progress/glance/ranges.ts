import type { IsoDay } from '@/lib/base/dates'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import {
  boundsOf,
  type DailyDataTarget,
  missesTarget,
  targetForColumn,
  weekTargetForColumn,
} from '@/lib/daily-data/targets'
import { averageTrend, byWeekday, fullDays, type GlanceDays, mean, valueOn, valuesOfWeek, valuesOn } from './days'

/**
 * A figure that is measured against a daily range: steps, hours of sleep. The targets are those of its column in Daily
 * Data, so a day is on target in both places or in neither.
 */
export function rangeFigures(days: GlanceDays, column: DailyDataColumn, { growsByDay }: { growsByDay: boolean }) {
  const targetOn = (date: IsoDay) => targetForColumn(column, days.targets.get(date), null)
  const isReached = (target: DailyDataTarget | null, value: number | null) =>
    target !== null && value !== null && !missesTarget(target, value)

  const weekTarget = weekTargetForColumn(
    column,
    days.week.map((date) => days.targets.get(date)),
    null,
  )
  const { min: target_min, max: target_max } = boundsOf(weekTarget)
  const bound = target_min ?? target_max
  const avg = mean(valuesOfWeek(days, column.key, days.week, growsByDay ? fullDays(days, days.week) : days.week))
  const week = days.week.map((date) => {
    const [value, target] = [valueOn(days, column.key, date), targetOn(date)]
    const { min, max } = boundsOf(target)
    return { date, value, bound: min ?? max, reached: isReached(target, value) }
  })

  const usual = days.usual.map((dates) => valuesOfWeek(days, column.key, dates))
  const usual_avg = mean(usual.flat())
  const weeks = usual.filter((values) => values.length > 0).length
  // What goes beyond the target is no better than the target.
  const capped = (value: number | null) => (value === null ? null : Math.min(value, target_max ?? value))

  return {
    week: { avg, target_min, target_max, bound, reached: isReached(weekTarget, avg), days: week },
    usual: { trend: averageTrend({ now: capped(avg), usual: capped(usual_avg), weeks }), usual_avg },
    weekdays: byWeekday(days, (dates) => {
      const values = valuesOn(days, column.key, dates)
      const average = mean(values)
      return average === null ? null : { avg: average, days: values.length, reached: isReached(weekTarget, average) }
    }),
    missed: week.flatMap(({ date, value, bound: least }) =>
      date < days.today && value !== null && least !== null && value < least && !days.isPaused(date) ? date : [],
    ),
    /** Today, and a day in a pause, counts only once its target is reached. */
    counted: week.filter(
      ({ date, bound, reached }) => bound !== null && (reached || (date < days.today && !days.isPaused(date))),
    ),
  }
}

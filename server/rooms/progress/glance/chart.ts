/*
 * Works out one metric's weekly averages, the change from the week before, the values of the shown
 * week's days and the averages by weekday. Recorded entries and derived day values are both
 * brought to the display unit first, and `shownOn` picks between them. Weeks and weekdays share
 * `averageOf`, so they leave out the same days.
 */
import type { IsoDay } from '@/lib/base/dates'
import { shownDifference } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { comparedUnit, inUnit } from '@/lib/daily-data/units'
import { growsByDay, metricDescriptor } from '@/lib/metrics/descriptors'
import type { MetricEntry } from '@/lib/metrics/entries'
import { normalizeMetricEntries } from '@/lib/metrics/normalizeEntries'
import type { GlanceChartData } from '@/lib/progress/glance/week'
import { byWeekday, fullDays, type GlanceDays, mean, valueOn } from './days'

interface ChartedMetric {
  key: string
  /** Missing when the organisation no longer has it. */
  metric: OrgMetric | undefined
  recorded: MetricEntry[]
  unitSystem: UnitSystem
}

/** One metric week by week in the client's units, the shown week last. `weeks` has one more before the range. */
export function chartFigures(days: GlanceDays, weeks: IsoDay[][], charted: ChartedMetric) {
  const { key, metric, recorded, unitSystem } = charted
  const descriptor = metric && metricDescriptor(metric, unitSystem)
  const { unit = '', storedUnit, isBilateral } = descriptor ?? {}
  const entries = normalizeMetricEntries(recorded, { isBilateral, storedUnit, displayUnit: unit })
  // An entry with no single value takes the mean of the sides it has: 30 left and 32 right give
  // 31, and 30 alone stays 30.
  const values = new Map(
    entries.map(({ date, value, leftValue, rightValue }) => [
      date,
      value ?? mean([leftValue, rightValue].filter((side) => side !== undefined)),
    ]),
  )
  // Only for values from `days`; the recorded entries were already converted when they were
  // normalized.
  const inShownUnit = (value: number | null) =>
    value === null ? null : inUnit(value, comparedUnit(key, storedUnit), unit)
  // A day whose value can't be told in this unit has none here.
  const shownOn = (date: IsoDay): number | null =>
    date > days.today ? null : values.has(date) ? values.get(date)! : inShownUnit(valueOn(days, key, date))
  // A metric that grows during the day counts full days only, since a partial one would pull the
  // average down.
  const counted = (dates: IsoDay[]) => (descriptor && growsByDay(descriptor) ? fullDays(days, dates) : dates)
  // Days without a value drop out instead of counting as zero: 4, none and 6 average 5.
  const averageOf = (dates: IsoDay[]) => mean(counted(dates).flatMap((date) => shownOn(date) ?? []))

  // The answer for the week stands in only when none of its counted days has a value.
  const points = weeks.map((dates) => ({
    week_start: dates[0]!,
    value: averageOf(dates) ?? inShownUnit(days.answeredFor(dates[0]!, key)),
  }))
  const [current, before] = [points.at(-1)!.value, points.at(-2)?.value ?? null]
  // The extra first week has served the difference by now, which needs it when the range is a
  // single week.
  const shown = points.slice(1)
  // A rating has no decimals of its own, but its average does.
  const decimals = metric?.decimal_places ?? 1
  const chart: GlanceChartData = {
    metric: { name: metric?.name ?? 'Deleted metric', unit, decimals },
    current,
    delta: current === null || before === null ? null : shownDifference(current, before, decimals),
    has_values: shown.some(({ value }) => value !== null),
    range: shown.length,
    points: shown,
    days: days.week.map((date) => ({ date, value: shownOn(date) })),
  }
  return {
    week: chart,
    usual: { week_avg: current },
    weekdays: byWeekday(days, (dates) => {
      const avg = averageOf(dates)
      return avg === null ? null : { avg }
    }),
  }
}

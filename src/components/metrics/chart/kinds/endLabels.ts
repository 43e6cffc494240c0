/*
 * Makes the texts that stand at the right end of a chart, placed by a value on its axis. The
 * result is a list, empty when there is nothing to label, so callers can pass it on without a
 * check.
 */
import { meanOf } from '@/lib/base/numbers'
import type { MetricTrend, MetricWeekBucket, ValuedPoint } from '@/lib/metrics/chart/points'
import type { MetricTargetBands } from '@/lib/metrics/chart/targetBands'
import { formatMetricValue, formatTrendPerWeek, type MetricValueSpec } from '@/lib/metrics/chart/valueTexts'
import type { ChartEndLabel } from '../ChartLayers'
import { metricChartColors as colors } from '../colors'

/** "Week 72.5", at the last weekly average. */
export function weekEndLabel(weeks: MetricWeekBucket[], spec: MetricValueSpec): ChartEndLabel[] {
  const last = weeks.at(-1)
  return last
    ? [{ value: last.value, text: `Week ${formatMetricValue(last.value, spec)}`, color: colors.primaryInk }]
    : []
}

/** "−0.23 kg/wk", where the trend ends. */
export function trendEndLabel(
  trend: MetricTrend | null,
  points: ValuedPoint[],
  spec: MetricValueSpec,
  unit: string,
): ChartEndLabel[] {
  const last = points.at(-1)
  if (!trend || !last) return []
  // The height of the trend line at the last point, not the value measured there. An intercept of
  // 80 and a slope of -0.1 give 78 at t = 20.
  const value = trend.intercept + trend.slope * last.t
  return [{ value, text: formatTrendPerWeek(trend.perWeek, spec, unit), color: colors.trend }]
}

/** "Target", at the middle of the latest band. */
export function targetEndLabel(targets: MetricTargetBands | null): ChartEndLabel[] {
  // A bound of 0 counts, a missing one does not. Bounds of 8,000 and 10,000 put the label at
  // 9,000, and a single bound puts it at that bound.
  const bounds = [targets?.latest?.low, targets?.latest?.high].filter((bound) => bound != null)
  if (bounds.length === 0) return []
  const value = meanOf(bounds)
  return [{ value, text: 'Target', color: colors.targetInk }]
}

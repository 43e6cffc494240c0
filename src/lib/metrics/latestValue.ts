/*
 * Picks the newest point that has something to show and writes it as short text with its unit and
 * day. The chart kind decides how a point is read, and the same reading decides whether a point
 * counts, so empty ones are passed over. Points must come oldest first, because the search runs
 * from the end.
 */
import type { DayNumber } from './chart/dayNumbers'
import { CHART_KINDS, type MetricChartKind } from './chart/metricChartModel'
import { type MetricChartPoint, optionLabelOf, yesNoOf } from './chart/points'
import { formatMetricValue, type MetricValueSpec, unitSuffix } from './chart/valueTexts'

interface LatestValue {
  value: string
  unit: string
  t: DayNumber
}

/** The newest value of a period in a few letters; none for notes. */
export function latestMetricValue(
  points: MetricChartPoint[],
  kind: MetricChartKind,
  spec: MetricValueSpec,
  unit: string,
): LatestValue | null {
  const { value } = CHART_KINDS[kind]
  const textOf = (point: MetricChartPoint): string | null => {
    switch (value) {
      case 'note':
        return null
      case 'yes_no': {
        const answer = yesNoOf(point)
        // Null is tested first, since "No" is an answer too.
        return answer === null ? null : answer ? 'Yes' : 'No'
      }
      case 'answer':
        return optionLabelOf(point)
      case 'sides': {
        // A missing side turns into false and is filtered out, while a measured 0 stays.
        const sides = [
          point.left !== null && `L ${formatMetricValue(point.left, spec)}`,
          point.right !== null && `R ${formatMetricValue(point.right, spec)}`,
        ]
        return sides.filter(Boolean).join(' · ') || null
      }
      case 'amount':
      case 'time':
        return formatMetricValue(point.value, spec) || null
    }
  }
  const latest = points.findLast((point) => textOf(point) !== null)
  if (!latest) return null
  const hasUnit = value !== 'yes_no' && value !== 'answer'
  return { value: textOf(latest) ?? '', unit: hasUnit ? unitSuffix(unit, spec) : '', t: latest.t }
}

import type { DayNumber } from './chart/dayNumbers'
import type { MetricChartKind } from './chart/metricChartModel'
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
  const textOf = (point: MetricChartPoint): string | null => {
    switch (kind) {
      case 'notes':
        return null
      case 'yes_no': {
        const answer = yesNoOf(point)
        return answer === null ? null : answer ? 'Yes' : 'No'
      }
      case 'options':
        return optionLabelOf(point)
      case 'bilateral': {
        const sides = [
          point.left !== null && `L ${formatMetricValue(point.left, spec)}`,
          point.right !== null && `R ${formatMetricValue(point.right, spec)}`,
        ]
        return sides.filter(Boolean).join(' · ') || null
      }
      default:
        return formatMetricValue(point.value, spec) || null
    }
  }
  const latest = points.findLast((point) => textOf(point) !== null)
  if (!latest) return null
  const hasUnit = kind !== 'yes_no' && kind !== 'options'
  return { value: textOf(latest) ?? '', unit: hasUnit ? unitSuffix(unit, spec) : '', t: latest.t }
}

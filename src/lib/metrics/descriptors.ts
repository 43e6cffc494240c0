import type { UnitSystem } from '@/lib/base/units'
import { directionOf, type MetricDirection } from '@/lib/daily-data/directions'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { displayUnitFor } from '@/lib/daily-data/units'

/** What a row of several days says about them. */
export type MetricAggregation = 'average' | 'sum' | 'min' | 'max' | 'last'

/** A metric as its views describe it to a reader of one unit system. */
export interface MetricDescriptor {
  key: string
  label: string
  /** The unit that is shown. */
  unit: string
  storedUnit: string
  decimals?: number | null
  direction: MetricDirection
  aggregation: MetricAggregation
  isBilateral: boolean
  inputType: string
}

/** Every category under which a client's metrics are listed, in order. */
const CATEGORIES: { key: string; label: string; aggregation: MetricAggregation }[] = [
  { key: 'body_composition', label: 'Body Composition', aggregation: 'average' },
  { key: 'body_measurements', label: 'Body Measurements', aggregation: 'average' },
  { key: 'body_vitals', label: 'Body Vitals', aggregation: 'average' },
  { key: 'sleep', label: 'Sleep', aggregation: 'average' },
  { key: 'activity', label: 'Activity', aggregation: 'sum' },
  { key: 'nutrition', label: 'Nutrition', aggregation: 'sum' },
  { key: 'wellness', label: 'Wellness', aggregation: 'average' },
  { key: 'menstrual_cycle', label: 'Menstrual Cycle', aggregation: 'last' },
  { key: 'custom', label: 'Custom', aggregation: 'average' },
]

export const METRIC_CATEGORY_ORDER = CATEGORIES.map(({ key }) => key)
export const METRIC_CATEGORY_LABELS = Object.fromEntries(CATEGORIES.map(({ key, label }) => [key, label]))
export const CATEGORY_AGGREGATION: Partial<Record<string, MetricAggregation>> = Object.fromEntries(
  CATEGORIES.map(({ key, aggregation }) => [key, aggregation]),
)

export function metricDescriptor(metric: OrgMetric, unitSystem: UnitSystem = 'metric'): MetricDescriptor {
  return {
    key: metric.key,
    label: metric.name,
    unit: displayUnitFor(metric.unit, unitSystem),
    storedUnit: metric.unit ?? '',
    decimals: metric.decimal_places,
    direction: directionOf(metric),
    aggregation: CATEGORY_AGGREGATION[metric.category] ?? 'average',
    isBilateral: metric.is_bilateral,
    inputType: metric.input_type,
  }
}

/** Whether the day, and with it the week, has more of it in the evening than in the morning. */
export const growsByDay = ({ aggregation }: Pick<MetricDescriptor, 'aggregation'>) => aggregation === 'sum'

export interface MetricCategoryGroup {
  key: string
  label: string
  metrics: OrgMetric[]
}

/** Metrics of a category that isn't listed are left out. */
export function groupMetricsByCategory(metrics: OrgMetric[]): MetricCategoryGroup[] {
  return CATEGORIES.map(({ key, label }) => ({
    key,
    label,
    metrics: metrics.filter(({ category }) => (category || 'custom') === key),
  })).filter((group) => group.metrics.length > 0)
}

/*
 * Supplies the choices for metric settings and turns what a coach enters into a request body. A
 * new metric starts as `NEW_METRIC`, is checked by `newMetricFault` and then shaped by
 * `newMetricBody`, which does no checking itself. An existing metric is cut down to its editable
 * fields by `metricEditOf`.
 */
import { lookUp } from '@/lib/base/objects'
import type { NewOrgMetric, OrgMetric } from '@/lib/daily-data/orgMetrics'
import { DEFAULT_CHART_KIND, type PickableChartKind } from '@/lib/metrics/chart/metricChartModel'

/** The categories of the metric settings, in their order. */
export const METRIC_CATEGORY_ORDER = [
  'body_composition',
  'body_measurements',
  'body_vitals',
  'sleep',
  'nutrition',
  'activity',
  'wellness',
  'menstrual_cycle',
  'custom',
] as const

export type MetricCategory = (typeof METRIC_CATEGORY_ORDER)[number]

/**
 * Typed by `MetricCategory`, so a category added to the order above won't compile until it has a
 * label here.
 */
export const METRIC_CATEGORY_LABELS: Record<MetricCategory, string> = {
  body_composition: 'Body Composition',
  body_measurements: 'Body Measurements',
  body_vitals: 'Vitals',
  sleep: 'Sleep',
  nutrition: 'Nutrition',
  activity: 'Activity',
  wellness: 'Wellness & Recovery',
  menstrual_cycle: 'Menstrual Cycle',
  custom: 'Custom Metrics',
}

const METRIC_INPUT_TYPE_LABELS: Record<string, string> = {
  number: 'Number',
  text: 'Text',
  scale: 'Scale (1-10)',
  scale_10: 'Scale 1-10',
  scale_5: 'Scale 1-5',
  stars: 'Star Rating',
  time: 'Time/Duration',
  boolean: 'Yes/No',
  select_3: 'Poor/OK/Good',
  select_5: 'Poor→Excellent',
}

/**
 * A type without a label shows as its own key instead of nothing.
 */
export const metricInputTypeLabel = (type: string) => lookUp(METRIC_INPUT_TYPE_LABELS, type) ?? type

/** What a new metric can be answered with. */
export const NEW_METRIC_INPUT_TYPES = ['number', 'text', 'scale', 'time', 'boolean'].map((value) => ({
  value,
  label: metricInputTypeLabel(value),
}))

export const METRIC_UNIT_OPTIONS = [
  'kg',
  'lbs',
  'cm',
  'in',
  '%',
  'g',
  'mg',
  'kcal',
  'L',
  'ml',
  'hours',
  'min',
  'sec',
  'steps',
  'bpm',
  'ms',
  '/10',
  'reps',
  'sets',
  'km',
]

export interface NewMetricValues {
  name: string
  category: string
  unit: string
  input_type: string
  is_bilateral: boolean
  description: string
  decimal_places: number
  chart_kind: PickableChartKind
}

export const NEW_METRIC: NewMetricValues = {
  name: '',
  category: 'custom',
  unit: '',
  input_type: 'number',
  is_bilateral: false,
  description: '',
  decimal_places: 1,
  chart_kind: DEFAULT_CHART_KIND,
}

/** Why a metric can't be made from these values; nothing when it can. */
export function newMetricFault({ name, unit }: NewMetricValues, metrics: Pick<OrgMetric, 'name'>[]) {
  // Trimmed and in lower case, so " Waist " is refused when "waist" exists, and a name of blanks
  // counts as empty.
  const wanted = name.trim().toLowerCase()
  if (!wanted) return 'Please enter a metric name'
  if (!unit.trim()) return 'Please enter a unit'
  if (metrics.some((metric) => metric.name.toLowerCase() === wanted)) return 'A metric with this name already exists'
}

/**
 * `now` can be passed in to get a predictable key: 1000 gives "metric-1000".
 */
export function newMetricBody(orgId: string, values: NewMetricValues, now = Date.now()): NewOrgMetric {
  const { name, unit, category, input_type, is_bilateral, description, decimal_places, chart_kind } = values
  // Spreading false or an empty text adds nothing, so fields that don't fit the input type are
  // left out rather than sent as null. A bilateral number gets `decimal_places` but no
  // `chart_kind`; a scale gets its bounds 1 and 10 and neither of those.
  return {
    org_id: orgId,
    key: `metric-${now}`,
    name: name.trim(),
    unit: unit.trim(),
    category,
    input_type,
    is_bilateral,
    ...(description.trim() && { description: description.trim() }),
    ...(input_type === 'number' && { decimal_places }),
    ...(input_type === 'scale' && { min_value: 1, max_value: 10 }),
    ...(input_type === 'number' && !is_bilateral && { chart_kind }),
  }
}

/**
 * Both the `MetricEdit` type and the copying in `metricEditOf` follow this list, so a field is
 * added in one place.
 */
const EDITED_FIELDS = [
  'name',
  'unit',
  'description',
  'is_bilateral',
  'decimal_places',
  'input_type',
  'range_good_min',
  'range_good_max',
  'range_bad_min',
  'range_bad_max',
  'is_inverted',
  'chart_kind',
] as const

export type MetricEdit = Pick<OrgMetric, (typeof EDITED_FIELDS)[number]>

/**
 * Fields that the metric lacks become null, so every key is present and two edits can be compared
 * field by field.
 */
export const metricEditOf = (metric: OrgMetric): MetricEdit =>
  Object.fromEntries(EDITED_FIELDS.map((field) => [field, metric[field] ?? null])) as MetricEdit

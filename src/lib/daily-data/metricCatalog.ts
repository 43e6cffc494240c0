import {
  type CatalogMetric,
  type DailyLogInputType,
  METRIC_CATALOG,
  type MetricCatalogCategory,
  type ScaleAnchors,
} from '@/data/daily-data/metricCatalog'

export {
  type CatalogMetric,
  type CatalogSettings,
  type DailyLogInputType,
  METRIC_CATALOG,
  type MetricCatalogCategory,
} from '@/data/daily-data/metricCatalog'

export const ADHERENCE_METRIC_KEY = 'sys-nutrition-adherence'
/** What the client is asked after a "No" to the adherence question. */
export const ADHERENCE_FOLLOWUP_QUESTION = 'What were the deviations from the plan?'

/** Coaches' own metrics stand under "custom". */
export const metricCategoryLabels = {
  ...Object.fromEntries(METRIC_CATALOG.map(({ key, label }) => [key, label])),
  custom: 'Custom',
} as Record<MetricCatalogCategory['key'] | 'custom', string>

export interface CatalogEntry {
  metric: CatalogMetric
  category: MetricCatalogCategory['key']
}

const entries = new Map<string, CatalogEntry>(
  METRIC_CATALOG.flatMap((category) =>
    category.metrics.map((metric) => [metric.key, { metric, category: category.key }] as const),
  ),
)

/** The catalogue's metric of that key and its category; none for coaches' own metrics. */
export const catalogEntryOf = (key: string): CatalogEntry | undefined => entries.get(key)

const INPUT_TYPES: Record<string, DailyLogInputType> = {
  number: 'number',
  scale: 'scale',
  select: 'select',
  boolean: 'boolean',
  time: 'time',
  text: 'text',
  blood_pressure: 'blood_pressure',
  scale_10: 'scale',
  scale_5: 'scale',
  stars: 'scale',
  select_3: 'select',
  select_5: 'select',
  checkbox: 'boolean',
}

/** How the daily log asks for a metric of any stored input type. */
export const normalizeInputType = (type: string | null | undefined): DailyLogInputType =>
  INPUT_TYPES[type ?? ''] ?? 'number'

const RATING_TOPS: Record<string, number> = { scale_5: 5, stars: 5, scale_10: 10 }

/** The top of a rating that the metric settings offer. */
export const ratingScaleMax = (type: string | null | undefined): number | undefined => RATING_TOPS[type ?? '']

/** "Number · kg", "Scale 1-10" */
export function fieldTypeLabel(
  type: string,
  { unit, scaleMax }: { unit?: string | null; scaleMax?: number | null } = {},
): string {
  const labels: Partial<Record<string, string>> = {
    number: unit ? `Number · ${unit}` : 'Number',
    scale: `Scale 1-${scaleMax ?? 10}`,
    boolean: 'Yes / No',
    select: 'Choice',
    time: 'Time',
    text: 'Short text',
    blood_pressure: 'Paired · mmHg',
  }
  return labels[type] ?? ''
}

/** The words at the ends of a scale, under the numbers they stand at. */
export const scaleAnchorLabels = (anchors: ScaleAnchors, min: number, max: number): Record<string, string> => ({
  [min]: anchors.min,
  [max]: anchors.max,
})

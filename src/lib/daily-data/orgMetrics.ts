import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'

/** A metric definition of an organisation: one of the built-in ones or the coaches' own. */
export interface OrgMetric {
  id: string
  org_id: string
  /** "sys-…" for built-in metrics. */
  key: string
  name: string
  category: string
  unit: string | null
  input_type: string
  is_bilateral: boolean
  is_system: boolean
  description: string | null
  decimal_places: number | null
  min_value: number | null
  max_value: number | null
  chart_kind?: string | null
  /** A lower value is the better one. */
  is_inverted?: boolean | null
  range_good_min?: number | null
  range_good_max?: number | null
  range_bad_min?: number | null
  range_bad_max?: number | null
  /** The answers of a choice, when the metric is in the coach library. */
  options?: { value: string; label: string }[] | null
}

export type NewOrgMetric = Pick<OrgMetric, 'org_id' | 'key' | 'name'> & Partial<OrgMetric>

/** Built-in metrics answered on a rating scale, whose input type the coach may switch. */
export const SUBJECTIVE_METRIC_KEYS = [
  'sys-sleep-quality',
  'sys-energy',
  'sys-stress',
  'sys-mood',
  'sys-soreness',
  'sys-hunger',
  'sys-motivation',
  'sys-digestion',
  'sys-anxiety',
  'sys-focus',
  'sys-libido',
  'sys-recovery',
  'sys-gut-health',
  'sys-satiety',
  'sys-training-rpe',
]

/** The input types that a rating may be switched to, in the order offered. */
export const RATING_INPUT_TYPES = [
  { value: 'scale_10', label: 'Scale 1-10' },
  { value: 'scale_5', label: 'Scale 1-5' },
  { value: 'stars', label: 'Star Rating (1-5)' },
  { value: 'boolean', label: 'Yes / No' },
  { value: 'select_3', label: 'Poor / OK / Good' },
  { value: 'select_5', label: 'Poor → Excellent' },
]

/** A metric that holds no values: what a client ate is worked out, and has a view of its own in the Metrics tab. */
export const NUTRITION_CONSUMED_KEY = 'nutrition_consumed'

export const nutritionConsumedMetric = (orgId: string): OrgMetric => ({
  id: `${orgId}:${NUTRITION_CONSUMED_KEY}`,
  org_id: orgId,
  key: NUTRITION_CONSUMED_KEY,
  name: 'Nutrition consumed',
  category: 'nutrition',
  unit: 'kcal',
  input_type: 'number',
  is_bilateral: false,
  is_system: true,
  description: null,
  decimal_places: 0,
  min_value: null,
  max_value: null,
})

/** What can be asked for, recorded and charted. */
export const recordableMetrics = (metrics: OrgMetric[]) => metrics.filter(({ key }) => key !== NUTRITION_CONSUMED_KEY)

/** Categories of built-in metrics that earlier versions used. */
export const RETIRED_METRIC_CATEGORIES = ['body', 'steps', 'performance']

/** The built-in definitions as rows of one organisation. */
export const systemMetricRows = (orgId: string): NewOrgMetric[] =>
  SYSTEM_METRICS.map(({ is_inverted, ...metric }) => ({ org_id: orgId, ...metric, is_system: true }))

/** Whether built-in definitions are missing from an organisation's list, or stand in a retired category. */
export function needsSystemMetrics(metrics: Pick<OrgMetric, 'is_system' | 'category'>[]): boolean {
  const builtIn = metrics.filter((metric) => metric.is_system)
  return (
    builtIn.length < SYSTEM_METRICS.length ||
    builtIn.some((metric) => RETIRED_METRIC_CATEGORIES.includes(metric.category))
  )
}

/** What a new metric is called: "Mood", or "Mood (2)" where there is one already. */
export function freeMetricName(name: string, metrics: readonly { name: string }[]): string {
  const taken = new Set(metrics.map((metric) => metric.name.toLowerCase()))
  let free = name
  for (let count = 2; taken.has(free.toLowerCase()); count++) free = `${name.slice(0, 240)} (${count})`
  return free
}

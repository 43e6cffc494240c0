import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import type { OrgMetric } from './orgMetrics'

/** Whether a rise of a metric is good, bad, or neither. */
export type MetricDirection = 'up' | 'down' | 'neutral'

const ratings = SYSTEM_METRICS.filter((metric) => metric.input_type === 'scale')

const GOOD_FALLS = new Set([
  'sys-bodyfat',
  'sys-rhr',
  ...ratings.filter((metric) => metric.is_inverted).map(({ key }) => key),
])
const GOOD_RISES = new Set([
  'sys-steps',
  'sys-sleep',
  'sys-hrv',
  'sys-lean-mass',
  'sys-muscle-mass',
  'sys-water',
  'sys-fiber',
  'sys-protein',
  'sys-active-calories',
  'sys-cardio-duration',
  'sys-workout-duration',
  'sys-training-volume',
  'sys-distance',
  ...ratings.map(({ key }) => key),
])

export function metricDirection(key: string): MetricDirection {
  if (GOOD_FALLS.has(key)) return 'down'
  return GOOD_RISES.has(key) ? 'up' : 'neutral'
}

/** The same for any metric of an organisation: of their own ones coaches may say that a lower value is the better one. */
export const directionOf = ({ key, is_inverted }: Pick<OrgMetric, 'key' | 'is_inverted'>): MetricDirection =>
  is_inverted ? 'down' : metricDirection(key)

/** The colour of a change: green the good way, red the other. */
export function deltaColorClass(change: number | null | undefined, direction: MetricDirection): string {
  if (!change || direction === 'neutral') return 'text-muted-foreground'
  return change > 0 === (direction === 'up') ? 'text-success' : 'text-destructive'
}

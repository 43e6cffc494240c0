import { directionOf, type MetricDirection } from '@/lib/daily-data/directions'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import type { FormField } from './structure'

/** What is known of a practice's metrics by their keys, and of the library's questions by their slugs. */
interface KnownDirections {
  metrics: ReadonlyMap<string, Pick<OrgMetric, 'key' | 'is_inverted'>>
  library: ReadonlyMap<string, MetricDirection>
}

/** Whether a higher answer is the better one. Of a coach's own question nobody knows until they say so. */
export function directionOfQuestion(
  { metricId, smartFieldSlug = '' }: Pick<FormField, 'metricId' | 'smartFieldSlug'>,
  { metrics, library }: KnownDirections,
): MetricDirection {
  const ofMetric = metricId ? directionOf(metrics.get(metricId) ?? { key: metricId }) : 'neutral'
  return ofMetric === 'neutral' ? (library.get(smartFieldSlug) ?? 'neutral') : ofMetric
}

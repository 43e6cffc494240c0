/*
 * Joins a metric's definition, a client's recorded values and the client's unit system into what a
 * view needs to show that metric. The key is looked up among the organisation's metrics, and the
 * values are then labelled and adapted to that definition. Without a definition the metric is null
 * and the values are passed on as recorded.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { clientDailyLogConfigQuery } from '@/lib/daily-data/cache'
import { isChoice, withAnswerLabels } from '@/lib/metrics/answerLabels'
import { metricHistoryQuery } from '@/lib/metrics/cache'
import { metricDescriptor } from '@/lib/metrics/descriptors'
import type { MetricEntry } from '@/lib/metrics/entries'
import { asGiven } from '@/lib/metrics/givenAnswers'

const NO_ENTRIES: MetricEntry[] = []

/** One of the organisation's metrics with all that is recorded of it for a client. No key reads no values. */
export function useClientMetric(clientId: string, orgId: string, metricKey: string) {
  const definitions = useOrgMetrics(orgId)
  const unitSystem = useClientUnitSystem(clientId, orgId)
  // A disabled query without data stays pending, which is why `isLoading` below counts the history
  // only once the key has a definition.
  const history = useQuery({ ...metricHistoryQuery(clientId, metricKey), enabled: Boolean(clientId && metricKey) })

  const defined = definitions.data?.find(({ key }) => key === metricKey)
  // Needed just for the answer labels of a choice. Until it arrives `options` is undefined, and
  // the entries are worked out again when it does.
  const { data: log } = useQuery({
    ...clientDailyLogConfigQuery(clientId),
    enabled: Boolean(clientId && defined && isChoice(defined)),
  })
  const options = log?.fields_json?.find(({ key }) => key === metricKey)?.config?.options

  const recorded = history.data ?? NO_ENTRIES
  const { metric, entries } = useMemo(
    () =>
      defined ? asGiven(defined, withAnswerLabels(defined, recorded, options)) : { metric: null, entries: recorded },
    [defined, recorded, options],
  )
  const descriptor = useMemo(() => metric && metricDescriptor(metric, unitSystem), [metric, unitSystem])

  // A failed refetch that still has data is no failure. If both have failed, the definitions come
  // first, and `retry` repeats that one query.
  const failed = [definitions, history].find((query) => query.isError && !query.data)
  return {
    orgMetrics: definitions.data,
    unitSystem,
    metric,
    descriptor,
    entries,
    isLoading: definitions.isPending || (defined !== undefined && history.isPending),
    /** What could not be read, and another try. */
    failure: failed && { error: failed.error, busy: failed.isFetching, retry: failed.refetch },
  }
}

import { queryOptions } from '@tanstack/react-query'
import type { IsoDay } from '@/lib/base/dates'
import { fetchWeekGlance } from './api'
import { weekGlanceKey } from './key'
import { type GlanceSettings, glanceQueryParams } from './settings'

/** One week of a client; without a day their current one. */
export function weekGlanceQuery(clientId: string, settings: GlanceSettings, week: IsoDay | null) {
  const params = glanceQueryParams(settings)
  const { show, questions, chart, range } = params
  return queryOptions({
    queryKey: [...weekGlanceKey(clientId), week, show, questions, chart, range],
    queryFn: ({ signal }) => fetchWeekGlance(clientId, week ? { ...params, week } : params, signal),
    enabled: Boolean(clientId),
    staleTime: 30_000,
    // Another week or setting takes the place of what is shown only once it is there; another client doesn't wait.
    placeholderData: (shown, before) => (before?.queryKey[1] === clientId ? shown : undefined),
  })
}

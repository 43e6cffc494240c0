/*
 * Requests one client's summed-up week, with the settings and optional day as query, and hands
 * back the reply's data alone.
 */
import type { IsoDay } from '@/lib/base/dates'
import { apiGet, path } from '@/lib/core/request'
import type { GlanceQuery } from './settings'
import type { WeekGlance } from './week'

export async function fetchWeekGlance(
  clientId: string,
  query: GlanceQuery & { week?: IsoDay },
  signal?: AbortSignal,
): Promise<WeekGlance> {
  return (await apiGet<WeekGlance>(path`/clients/${clientId}/week-glance`, query, { signal })).data
}

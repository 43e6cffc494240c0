import { shiftIsoDate } from '@/lib/base/dates'
import { apiGet, path } from '@/lib/core/request'
import type { FoodLogEntry } from './foodLog'

/** What a client ate on one day. */
export async function fetchFoodDayEntries(clientId: string, day: string): Promise<FoodLogEntry[]> {
  return (await apiGet<FoodLogEntry[]>(path`/clients/${clientId}/food-logs`, { day })).data
}

/** What a client ate from one day to another, both included. */
export async function fetchClientFoodLogs(
  clientId: string,
  from: string,
  to: string,
  signal?: AbortSignal,
): Promise<FoodLogEntry[]> {
  // The server may count days in another time zone than the client's: ask for a day more on both sides.
  const query = { from: shiftIsoDate(from, -1), to: shiftIsoDate(to, 1) }
  const { data } = await apiGet<FoodLogEntry[]>(path`/clients/${clientId}/food-logs`, query, { signal })
  return data.filter(({ logged_date }) => logged_date >= from && logged_date <= to)
}

import { scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import { queryClient } from '@/lib/core/cache'
import { coachedClientsChanged } from '@/lib/home/cache'
import { clientKeys } from '../cache'

/**
 * Something was recorded for a client, or is counted another way: values, workouts, check-ins, the day on which weeks
 * begin. Every screen that names this client reads again, and so do lists, calendars and the coach's home.
 */
export function clientFiguresChanged(clientIds: string | string[], cache = queryClient) {
  const ids = [clientIds].flat()
  coachedClientsChanged()
  return Promise.all([
    cache.invalidateQueries({ predicate: ({ queryKey }) => ids.some((id) => queryKey.includes(id)) }),
    cache.invalidateQueries({ queryKey: clientKeys.lists }),
    scheduledActivitiesChanged(),
  ])
}

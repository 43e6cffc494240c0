import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { YOUR_DAY_KEY } from '../cache'
import { fetchCoachTasks } from './api'

export const coachTasksKey = (orgId: string) => ['coach-tasks', orgId] as const

export const coachTasksQuery = (orgId: string) =>
  queryOptions({
    queryKey: coachTasksKey(orgId),
    queryFn: ({ signal }) => fetchCoachTasks(orgId, signal),
    enabled: Boolean(orgId),
    staleTime: 30_000,
  })

/** Tasks were added, changed, ticked or deleted: the list and the day's counts follow. */
export const invalidateCoachTasks = (cache = queryClient, orgId: string) =>
  Promise.all([
    cache.invalidateQueries({ queryKey: coachTasksKey(orgId) }),
    cache.invalidateQueries({ queryKey: YOUR_DAY_KEY }),
  ])

export const coachTasksReordered = (orgId: string) => queryClient.invalidateQueries({ queryKey: coachTasksKey(orgId) })

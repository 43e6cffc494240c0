import { type QueryClient, queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { YOUR_DAY_KEY } from '../cache'
import { fetchCoachTasks } from './api'
import type { CoachTask } from './records'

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

/**
 * A task was added or changed. The list shows the server's response at once: reading it again may take long or fail, and
 * the next change of notes or files builds on what it holds.
 */
export function coachTaskSaved(cache: QueryClient, task: CoachTask) {
  cache.setQueryData(coachTasksQuery(task.org_id).queryKey, (tasks) =>
    tasks?.some(({ id }) => id === task.id)
      ? tasks.map((one) => (one.id === task.id ? task : one))
      : tasks && [task, ...tasks],
  )
  void invalidateCoachTasks(cache, task.org_id)
}

export const coachTasksReordered = (orgId: string) => queryClient.invalidateQueries({ queryKey: coachTasksKey(orgId) })

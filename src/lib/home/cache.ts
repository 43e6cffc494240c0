import { queryOptions } from '@tanstack/react-query'
import type { WeekStart } from '@/lib/base/weekStart'
import { queryClient } from '@/lib/core/cache'
import {
  fetchConsistency,
  fetchDashboardLayout,
  fetchNeedsYou,
  fetchPerformance,
  fetchPlansRenewal,
  fetchYourDay,
} from './api'

export const DASHBOARD_LAYOUT_KEY = ['dashboard-layout'] as const
export const NEEDS_YOU_KEY = ['dashboard-needs-you'] as const
export const YOUR_DAY_KEY = ['dashboard-your-day'] as const
const CONSISTENCY_KEY = ['dashboard-consistency'] as const
const PLANS_RENEWAL_KEY = ['plans-renewal'] as const
const PERFORMANCE_KEY = ['dashboard-performance'] as const

const SECOND = 1000
const MINUTE = 60 * SECOND

export const dashboardLayoutQuery = queryOptions({
  queryKey: DASHBOARD_LAYOUT_KEY,
  queryFn: ({ signal }) => fetchDashboardLayout(signal),
  staleTime: MINUTE,
  // Every widget waits for it.
  retry: 1,
})

export const needsYouQuery = queryOptions({
  queryKey: NEEDS_YOU_KEY,
  queryFn: ({ signal }) => fetchNeedsYou(signal),
  staleTime: MINUTE,
  retry: false,
})

export const yourDayQuery = (weekStart: WeekStart) =>
  queryOptions({
    queryKey: [...YOUR_DAY_KEY, weekStart] as const,
    queryFn: ({ signal }) => fetchYourDay(weekStart, signal),
    staleTime: 30 * SECOND,
    // It counts the same check-ins as the navigation.
    refetchInterval: MINUTE,
  })

export const consistencyQuery = queryOptions({
  queryKey: CONSISTENCY_KEY,
  queryFn: ({ signal }) => fetchConsistency(signal),
  staleTime: 5 * MINUTE,
})

export const performanceQuery = (weekStart: WeekStart, coach?: string) =>
  queryOptions({
    queryKey: [...PERFORMANCE_KEY, weekStart, coach ?? null] as const,
    queryFn: ({ signal }) => fetchPerformance(weekStart, coach, signal),
    staleTime: 5 * MINUTE,
  })

export const plansRenewalQuery = (orgId: string) =>
  queryOptions({
    queryKey: [...PLANS_RENEWAL_KEY, orgId] as const,
    queryFn: ({ signal }) => fetchPlansRenewal(orgId, signal),
    staleTime: 5 * MINUTE,
  })

/** Who needs the coach may have changed: a client was hidden, shown again or written to. */
export const needsYouChanged = () => queryClient.invalidateQueries({ queryKey: NEEDS_YOU_KEY })

/** The coach's own work of today changed: a check-in reviewed, a reminder sent, a task done. */
export const yourDayChanged = () => queryClient.invalidateQueries({ queryKey: YOUR_DAY_KEY })

/** Something that is measured in a coach's performance happened. */
export const performanceChanged = () => queryClient.invalidateQueries({ queryKey: PERFORMANCE_KEY })

/** The coach has talked to a client: that answers silences and counts as a reply. */
export const clientAnswered = () => Promise.all([needsYouChanged(), performanceChanged()])

/** Clients came, left or were renamed: every widget that counts or names them follows, without anybody waiting. */
export function coachedClientsChanged() {
  for (const queryKey of [NEEDS_YOU_KEY, YOUR_DAY_KEY, CONSISTENCY_KEY, PERFORMANCE_KEY, PLANS_RENEWAL_KEY]) {
    void queryClient.invalidateQueries({ queryKey })
  }
}

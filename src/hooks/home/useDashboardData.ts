/*
 * Binds the dashboard's queries to components, each with a switch that keeps it from fetching
 * while it is off. The figures that depend on the coach's week get its start looked up for the
 * organization first and passed into the query. Saving a review target confirms it in a toast and
 * then reports the performance figures as changed.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCoachWeekStart } from '@/hooks/settings/useCoachWeekStart'
import { toast } from '@/hooks/toast'
import { saveReviewTarget } from '@/lib/home/api'
import {
  consistencyQuery,
  needsYouQuery,
  performanceChanged,
  performanceQuery,
  plansRenewalQuery,
  yourDayQuery,
} from '@/lib/home/cache'

export const useDashboardNeedsYou = (enabled = true) => useQuery({ ...needsYouQuery, enabled })

export const useDashboardConsistency = (enabled = true) => useQuery({ ...consistencyQuery, enabled })

export function useDashboardYourDay(enabled = true) {
  const weekStart = useCoachWeekStart(useOrgId())
  return useQuery({ ...yourDayQuery(weekStart), enabled })
}

/** The coach's own figures; with a team member's id, that member's. */
export function useDashboardPerformance(enabled = true, coach?: string) {
  const weekStart = useCoachWeekStart(useOrgId())
  return useQuery({ ...performanceQuery(weekStart, coach), enabled })
}

export function usePlansRenewal(enabled = true) {
  const orgId = useOrgId()
  // Stays off without an organization id, even when the caller switches it on.
  return useQuery({ ...plansRenewalQuery(orgId), enabled: enabled && Boolean(orgId) })
}

export const useSaveReviewTarget = () =>
  useMutation({
    mutationFn: saveReviewTarget,
    meta: { failed: 'Could not save the review target' },
    onSuccess: (hours) => {
      toast.success(`Review target set to ${hours} h`)
      return performanceChanged()
    },
  })

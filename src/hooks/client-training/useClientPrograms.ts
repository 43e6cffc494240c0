/*
 * Reads a client's plans and sums each up for the client's own today, so the summaries are made
 * anew when the day or the data changes.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { clientPlansQuery } from '@/lib/client-training/cache'
import { summaryOfPlan } from '@/lib/client-training/plans'

/** A client's programs, with the day and the week by which they are read. */
export function useClientPrograms(clientId: string, orgId: string) {
  const query = useQuery(clientPlansQuery(clientId, orgId))
  const today = useClientToday(clientId)
  const { weekStartsOn, isLoading } = useClientWeekDisplay(clientId, orgId)
  const plans = useMemo(() => query.data?.map((plan) => summaryOfPlan(plan, today)), [query.data, today])
  // Until the plans have been read, plans is undefined, which differs from an empty list.
  return { query, plans, today, weekStartsOn, isWeekKnown: !isLoading }
}

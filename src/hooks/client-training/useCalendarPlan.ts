import { useQuery } from '@tanstack/react-query'
import { calendarPhasesQuery, clientPlansQuery } from '@/lib/client-training/cache'
import { mainOrFirst } from '@/lib/client-training/plans'

/** The client's main plan with the workouts of its phases, for the calendar. Without a plan there are none. */
export function useCalendarPlan(clientId: string, orgId: string) {
  const { data: plan, isPending } = useQuery({ ...clientPlansQuery(clientId, orgId), select: mainOrFirst })
  const { data: phases = [] } = useQuery(calendarPhasesQuery(orgId, plan))
  return { planId: plan?.id ?? null, planStartDate: plan?.start_date ?? null, phases, isPlanPending: isPending }
}

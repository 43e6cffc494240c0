import { useQuery } from '@tanstack/react-query'
import { calendarPhasesQuery, clientPlansQuery } from '@/lib/client-training/cache'
import { mainOrFirst } from '@/lib/client-training/plans'

/** The client's main plan with the workouts of its phases, for the calendar. Without a plan there are none. */
export function useCalendarPlan(clientId: string, orgId: string) {
  const plans = useQuery({ ...clientPlansQuery(clientId, orgId), select: mainOrFirst })
  const plan = plans.data
  const phases = useQuery(calendarPhasesQuery(orgId, plan))
  return {
    planId: plan?.id ?? null,
    planStartDate: plan?.start_date ?? null,
    phases: phases.data ?? [],
    isPlanPending: plans.isPending,
    /** Until then, or after a failure, nobody knows that there are no workouts. */
    reading: {
      isLoading: plans.isLoading || phases.isLoading,
      failed: [plans, phases].find((query) => query.isError && !query.data),
    },
  }
}

import { useQuery } from '@tanstack/react-query'
import { useOrg } from '@/hooks/core/useOrg'
import { useClientFormAssignments } from '@/hooks/forms/useFormAssignments'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useHoldBack } from '@/hooks/useHoldBack'
import { clientQuery } from '@/lib/client/cache'
import { checkInDaysOverdue } from '@/lib/client/checkIn/overdue'
import { clientCheckInDaysQuery } from '@/lib/client-training/activities/cache'

/** How many days the client's check-in is late; null while it isn't, or isn't known, also to whoever may not see check-ins. */
export function useCheckInOverdue(clientId: string) {
  const { data: client } = useQuery(clientQuery(clientId))
  // Nothing is due from who is paused, as the dashboard has it.
  const isAway = client?.status === 'paused' || client?.status === 'archived'
  const seesCheckIns = useOrg().permissions.can_view_check_ins
  const mode = isAway || !seesCheckIns ? 'none' : client?.check_in_mode
  const assignments = useClientFormAssignments(clientId)
  const activities = useQuery({ ...clientCheckInDaysQuery(clientId), enabled: mode !== 'none' })
  const today = useClientToday(clientId)

  // Half of the answer would show a warning that the other half takes back.
  const isKnown = assignments.data && (!activities.isPending || mode === 'none')
  return {
    days: isKnown
      ? checkInDaysOverdue({ mode, activities: activities.data ?? [], assignments: assignments.data, today })
      : null,
    isLoading: useHoldBack(assignments, activities),
  }
}

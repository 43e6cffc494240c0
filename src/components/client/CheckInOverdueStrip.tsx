import { useQuery } from '@tanstack/react-query'
import { useClientFormAssignments } from '@/hooks/forms/useFormAssignments'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { pluralize } from '@/lib/base/text'
import { clientQuery } from '@/lib/client/cache'
import { checkInDaysOverdue } from '@/lib/client/checkIn/overdue'
import { clientCheckInDaysQuery } from '@/lib/client-training/activities/cache'

/** Warns that the client's check-in is late; nothing while it isn't. */
export function CheckInOverdueStrip({ clientId }: { clientId: string }) {
  const { data: client } = useQuery(clientQuery(clientId))
  const mode = client?.check_in_mode
  const { data: assignments } = useClientFormAssignments(clientId)
  const { data: activities, isPending } = useQuery({ ...clientCheckInDaysQuery(clientId), enabled: mode !== 'none' })
  const today = useClientToday(clientId)

  // Half of the answer would show a warning that the other half takes back.
  if (!assignments || (isPending && mode !== 'none')) return null
  const days = checkInDaysOverdue({ mode, activities: activities ?? [], assignments, today })
  if (days === null) return null
  return (
    <p role="status" className="flex items-center gap-2 rounded-control bg-warning/11 px-3 py-2 text-dense">
      <span aria-hidden="true" className="size-2 shrink-0 rounded-full bg-warning" />
      <span>
        <strong className="font-semibold">Check-in overdue</strong>
        {days > 0 && ` · ${pluralize(days, 'day')}`}
      </span>
    </p>
  )
}

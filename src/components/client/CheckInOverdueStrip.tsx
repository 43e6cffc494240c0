/*
 * Shows a warning strip while the hook reports an overdue check-in, with the number of days once
 * there is at least one.
 */
import { useCheckInOverdue } from '@/hooks/client/useCheckInOverdue'
import { pluralize } from '@/lib/base/text'

/** Warns that the client's check-in is late; nothing while it isn't. */
export function CheckInOverdueStrip({ clientId }: { clientId: string }) {
  const { days } = useCheckInOverdue(clientId)
  // Null means not overdue, while 0 is overdue without a full day to count. A plain falsy test
  // would hide the strip at 0; as it is, the strip shows and just the day count is left out.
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

/*
 * Warns about replies left unsent and makes each client's name a button that passes its check-in
 * to openUnsent.
 */
import { AlertBox } from '@/components/ui/AlertBox'
import type { CheckInsState } from '@/hooks/forms/useCheckIns'

/** Check-ins were closed whose reply is written and not sent: each name leads to one. */
export function UnsentReplies({ checkIns: { unsentReplies, openUnsent } }: { checkIns: CheckInsState }) {
  const count = unsentReplies.length
  // With nothing unsent there is no box at all. The entries go by check-in, so a client with two
  // unsent replies is named twice.
  if (count === 0) return null
  return (
    <AlertBox
      tone="destructive"
      title={count === 1 ? '1 reply is written and not sent' : `${count} replies are written and not sent`}
    >
      <ul className="flex max-h-24 flex-wrap gap-x-3 overflow-y-auto">
        {unsentReplies.map((checkIn) => (
          <li key={checkIn.id}>
            <button
              type="button"
              className="underline underline-offset-2 touch:min-h-11"
              onClick={() => openUnsent(checkIn)}
            >
              {checkIn.client?.full_name || 'Unknown'}
            </button>
          </li>
        ))}
      </ul>
    </AlertBox>
  )
}

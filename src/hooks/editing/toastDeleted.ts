import { toast } from '@/hooks/toast'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { apiPost, isRefused } from '@/lib/core/request'

/** Puts back stored records that this person has deleted within a day, with all that went along. */
export async function undoDeletions(ids: string[]) {
  await apiPost('/deletions/undo', { ids })
  // What a deletion takes may stand on any screen.
  await queryClient.invalidateQueries()
}

/** Long enough to read it, to miss something, and to come back. */
const OFFERED_MS = 15_000

/**
 * Says that one click has deleted stored records, and offers to put them back with all that went along. Their `resource`
 * on the server is `undoable`.
 */
export function toastDeleted(title: string, ids: string[], { undo = () => undoDeletions(ids), description = '' } = {}) {
  const run = () =>
    undo().catch((error: unknown) =>
      reportFailure(
        error,
        { failed: 'Failed to undo the deletion' },
        isRefused(error) ? undefined : { label: 'Try again', onClick: run },
      ),
    )
  toast.success(title, {
    ...(description && { description }),
    duration: OFFERED_MS,
    action: { label: 'Undo', onClick: run },
  })
}

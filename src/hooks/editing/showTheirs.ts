import { toast } from '@/hooks/toast'
import { queryClient } from '@/lib/core/cache'
import { isChangedElsewhere } from '@/lib/core/changedElsewhere'
import { withdrawFailure } from '@/lib/core/failures'

/**
 * For an editor that lays its edits over whatever is read again: after a save that was refused because somebody else had
 * saved first, it shows both, to be saved once more. Other failures have been told by their mutation.
 */
export async function showTheirs(error: unknown) {
  if (!isChangedElsewhere(error)) return
  withdrawFailure(error)
  await queryClient.invalidateQueries({}, { cancelRefetch: false })
  toast.info('Changed elsewhere', {
    description:
      'Somebody else has saved changes meanwhile. They stand here now, with yours over them. Please save again.',
  })
}

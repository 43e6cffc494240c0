import { toast } from '@/hooks/toast'
import { reportFailure } from '@/lib/core/failures'

/**
 * Changes records of this browser and says how it went: `done` once they are stored, else why they are not. A dialog
 * needs it only for buttons that don't submit: `FormDialog` shows what its `onSubmit` throws.
 */
export function storeAndTell(change: () => unknown, done?: string): boolean {
  try {
    change()
  } catch (error) {
    reportFailure(error, { failed: 'This was not saved' })
    return false
  }
  if (done) toast.success(done)
  return true
}

import { toast } from '@/hooks/toast'
import { Refusal, reportFailure } from '@/lib/core/failures'

/** For what a change answers: false says that there was nothing to change. */
export function refuseIfGone(answer: unknown) {
  if (answer === false) throw new Refusal('It has been deleted in another tab.')
}

/**
 * Changes records of this browser and says how it went: `done` once they are stored, else why they are not. A dialog
 * needs it only for buttons that don't submit: `FormDialog` shows what its `onSubmit` throws.
 */
export function storeAndTell(change: () => unknown, done?: string): boolean {
  try {
    refuseIfGone(change())
  } catch (error) {
    reportFailure(error, { failed: 'This was not saved' })
    return false
  }
  if (done) toast.success(done)
  return true
}

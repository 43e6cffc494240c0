/*
 * Lets an operator replace a user's password with a generated one. The dialog has two views,
 * chosen by whether a password is held in state: first the question with its "Generate" button,
 * then the result with "Done". The password comes from the server's answer and is kept in this
 * component's state for display.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/components/ui/Dialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useResetPassword } from '@/hooks/admin/useUserChanges'
import type { DialogProps } from '@/hooks/useDialog'
import type { AdminUserRow } from '@/lib/admin/records'
import { OneTimePassword } from '../kit/OneTimePassword'

/** Makes a new password, which is gone from here once the dialog closes. */
export const ResetPasswordDialog = resetOnClose(function ResetPasswordDialog({
  user,
  ...dialog
}: DialogProps & { user: AdminUserRow }) {
  // Null until the server has answered; setting it is what switches the text, the body and the
  // buttons to the second view.
  const [password, setPassword] = useState<string | null>(null)
  const reset = useResetPassword()
  const close = () => dialog.onOpenChange(false)

  // The state is set on success only. After a failure the first view remains, and the button can
  // be pressed again.
  const generate = () => reset.mutate(user.id, { onSuccess: ({ temp_password }) => setPassword(temp_password) })

  return (
    <Dialog {...dialog}>
      <DialogContent className="max-w-md">
        <DialogHeader>
          <DialogTitle>Reset password</DialogTitle>
          <DialogDescription>
            {password
              ? 'Pass this one-time password to the user. It is not shown again.'
              : `A new temporary password will replace the current one for ${user.email}.`}
          </DialogDescription>
        </DialogHeader>
        {password && <OneTimePassword password={password} />}
        <DialogFooter>
          {password ? (
            <Button onClick={close}>Done</Button>
          ) : (
            <>
              <Button variant="outline" onClick={close}>
                Cancel
              </Button>
              <Button busy={reset.isPending} onClick={generate}>
                Generate password
              </Button>
            </>
          )}
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
})

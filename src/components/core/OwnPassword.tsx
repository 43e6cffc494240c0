/*
 * Asks for a new password of the user's own and saves it. The two entries are checked in the
 * browser first, and only a pair that passes is sent. Both kinds of failure, a refused entry and a
 * failed save, end up in the same message above the button. The fields are uncontrolled and are
 * read from the form on submit.
 */
import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { useAuth } from '@/hooks/core/useAuth'
import { newPasswordError, signInErrorText } from '@/lib/core/signInErrors'
import { LoginHeader } from './LoginHeader'
import { NewPasswordFields } from './NewPasswordFields'
import { SignInFrame } from './SignInFrame'

/** Stands before the workspace until the password is one that nobody else has seen. */
export function OwnPassword() {
  const { user, choosePassword, signOut } = useAuth()
  const [error, setError] = useState('')
  const [busy, setBusy] = useState(false)

  const handleSubmit = async (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    // Read before anything is awaited, because currentTarget is only set while the event is being
    // handled.
    const fields = new FormData(event.currentTarget)
    const password = String(fields.get('password'))
    const reason = newPasswordError(password, String(fields.get('repeated')))
    // Also clears the message of the previous attempt when this one passes.
    setError(reason ?? '')
    if (reason) return
    setBusy(true)
    const { error } = await choosePassword(password)
    // After success busy stays on, so the form does not offer a second save while it is still on
    // the screen. Only a failure makes the button usable again.
    if (!error) return
    setError(signInErrorText(error, 'The password could not be saved. Please try again.'))
    setBusy(false)
  }

  return (
    <SignInFrame header={<LoginHeader />}>
      <h2 className="font-semibold text-base">Choose your own password</h2>
      <p className="mt-0.5 text-muted-foreground">
        You signed in with a one-time password. It stops working once you have saved your own, and you are signed out
        everywhere else.
      </p>
      <form onSubmit={handleSubmit} className="mt-5 grid gap-4">
        {/* For password managers. */}
        <input type="email" name="email" autoComplete="username" value={user?.email ?? ''} readOnly hidden />
        <NewPasswordFields label="New password" autoFocus />
        {error && (
          <p role="alert" className="text-dense text-destructive">
            {error}
          </p>
        )}
        <Button type="submit" size="lg" busy={busy}>
          {busy ? 'Saving…' : 'Save password'}
        </Button>
        <Button variant="ghost" onClick={signOut}>
          Log out
        </Button>
      </form>
    </SignInFrame>
  )
}

import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { useAuth } from '@/hooks/core/useAuth'
import { signInErrorText } from '@/lib/core/signInErrors'
import { LoginHeader } from './LoginHeader'
import { SignInField } from './SignInField'
import { SignInFrame } from './SignInFrame'

/** Stands before the workspace until the password is one that nobody else has seen. */
export function OwnPassword() {
  const { user, choosePassword, signOut } = useAuth()
  const [error, setError] = useState('')
  const [busy, setBusy] = useState(false)

  const handleSubmit = async (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    const fields = new FormData(event.currentTarget)
    const password = String(fields.get('password'))
    if (password !== fields.get('repeated')) return setError('Passwords do not match.')
    if (password.length < 8) return setError('Password must be at least 8 characters.')
    setError('')
    setBusy(true)
    const { error } = await choosePassword(password)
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
        <SignInField
          label="New password"
          name="password"
          type="password"
          autoComplete="new-password"
          placeholder="Min. 8 characters"
          autoFocus
        />
        <SignInField
          label="Confirm password"
          name="repeated"
          type="password"
          autoComplete="new-password"
          placeholder="Repeat password"
        />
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

/*
 * Signs a user in with email and password and then sends them on. A submitted form goes through
 * signIn; a failure comes back as text above the button, while a success needs nothing more from
 * the submit function. The redirect waits until useAuth reports a user and is no longer loading.
 * The query string travels along to /register, both in the redirect of an invited user and in the
 * link for a new account, so an invitation survives this page.
 */
import { type FormEvent, useState } from 'react'
import { Link, Navigate, useLocation } from 'react-router'
import { LoginHeader } from '@/components/core/LoginHeader'
import { SignInField } from '@/components/core/SignInField'
import { SignInFrame } from '@/components/core/SignInFrame'
import { Button } from '@/components/ui/Button'
import { useAuth } from '@/hooks/core/useAuth'
import { signInErrorText } from '@/lib/core/signInErrors'

export default function Login() {
  const { user, loading, signIn } = useAuth()
  const [error, setError] = useState('')
  const [isSent, setIsSent] = useState(false)
  // Also after the page was loaded anew for who has just signed in.
  const busy = isSent || loading || user !== null
  // Whoever comes from an invitation goes back to it.
  const { search } = useLocation()
  // Decides the redirect: /login?invite=abc leads on to /register?invite=abc, /login alone to the
  // start page.
  const isInvited = new URLSearchParams(search).has('invite')

  const handleSubmit = async (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    // Read before the first await, because React resets currentTarget once the event has been
    // dispatched.
    const fields = new FormData(event.currentTarget)
    setError('')
    setIsSent(true)
    const { error } = await signIn(String(fields.get('email')), String(fields.get('password')))
    // After a success isSent stays true, so the button remains busy until the redirect takes over.
    // Only a failure frees the form for another try.
    if (!error) return
    setError(signInErrorText(error, 'Invalid email or password.'))
    setIsSent(false)
  }

  return (
    <SignInFrame header={<LoginHeader />} footer={`© ${new Date().getFullYear()} Kalvoro`}>
      {/* The form stays in sight until the dashboard is there, and the sign-in page leaves no trace in the history. */}
      {user && !loading && <Navigate to={isInvited ? { pathname: '/register', search } : '/'} replace />}
      <h2 className="font-semibold text-base">Welcome back</h2>
      <p className="mt-0.5 text-muted-foreground">Sign in to your coaching dashboard</p>
      <form onSubmit={handleSubmit} className="mt-5 grid gap-4">
        <SignInField
          label="Email"
          name="email"
          type="email"
          autoComplete="email"
          placeholder="anna@example.com"
          autoFocus
        />
        <SignInField
          label="Password"
          name="password"
          type="password"
          autoComplete="current-password"
          placeholder="••••••••"
        />
        {error && (
          <p role="alert" className="text-dense text-destructive">
            {error}
          </p>
        )}
        <Button type="submit" size="lg" busy={busy}>
          {busy ? 'Signing in…' : 'Sign in'}
        </Button>
      </form>
      <p className="mt-5 text-center text-dense text-muted-foreground">
        Don't have an account?{' '}
        <Link
          to={{ pathname: '/register', search }}
          className="font-medium text-foreground underline underline-offset-4"
        >
          Create one
        </Link>
      </p>
    </SignInFrame>
  )
}

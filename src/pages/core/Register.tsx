import { type FormEvent, useState } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { SignInField } from '@/components/core/SignInField'
import { SignInFrame } from '@/components/core/SignInFrame'
import { Button } from '@/components/ui/Button'
import { useAuth } from '@/hooks/core/useAuth'
import { signInErrorText } from '@/lib/core/signInErrors'

export default function Register() {
  const { signUp } = useAuth()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const [error, setError] = useState('')
  const [busy, setBusy] = useState(false)

  const handleSubmit = async (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    const fields = new FormData(event.currentTarget)
    const typed = (key: string) => String(fields.get(key))
    const [name, email, password] = [typed('name'), typed('email'), typed('password')]
    if (password !== typed('repeated')) return setError('Passwords do not match.')
    if (password.length < 8) return setError('Password must be at least 8 characters.')
    setError('')
    setBusy(true)
    const { error } = await signUp(email, password, name, query.get('invite') ?? undefined)
    if (!error) return navigate('/', { replace: true })
    setError(signInErrorText(error, 'Registration failed. Please try again.'))
    setBusy(false)
  }

  return (
    <SignInFrame header={<RegisterHeader />} footer="By creating an account you agree to our terms of service.">
      <form onSubmit={handleSubmit} className="grid gap-4">
        <SignInField label="Full name" name="name" autoComplete="name" placeholder="Anna Keller" autoFocus />
        <SignInField label="Email" name="email" type="email" autoComplete="email" placeholder="anna@example.com" />
        <SignInField
          label="Password"
          name="password"
          type="password"
          autoComplete="new-password"
          placeholder="Min. 8 characters"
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
          {busy ? 'Creating account…' : 'Create account'}
        </Button>
      </form>
      <p className="mt-5 text-center text-dense text-muted-foreground">
        Already have an account?{' '}
        <Link to="/login" className="font-medium text-foreground underline underline-offset-4">
          Sign in
        </Link>
      </p>
    </SignInFrame>
  )
}

function RegisterHeader() {
  return (
    <>
      <div className="flex items-center gap-2.5">
        <span
          aria-hidden="true"
          className="grid size-9 place-items-center rounded-card bg-primary font-semibold text-lg text-primary-foreground"
        >
          K
        </span>
        <h1 className="font-semibold text-title">Kalvoro</h1>
      </div>
      <p className="mt-2 text-muted-foreground">Create your coach account</p>
    </>
  )
}

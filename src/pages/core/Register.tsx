/*
 * Creates accounts, with or without an invitation. The invite value in the query string chooses
 * between the plain sign-up form and the invitation flow, which loads the team and then offers a
 * new account, joining, or an error with a way out. Both flows share one form, which checks the
 * new password locally, calls signUp with the optional invite and goes to the start page on
 * success. The form reports its submission before signUp starts, because the invitation flow has
 * to keep it mounted while the sign-in state changes.
 */
import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { Link, useLocation, useNavigate, useSearchParams } from 'react-router'
import { JoinTeam } from '@/components/core/JoinTeam'
import { NewPasswordFields } from '@/components/core/NewPasswordFields'
import { PageLoadingSpinner } from '@/components/core/PageLoadingSpinner'
import { SignInField } from '@/components/core/SignInField'
import { SignInFrame } from '@/components/core/SignInFrame'
import { SignUpHeader } from '@/components/core/SignUpHeader'
import { Button } from '@/components/ui/Button'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { newPasswordError, signInErrorText } from '@/lib/core/signInErrors'
import { invitationQuery } from '@/lib/settings/team/cache'

export default function Register() {
  // An empty value counts as no invitation and shows the plain form.
  const invite = useSearchParams()[0].get('invite')
  return invite ? <Invitation invite={invite} /> : <SignUp />
}

/** Behind a team's link: whoever is signed in joins, everybody else makes an account or signs in. */
function Invitation({ invite }: { invite: string }) {
  const { user, loading } = useAuth()
  const { ready } = useOrg()
  const { data: team, error, isPending } = useQuery(invitationQuery(invite))
  /** Once the form is sent it stays until the dashboard is there, though somebody is signed in by then. */
  const [sentFor, setSentFor] = useState<string>()
  // A signed-out visitor gets the form as soon as the team's name is known. Without sentFor, a
  // user that appears during signUp would turn this into undefined and unmount the form, with its
  // error and busy state, before it could navigate.
  const newAt = sentFor ?? (user || loading ? undefined : team?.name)

  if (newAt) return <SignUp invite={invite} team={newAt} onSubmit={() => setSentFor(newAt)} />
  // What is left are signed-in users, failed invitations and everything still loading. Once
  // isPending is false, a missing team means that the query failed, which is why error! holds
  // below.
  if (isPending || loading || !ready) return <PageLoadingSpinner />
  return (
    <SignInFrame header={<SignUpHeader>Invitation</SignUpHeader>}>
      {team && <JoinTeam invite={invite} team={team} />}
      {!team && (
        <>
          <p role="alert">{signInErrorText(error!, 'The invitation could not be loaded. Please try again.')}</p>
          <Button asChild variant="outline" className="mt-5 w-full">
            <Link to="/">{user ? 'Open workspace' : 'Sign in'}</Link>
          </Button>
        </>
      )}
    </SignInFrame>
  )
}

interface SignUpProps {
  invite?: string
  /** The team that the link invites to. */
  team?: string
  onSubmit?: () => void
}

function SignUp({ invite, team, onSubmit }: SignUpProps) {
  const { signUp } = useAuth()
  const { search } = useLocation()
  const navigate = useNavigate()
  const [error, setError] = useState('')
  const [busy, setBusy] = useState(false)

  const handleSubmit = async (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    const fields = new FormData(event.currentTarget)
    const typed = (key: string) => String(fields.get(key))
    const [name, email, password] = [typed('name'), typed('email'), typed('password')]
    const reason = newPasswordError(password, typed('repeated'))
    // An accepted password also clears the message of the previous try.
    setError(reason ?? '')
    if (reason) return
    setBusy(true)
    // Must come before the await, since useAuth may report a user before signUp returns.
    onSubmit?.()
    const { error } = await signUp(email, password, name, invite)
    // The form stays busy here, so it does not look ready for another try while the page changes.
    if (!error) return navigate('/', { replace: true })
    setError(signInErrorText(error, 'Registration failed. Please try again.'))
    setBusy(false)
  }

  return (
    <SignInFrame
      header={<SignUpHeader>{team ? `Create your account to join ${team}` : 'Create your coach account'}</SignUpHeader>}
      footer={!team && 'For coaches. Clients join with a link from their coach.'}
    >
      <form onSubmit={handleSubmit} className="grid gap-4">
        <SignInField label="Full name" name="name" autoComplete="name" placeholder="Anna Keller" autoFocus />
        <SignInField label="Email" name="email" type="email" autoComplete="email" placeholder="anna@example.com" />
        <NewPasswordFields label="Password" />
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
        <Link to={{ pathname: '/login', search }} className="font-medium text-foreground underline underline-offset-4">
          Sign in
        </Link>
      </p>
    </SignInFrame>
  )
}

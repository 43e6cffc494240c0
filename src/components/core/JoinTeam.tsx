/*
 * Offers a signed-in visitor the team that an invitation leads to. One button runs a single
 * mutation, which accepts the invitation, reloads the memberships and then opens the team's
 * workspace. For somebody who belongs to the team already, the same button only opens it. Failures
 * stay on the page above the button, which can be pressed again.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { homeOf } from '@/hooks/core/useOrgSwitch'
import { signInErrorText } from '@/lib/core/signInErrors'
import { acceptInvitation } from '@/lib/settings/team/api'

interface JoinTeamProps {
  invite: string
  team: { org_id: string; name: string }
}

/** For whoever opens an invitation and has an account: joining is one click, and no second account. */
export function JoinTeam({ invite, team }: JoinTeamProps) {
  const { user, signOut } = useAuth()
  const { memberships, refreshOrgs } = useOrg()
  const navigate = useNavigate()
  // Whoever is just joining reads what they agreed to until the dashboard is there.
  const [isMember] = useState(() => memberships.some(({ org_id, role }) => org_id === team.org_id && role !== 'client'))
  const join = useMutation({
    mutationFn: async () => {
      // A member skips both requests, and the success handler still takes them to the workspace. A
      // client of the same organization does not count as a member here and goes on to accept.
      if (isMember) return
      await acceptInvitation(invite)
      // Awaited, so that the navigation starts only after the memberships have been fetched again
      // and the new team can be among them.
      await refreshOrgs()
    },
    meta: { unreported: 'The page shows it above its button' },
    // Replaces the history entry, so that Back does not return to the invitation.
    onSuccess: () => navigate(homeOf(team.org_id), { replace: true }),
  })

  return (
    <>
      <p className="wrap-anywhere">
        {isMember ? `You already belong to ${team.name}.` : `You are invited to work with ${team.name}.`}
      </p>
      <p className="wrap-anywhere mt-2 text-muted-foreground">
        You are signed in as {user?.name} ({user?.email}).
      </p>
      {join.error && (
        <p role="alert" className="mt-4 text-dense text-destructive">
          {signInErrorText(join.error, 'You could not join the team. Please try again.')}
        </p>
      )}
      <Button size="lg" className="mt-5 w-full" busy={join.isPending} onClick={() => join.mutate()}>
        {isMember ? 'Open workspace' : 'Join team'}
      </Button>
      <Button variant="ghost" className="mt-2 w-full" onClick={signOut}>
        Use another account
      </Button>
    </>
  )
}

import { Fragment, type ReactNode } from 'react'
import { useOutlet } from 'react-router'
import { Button } from '@/components/ui/Button'
import { useAuth } from '@/hooks/core/useAuth'
import { useLogOut } from '@/hooks/core/useLogOut'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useOrgOfPage } from '@/hooks/core/useOrgSwitch'
import { AppShell } from './AppShell'
import { PageLoadingSpinner } from './PageLoadingSpinner'
import { Toaster } from './Toaster'

/** One frame for all coach pages: it stays while they change. */
export default function ShellFrame() {
  const page = useOutlet()
  const { ready, error, memberships } = useOrg()
  const isOperator = Boolean(useAuth().user?.is_super_admin)
  const isWithoutTeam = ready && !error && memberships.length === 0 && !isOperator
  return (
    <>
      {isWithoutTeam ? (
        <WithoutTeam />
      ) : (
        <AppShell>
          <OrganizationPage>{page}</OrganizationPage>
        </AppShell>
      )}
      <Toaster />
    </>
  )
}

/** For whoever was removed from the team: there is nothing left that a page could show. */
function WithoutTeam() {
  const logOut = useLogOut()
  return (
    <main className="grid min-h-dvh place-content-center justify-items-center px-4 text-center">
      <h1 className="font-semibold text-base">You no longer belong to a team.</h1>
      <Button variant="outline" className="mt-4" onClick={logOut}>
        Sign out
      </Button>
    </main>
  )
}

/** A page starts only when it is known which organisation it works for. */
function OrganizationPage({ children }: { children: ReactNode }) {
  const orgId = useOrgId()
  const { ready, error, refreshOrgs } = useOrg()
  const isOpen = useOrgOfPage()
  if (!ready || !isOpen) return <PageLoadingSpinner inFrame />
  // Another organisation is another workspace: its pages start anew.
  if (!error) return <Fragment key={orgId}>{children}</Fragment>
  return (
    <div role="alert" className="grid min-h-[60vh] place-content-center justify-items-center text-center">
      <h1 className="font-semibold text-base">Your workspace could not be loaded</h1>
      <p className="mt-1 text-muted-foreground">Check your connection, then try again.</p>
      <Button variant="outline" className="mt-4" onClick={refreshOrgs}>
        Try again
      </Button>
    </div>
  )
}

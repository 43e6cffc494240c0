import { Fragment, type ReactNode } from 'react'
import { useOutlet } from 'react-router'
import { Button } from '@/components/ui/Button'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { AppShell } from './AppShell'
import { PageLoadingSpinner } from './PageLoadingSpinner'
import { Toaster } from './Toaster'

/** One frame for all coach pages: it stays while they change. */
export default function ShellFrame() {
  const page = useOutlet()
  return (
    <>
      <AppShell>
        <OrganizationPage>{page}</OrganizationPage>
      </AppShell>
      <Toaster />
    </>
  )
}

/** A page starts only when it is known which organisation it works for. */
function OrganizationPage({ children }: { children: ReactNode }) {
  const orgId = useOrgId()
  const { ready, error, refreshOrgs } = useOrg()
  if (!ready) return <PageLoadingSpinner inFrame />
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

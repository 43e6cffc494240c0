import { Fragment } from 'react'
import { useOutlet } from 'react-router'
import { Button } from '@/components/ui/Button'
import { useOrg } from '@/hooks/core/useOrg'
import { PageLoadingSpinner } from './PageLoadingSpinner'

/** One frame for all coach pages. A page starts only when it is known which organisation it works for. */
export default function ShellFrame() {
  const page = useOutlet()
  const { ready, error, currentOrg } = useOrg()
  if (!ready) return <PageLoadingSpinner inFrame />
  if (error) return <OrganizationsFailed />
  // Another organisation is another workspace: its pages start anew.
  return <Fragment key={currentOrg?.id}>{page}</Fragment>
}

function OrganizationsFailed() {
  const { refreshOrgs } = useOrg()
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

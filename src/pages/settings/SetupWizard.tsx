import { SetupSteps } from '@/components/settings/wizard/SetupSteps'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { orgSettingsQuery } from '@/lib/settings/shell/cache'

/** Leads a new coach through the choices of the settings. */
export default function SetupWizard() {
  const orgId = useOrgId() || FALLBACK_ORG_ID
  const { fresh, isError, error, refetch, isFetching } = useFreshQuery(orgSettingsQuery(orgId))
  if (fresh) return <SetupSteps key={orgId} orgId={orgId} settings={fresh} />
  if (isError) return <LoadFailed what="Your settings" error={error} onRetry={refetch} busy={isFetching} />
  return <PageSkeleton />
}

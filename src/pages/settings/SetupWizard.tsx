/*
 * Loads the organisation's settings and its feedback configuration side by side, and draws the
 * steps once both are there.
 */
import { SetupSteps } from '@/components/settings/wizard/SetupSteps'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { orgSettingsQuery } from '@/lib/settings/shell/cache'
import { feedbackConfigQuery } from '@/lib/training-log/cache'

/** Leads a new coach through the choices of the settings. */
export default function SetupWizard() {
  const orgId = useOrgId() || FALLBACK_ORG_ID
  const settings = useFreshQuery(orgSettingsQuery(orgId))
  const feedback = useFreshQuery(feedbackConfigQuery(orgId))
  // Settings must be truthy, while feedback may be null and still count as loaded.
  if (settings.fresh && feedback.fresh !== undefined) {
    return <SetupSteps key={orgId} orgId={orgId} settings={settings.fresh} feedback={feedback.fresh} />
  }
  // Only the first failed query is shown and retried. If both failed, the other's error appears
  // once the first has recovered.
  const failed = [settings, feedback].find(({ isError }) => isError)
  if (failed) {
    return (
      <LoadFailed
        what="Your settings"
        error={failed.error}
        onRetry={() => void failed.refetch()}
        busy={failed.isFetching}
      />
    )
  }
  return <PageSkeleton />
}

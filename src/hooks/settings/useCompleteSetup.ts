import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { queryClient } from '@/lib/core/cache'
import { createOrgMetric } from '@/lib/daily-data/api'
import { orgMetricsChanged, orgMetricsQuery } from '@/lib/daily-data/cache'
import { changeOrgSettings } from '@/lib/settings/api'
import { orgSettingsChanged } from '@/lib/settings/cache'
import { loadOrgSettings } from '@/lib/settings/shell/api'
import { metricsToCreate, settingsOfSetup } from '@/lib/settings/wizard/answers'
import type { SetupWizardData } from '@/lib/settings/wizard/records'

/** Makes the wizard's answers the practice's settings. Tried again, it makes no metric twice. */
export const useCompleteSetup = (orgId: string) =>
  useMutation({
    mutationFn: async (answers: SetupWizardData) => {
      const existing = await queryClient.fetchQuery({ ...orgMetricsQuery(orgId), staleTime: 0 })
      for (const metric of metricsToCreate(answers, existing)) {
        await createOrgMetric({ ...metric, org_id: orgId, key: `metric-${newId()}`, is_system: false })
      }
      const changes = settingsOfSetup(answers, await loadOrgSettings(orgId), newId)
      return { changes, settings: await changeOrgSettings(orgId, changes) }
    },
    meta: { failed: 'Failed to save your setup' },
    onSuccess: ({ changes, settings }) => {
      orgSettingsChanged(orgId, settings, changes)
      toast.success('Setup complete! Your preferences have been saved.', {
        description: 'You can always adjust these in Settings.',
        duration: 5000,
      })
    },
    onSettled: () => void orgMetricsChanged(orgId),
  })

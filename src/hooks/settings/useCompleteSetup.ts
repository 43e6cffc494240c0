import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { queryClient } from '@/lib/core/cache'
import { createDailyLogTemplate, createOrgMetric, fetchDailyLogTemplates } from '@/lib/daily-data/api'
import { dailyLogTemplatesChanged, orgMetricsChanged, orgMetricsQuery } from '@/lib/daily-data/cache'
import { createForm, fetchForms } from '@/lib/forms/api'
import { formsChanged } from '@/lib/forms/cache'
import { smartFieldsQuery } from '@/lib/forms/library/cache'
import { changeOrgSettings } from '@/lib/settings/api'
import { orgSettingsChanged } from '@/lib/settings/cache'
import { loadOrgSettings } from '@/lib/settings/shell/api'
import { metricsToCreate, settingsOfSetup } from '@/lib/settings/wizard/answers'
import type { SetupWizardData } from '@/lib/settings/wizard/records'
import { startingCheckIn, startingDailyLog } from '@/lib/settings/wizard/templates'

/** "Use a Template" makes one to start from, unless the practice has its own. */
async function makeTemplates(orgId: string, { welcome, checkIns }: SetupWizardData) {
  const { dailyDataSetup, checkInFormSetup } = checkIns
  if (dailyDataSetup === 'template' && (await fetchDailyLogTemplates(orgId)).length === 0) {
    await createDailyLogTemplate(startingDailyLog(orgId, welcome.unitSystem))
  }
  if (checkInFormSetup === 'template' && (await fetchForms(orgId, { category: 'check_in' })).length === 0) {
    const library = await queryClient.fetchQuery(smartFieldsQuery('check_in'))
    await createForm(startingCheckIn(orgId, library, welcome.unitSystem))
  }
}

/** Makes the wizard's answers the practice's settings. Tried again, it makes nothing twice. */
export const useCompleteSetup = (orgId: string) =>
  useMutation({
    mutationFn: async (answers: SetupWizardData) => {
      const existing = await queryClient.fetchQuery({ ...orgMetricsQuery(orgId), staleTime: 0 })
      for (const metric of metricsToCreate(answers, existing)) {
        await createOrgMetric({ ...metric, org_id: orgId, key: `metric-${newId()}`, is_system: false })
      }
      await makeTemplates(orgId, answers)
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
    onSettled: () => void Promise.all([orgMetricsChanged(orgId), dailyLogTemplatesChanged(orgId), formsChanged()]),
  })

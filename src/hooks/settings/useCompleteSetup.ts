/*
 * Turns the answers of the setup wizard into stored records and settings. The steps run one after
 * another: missing metrics, feedback questions, starting templates, and last the organisation's
 * settings, which take in the id of a default check-in form if there is one. Each step first reads
 * what the server holds, so that a run that broke off can be repeated. The settings cache is told
 * only on success, the others in either case.
 */
import { useMutation } from '@tanstack/react-query'
import { useOrg } from '@/hooks/core/useOrg'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import { queryClient } from '@/lib/core/cache'
import {
  createCoachLibraryItem,
  createDailyLogTemplate,
  fetchCoachLibrary,
  fetchDailyLogTemplates,
} from '@/lib/daily-data/api'
import { coachLibraryChanged, dailyLogTemplatesChanged, orgMetricsQuery } from '@/lib/daily-data/cache'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { createForm, fetchForms } from '@/lib/forms/api'
import { formsChanged } from '@/lib/forms/cache'
import { smartFieldsQuery } from '@/lib/forms/library/cache'
import { changeOrgSettings } from '@/lib/settings/api'
import { orgSettingsChanged } from '@/lib/settings/cache'
import type { OrgSettings } from '@/lib/settings/orgSettings'
import { loadOrgSettings } from '@/lib/settings/shell/api'
import { metricsToCreate, settingsOfSetup } from '@/lib/settings/wizard/answers'
import { feedbackQuestionsOf } from '@/lib/settings/wizard/feedback'
import type { SetupWizardData } from '@/lib/settings/wizard/records'
import { asLibraryItem, startingCheckIn, startingDailyLog } from '@/lib/settings/wizard/templates'
import { saveDefaultPostWorkoutFeedbackConfig } from '@/lib/training-log/api'
import { feedbackConfigChanged, feedbackConfigQuery } from '@/lib/training-log/cache'
import { FEEDBACK_PRESETS } from '@/lib/training-log/feedback'

/**
 * "Use a Template" makes one to start from, unless the practice has its own, for new clients to get. The daily log is marked
 * as default, which does the same. Not every coach may make forms.
 */
async function makeTemplates(
  orgId: string,
  { welcome, metrics, checkIns }: SetupWizardData,
  inForce: OrgSettings,
  existing: OrgMetric[],
  mayMakeForms: boolean,
) {
  const { dailyDataSetup, checkInFormSetup } = checkIns
  // One existing daily log is enough to skip this, be it the practice's own or one left by a try
  // that failed later.
  if (dailyDataSetup === 'template' && (await fetchDailyLogTemplates(orgId)).length === 0) {
    const { mine, others } = await fetchCoachLibrary(orgId)
    // The coach library is read after the new metrics were created in it, whereas `existing` was
    // read before that.
    const library = [...mine, ...others, ...existing.filter(({ is_system }) => !is_system).map(asLibraryItem)]
    await createDailyLogTemplate(startingDailyLog(orgId, welcome.unitSystem, metrics, library))
  }
  // An empty result adds no key to the changes, so a default form that is already set stays in
  // force.
  if (checkInFormSetup !== 'template' || !mayMakeForms || inForce.defaultCheckInFormId) return {}
  const own = await fetchForms(orgId, { category: 'check_in' })
  // The only one may come from a first try that failed later. Among several the coach chooses.
  if (own.length > 0) return own.length === 1 ? { defaultCheckInFormId: own[0]!.id } : {}
  const library = await queryClient.fetchQuery(smartFieldsQuery('check_in'))
  const made = await createForm(startingCheckIn(orgId, library, welcome.unitSystem))
  return { defaultCheckInFormId: made.id }
}

async function saveFeedbackQuestions(orgId: string, { workout }: SetupWizardData) {
  // A cached config could be out of date, and the comparison below would then skip a save that is
  // needed or make one that isn't.
  const before = await queryClient.fetchQuery({ ...feedbackConfigQuery(orgId), staleTime: 0 })
  // Where nothing was saved yet the presets count as in force, so answers that amount to the
  // presets write nothing.
  const inForce = before?.questions_json ?? FEEDBACK_PRESETS
  const questions = feedbackQuestionsOf(workout, inForce)
  if (!isSameValue(questions, inForce)) await saveDefaultPostWorkoutFeedbackConfig(orgId, questions, before)
}

/** Makes the wizard's answers the practice's settings. Tried again, it makes nothing twice. */
export function useCompleteSetup(orgId: string) {
  const { permissions } = useOrg()
  return useMutation({
    mutationFn: async (answers: SetupWizardData) => {
      // A second try must see the metrics that the first one made, or it would create them again.
      const existing = await queryClient.fetchQuery({ ...orgMetricsQuery(orgId), staleTime: 0 })
      for (const metric of metricsToCreate(answers, existing)) {
        await createCoachLibraryItem({ ...metric, org_id: orgId, kind: 'metric' })
      }
      await saveFeedbackQuestions(orgId, answers)
      const inForce = await loadOrgSettings(orgId)
      const defaults = await makeTemplates(orgId, answers, inForce, existing, permissions.can_respond_check_ins)
      // Spread last, so that the form found or made just now wins over the same key in the
      // wizard's settings.
      const changes = { ...settingsOfSetup(answers, inForce, newId), ...defaults }
      return { changes, settings: await changeOrgSettings(orgId, changes) }
    },
    meta: { failed: 'Failed to save your setup' },
    onSuccess: ({ changes, settings }) => {
      orgSettingsChanged(orgId, settings, changes)
      toast.success('Setup complete! Your preferences have been saved.', {
        description: 'You can always adjust these here, in Settings or under Forms.',
        duration: 5000,
      })
    },
    // Runs after a failure too, since the steps before the failing one have already written to the
    // server.
    onSettled: () =>
      void Promise.all([
        coachLibraryChanged(orgId),
        dailyLogTemplatesChanged(orgId),
        feedbackConfigChanged(orgId),
        formsChanged(),
      ]),
  })
}

import { assignProgram } from '@/hooks/program/assignProgram'
import { clientLocalDate } from '@/lib/base/clientDates'
import { newId } from '@/lib/base/ids'
import { LAST_WINS } from '@/lib/base/objects'
import { createClient, createClientNote, updateClient, updateClientNote } from '@/lib/client/api'
import type { ClientDraft } from '@/lib/client/draft'
import type { Client } from '@/lib/client/records'
import { createClientNutritionPlan } from '@/lib/client-nutrition/api'
import { clientNutritionPlansChanged } from '@/lib/client-nutrition/cache'
import { clientNutritionPlanBody, copyForClient } from '@/lib/client-nutrition/plans'
import { queryClient } from '@/lib/core/cache'
import { isNotFound, isTakenId } from '@/lib/core/request'
import { saveClientDailyLogConfig } from '@/lib/daily-data/api'
import { clientDailyLogChanged, coachLibraryQuery, dailyLogTemplatesQuery } from '@/lib/daily-data/cache'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { questionsFromTemplate } from '@/lib/daily-data/dailyLog'
import { createFormAssignment } from '@/lib/forms/api'
import { addGroupMembers } from '@/lib/groups/api'
import { fetchNutritionPlan } from '@/lib/nutrition/api'

interface SetupContext {
  orgId: string
  userId: string | undefined
  /** Bulk rows also write the check-in day on the client. */
  checkInDayOnClient: boolean
}

/** How far the making of one client has come. After a failure the next try goes on here, so that nothing is made twice. */
export interface SetupProgress {
  client?: Client
  isComplete?: boolean
  /** Stays when the text is edited between two tries: there is one such note. */
  noteId: string
  /** By step, what it was done with. */
  done: Map<string, string>
}

export const newProgress = (): SetupProgress => ({ noteId: newId(), done: new Map() })

const NOTE_TITLE = 'Onboarding Notes'

const textOrNull = (text: string) => text.trim() || null

/** Makes a client and sets everything up that was chosen, one request after another. */
export async function createClientWithSetup(
  draft: ClientDraft,
  context: SetupContext,
  progress: SetupProgress = newProgress(),
): Promise<Client> {
  const { orgId, userId } = context
  const notes = draft.notes.trim()

  /** Does a step that was not yet done with this input. */
  async function step(name: string, given: unknown, work: () => Promise<unknown>) {
    const input = JSON.stringify(given)
    if (progress.done.get(name) === input) return
    await work()
    progress.done.set(name, input)
  }

  const fields = {
    full_name: draft.fullName.trim(),
    email: textOrNull(draft.email),
    phone: textOrNull(draft.phone),
    client_type: draft.clientType,
    messaging_mode: draft.messagingMode,
    notes: notes || null,
    ...(context.checkInDayOnClient && draft.checkInDay && { check_in_day: draft.checkInDay }),
  }
  await step('client', fields, async () => {
    progress.client = progress.client
      ? await updateClient(progress.client.id, { ...fields, was: LAST_WINS })
      : await createClient({ id: draft.id, org_id: orgId, status: 'active', ...fields }).catch(
          ifTaken(() => updateClient(draft.id, { ...fields, was: LAST_WINS })),
        )
  })
  const client = progress.client!

  if (userId && notes) {
    const note = { org_id: orgId, author_id: userId, content: notes, category: 'general', title: NOTE_TITLE } as const
    await step('note', notes, () =>
      createClientNote(client.id, { id: progress.noteId, ...note }).catch(
        ifTaken(() => updateClientNote(client.id, progress.noteId, { content: notes, was: LAST_WINS })),
      ),
    )
  }

  const { checkInFormId, checkInDay, checkInFrequency } = draft
  if (checkInFormId) {
    // One chosen anew takes the place of the one before.
    await step('check-in', [checkInFormId, checkInDay, checkInFrequency], () =>
      createFormAssignment({
        org_id: orgId,
        client_id: client.id,
        form_id: checkInFormId,
        check_in_day: checkInDay,
        check_in_frequency: checkInFrequency,
        status: 'pending',
      }),
    )
  }

  const { dailyLogTemplateId, selectedNutritionPlanId } = draft
  if (dailyLogTemplateId) {
    await step('daily-log', dailyLogTemplateId, () => copyDailyLog(orgId, client.id, dailyLogTemplateId))
  }
  if (selectedNutritionPlanId) {
    await step('nutrition', selectedNutritionPlanId, () => copyNutritionPlan(orgId, client, selectedNutritionPlanId))
  }

  const { selectedProgramId, programRun } = draft
  if (selectedProgramId) {
    await step('program', [selectedProgramId, programRun], async () => {
      const [result] = await assignProgram(selectedProgramId, [client.id], { run: programRun })
      if (!result?.success) throw new Error(result?.error || 'The training program could not be assigned')
    })
  }

  const groupIds = [...draft.selectedGroupIds]
  if (groupIds.length > 0) {
    await step('groups', groupIds, () =>
      addGroupMembers(
        groupIds.map((group_id) => ({ group_id, org_id: orgId, client_id: client.id, role: 'member' as const })),
      ),
    )
  }
  progress.isComplete = true
  return client
}

/** For `catch`: a record whose id is taken was made by an earlier try. */
const ifTaken =
  <T>(instead: () => T) =>
  (error: unknown) => {
    if (!isTakenId(error)) throw error
    return instead()
  }

/** As it is stored; only a template that no longer exists is passed over. */
async function copyDailyLog(orgId: string, clientId: string, templateId: string) {
  const templates = await queryClient.fetchQuery({ ...dailyLogTemplatesQuery(orgId), staleTime: 0 })
  const template = templates.find((one) => one.id === templateId)
  if (!template) return
  const library = await queryClient.ensureQueryData(coachLibraryQuery(orgId))
  const config = {
    ...questionsFromTemplate(template, collectLibraryKeys(library)),
    sections_json: template.sections_json,
    org_id: orgId,
    client_id: clientId,
  }
  await saveClientDailyLogConfig(clientId, config, null)
  void clientDailyLogChanged(clientId)
}

async function copyNutritionPlan(orgId: string, client: Client, planId: string) {
  const plan = await fetchNutritionPlan(planId).catch((error) => {
    if (!isNotFound(error)) throw error
  })
  if (!plan) return
  const copy = copyForClient(plan, { client_id: client.id, org_id: orgId })
  await createClientNutritionPlan(client.id, clientNutritionPlanBody(copy, clientLocalDate(client.timezone)))
  void clientNutritionPlansChanged(client.id)
}

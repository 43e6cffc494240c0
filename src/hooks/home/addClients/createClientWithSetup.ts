import { assignProgram } from '@/hooks/program/assignProgram'
import { clientLocalDate } from '@/lib/base/clientDates'
import { createClient, createClientNote, type NewClient, updateClient } from '@/lib/client/api'
import type { ClientDraft } from '@/lib/client/draft'
import type { Client } from '@/lib/client/records'
import { createClientNutritionPlan } from '@/lib/client-nutrition/api'
import { clientNutritionPlansChanged } from '@/lib/client-nutrition/cache'
import { clientNutritionPlanBody } from '@/lib/client-nutrition/plans'
import { queryClient } from '@/lib/core/cache'
import { isTakenId } from '@/lib/core/request'
import { saveClientDailyLogConfig } from '@/lib/daily-data/api'
import { clientDailyLogChanged, coachLibraryQuery, dailyLogTemplatesQuery } from '@/lib/daily-data/cache'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { dailyLogFromTemplate } from '@/lib/daily-data/templateCopy'
import { createFormAssignment } from '@/lib/forms/api'
import { addGroupMembers } from '@/lib/groups/api'
import { nutritionPlansQuery } from '@/lib/nutrition/cache'

interface SetupContext {
  orgId: string
  userId: string | undefined
  /** Bulk rows also write the check-in day on the client. */
  checkInDayOnClient: boolean
}

/**
 * How far the making of one client has come. After a failure the next try goes on here, so that no client is made
 * twice. Each finished step remembers what it was done with.
 */
export interface SetupProgress {
  client?: Client
  isComplete?: boolean
  done: Map<string, string>
}

export const newProgress = (): SetupProgress => ({ done: new Map() })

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
  async function step(name: string, input: unknown, work: () => Promise<unknown>) {
    const doneWith = JSON.stringify(input)
    if (progress.done.get(name) === doneWith) return
    await work()
    progress.done.set(name, doneWith)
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
      ? await updateClient(progress.client.id, fields)
      : await createOnce({ id: draft.id, org_id: orgId, status: 'active', ...fields })
  })
  const client = progress.client!

  if (userId && notes && !progress.done.has('note')) {
    await step('note', notes, () =>
      createClientNote(client.id, {
        org_id: orgId,
        author_id: userId,
        content: notes,
        category: 'general',
        title: 'Onboarding Notes',
      }),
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

  if (draft.dailyLogTemplateId) {
    await step('daily-log', draft.dailyLogTemplateId, () => copyDailyLog(orgId, client.id, draft.dailyLogTemplateId!))
  }
  if (draft.selectedNutritionPlanId) {
    await step('nutrition', draft.selectedNutritionPlanId, () =>
      copyNutritionPlan(orgId, client, draft.selectedNutritionPlanId!),
    )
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

/** The client may be there already: an earlier try can have reached the server although its answer was lost. */
async function createOnce({ id, ...client }: NewClient & { id: string }): Promise<Client> {
  try {
    return await createClient({ id, ...client })
  } catch (error) {
    if (!isTakenId(error)) throw error
    return updateClient(id, client)
  }
}

/** Waits for the list when it is still on its way; only a template that no longer exists is passed over. */
async function copyDailyLog(orgId: string, clientId: string, templateId: string) {
  const templates = await queryClient.ensureQueryData(dailyLogTemplatesQuery(orgId))
  const template = templates.find((one) => one.id === templateId)
  if (!template) return
  const library = await queryClient.ensureQueryData(coachLibraryQuery(orgId))
  const config = dailyLogFromTemplate(template, clientId, collectLibraryKeys(library))
  await saveClientDailyLogConfig(clientId, { ...config, org_id: orgId })
  void clientDailyLogChanged(clientId)
}

async function copyNutritionPlan(orgId: string, client: Client, planId: string) {
  const plans = await queryClient.ensureQueryData(nutritionPlansQuery(orgId))
  const plan = plans.find((one) => one.id === planId)
  if (!plan) return
  const { name, plan_type, content_json, description, calories, protein, carbs, fats, fiber } = plan
  const copy = {
    client_id: client.id,
    org_id: orgId,
    name,
    plan_type,
    mode: 'copy',
    source_nutrition_plan_id: planId,
    content_json,
    // An empty text or a zero says as little as nothing.
    description: description || null,
    calories: calories || null,
    protein: protein || null,
    carbs: carbs || null,
    fats: fats || null,
    fiber: fiber || null,
  }
  await createClientNutritionPlan(client.id, clientNutritionPlanBody(copy, clientLocalDate(client.timezone)))
  void clientNutritionPlansChanged(client.id)
}

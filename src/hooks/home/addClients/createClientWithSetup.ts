import { assignProgram } from '@/hooks/program/assignProgram'
import { clientLocalDate } from '@/lib/base/clientDates'
import { newId } from '@/lib/base/ids'
import { LAST_WINS } from '@/lib/base/objects'
import { createClient, createClientNote, fetchClientNotes, updateClient } from '@/lib/client/api'
import { type ClientDraft, recordOf, typedSince } from '@/lib/client/draft'
import type { Client } from '@/lib/client/records'
import {
  createClientNutritionPlan,
  deleteClientNutritionPlan,
  fetchClientNutritionPlans,
} from '@/lib/client-nutrition/api'
import { clientNutritionPlansChanged } from '@/lib/client-nutrition/cache'
import { clientNutritionPlanBody, copyForClient } from '@/lib/client-nutrition/plans'
import { deleteClientPlan, fetchClientPlans } from '@/lib/client-training/api'
import { acceptStored, isNotFound, isTakenId } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { doStep } from '@/lib/core/idempotency'
import { fetchClientDailyLogConfig, saveClientDailyLogConfig } from '@/lib/daily-data/api'
import { clientDailyLogChanged, coachLibraryQuery, dailyLogTemplatesQuery } from '@/lib/daily-data/cache'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { questionsFromTemplate } from '@/lib/daily-data/dailyLog'
import { createFormAssignment, fetchFormAssignments } from '@/lib/forms/api'
import { addGroupMembers } from '@/lib/groups/api'
import { fetchNutritionPlan } from '@/lib/nutrition/api'

interface SetupContext {
  orgId: string
  userId: string | undefined
  /** Bulk rows also write the check-in day on the client. */
  checkInDayOnClient: boolean
}

interface Step {
  isConnected: boolean
  /** What it was done with. */
  input?: string
}

/** How far the making of one client has come. After a failure the next try goes on here, so that nothing is made twice. */
export interface SetupProgress {
  client?: Client
  /** The client was there already: what they have isn't given again. */
  isFound?: boolean
  isComplete?: boolean
  steps: Map<string, Step>
  /** By step, what it may have made, also without an answer. It goes when something else is chosen before the next try. */
  given: Map<string, { input: string; id: string; takeBack: () => Promise<unknown> }>
}

export const newProgress = (): SetupProgress => ({ steps: new Map(), given: new Map() })

const NOTE_TITLE = 'Onboarding Notes'

/** Makes a client and sets everything up that was chosen, one request after another. */
export async function createClientWithSetup(
  draft: ClientDraft,
  context: SetupContext,
  progress: SetupProgress = newProgress(),
): Promise<Client> {
  const { orgId, userId } = context
  /** By step, the id of what a page that is gone has given the client. */
  let found: Record<string, string | undefined> = {}

  /** Does a step that was not yet done with this input. What it makes takes the place of what it made with another. */
  async function step(name: string, chosen: unknown, work: () => Promise<unknown>) {
    const input = JSON.stringify(chosen)
    const own: Step = progress.steps.get(name) ?? {
      get isConnected() {
        return !progress.isComplete
      },
    }
    progress.steps.set(name, own)
    if (own.input === input) return
    // Without an answer nobody knows with which input it was done last.
    own.input = undefined
    if (!found[name]) await doStep(own, work)
    own.input = input
  }

  const { check_in_day, ...record } = recordOf(draft)
  const fields = context.checkInDayOnClient && check_in_day ? { ...record, check_in_day } : record
  await step('client', fields, async () => {
    const changes = { ...typedSince(draft, fields), was: LAST_WINS }
    progress.client = progress.client
      ? await updateClient(progress.client.id, changes)
      : await createClient({ id: draft.id, org_id: orgId, status: 'active', ...fields }).catch((error) => {
          if (!isTakenId(error)) throw error
          progress.isFound = true
          return updateClient(draft.id, changes)
        })
  })
  const client = progress.client!
  if (progress.isFound) found = await givenBefore(draft, orgId)

  const { notes } = record
  if (userId && notes) {
    const note = { org_id: orgId, author_id: userId, content: notes, category: 'general', title: NOTE_TITLE } as const
    await step('note', notes, () => createClientNote(client.id, note))
  }

  const { checkInFormId, checkInDay, checkInFrequency } = draft
  if (checkInFormId) {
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

  /** Gives the client a copy of what was chosen, in place of what an earlier try gave them. */
  async function give(
    name: string,
    chosen: unknown[] | null,
    work: (id: string) => Promise<unknown>,
    takeBack: (id: string) => Promise<unknown>,
  ) {
    const input = JSON.stringify(chosen)
    const before = progress.given.get(name)
    if (before && before.input !== input) {
      await before.takeBack()
      progress.given.delete(name)
      progress.steps.delete(name)
    }
    if (!chosen) return
    const id = progress.given.get(name)?.id ?? found[name] ?? newId()
    progress.given.set(name, { input, id, takeBack: () => takeBack(id) })
    await step(name, chosen, () => work(id))
  }

  const { dailyLogTemplateId, selectedNutritionPlanId } = draft
  if (dailyLogTemplateId) {
    await step('daily-log', dailyLogTemplateId, () => copyDailyLog(orgId, client.id, dailyLogTemplateId))
  }
  await give(
    'nutrition',
    selectedNutritionPlanId ? [selectedNutritionPlanId] : null,
    (id) => copyNutritionPlan(orgId, client, selectedNutritionPlanId!, id),
    async (id) => {
      const plans = await fetchClientNutritionPlans(client.id, orgId)
      // Whoever may not give a plan may not delete one either, so only what is there is asked for.
      if (plans.some((plan) => plan.id === id)) await deleteClientNutritionPlan(id).catch(ifGone)
    },
  )

  const { selectedProgramId, programRun } = draft
  await give(
    'program',
    selectedProgramId ? [selectedProgramId, programRun] : null,
    async () => {
      const [result] = await assignProgram(selectedProgramId!, [client.id], { run: programRun })
      if (!result?.success) throw new Error(result?.error || 'The training program could not be assigned')
    },
    async () => {
      const plans = await fetchClientPlans(client.id, orgId)
      for (const { id, source_program_template_id } of plans)
        if (source_program_template_id === selectedProgramId) await deleteClientPlan(id).catch(ifGone)
    },
  )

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

/** What the client has of what is chosen, by step. */
async function givenBefore(draft: ClientDraft, orgId: string) {
  const [notes, forms, log, plans, programs] = await Promise.all([
    fetchClientNotes(draft.id),
    fetchFormAssignments({ clientId: draft.id }),
    fetchClientDailyLogConfig(draft.id),
    fetchClientNutritionPlans(draft.id, orgId),
    fetchClientPlans(draft.id, orgId),
  ])
  return {
    note: notes.find(({ content }) => content === draft.notes.trim())?.id,
    'check-in': forms.find(({ form }) => form?.source_form_id === draft.checkInFormId)?.id,
    'daily-log': log?.template_id === draft.dailyLogTemplateId ? log?.id : undefined,
    nutrition: plans.find((plan) => plan.source_nutrition_plan_id === draft.selectedNutritionPlanId)?.id,
    program: programs.find((plan) => plan.source_program_template_id === draft.selectedProgramId)?.id,
  }
}

function ifGone(error: unknown) {
  if (!isNotFound(error)) throw error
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

async function copyNutritionPlan(orgId: string, client: Client, planId: string, id: string) {
  const plan = await fetchNutritionPlan(planId).catch(ifGone)
  if (!plan) return
  const copy = copyForClient(plan, { client_id: client.id, org_id: orgId })
  const body = { id, ...clientNutritionPlanBody(copy, clientLocalDate(client.timezone)) }
  await createClientNutritionPlan(client.id, body).catch(acceptStored)
  void clientNutritionPlansChanged(client.id)
}

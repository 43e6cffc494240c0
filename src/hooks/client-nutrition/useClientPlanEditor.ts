import { useEffect, useRef } from 'react'
import { hasPendingText } from '@/hooks/editing/pendingText'
import { tellSavedForClient } from '@/hooks/editing/tellSavedForClient'
import { useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { toast } from '@/hooks/toast'
import type { ChangeSince } from '@/lib/base/objects'
import type { Following } from '@/lib/base/revisions'
import { isSameValue } from '@/lib/base/sameValue'
import { savesSettled } from '@/lib/base/saveChain'
import {
  createClientNutritionPlan,
  fetchClientNutritionPlan,
  updateClientNutritionPlan,
} from '@/lib/client-nutrition/api'
import {
  clientNutritionPlanStored,
  clientNutritionPlansChanged,
  isFollowedPlan,
  knownClientNutritionPlan,
  readClientNutritionPlans,
} from '@/lib/client-nutrition/cache'
import {
  type ClientPlanDraft,
  contentOfDraft,
  draftOfClientPlan,
  macrosOfContent,
  NO_DRAFT,
  restoredContent,
} from '@/lib/client-nutrition/planDraft'
import {
  type ClientNutritionPlan,
  clientNutritionPlanBody,
  copyOfPlan,
  type NutritionPlanSnapshot,
} from '@/lib/client-nutrition/plans'
import { isNotFound } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { Refusal, reportFailure } from '@/lib/core/failures'
import { loadFoods } from '@/lib/foods/cache'
import { clientTodayFromCache } from '@/lib/metrics/cache'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import { collectPlanFoodIds } from '@/lib/nutrition/planConverters'
import { keepPlanVersion } from './planSnapshots'

const KIND = "client's nutrition plan"
const GONE = 'This plan is no longer there.'
const CHANGED = 'Somebody else has changed this plan since you opened it. Save it first, then try again.'
const FAILED = { title: 'Error', failed: 'Failed to update nutrition plan' }

export type ClientPlanEditor = ReturnType<typeof useClientPlanEditor>

/** The content of the plan on view while it is edited, if there is one. What it replaces is kept as a version first. */
export function useClientPlanEditor(clientId: string, orgId: string, plan: ClientNutritionPlan | undefined) {
  const planId = plan?.id ?? null
  /** The stored content that the editor builds on. */
  const known = useRef<NutritionPlanContent | null>(null)
  /** The versions kept for a save that has yet to succeed: tried again, it keeps none of them twice. */
  const kept = useRef<NutritionPlanContent[]>([])
  /** Edits that go on in another plan, once that is open. */
  const carried = useRef<ClientPlanDraft | null>(null)

  const storedPlan = (id: string) => {
    const stored = knownClientNutritionPlan(clientId, orgId, id)
    if (!stored) throw new Refusal(GONE)
    return stored
  }

  async function keepVersion(stored: ClientNutritionPlan, edited?: NutritionPlanContent) {
    const content = edited ?? stored.content_json
    if (kept.current.some((one) => isSameValue(one, content))) return
    await keepPlanVersion(stored, edited, edited && macrosOfContent(stored, edited))
    kept.current.push(content)
  }

  async function write(stored: ClientNutritionPlan, changes: ChangeSince<ClientNutritionPlan> & Following) {
    const written = await updateClientNutritionPlan(stored.id, changes)
    kept.current = []
    await clientNutritionPlanStored(written)
    known.current = written.content_json
    return written
  }

  const editor = useRecordEditor<ClientPlanDraft>({
    kind: KIND,
    id: planId,
    right: 'can_edit_nutrition',
    blank: () => NO_DRAFT,
    load: async (id) => {
      const stored = storedPlan(id)
      known.current = stored.content_json
      return { value: draftOfClientPlan(stored), revision: stored.revision }
    },
    update: async (id, draft, fields) => {
      // Somebody else's version that is to be replaced has not been read yet, and goes into the history too.
      if (!fields.follows) await readClientNutritionPlans(clientId, orgId)
      const stored = knownClientNutritionPlan(clientId, orgId, id) ?? plan
      if (stored?.id !== id) throw new Refusal(GONE)
      const content = await storedContent(draft, orgId)
      const changes = { content_json: content, ...macrosOfContent(stored, content), ...fields }
      try {
        if (stored.content_json) await keepVersion(stored)
        return await write(stored, changes)
      } catch (error) {
        if (!isNotFound(error)) throw error
        const made = await createAgain({ ...stored, ...changes })
        known.current = made.content_json
        return made
      }
    },
    changed: () => clientNutritionPlansChanged(clientId),
    nameOf: () => plan?.name ?? '',
    ...FAILED,
  })
  const { value, history, prompts } = editor
  const isOpen = planId !== null && value.planId === planId

  // A strategy or the assistant may change the plan meanwhile: the next save must not undo that.
  useEffect(() => {
    if (!plan || editor.id !== plan.id || editor.status !== 'saved') return
    if (isSameValue(plan.content_json, known.current)) return
    if (editor.follow({ value: draftOfClientPlan(plan), revision: plan.revision })) known.current = plan.content_json
  })

  const openId = editor.id
  useEffect(() => {
    const draft = carried.current
    if (!draft || draft.planId !== openId) return
    carried.current = null
    editor.set(draft)
  })

  const hasEdits = () => editor.isDirty() || hasPendingText()

  /** True once what stood in the editor is stored; on the way out also what was typed meanwhile. */
  async function savePlan(send = editor.save): Promise<boolean> {
    if (!isOpen) return false
    const wasFollowed = isFollowedPlan(clientId, orgId, planId)
    const isSaved = !hasEdits() || (await send())
    if (!isSaved) return false
    const tell = () => {
      const isArchived = knownClientNutritionPlan(clientId, orgId, planId)?.status === 'archived'
      const isPast = isArchived || (wasFollowed && !isFollowedPlan(clientId, orgId, planId))
      tellSavedForClient(isPast && 'plan', 'Saved', 'Nutrition plan saved')
    }
    // Nobody waits for it: it is saved.
    void readClientNutritionPlans(clientId, orgId).then(tell, tell)
    return true
  }
  const saveToLeave = () => savePlan(editor.flush)

  /** What stands in the editor is kept as a version, so that this can be taken back, and what a colleague has saved since. */
  async function restoreVersion(version: NutritionPlanSnapshot): Promise<boolean> {
    const { plan_id, calories, protein, carbs, fats, fiber } = version
    try {
      await savesSettled(`${KIND}:${plan_id}`)
      const draft = history.current()
      const isEdited = editor.isDirty()
      await readClientNutritionPlans(clientId, orgId)
      const current = storedPlan(plan_id)
      const isFromElsewhere = !isSameValue(current.content_json, known.current)
      if (isFromElsewhere) await keepVersion(current)
      if (draft.type !== 'none' && (isEdited || !isFromElsewhere)) {
        await keepVersion(current, await storedContent(draft, orgId))
      }
      const content_json = restoredContent(version.content_json, current.content_json)
      const macros = { calories, protein, carbs, fats, fiber }
      await write(current, { content_json, ...macros, follows: [current.revision ?? null] })
      void clientNutritionPlansChanged(clientId)
    } catch (error) {
      reportFailure(error, FAILED)
      return false
    }
    editor.reload()
    toast.success('Version restored', { description: 'Plan content has been restored from the selected snapshot.' })
    return true
  }

  return {
    editor,
    /** Undefined while it loads. */
    draft: isOpen ? value : undefined,
    /** An upload may end once another plan is open: it belongs to none then. */
    setDraft: (draft: ClientPlanDraft) => {
      if (draft.planId === history.current().planId) editor.set(draft)
    },
    isDirty: editor.status !== 'saved',
    isSaving: editor.status === 'saving',
    savePlan: () => savePlan(),
    saveToLeave,
    restoreVersion,
    /** For questions before the editor shows another plan. */
    guard: {
      isDirty: hasEdits,
      save: saveToLeave,
      discard: prompts.discard,
    },
    /** What stands in the editor at this moment, as it would be stored. It lacks what a colleague has saved since. */
    currentContent: async () => {
      const draft = history.current()
      await readClientNutritionPlans(clientId, orgId)
      if (!isSameValue(storedPlan(draft.planId).content_json, known.current)) throw new Refusal(CHANGED)
      if (draft.type !== 'none') return { draft, content: await storedContent(draft, orgId) }
      return { draft, content: (await fetchClientNutritionPlan(storedPlan(draft.planId))).content_json }
    },
    /** The edits have gone into another plan. What was typed since then goes on there too. */
    continueIn: (planId: string, saved: ClientPlanDraft) => {
      const draft = history.current()
      if (draft !== saved) carried.current = { ...draft, planId }
      prompts.discard()
    },
  }
}

/** Somebody has deleted the plan meanwhile: what was written into it must not go with it. */
async function createAgain(plan: ClientNutritionPlan) {
  const { id, client_id, start_date, revision } = plan
  const today = clientTodayFromCache(queryClient, client_id)
  const body = clientNutritionPlanBody({ ...copyOfPlan(plan), id, start_date }, today)
  const made = await createClientNutritionPlan(client_id, { ...body, revision })
  await clientNutritionPlanStored(made)
  return made
}

async function storedContent(draft: ClientPlanDraft, orgId: string) {
  // Without its food a line loses its category, and a swap its macros.
  const foods = draft.type === 'structured' ? await loadFoods(orgId, collectPlanFoodIds(draft.plan.days)) : []
  return contentOfDraft(draft, new Map(foods.map((food) => [food.id, food])))
}

import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { assignPlansToClients } from '@/hooks/client-nutrition/assignNutritionPlan'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import { hasPendingText, settlePendingText } from '@/hooks/editing/pendingText'
import { useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { toast } from '@/hooks/toast'
import { useLeadOn } from '@/hooks/useLeadOn'
import { changesOfOwn } from '@/lib/base/objects'
import type { RecordWrites } from '@/lib/core/storedRecord'
import { loadFoods } from '@/lib/foods/cache'
import { createNutritionPlan, fetchNutritionPlan, updateNutritionPlan } from '@/lib/nutrition/api'
import { nutritionPlansChanged } from '@/lib/nutrition/cache'
import { type EditorPlan, type MacrosPlan, type OptionLabel, UNDATED } from '@/lib/nutrition/editorPlan'
import { collectPlanFoodIds } from '@/lib/nutrition/planConverters'
import { type NutritionPlan, nutritionPlanBody, nutritionPlanChanges } from '@/lib/nutrition/plans'
import {
  draftOf,
  draftOfTemplate,
  newTemplateDraft,
  statusOfDraft,
  storedTypeOf,
  type TemplateDraft,
  templateContent,
  templateName,
} from '@/lib/nutrition/templateDraft'
import type { WrittenPlanContent } from '@/lib/nutrition/writtenPlan'
import { recipeDraftOf } from './recipeDraft'
import { useDuplicateNutritionPlan, WITHOUT_EDITS } from './useNutritionPlans'

export const PLAN_TEMPLATES_PATH = '/nutrition/meal-plan-templates'

interface TemplateEditorOptions {
  /** Null for a new template. */
  id: string | null
  /** Of a new one. */
  type?: string
  /** What the smart builder made; it is unsaved work. */
  generatedPlan?: EditorPlan
}

interface SaveOptions {
  /** Goes to the templates afterwards, unless the coach is on the way elsewhere. */
  navigateAfter?: boolean
  /** A name asked for on the way out. */
  nameOverride?: string
}

export type PlanTemplateEditor = ReturnType<typeof usePlanTemplateEditor>

/** The state of the page on which a plan template is edited, for each type and layout. Key its component by the id. */
export function usePlanTemplateEditor({ id, type, generatedPlan }: TemplateEditorOptions) {
  const orgId = useOrgId()
  const navigate = useLeadOn()
  const [stored, setStored] = useState<NutritionPlan>()
  const status = stored && stored.status !== 'draft' ? 'READY' : 'DRAFT'
  const noteStored = (plan: NutritionPlan) => {
    setStored(plan)
    return plan
  }

  const editor = useRecordEditor<TemplateDraft>({
    kind: 'nutrition plan',
    id,
    right: 'can_edit_nutrition',
    variant: type,
    blank: () => newTemplateDraft(type),
    load: async (planId) => {
      const found = noteStored(await fetchNutritionPlan(planId))
      return { value: draftOfTemplate(found), revision: found.revision, org_id: found.org_id }
    },
    ...templateWrites(orgId, noteStored),
    failed: id ? 'Failed to update nutrition plan' : 'Failed to save nutrition plan',
  })
  useOrgOfRecord(editor.orgId)
  const { value, set, history } = editor

  // An edit, not the start of the record: leaving would lose it.
  const showGenerated = useEffectEvent(() => {
    if (generatedPlan) set(draftOf(generatedPlan))
  })
  useEffect(() => showGenerated(), [])

  const setters = useMemo(
    () => ({
      setPlan: (plan: EditorPlan | MacrosPlan) => set(({ written }) => draftOf(plan, written)),
      setTitle: (title: string) => set((draft) => ({ ...draft, plan: { ...draft.plan, title } })),
      setWritten: (written: WrittenPlanContent) => set((draft) => ({ ...draft, written })),
    }),
    [set],
  )
  const plan = useMemo<EditorPlan>(() => ({ ...value.plan, status, ...UNDATED }), [value.plan, status])

  /** True once everything is stored that stands on the page. */
  async function savePlan({ navigateAfter = true, nameOverride }: SaveOptions = {}): Promise<boolean> {
    if (!orgId) return refuse('No organization selected')
    // A new name may still stand in its field.
    const isWhole = !hasPendingText() || (await settlePendingText())
    const named = templateName(history.current(), nameOverride)
    if ('refusal' in named) return refuse(named.refusal)
    if (named.name !== history.current().plan.title) {
      history.replace((draft) => ({ ...draft, plan: { ...draft.plan, title: named.name } }))
    }
    // Whoever asks during a save means what was typed since; the first one reports.
    if (editor.status === 'saving') return editor.flush()
    const isNew = editor.id === null
    if (!(await editor.save())) return false
    toast.success(isNew ? 'Nutrition plan saved successfully' : 'Nutrition plan updated')
    // The browser's "Back" must not lead to the page for a new one again.
    if (navigateAfter && isWhole && !editor.isDirty()) navigate(PLAN_TEMPLATES_PATH, { replace: isNew })
    return isWhole
  }

  const duplication = useDuplicateNutritionPlan(
    editor.isDirty() ? () => toast.success('Plan duplicated', { description: WITHOUT_EDITS }) : undefined,
  )
  /** A copy of the template as it is stored, opened for editing. */
  async function duplicatePlan(planId: string) {
    const copy = await duplication.mutateAsync(planId)
    navigate(`/nutrition/plan/edit/${copy.id}`)
  }

  return {
    editor,
    plan,
    /** As it was last saved. */
    stored,
    written: value.written,
    ...setters,
    savePlan,
    isSaving: editor.status === 'saving',
    isDirty: editor.status !== 'saving' && editor.isDirty(),
    back: () => navigate(PLAN_TEMPLATES_PATH),
    duplicate: editor.id ? () => void duplicatePlan(editor.id!).catch(() => {}) : undefined,
    /** A meal as it stands on the page. */
    recipeDraftOf: (dayIndex: number, mealIndex: number, optionKey: OptionLabel) =>
      recipeDraftOf(orgId, plan.days[dayIndex], mealIndex, optionKey),
    /** Gives clients copies of the template as it is stored. */
    assign: editor.id
      ? (clientIds: string[]) => assignPlansToClients(orgId, [{ id: editor.id!, name: plan.title }], clientIds)
      : undefined,
  }
}

function refuse(reason: string) {
  toast.error(reason)
  return false
}

function templateWrites(orgId: string, noteStored: (stored: NutritionPlan) => NutritionPlan) {
  const inputOf = async (draft: TemplateDraft) => {
    // Without its food a line loses its category, and a swap its macros.
    const foods = draft.plan.type === 'STRUCTURED' ? await loadFoods(orgId, collectPlanFoodIds(draft.plan.days)) : []
    return {
      name: draft.plan.title,
      plan_type: storedTypeOf(draft),
      status: statusOfDraft(draft),
      content_json: templateContent(draft, new Map(foods.map((food) => [food.id, food]))),
    }
  }
  return {
    nameOf: ({ plan }) => plan.title,
    create: async (draft, fields) =>
      noteStored(await createNutritionPlan({ ...nutritionPlanBody(orgId, await inputOf(draft)), ...fields })),
    update: async (planId, draft, fields, before) => {
      const { name, ...input } = await inputOf(draft)
      // A name that wasn't changed here may have been changed elsewhere.
      const named = changesOfOwn(before && { name: before.plan.title }, { name })
      return noteStored(await updateNutritionPlan(planId, { ...nutritionPlanChanges(input), ...named, ...fields }))
    },
    changed: () => nutritionPlansChanged(),
  } satisfies RecordWrites<TemplateDraft>
}

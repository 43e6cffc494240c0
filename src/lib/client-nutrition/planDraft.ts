import { type EditorPlan, type MacrosPlan, newPlan, UNDATED } from '@/lib/nutrition/editorPlan'
import type { Macros, MacrosPlanDay, NutritionPlanContent, PlanAttachment } from '@/lib/nutrition/planContent'
import { type PlanFoodLookup, toEditorPlan, toStoredPlanDays } from '@/lib/nutrition/planConverters'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import type { NutritionPlanInput, PlanMacros } from '@/lib/nutrition/plans'
import { type WrittenPlanContent, writtenContentOf } from '@/lib/nutrition/writtenPlan'
import { type MacroGoalContent, macroGoalContentOf } from './macroGoalPlan'
import { trackedMacroKeys } from './macroTargets'
import { type ClientNutritionPlan, isStructuredPlan } from './plans'

/** Guidelines: a text as HTML, and files. */
export interface GuidelinesContent {
  html: string
  attachments: PlanAttachment[]
}

/** A client's plan while it is edited, as plain data. A type without an editor has no content here, and is never saved. */
export type ClientPlanDraft = { planId: string } & (
  | { type: 'structured'; plan: Pick<EditorPlan, 'id' | 'days'> }
  | { type: 'text'; content: WrittenPlanContent }
  | { type: 'macros'; content: NutritionPlanContent }
  | { type: 'guidelines'; content: GuidelinesContent }
  | { type: 'macro_goal'; content: MacroGoalContent }
  | { type: 'none' }
)

export const NO_DRAFT: ClientPlanDraft = { planId: '', type: 'none' }

type StoredPlan = Pick<ClientNutritionPlan, 'id' | 'name' | 'plan_type' | 'content_json'>

export function draftOfClientPlan(stored: StoredPlan): ClientPlanDraft {
  const { id: planId, content_json: content } = stored
  if (isStructuredPlan(stored)) {
    const { id, days } = toEditorPlan(content, stored.name)
    return { planId, type: 'structured', plan: { id, days } }
  }
  switch (stored.plan_type) {
    case 'text':
      return { planId, type: 'text', content: writtenContentOf(content, 'client') }
    case 'macros':
      return { planId, type: 'macros', content: content ?? {} }
    case 'guidelines':
      return {
        planId,
        type: 'guidelines',
        content: { html: content?.html ?? '', attachments: content?.attachments ?? [] },
      }
    case 'macro_goal':
      return { planId, type: 'macro_goal', content: macroGoalContentOf(content) }
    default:
      return { planId, type: 'none' }
  }
}

/** What is stored of a draft. Load the foods of a structured plan first: a swap without its food has no macros. */
export function contentOfDraft(draft: ClientPlanDraft, foodById?: PlanFoodLookup): NutritionPlanContent {
  if (draft.type === 'none') throw new Error('A plan without an editor has nothing to store')
  if (draft.type === 'structured') return { days: toStoredPlanDays(draft.plan.days, foodById) }
  return draft.content as NutritionPlanContent
}

/** The daily numbers that follow from a plan's content; none where it can't be counted, as with a text. */
export function macrosOfContent(
  plan: Pick<ClientNutritionPlan, 'plan_type'>,
  content: NutritionPlanContent,
): Partial<PlanMacros> {
  if (isStructuredPlan(plan) || plan.plan_type === 'macros') return nutritionPlanDayAverages(content)
  if (plan.plan_type !== 'macro_goal') return {}
  const averages = nutritionPlanDayAverages(content)
  const tracked = trackedMacroKeys(macroGoalContentOf(content).trackingLevel)
  const macroOf = (macro: keyof PlanMacros) => (tracked.includes(macro) ? averages[macro] : null)
  return {
    calories: macroOf('calories'),
    protein: macroOf('protein'),
    carbs: macroOf('carbs'),
    fats: macroOf('fats'),
    fiber: macroOf('fiber'),
  }
}

/** An earlier content. The days that diet strategies have copied into the plan since then stay: clients eat by them. */
export function restoredContent(earlier: NutritionPlanContent, current: NutritionPlanContent): NutritionPlanContent {
  const { days } = earlier
  const since = (current?.days ?? []).filter((day) => day.strategyId && !days?.some(({ id }) => id === day.id))
  return days && since.length > 0 ? { ...earlier, days: [...days, ...since] } : earlier
}

export const editorPlanOf = (plan: Pick<EditorPlan, 'id' | 'days'>, title: string): EditorPlan => ({
  ...plan,
  ...UNDATED,
  title,
  type: 'STRUCTURED',
  status: 'READY',
})

export const macrosPlanOf = (planId: string, content: NutritionPlanContent, title: string): MacrosPlan => ({
  ...newPlan('MACROS', title),
  ...UNDATED,
  id: planId,
  days: (content.days ?? []) as unknown as MacrosPlanDay[],
})

/** The library knows fewer kinds of plans: guidelines go there as a text, and a macro goal as a plan of numbers. */
export function templateOfClientPlan(plan: ClientNutritionPlan): NutritionPlanInput {
  const { name, plan_type, content_json, calories, protein, carbs, fats, fiber } = plan
  const shared = {
    name,
    status: 'draft',
    ...(plan.description && { description: plan.description }),
    macros: { calories, protein, carbs, fats, fiber },
  }
  if (isStructuredPlan(plan)) {
    // The days that were copied for a diet strategy belong to this client's calendar.
    const days = (content_json?.days ?? []).filter((day) => !day.strategyId)
    return { ...shared, plan_type: 'structured', content_json: { ...content_json, days } }
  }
  if (plan_type === 'guidelines' || plan_type === 'text') {
    const text = plan_type === 'text' ? writtenContentOf(content_json, 'client').textContent : content_json?.html
    const attachments = content_json?.attachments ?? []
    return { ...shared, plan_type: 'text', content_json: { days: [], notes: text ?? '', attachments } }
  }
  if (plan_type === 'macro_goal') {
    const goal = macroGoalContentOf(content_json)
    const days = macrosDaysOf(plan.id, goal) as unknown as NutritionPlanContent['days']
    // A template of numbers has no place for notes but its description.
    const description = [plan.description, goal.notes].filter(Boolean).join('\n\n')
    return {
      ...shared,
      ...(description && { description }),
      plan_type: 'macros',
      content_json: { days, attachments: goal.attachments },
    }
  }
  return { ...shared, plan_type: plan_type as 'macros' | 'pdf', content_json: content_json ?? { days: [] } }
}

/** Without the macros that the goal's level hides: they may be left over from another one. */
function macrosDaysOf(planId: string, { days, trackingLevel }: MacroGoalContent): MacrosPlanDay[] {
  const hidden = new Set<string>(trackedMacroKeys('full_macros'))
  for (const macro of trackedMacroKeys(trackingLevel)) hidden.delete(macro)
  const shown = <Row extends Partial<Macros>>(row: Row) =>
    Object.fromEntries(Object.entries(row).filter(([key]) => !hidden.has(key))) as Row
  return days.map(({ id, name, mode, dailyTargets, meals }, dayIndex) => ({
    id,
    nutritionPlanId: planId,
    dayIndex,
    dayName: name,
    dailyGoal: mode === 'daily' ? shown(dailyTargets) : {},
    meals:
      mode === 'daily'
        ? []
        : meals.map(({ name: mealName, ...meal }, mealIndex) => ({
            ...shown(meal),
            nutritionPlanDayId: id,
            mealIndex,
            mealName,
          })),
  }))
}

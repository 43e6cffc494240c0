import {
  type EditorPlan,
  type EditorPlanType,
  type MacrosPlan,
  newPlan,
  newStructuredPlan,
  type PdfSource,
  type StructuredArtifact,
  type UndatedPlan,
  withoutDates,
} from './editorPlan'
import type { NutritionPlanContent, PlanType } from './planContent'
import { type PlanFoodLookup, toEditorPlan, toStoredPlanDays } from './planConverters'
import type { NutritionPlan } from './plans'
import { demoTextPlan } from './samplePlans'
import { isEmptyWrittenPlan, type WrittenPlanContent, writtenContentOf } from './writtenPlan'

type AnyPlan = EditorPlan | MacrosPlan

/** A plan template while it is edited: plain data, so without the dates and the status that follow from saving. */
export interface TemplateDraft {
  plan: Omit<UndatedPlan, 'status'>
  written: WrittenPlanContent
}

const NOTHING_WRITTEN: WrittenPlanContent = { textContent: '', attachments: [] }

export function draftOf(plan: AnyPlan, written = NOTHING_WRITTEN): TemplateDraft {
  const { status, ...content } = withoutDates(plan as EditorPlan)
  return { plan: content, written }
}

/** The types that a page for a new template offers; the others exist only as stored ones. */
export const isNewTemplateType = (type: string | undefined) => type === 'structured' || type === 'text'

export const newTemplateDraft = (type: string | undefined): TemplateDraft =>
  draftOf(type === 'text' ? demoTextPlan() : newStructuredPlan())

/** The content of a PDF template. */
export interface PdfPlanContent {
  pdfSource?: PdfSource
  structuredArtifact?: StructuredArtifact
}

export function draftOfTemplate({ name, plan_type, content_json }: NutritionPlan): TemplateDraft {
  const type = plan_type.toUpperCase() as EditorPlanType
  const content = content_json ?? {}
  if (type === 'STRUCTURED') {
    const hasDays = Array.isArray(content.days) && content.days.length > 0
    return draftOf(hasDays ? toEditorPlan(content, name) : newStructuredPlan(name))
  }
  if (type === 'TEXT') return draftOf(newPlan(type, name), writtenContentOf(content, 'template'))
  // A PDF plan is stored with its document, a macros plan with its days. Whatever else is there is kept.
  const plan = { ...newPlan(type, name), ...(content as Partial<EditorPlan>), type, title: name }
  return draftOf(plan, { ...NOTHING_WRITTEN, attachments: content.attachments ?? [] })
}

/** Foods are needed by a structured plan alone. */
export function templateContent({ plan, written }: TemplateDraft, foodById?: PlanFoodLookup): NutritionPlanContent {
  switch (plan.type) {
    case 'STRUCTURED':
      return { days: toStoredPlanDays(plan.days, foodById) }
    case 'TEXT':
      return { days: [], notes: written.textContent, attachments: written.attachments }
    case 'MACROS':
      return {
        days: plan.days as unknown as NutritionPlanContent['days'],
        ...(written.attachments.length > 0 && { attachments: written.attachments }),
      }
    case 'PDF': {
      const { pdfSource, structuredArtifact } = plan
      return { pdfSource, structuredArtifact } satisfies PdfPlanContent as NutritionPlanContent
    }
  }
}

export const storedTypeOf = ({ plan }: TemplateDraft) => plan.type.toLowerCase() as PlanType

/** A template without food or text is a draft. PDF and macros plans are what they are. */
export function statusOfDraft({ plan, written }: TemplateDraft): 'draft' | 'ready' {
  if (plan.type === 'TEXT') return isEmptyWrittenPlan(written) ? 'draft' : 'ready'
  if (plan.type !== 'STRUCTURED') return 'ready'
  const hasFood = plan.days
    .flatMap((day) => day.mealBlocks)
    .flatMap((meal) => meal.options)
    .some((option) => option.ingredients.some((line) => line.foodId))
  return hasFood ? 'ready' : 'draft'
}

const UNNAMED = newStructuredPlan().title

/** The name to save a template under, or why it can't be saved yet. */
export function templateName({ plan }: TemplateDraft, given = ''): { name: string } | { refusal: string } {
  const name = given.trim() || plan.title.trim()
  if (plan.type === 'TEXT') return { name: name || 'Untitled Written Plan' }
  if (!name) return plan.title ? { refusal: 'Please enter a plan name' } : { name: 'Untitled Plan' }
  if (plan.type === 'STRUCTURED' && name === UNNAMED) return { refusal: 'Please give the plan a name before saving' }
  return { name }
}

import { newId } from '@/lib/base/ids'
import { type EditorPlan, hashText, type PdfSource, type StructuredItem } from './editorPlan'
import { parseTextPlan } from './textPlan'

/*
 * Edits of a plan that is a PDF document, and of the meals that were read out of its text. Each returns a new plan.
 */

/** As text in the plan the document grows by a third, and the server takes 5 MB. */
const MAX_PDF_BYTES = 3 * 1024 * 1024

/** Why a file can't be the document. */
export function refusedPdf({ name, type, size }: Pick<File, 'name' | 'type' | 'size'>): string | null {
  if (type !== 'application/pdf') return `${name} is not a PDF.`
  return size > MAX_PDF_BYTES ? `${name} is too large. A PDF plan can have 3 MB.` : null
}

const withSource = (plan: EditorPlan, changes: Partial<PdfSource>): EditorPlan => {
  const source = plan.pdfSource ?? {
    id: newId(),
    nutritionPlanId: plan.id,
    documentUrl: '',
    documentName: '',
    sourceVersionHash: '',
  }
  return { ...plan, pdfSource: { ...source, ...changes }, updatedAt: new Date() }
}

/** The text was that of the old document. */
export const withDocument = (plan: EditorPlan, documentUrl: string, { name, size }: File): EditorPlan =>
  withSource(plan, {
    documentUrl,
    documentName: name,
    sourceVersionHash: hashText(`${name}${size}`),
    extractedText: undefined,
  })

export const withoutDocument = (plan: EditorPlan): EditorPlan =>
  withSource(plan, { documentUrl: '', documentName: '', extractedText: undefined })

/** Reads the meals out of the text anew. */
export function withTextRead(plan: EditorPlan, text: string, now = new Date()): EditorPlan {
  const items = parseTextPlan(text).map((item) => ({ ...item, needsReview: true }))
  const read = withSource(plan, { extractedText: text, lastGeneratedStructuredAt: now.toISOString() })
  return withItems({ ...read, structuredArtifact: undefined }, items, hashText(text), now)
}

export function withItems(
  plan: EditorPlan,
  items: StructuredItem[],
  generatedFromVersionHash = '',
  now = new Date(),
): EditorPlan {
  const moment = now.toISOString()
  const artifact = plan.structuredArtifact ?? {
    id: newId(),
    nutritionPlanId: plan.id,
    generatedFromType: 'PDF' as const,
    generatedFromVersionHash,
    status: 'DRAFT' as const,
    createdAt: moment,
  }
  return {
    ...plan,
    structuredArtifact: { ...artifact, items, needsReviewCount: items.length, updatedAt: moment },
    updatedAt: now,
  }
}

/** An empty item on the last day that has any. */
export const newPdfItem = (items: StructuredItem[]): StructuredItem => ({
  id: newId(),
  nutritionPlanStructuredId: '',
  dayIndex: Math.max(0, ...items.map((item) => item.dayIndex)),
  mealSlot: 'Meal 1',
  contentText: '',
  needsReview: true,
})

export const PDF_MEAL_SLOTS = [
  'Breakfast',
  'Πρωινό',
  'Lunch',
  'Μεσημεριανό',
  'Dinner',
  'Βραδινό',
  'Snack',
  'Σνακ',
  'Pre-Workout',
  'Post-Workout',
  'Meal 1',
  'Meal 2',
  'Meal 3',
  'Meal 4',
  'Meal 5',
  'General',
]

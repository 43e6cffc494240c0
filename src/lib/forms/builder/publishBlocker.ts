import { countFormQuestions } from '@/lib/forms/questions'
import type { Form } from '@/lib/forms/records'
import { type FormField, type FormStructure, normalizeFormStructure } from '@/lib/forms/structure'
import { neverShown } from './conditions'
import { problemSummary, questionProblems } from './questionChecks'

/** Why a form can't be published or given to clients yet; nothing when it can. */
export function formPublishBlocker(structure: FormStructure): string | undefined {
  if (countFormQuestions(structure) === 0) return 'The form has no questions yet.'
  const summary = problemSummary(questionProblems(structure.fields))
  return summary && `Fix this question first. ${summary}`
}

/** The same for a form as it is stored. */
export const whyUnfinished = ({ fields_json }: Pick<Form, 'fields_json'>) =>
  formPublishBlocker(normalizeFormStructure(fields_json))

/** The numbers, from 1, of the steps in which a client would find nothing. */
export function emptyStepNumbers({ fields, groups, sections, steps }: FormStructure): number[] {
  if (steps.length < 2) return []
  const known = new Set(fields.map((field) => field.id))
  const filled = new Set(groups.filter((group) => group.fieldIds.some((id) => known.has(id))).map((group) => group.id))
  const hasContent = (sectionId: string) =>
    sections.some((one) => one.id === sectionId && one.itemIds.some((id) => known.has(id) || filled.has(id)))
  return steps.flatMap((step, index) => (step.sectionIds.some(hasContent) ? [] : index + 1))
}

/** Names two questions whose answers are stored as the same value, so that only the last one is kept. */
function sharedMetricNote({ fields }: FormStructure): string | undefined {
  const feeding = new Map<string, FormField>()
  for (const field of fields) {
    if (!field.metricId) continue
    const key = `${field.metricId} ${field.metricPeriod}`
    const first = feeding.get(key)
    if (first)
      return `"${first.label}" and "${field.label}" feed the same metric: only one of the answers will be kept.`
    feeding.set(key, field)
  }
}

/** What clients won't see of a form that they could be given; nothing when they see all of it. */
export function unseenNote(structure: FormStructure): string | undefined {
  const [hidden] = neverShown(structure.fields)
  if (hidden) return `"${hidden.label}" waits for an answer that can't be given, and won't be shown.`
  const empty = emptyStepNumbers(structure)
  if (!empty.length) return undefined
  const steps = empty.length === 1 ? `Step ${empty[0]} has` : `Steps ${empty.join(', ')} have`
  return `${steps} no questions and won't be shown to the client.`
}

/** What to say after saving a form; `warn` when something in it still needs the coach. */
export function formSaveMessage(structure: FormStructure, base = 'Form saved'): { text: string; warn: boolean } {
  const summary = problemSummary(questionProblems(structure.fields))
  const note = summary ? `Fix before publishing: ${summary}` : (sharedMetricNote(structure) ?? unseenNote(structure))
  return note ? { text: `${base}. ${note}`, warn: true } : { text: base, warn: false }
}

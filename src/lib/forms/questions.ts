import { pluralize } from '@/lib/base/text'
import { LAYOUT_FIELD_TYPES, orderedFieldIds } from './fieldOrder'
import type { FormContent, FormField, FormFieldOption } from './structure'

type Content = FormContent | null | undefined

/** The questions of a form in the order the client meets them, without headings and other text blocks. */
export function formQuestions(content: Content): FormField[] {
  const fields: unknown = Array.isArray(content) ? content : content?.fields
  if (!Array.isArray(fields)) return []
  const questions = (fields as (FormField | null)[]).filter(
    (field): field is FormField =>
      typeof field === 'object' && field !== null && !LAYOUT_FIELD_TYPES.includes(field.type),
  )
  const place = new Map(orderedFieldIds(content).map((id, index) => [id, index]))
  if (!place.size) return questions
  const placeOf = (question: FormField) => place.get(question.id) ?? place.size
  return questions.toSorted((a, b) => placeOf(a) - placeOf(b))
}

export const countFormQuestions = (content: Content) => formQuestions(content).length

/** "6 questions · Weight, Sleep, Energy, Stress +2 more" */
export function summarizeFormQuestions(content: Content, count = 4): string {
  const labels = formQuestions(content).map((question) => question.label || 'Untitled question')
  return summarizeQuestions(labels, count)
}

/** The same for questions of any kind, by their labels. */
export function summarizeQuestions(labels: string[], count = 4): string {
  if (labels.length === 0) return 'No questions yet'
  const first = labels.slice(0, count).map((label) => truncateAtWord(label))
  const more = labels.length > count ? ` +${labels.length - count} more` : ''
  return `${pluralize(labels.length, 'question')} · ${first.join(', ')}${more}`
}

/** How many steps the client walks through; 0 for a form on one page. */
export function formStepCount(content: Content): number {
  const steps = !content || Array.isArray(content) ? 0 : (content.steps?.length ?? 0)
  return steps > 1 ? steps : 0
}

/** Shortens to at most `limit` characters, at a word's end when one lies in the second half. */
export function truncateAtWord(text: string, limit = 28): string {
  const line = text.replace(/\s+/g, ' ').trim()
  if (line.length <= limit) return line
  const cut = line.slice(0, limit - 1)
  const lastSpace = cut.lastIndexOf(' ')
  return `${(lastSpace > limit / 2 ? cut.slice(0, lastSpace) : cut).trimEnd()}…`
}

export const optionSignature = (options: FormFieldOption[] | null | undefined) =>
  (options ?? []).map(({ value, label, score }) => `${value}|${label}|${score ?? ''}`).join(';')

/** Whether two forms ask the same questions in the same order. */
export const sameFormFields = (a: Content, b: Content) => sameQuestions(formQuestions(a), formQuestions(b))

const sameQuestions = (left: FormField[], right: FormField[]) =>
  left.length === right.length &&
  left.every((question, index) => questionSignature(question) === questionSignature(right[index]!))

const questionSignature = ({ id, label, type, options }: FormField) =>
  JSON.stringify([id, (label ?? '').trim(), type, optionSignature(options)])

/** The template that a client's form still equals, the preferred one first. */
export function findTemplateForFields<Template extends { id: string; fields_json?: Content }>(
  content: Content,
  templates: Template[],
  preferredId?: string | null,
): Template | undefined {
  const questions = formQuestions(content)
  const matches = (template: Template) => sameQuestions(questions, formQuestions(template.fields_json))
  const preferred = templates.find((template) => template.id === preferredId)
  return preferred && matches(preferred) ? preferred : templates.find(matches)
}

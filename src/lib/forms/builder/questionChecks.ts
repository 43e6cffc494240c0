/*
 * Finds what would keep clients from answering a question and words it for the coach.
 * validateQuestion gathers the messages for one field, questionProblems runs it over a list of
 * fields and keeps those with something to report, and problemSummary shortens that list to one
 * line. Messages stay in the order of the checks, so the first check that fails decides what the
 * summary quotes.
 */
import {
  CHOICE_FIELD_TYPES,
  isLayoutBlock,
  SCALE_DEFAULTS,
  SLIDER_DEFAULTS,
  TEXT_FIELD_TYPES,
} from '@/lib/forms/questionKinds'
import type { FieldConditions, FormField, FormFieldOption } from '@/lib/forms/structure'

export const NO_TEXT_PROBLEM = 'The question has no text.'

/** What keeps a client from answering a question. */
export function validateQuestion(field: FormField): string[] {
  if (isLayoutBlock(field)) return []
  const { type, label, validation = {}, options } = field
  const problems: string[] = []
  if (!label?.trim()) problems.push(NO_TEXT_PROBLEM)
  if (type === 'scale' || type === 'slider') {
    // Ends that aren't set are filled in first, so a lone From is checked against the usual To.
    // Equal ends fail here, unlike the limits below.
    const { min, max } = scaleRange(field)
    if (min >= max) problems.push('From must be lower than To.')
  }
  if (type === 'number' && isAbove(validation.min, validation.max)) {
    problems.push('Min value is more than max value.')
  }
  if (TEXT_FIELD_TYPES.includes(type) && isAbove(validation.minLength, validation.maxLength)) {
    problems.push('Min length is more than max length.')
  }
  if (CHOICE_FIELD_TYPES.includes(type)) problems.push(...optionProblems(options ?? []))
  if (field.conditions?.show_if?.some(neverHolds)) problems.push('A condition is not filled in.')
  return problems
}

/** A rule that the coach has only begun: the question would never be shown. */
const neverHolds = ({ fieldId, operator, value }: FieldConditions['show_if'][number]) =>
  !fieldId || (['equals', 'greater_than', 'less_than'].includes(operator) && (value === '' || value == null))

/** The two ends of a scale or slider as set, or its usual ones. */
export function scaleRange({ type, validation }: Pick<FormField, 'type' | 'validation'>): { min: number; max: number } {
  const usual = type === 'slider' ? SLIDER_DEFAULTS : SCALE_DEFAULTS
  return { min: validation?.min ?? usual.min, max: validation?.max ?? usual.max }
}

/**
 * A limit that isn't set can't clash. Equal limits pass: min 3 with max 3 still allows 3.
 */
const isAbove = (min: number | undefined, max: number | undefined) => min != null && max != null && min > max

function optionProblems(options: FormFieldOption[]): string[] {
  if (!options.length) return ['There are no options to pick from.']
  const labels = options.map((option) => (option.label ?? '').trim())
  // Case and outer spaces don't count: "Yes" and "yes " give one message, which quotes the later
  // spelling, "yes". Blank labels are skipped here and share a single message of their own.
  const met = new Set<string>()
  const repeated = new Set<string>()
  for (const label of labels.filter(Boolean)) {
    const key = label.toLowerCase()
    if (met.has(key)) repeated.add(label)
    met.add(key)
  }
  return [
    ...(labels.includes('') ? ['An option has no text.'] : []),
    ...Array.from(repeated, (label) => `Two options read "${label}".`),
  ]
}

export interface FieldProblems {
  fieldId: string
  label: string
  problems: string[]
}

/**
 * Each entry holds at least one problem, which problemSummary relies on when it quotes the first.
 */
export function questionProblems(fields: FormField[]): FieldProblems[] {
  return fields.flatMap((field) => {
    const problems = validateQuestion(field)
    return problems.length ? { fieldId: field.id, label: field.label?.trim() || 'Untitled question', problems } : []
  })
}

/** The first problem, and how many more questions have one; nothing when none has. */
export function problemSummary(problems: FieldProblems[]): string | undefined {
  const [first, ...others] = problems
  if (!first) return undefined
  const line = `"${first.label}": ${first.problems[0]}`
  if (!others.length) return line
  return `${line} ${others.length} more ${others.length === 1 ? 'question' : 'questions'} to fix.`
}

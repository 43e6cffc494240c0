import { roundTo } from '@/lib/base/numbers'
import { convertUnit } from '@/lib/daily-data/units'
import type { MetricEntry } from '@/lib/metrics/entries'
import type { FormField, FormSection, FormStep, FormStructure } from './structure'

/** How far back a client's values are taken over into a form. */
export const PREFILL_WINDOW_DAYS = 7

/** Where a value that fills in an answer comes from. Other sources are named as they are. */
export const METRIC_SOURCE_LABELS: Record<string, string> = {
  daily_log: 'daily log',
  form_submission: 'check-in',
  manual: 'coach entry',
  import: 'import',
  client_correction: 'client correction',
}

/** Whether a section has anything to show: a question or a text block, by itself or in a group. */
export function sectionHasQuestions({ fields, groups }: FormStructure, section: FormSection): boolean {
  const isField = (id: string) => fields.some((field) => field.id === id)
  return section.itemIds.some((id) => isField(id) || groups.find((group) => group.id === id)?.fieldIds.some(isField))
}

export const stepHasQuestions = (structure: FormStructure, step: FormStep): boolean =>
  step.sectionIds.some((id) => {
    const section = structure.sections.find((one) => one.id === id)
    return section !== undefined && sectionHasQuestions(structure, section)
  })

/** The steps that the client gets to see. */
export const visibleSteps = (structure: FormStructure): FormStep[] =>
  structure.steps.filter((step) => stepHasQuestions(structure, step))

/** The sections on screen: those of a visible step, or all of a form on one page. Empty ones are left out. */
export function sectionsOnStep(structure: FormStructure, step: FormStep | undefined): FormSection[] {
  const sections = step
    ? step.sectionIds.flatMap((id) => structure.sections.find((section) => section.id === id) ?? [])
    : structure.sections
  return sections.filter((section) => sectionHasQuestions(structure, section))
}

/** The answer that a client's recorded value gives to a question; undefined when it gives none. */
export function prefillAnswerFromEntry(
  { type, options, unit: askedIn }: Pick<FormField, 'type' | 'options' | 'unit'>,
  { value, text_value, unit }: Pick<MetricEntry, 'value' | 'text_value' | 'unit'>,
): unknown {
  if (type === 'number' && value !== null) {
    const asked = convertUnit(value, unit, askedIn)
    return asked === value ? value : roundTo(asked, 1)
  }
  if (type === 'number' || type === 'scale' || type === 'slider') return value ?? undefined
  if (type === 'text' || type === 'textarea') return text_value ?? undefined
  // Among choices a yes or no says nothing.
  if (type === 'checkbox' && !options?.length) return value === null ? undefined : value === 1
  return undefined
}

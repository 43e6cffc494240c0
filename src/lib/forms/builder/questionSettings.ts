import { slugOf } from '@/lib/base/text'
import type { SmartFieldDefinition } from '@/lib/forms/library/smartFields'
import {
  CHOICE_FIELD_TYPES,
  CHOICE_KINDS,
  FIELD_KINDS,
  FIXED_ANSWER_KINDS,
  type FieldKind,
  fieldKindOfQuestion,
  isYesNoField,
  NUMERIC_FIELD_TYPES,
  newChoiceOptions,
  newYesNoOptions,
  questionTypeOfKind,
  SCALE_DEFAULTS,
  TEXT_KINDS,
  uniqueKey,
} from '@/lib/forms/questionKinds'
import {
  type ConditionOperator,
  type FormField,
  type FormFieldOption,
  type FormItemPosition,
  type FormStructure,
  formSectionOrder,
} from '@/lib/forms/structure'
import type { ConditionRule } from './conditions'
import { changeRules } from './itemEdits'
import { allowedMetricKinds, metricRangeOfQuestion, nextOptionScore } from './metricLink'
import { alternativeFieldType } from './smartQuestions'

export const CONDITION_OPERATORS: readonly { value: ConditionOperator; label: string }[] = [
  { value: 'equals', label: 'Equals' },
  { value: 'not_equals', label: 'Not equals' },
  { value: 'greater_than', label: 'Greater than' },
  { value: 'less_than', label: 'Less than' },
  { value: 'contains', label: 'Contains' },
]

/** The comparisons that make sense for a question's answers. */
export function conditionOperatorsFor(field: Pick<FormField, 'type'> | undefined): ConditionOperator[] {
  if (!field) return CONDITION_OPERATORS.map((operator) => operator.value)
  if (CHOICE_FIELD_TYPES.includes(field.type)) return ['equals', 'not_equals']
  if (NUMERIC_FIELD_TYPES.includes(field.type)) return ['equals', 'not_equals', 'greater_than', 'less_than']
  return ['equals', 'not_equals', 'contains']
}

/** A rule that asks another question: its comparison stays where it makes sense. */
export function ruleAbout(rule: ConditionRule, field: FormField): ConditionRule {
  const fits = conditionOperatorsFor(field).includes(rule.operator)
  return { fieldId: field.id, operator: fits ? rule.operator : 'equals', value: '' }
}

/** The stored value of an option: "Very good!" is "very-good". */
export const optionValueFromLabel = (label: string, index: number) => slugOf(label) || `option-${index + 1}`

/**
 * The options after the coach has left the text of one: its stored value follows the text. It doesn't where that would
 * turn a choice of the coach's own into the fixed Yes / No, to which no third option can be added.
 */
function settledOption(field: FormField, index: number): FormFieldOption[] {
  const options = field.options ?? []
  const option = options[index]
  if (!option) return options
  const taken = options.filter((one) => one !== option).map((one) => one.value)
  const value = uniqueKey(optionValueFromLabel(option.label, index), taken)
  const settled = options.with(index, { ...option, value })
  return value === option.value || isYesNoField({ ...field, options: settled }) ? options : settled
}

/**
 * One more option at the end, with a score where answers are recorded by theirs. Where the metric has no number left above
 * the others, the coach has to say where the option stands.
 */
export function withNewOption(options: FormFieldOption[], isScored: boolean, top = Infinity): FormFieldOption[] {
  const taken = options.map((option) => option.value)
  const option = {
    label: `Option ${options.length + 1}`,
    value: uniqueKey(optionValueFromLabel('', options.length), taken),
  }
  const score = nextOptionScore(options)
  return [...options, isScored && score <= top ? { ...option, score } : option]
}

/** Where a question can be moved to: every section of the form, then every group. */
export function moveDestinations(structure: FormStructure): { label: string; place: FormItemPosition }[] {
  const { sections, groups, steps } = structure
  const inOrder = formSectionOrder(structure).flatMap((id) => sections.find((section) => section.id === id) ?? [])
  return [
    ...inOrder.map((section, index) => {
      const step = steps.findIndex((one) => one.sectionIds.includes(section.id))
      const label = (section.title || `Section ${index + 1}`) + (step >= 0 ? ` (step ${step + 1})` : '')
      return { label, place: { kind: 'section' as const, sectionId: section.id, index: section.itemIds.length } }
    }),
    ...groups.map((group) => ({
      label: `Group: ${group.categoryName}`,
      place: { kind: 'group' as const, groupId: group.id, index: group.fieldIds.length },
    })),
  ]
}

/** The form after the value of an option was worked out anew. Conditions that wait for the option still do. */
export function settleOption(structure: FormStructure, fieldId: string, index: number): FormStructure {
  const field = structure.fields.find((one) => one.id === fieldId)
  const from = field?.options?.[index]?.value
  const options = field && settledOption(field, index)
  if (!options || options === field.options) return structure
  const to = options[index]!.value
  const fields = structure.fields.map((one) =>
    one === field
      ? { ...field, options }
      : changeRules(one, (rules) =>
          rules.map((rule) => (rule.fieldId === fieldId && rule.value === from ? { ...rule, value: to } : rule)),
        ),
  )
  return { ...structure, fields }
}

/** "45 sec", "2 min", "2 min 15 sec" */
export function formatDurationSeconds(seconds: number): string {
  if (seconds < 60) return `${seconds} sec`
  const rest = seconds % 60
  return `${Math.floor(seconds / 60)} min${rest ? ` ${rest} sec` : ''}`
}

/** The answer types that the coach can choose from; none for what is no question. */
export function offeredKinds(field: FormField, definition: SmartFieldDefinition | undefined): FieldKind[] {
  const kind = fieldKindOfQuestion(field)
  if (!kind) return []
  if (definition?.configJson.locked || FIXED_ANSWER_KINDS.includes(kind)) return [kind]
  const allowed = new Set<FieldKind>([kind])
  const allow = (kinds: readonly (FieldKind | undefined)[]) => {
    for (const one of kinds) if (one) allowed.add(one)
  }
  if (definition && field.alternatives?.length) {
    allow([
      fieldKindOfQuestion({ type: definition.fieldType, options: definition.configJson.options ?? field.options }),
    ])
    allow(
      field.alternatives.map(({ type, options }) => fieldKindOfQuestion({ type, options: options ?? field.options })),
    )
    if (!field.metricId) allow(TEXT_KINDS)
  } else if (field.metricId) {
    allow(allowedMetricKinds(kind))
  } else {
    return FIELD_KINDS.map((entry) => entry.kind)
  }
  return FIELD_KINDS.map((entry) => entry.kind).filter((one) => allowed.has(one))
}

/** The changes that give a question another answer type. What doesn't fit the new one goes. */
export function kindChange(field: FormField, kind: FieldKind): Partial<FormField> {
  const current = fieldKindOfQuestion(field)
  const type = questionTypeOfKind(kind, field.type)
  if (field.alternatives?.some((alternative) => alternative.type === type)) return alternativeFieldType(field, type)

  const wasChoice = current !== undefined && CHOICE_KINDS.includes(current)
  const range = { ...SCALE_DEFAULTS, ...(field.metricId && metricRangeOfQuestion(field)) }
  const changes: Partial<FormField> = { type }
  if (kind === 'yes_no') changes.options = newYesNoOptions()
  else if (CHOICE_KINDS.includes(kind)) {
    if (!wasChoice || current === 'yes_no') {
      const scores = field.metricId && kind === 'single_choice' ? [range.min, range.max] : []
      changes.options = newChoiceOptions().map((option, index) =>
        scores.length ? { ...option, score: scores[index] } : option,
      )
    }
  } else if (wasChoice) changes.options = undefined

  if (kind === 'scale') changes.validation = range
  else if (current === 'scale') changes.validation = undefined
  return changes
}

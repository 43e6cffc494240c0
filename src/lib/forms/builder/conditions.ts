import { isEmptyAnswer } from '@/lib/forms/answers'
import type { ConditionOperator, FieldConditions, FormField } from '@/lib/forms/structure'
import { scaleRange } from './questionChecks'

export type ConditionRule = FieldConditions['show_if'][number]

/** Answers by question id. */
export type FormAnswers = Record<string, unknown>

const textOf = (value: unknown) => String(value ?? '')
const contains = (text: unknown, part: unknown) => textOf(text).toLowerCase().includes(textOf(part).toLowerCase())

const TESTS: Record<ConditionOperator, (answer: unknown, value: unknown) => boolean> = {
  equals: (answer, value) => textOf(answer) === textOf(value),
  not_equals: (answer, value) => textOf(answer) !== textOf(value),
  greater_than: (answer, value) => numberOf(answer) > numberOf(value),
  less_than: (answer, value) => numberOf(answer) < numberOf(value),
  contains,
}

/** A text without a number compares as none: blanks are not 0. */
const numberOf = (value: unknown) => (textOf(value).trim() === '' ? Number.NaN : Number(value))

const LIST_TESTS: Partial<Record<ConditionOperator, (answers: unknown[], value: unknown) => boolean>> = {
  equals: (answers, value) => answers.some((one) => TESTS.equals(one, value)),
  not_equals: (answers, value) => answers.every((one) => TESTS.not_equals(one, value)),
  contains: (answers, value) => answers.some((one) => contains(one, value)),
}

/** Whether one rule holds. An unanswered question fails every rule, also "not equals". */
export function evaluateCondition({ fieldId, operator, value }: ConditionRule, answers: FormAnswers): boolean {
  const answer = answers[fieldId]
  if (isEmptyAnswer(answer)) return false
  if (Array.isArray(answer)) return LIST_TESTS[operator]?.(answer, value) ?? false
  return Object.hasOwn(TESTS, operator) && TESTS[operator](answer, value)
}

/** What decides whether a question shows: its own rules, else those that it brought from the library. */
export function effectiveConditions(field: FormField, allFields: FormField[]): FieldConditions | undefined {
  if (field.conditions?.show_if?.length) return field.conditions
  const { slugs, operator, value, logic } = field.smartCondition ?? { slugs: [] as string[] }
  const show_if = (slugs ?? []).flatMap((slug) => {
    const source = allFields.find((one) => one.smartFieldSlug === slug)
    return source && operator ? { fieldId: source.id, operator, value } : []
  })
  return show_if.length ? { show_if, logic: logic ?? 'or' } : undefined
}

export function conditionsMet(conditions: FieldConditions | undefined, answers: FormAnswers): boolean {
  const rules = conditions?.show_if
  if (!rules?.length) return true
  const holds = (rule: ConditionRule) => evaluateCondition(rule, answers)
  return conditions?.logic === 'and' ? rules.every(holds) : rules.some(holds)
}

/** Whether some answer to the question meets a rule. An option that it waits for may be gone, or be no number. */
function canHold(rule: ConditionRule, allFields: FormField[]): boolean {
  const source = allFields.find((one) => one.id === rule.fieldId)
  if (!source) return false
  const isList = ['checkbox', 'multiselect'].includes(source.type)
  const isMetBy = (answer: unknown) => evaluateCondition(rule, { [source.id]: isList ? [answer] : answer })
  if (source.options?.length) return source.options.some((option) => isMetBy(option.value))

  const comparesNumbers = rule.operator === 'greater_than' || rule.operator === 'less_than'
  if (source.type === 'scale' || source.type === 'slider') {
    const { min, max } = scaleRange(source)
    return [min, max].some(isMetBy) || (rule.operator === 'equals' && isBetween(numberOf(rule.value), min, max))
  }
  if (source.type === 'number') return rule.operator === 'not_equals' || !Number.isNaN(numberOf(rule.value))
  return !comparesNumbers
}

const isBetween = (value: number, min: number, max: number) => value >= min && value <= max

/** Questions that wait for answers which nobody can give any more. */
export const neverShown = (allFields: FormField[]): FormField[] =>
  allFields.filter(({ conditions }) => {
    const rules = conditions?.show_if ?? []
    const isPossible = (rule: ConditionRule) => canHold(rule, allFields)
    return rules.length > 0 && !(conditions?.logic === 'and' ? rules.every(isPossible) : rules.some(isPossible))
  })

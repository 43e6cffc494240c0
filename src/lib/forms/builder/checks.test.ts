/*
 * Small tables and forms pin down when a question shows, what blocks publishing, what a save warns
 * of, and what a client can type or pick. Single questions start from one plain text question with
 * a few changes; whole forms are drawn as sketches in which the letters are question ids. Many
 * messages are compared word for word, so rewording one fails here too.
 */
import { expect, test } from 'vitest'
import type { ConditionOperator, FormField } from '@/lib/forms/structure'
import { sanitizeNumberText, scaleNumbers, toggledChoices, uploadRequest } from './answerInput'
import { conditionsMet, effectiveConditions, evaluateCondition } from './conditions'
import { sketchedForm } from './fixtures'
import { formPublishBlocker, formSaveMessage } from './publishBlocker'
import { validateQuestion } from './questionChecks'

const question = (changes: Partial<FormField>): FormField => ({ id: 'a', type: 'text', label: 'A', ...changes })
/**
 * Values are positions as text: options('Yes', 'No') has the values '0' and '1', which the rules
 * further down wait for.
 */
const options = (...labels: string[]) => labels.map((label, index) => ({ label, value: `${index}` }))

// An empty answer fails whatever the operator, so even not_equals is false for it. In a list one
// match is enough for equals, while not_equals needs every entry to differ. Lists have no number
// comparison, so ['10'] is not greater than 1, and 'ten' becomes NaN, which is greater than
// nothing.
test.each<[unknown, ConditionOperator, unknown, boolean]>([
  [undefined, 'not_equals', 'x', false],
  ['', 'not_equals', 'x', false],
  [['a', 'b'], 'equals', 'b', true],
  [['a', 'b'], 'not_equals', 'b', false],
  [['a', 'b'], 'contains', 'B', true],
  [['10'], 'greater_than', 1, false],
  [10, 'greater_than', '9', true],
  ['ten', 'greater_than', 9, false],
  [10, 'equals', '10', true],
  ['Bad sleep', 'contains', 'SLEEP', true],
])('the answer %j %s %j: %s', (answer, operator, value, holds) => {
  expect(evaluateCondition({ fieldId: 'a', operator, value }, { a: answer })).toBe(holds)
})

test("a library question's own condition holds until the coach sets one, and only for questions in the form", () => {
  const smartCondition = { slugs: ['pain', 'injury'], operator: 'equals' as const, value: 'yes' }
  const details = question({ id: 'd', smartCondition })
  const pain = question({ id: 'p', smartFieldSlug: 'pain' })
  expect(effectiveConditions(details, [details])).toBeUndefined()
  // The slug 'pain' becomes a rule on the id 'p'; 'injury' has no question here and is dropped,
  // not counted as failed.
  const conditions = effectiveConditions(details, [pain, details])
  expect(conditionsMet(conditions, {})).toBe(false)
  expect(conditionsMet(conditions, { p: 'yes' })).toBe(true)
  const own = { show_if: [{ fieldId: 'x', operator: 'equals' as const, value: 1 }], logic: 'and' as const }
  expect(effectiveConditions({ ...details, conditions: own }, [pain])).toBe(own)
})

// A scale needs two different ends, so 5 to 5 is refused, while a number question may allow just
// 5. Options are compared without case and outer spaces: ' yes' and 'YES' each repeat 'Yes' and
// get a message each, but two blank options share one.
test.each<[Partial<FormField>, string[]]>([
  [{ label: ' ' }, ['The question has no text.']],
  [{ type: 'scale', validation: { min: 5, max: 5 } }, ['From must be lower than To.']],
  [{ type: 'scale', validation: { min: 12 } }, ['From must be lower than To.']],
  [{ type: 'slider' }, []],
  [{ type: 'number', validation: { min: 5, max: 5 } }, []],
  [{ type: 'number', validation: { min: 6, max: 5 } }, ['Min value is more than max value.']],
  [{ validation: { minLength: 6, maxLength: 5 } }, ['Min length is more than max length.']],
  [{ type: 'radio', options: [] }, ['There are no options to pick from.']],
  [{ type: 'radio', options: options('Yes', ' yes', 'YES') }, ['Two options read "yes".', 'Two options read "YES".']],
  [{ type: 'checkbox', options: options('', 'A', '') }, ['An option has no text.']],
  [{ type: 'heading', label: '' }, []],
  ...(['equals', 'greater_than', 'less_than'] as const).map((operator): [Partial<FormField>, string[]] => [
    { conditions: { show_if: [{ fieldId: 'a', operator, value: '' }], logic: 'and' } },
    ['A condition is not filled in.'],
  ]),
])('the problems of %j', (changes, problems) => {
  expect(validateQuestion(question(changes))).toEqual(problems)
})

test('a form is refused with its first problem, and a save tells of it and of empty steps', () => {
  const heading = { type: 'heading' }
  expect(formPublishBlocker(sketchedForm('a', { a: heading }))).toBe('The form has no questions yet.')
  expect(formPublishBlocker(sketchedForm('a b'))).toBeUndefined()
  const unnamed = sketchedForm('a b c', { a: { label: '' }, c: { label: '' } })
  const summary = '"Untitled question": The question has no text. 1 more question to fix.'
  expect(formPublishBlocker(unnamed)).toBe(`Fix this question first. ${summary}`)
  expect(formSaveMessage(unnamed)).toEqual({ text: `Form saved. Fix before publishing: ${summary}`, warn: true })
  expect(formSaveMessage(sketchedForm('a // b // c', { b: heading }))).toEqual({ text: 'Form saved', warn: false })
  // Splitting at // makes three steps, the last two with a section that holds no items. The
  // message counts steps from 1.
  expect(formSaveMessage(sketchedForm('a // // '), 'Saved').text).toBe(
    "Saved. Steps 2, 3 have no questions and won't be shown to the client.",
  )
})

test('a save names two questions of which only one answer would be kept', () => {
  const sharing = (day: Partial<FormField>, week: Partial<FormField> = {}) => {
    const form = sketchedForm('a b', { a: { metricId: 'sys-sleep', ...day }, b: { metricId: 'sys-sleep', ...week } })
    return formSaveMessage(form, 'Form published')
  }
  expect(sharing({})).toEqual({
    text: 'Form published. "a" and "b" feed the same metric: only one of the answers will be kept.',
    warn: true,
  })
  expect(sharing({ metricPeriod: 'day' }, { metricPeriod: 'week' }).warn).toBe(false)
})

// The rules wait for '0' and '1'. With 'Yes' alone only '0' is left: under "and" the lost '1'
// hides the question for good, under "or" the '0' can still show it. The yes_no source offers
// neither value, so even "or" fails.
test.each<[Partial<FormField>, 'and' | 'or', boolean]>([
  [{ type: 'radio', options: options('Yes', 'No') }, 'and', false],
  [{ type: 'radio', options: options('Yes') }, 'and', true],
  [{ type: 'radio', options: options('Yes') }, 'or', false],
  [{ type: 'number' }, 'and', false],
  [{ type: 'yes_no', options: [{ label: 'Yes', value: 'yes' }] }, 'or', true],
])('a save tells when a question waits for an answer that %j no longer has (%s)', (source, logic, isHidden) => {
  const rule = (value: string) => ({ fieldId: 'a', operator: 'equals' as const, value })
  const conditions = { show_if: [rule('0'), rule('1')], logic }
  const { text } = formSaveMessage(sketchedForm('a b', { a: source, b: { label: 'Why?', conditions } }))
  expect(text.includes('"Why?" waits for an answer that can\'t be given')).toBe(isHidden)
})

// Above 10 and below 1 lie outside a scale without limits of its own, while 5 is reachable though
// it is neither end. The options have the values '0' and '1': none exceeds 5, but '1' differs from
// '0'.
test.each<[Partial<FormField>, ConditionOperator, string, boolean]>([
  [{ type: 'scale' }, 'greater_than', '5', false],
  [{ type: 'scale' }, 'greater_than', '10', true],
  [{ type: 'scale' }, 'less_than', '1', true],
  [{ type: 'scale' }, 'equals', '5', false],
  [{ type: 'number' }, 'greater_than', '20000', false],
  [{ type: 'radio', options: options('Low', 'High') }, 'greater_than', '5', true],
  [{ type: 'radio', options: options('Low', 'High') }, 'not_equals', '0', false],
  [{ type: 'text' }, 'less_than', '5', true],
  [{ type: 'text' }, 'contains', 'knee', false],
])('a save tells when no answer to %j can be %s %s', (source, operator, value, isHidden) => {
  const conditions = { show_if: [{ fieldId: 'a', operator, value }], logic: 'and' as const }
  const { text } = formSaveMessage(sketchedForm('a b', { a: source, b: { label: 'Why?', conditions } }))
  // The sketch has no steps, so the warning about empty steps, which uses the same words, can't be
  // what matches.
  expect(text.includes("won't be shown")).toBe(isHidden)
})

// The text is cleaned while someone types, so the unfinished '12.' and '-' must survive. A second
// point goes but its digits stay, and a minus counts only in front.
test.each([
  ['1,5 kg', '1.5'],
  ['1.2.3', '1.23'],
  ['12.', '12.'],
  ['5-', '5'],
  ['-', '-'],
  ['--2', '-2'],
  ['abc', ''],
])('typing %j into a number question gives %j', (typed, kept) => expect(sanitizeNumberText(typed)).toBe(kept))

test('what a client can choose', () => {
  const numbers = (min: number, max: number) => scaleNumbers(question({ type: 'scale', validation: { min, max } }))
  expect(numbers(10, 1)).toHaveLength(10)
  expect(numbers(5, 5)).toEqual([5, 6])
  expect(numbers(0, 100).at(-1)).toBe(10)

  // An exclusive option excludes in both directions: picking it clears the others, and picking
  // another clears it.
  const choices = [...options('A', 'B'), { label: 'None', value: 'none', exclusive: true as const }]
  expect(toggledChoices(choices, ['0', '1'], 'none')).toEqual(['none'])
  expect(toggledChoices(choices, ['none'], '1')).toEqual(['1'])
  expect(toggledChoices(choices, ['0', '1'], '0')).toEqual(['1'])
})

test('an empty pose list asks for photos in general, whatever an older list holds', () => {
  const photos = { type: 'progress_photos', photoSlots: [1, 2] }
  expect(uploadRequest(question(photos))).toBe('Upload 2 progress photos')
  // A pose list that is present wins over the two old slots even when it is empty, and then no
  // count is named.
  expect(uploadRequest(question({ ...photos, progressPhotosConfig: { poseIds: [] } }))).toBe('Upload progress photos')
})

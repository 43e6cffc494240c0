/*
 * Checks how two check-ins are lined up question by question, and when a change between two
 * answers is given as a number. Both tests build small submissions from pairs of question and
 * answer and compare them through the public functions.
 */
import { expect, it } from 'vitest'
import { checkInAnswerText, compareCheckIns } from './checkInComparison'
import type { FormSubmission } from './records'
import type { FormField } from './structure'

type Answers = [question: Partial<FormField>, answer: unknown][]

/**
 * The position of a pair is the id that ties the answer to its question, and the time sent doubles
 * as the submission's id. The defaults stand before the spread, so a question can override them.
 * The cast is needed because only part of a submission is built.
 */
const checkIn = (submitted_at: string, answers: Answers) =>
  ({
    id: submitted_at,
    submitted_at,
    form: { fields_json: answers.map(([field], index) => ({ id: `${index}`, type: 'number', label: 'Q', ...field })) },
    responses_json: Object.fromEntries(answers.map(([, answer], index) => [`${index}`, answer])),
  }) as unknown as FormSubmission

const weight = { metricId: 'sys-weight', smartFieldSlug: 'weight', label: 'Weight', unit: 'kg' }

it('lines up what two forms ask about the same thing, grouped by what it measures', () => {
  // Weight is question 0 here but question 1 in the newer form, so ids alone would pair it with
  // mood.
  const older = checkIn('2026-03-01', [
    [{ ...weight, label: 'Your weight today' }, 81.5],
    [{ metricId: 'gone', label: 'Old question', type: 'text' }, 'fine'],
  ])
  const newer = checkIn('2026-03-08', [
    [{ metricId: 'mood', label: 'Mood', smartFieldSlug: 'mood' }, 4],
    [weight, 80],
  ])
  const { groups, newer: first } = compareCheckIns(older, newer)
  expect(first).toBe(newer)
  expect(groups.map(({ heading, questions }) => [heading, questions.map(({ label }) => label)])).toEqual([
    ['Body Metrics', ['Weight']],
    ['Biofeedback', ['Mood']],
    ['Other', ['Old question']],
  ])
  // The newer wording is the label and the older one is kept beside it; 80 − 81.5 gives −1.5.
  expect(groups[0]!.questions[0]).toMatchObject({ olderLabel: 'Your weight today', change: -1.5 })
  expect(groups[2]!.questions[0]).toMatchObject({ newer: { state: 'absent' }, older: { value: 'fine' }, change: null })
  // Sent at the same moment, the second one counts as the newer.
  expect(compareCheckIns(newer, { ...older, submitted_at: newer.submitted_at }).newer.id).toBe(older.id)
})

it('shows a change only between numbers that mean the same', () => {
  const scale = { type: 'scale', validation: { min: 1, max: 5 } }
  // Null stands for "can't be compared", 0 for "unchanged". The text "81", another unit, a scale
  // with other ends and a missing answer each rule out a change, while 4 to 2 on the same scale
  // gives −2.
  const cases: [older: Answers[0], newer: Answers[0], change: number | null][] = [
    [[weight, 80], [weight, 80], 0],
    [[weight, 80], [weight, '81'], null],
    [[weight, 80], [{ ...weight, unit: 'lb' }, 180], null],
    [[{ ...scale, metricId: 'm' }, 4], [{ ...scale, metricId: 'm' }, 2], -2],
    [[{ ...scale, metricId: 'm' }, 4], [{ metricId: 'm', type: 'scale' }, 8], null],
    [[weight, 80], [weight, null], null],
  ]
  for (const [older, newer, change] of cases) {
    const { groups } = compareCheckIns(checkIn('2026-03-01', [older]), checkIn('2026-03-08', [newer]))
    // Groups without questions are left out, so the only question is in the first group, whatever
    // its heading.
    expect(groups[0]!.questions[0]!.change).toBe(change)
  }
  expect(checkInAnswerText({ id: 'a', label: 'A', ...scale }, 4)).toBe('4/5')
})

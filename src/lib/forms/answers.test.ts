/*
 * Pins down how stored answers become text, links and table cells, for check-ins whose forms
 * changed over the years. A table of cases runs each answer through both the wording for notes and
 * the wording for lists, since the two part ways for some question types. The later tests build
 * small submissions by hand and follow them through the column builder and the list of shown
 * answers. No test shares changing state with another, so their order is free.
 */
import { expect, test } from 'vitest'
import { buildAnswerColumns } from './answerColumns'
import {
  type AnsweredQuestion,
  answerDisplayText,
  answerPlainText,
  answerUrls,
  hasAnswer,
  isFromDailyLog,
  scaleEnds,
} from './answers'
import type { FormField } from './structure'
import { answerAsText, shownAnswers } from './submissions'

/**
 * Bare by default, without range, unit or options, so that a row falls back to the usual scale top
 * unless it brings its own.
 */
const question = (type: string, more: Partial<AnsweredQuestion> = {}): AnsweredQuestion => ({
  id: 'q',
  label: 'Question',
  type,
  ...more,
})
/**
 * Labels differ from values, so a row shows which of the two was printed.
 */
const COLOURS = [
  { label: 'Dark red', value: 'red' },
  { label: 'Sea blue', value: 'blue' },
]

// A slider names its top only in notes: 55 reads "55 / 100" there and plain "55" in the list. A
// value whose option is gone, like "gone", stands for itself, and "soon" passes through because it
// doesn't have the shape of a date.
test.each([
  // question, answer, in a note, in the list of answers
  [question('checkbox'), false, 'No', 'No'],
  [question('scale'), 7, '7 / 10', '7/10'],
  [question('slider'), 55, '55 / 100', '55'],
  [question('scale', { config: { min: 1, max: 5 } }), 4, '4 / 5', '4/5'],
  [question('number', { unit: 'kg' }), '81.5', '81.5 kg', '81.5 kg'],
  [question('radio', { options: COLOURS }), 'red', 'Dark red', 'Dark red'],
  [question('checkbox', { options: COLOURS }), ['blue', 'gone'], 'Sea blue, gone', 'Sea blue, gone'],
  [question('photo'), ['a', 'b'], '2 photos', '2 photos'],
  [question('file'), 'a', '1 file', '1 file'],
  [question('voice_note'), { url: 'a', transcript: 'Hi' }, 'voice note: Hi', 'voice note: Hi'],
  [question('voice_note'), 'https://x.example/a.wav', 'voice note', 'voice note'],
  [question('date'), '2027-01-03', 'Jan 3, 2027', 'Jan 3, 2027'],
  [question('date'), 'soon', 'soon', 'soon'],
  [question('text'), { a: 1 }, '{"a":1}', '{"a":1}'],
] as const)('an answer in words: %o %o', (asked, answer, plain, displayed) => {
  expect(answerPlainText(asked, answer)).toBe(plain)
  expect(answerDisplayText(asked, answer)).toBe(displayed)
})

test('a missing or zero end of a scale is the usual one', () => {
  // The top skips a zero and falls to 10, while the bottom would keep a zero, as it gives way only
  // to a missing value.
  expect(scaleEnds(question('scale', { max: 0, validation: { min: 1 } }))).toEqual({ bottom: 1, top: 10 })
  expect(hasAnswer(' ')).toBe(false)
  expect(hasAnswer(false)).toBe(true)
})

test('only web links of an answer are opened or played', () => {
  // Bare strings and objects with a url are both read; a number or null holds no url and drops out
  // without throwing.
  const entries = [
    '/api/files/x/a.png',
    { url: 'https://x.example/b.png' },
    { url: 'javascript:alert(1)' },
    'data:x',
    7,
    null,
  ]
  expect(answerUrls(entries)).toEqual(['/api/files/x/a.png', 'https://x.example/b.png'])
})

test('answers filled in from the daily log are known by either mark', () => {
  // One mark lists question ids, the other maps an id to its source; "c" has a source, but not the
  // daily log.
  const marks = { prefilled: ['a'], sources: { b: 'dailyLog', c: 'manual' } }
  expect(['a', 'b', 'c'].map((id) => isFromDailyLog({ id }, marks))).toEqual([true, true, false])
  expect(isFromDailyLog({ id: 'a' }, null)).toBe(false)
})

test('answers of many check-ins line up although questions were reworded and forms replaced', () => {
  // The id doubles as the time of submission, so an expected date also names its submission.
  const sent = (id: string, formName: string, fields: FormField[], answers = {}) => ({
    id,
    submitted_at: id,
    responses_json: answers,
    form: { id: formName, name: formName, category: 'check_in' as const, fields_json: fields },
  })
  const sleep = (id: string, label: string): FormField => ({ id, type: 'number', label, metricId: 'sys-sleep' })
  // Both s2 and s3 record to sys-sleep, and the first in the form wins the key. Going back in
  // time, "Sleep hours " still matches once trimmed, but "Hours slept" doesn't, so the wording
  // counts from 2026-03-08.
  const { columns, cell, newFormAt } = buildAnswerColumns([
    sent('2026-03-15', 'New', [sleep('s2', 'Sleep hours'), sleep('s3', 'Twice')], { s2: 7 }),
    sent('2026-03-08', 'New', [sleep('s2', 'Sleep hours ')]),
    sent('2026-03-01', 'Old', [sleep('s1', 'Hours slept'), { id: 'x', type: 'text', label: 'Notes' }], { s1: 6 }),
  ])
  expect(columns).toMatchObject([
    { key: 'sys-sleep', label: 'Sleep hours', tracked: true, correctedAt: '2026-03-08' },
    { key: 'x', label: 'Notes', tracked: false },
  ])
  expect(cell({ id: '2026-03-15' }, 'sys-sleep')).toMatchObject({ state: 'value', value: 7 })
  expect(cell({ id: '2026-03-08' }, 'sys-sleep')).toMatchObject({ state: 'empty' })
  // The value is looked up under s1, the id the question had in that older form.
  expect(cell({ id: '2026-03-01' }, 'sys-sleep')).toMatchObject({ state: 'value', value: 6 })
  expect(cell({ id: '2026-03-15' }, 'x')).toEqual({ state: 'absent' })
  // The oldest submission has none before it to compare with, and the newest has the same form
  // name as its predecessor.
  expect([...newFormAt]).toEqual(['2026-03-08'])
})

test('a submission shows its questions in order, then answers whose question is gone', () => {
  const form_fields_json: FormField[] = [
    { id: 'a', type: 'number', label: 'Weight', unit: 'kg' },
    { id: 'b', type: 'text', label: '' },
  ]
  // Answers are stored in reverse on purpose: the questions set the order. An empty label gives
  // way to the id, and a key without a question is turned into a title.
  const shown = shownAnswers({ form_fields_json, responses_json: { how_found: { by: 'x' }, b: 'Yes', a: 80 } })
  expect(shown.map((one) => [one.label, answerAsText(one)])).toEqual([
    ['Weight', '80 kg'],
    ['b', 'Yes'],
    ['How Found', '{"by":"x"}'],
  ])
})

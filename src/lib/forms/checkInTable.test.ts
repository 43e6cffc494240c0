/*
 * Runs small made-up check-ins through the table, the glance view and the cell text. The helpers
 * below fill in just what those functions need and cast the rest away, so a newly needed property
 * has to be added there.
 */
import { expect, test } from 'vitest'
import { answerCellText, checkInHighlights, checkInTable } from './checkInTable'
import type { FormSubmission } from './records'
import type { FormField } from './structure'

const field = (id: string, type: string, more: Partial<FormField> = {}) =>
  ({ id, type, label: id, ...more }) as FormField
const fields = [
  field('how', 'text'),
  field('steps', 'number'),
  field('stress', 'scale', { smartFieldSlug: 'stress-level' }),
  field('weight', 'number', { smartFieldSlug: 'weight', unit: 'kg' }),
  field('photos', 'progress_photos'),
]
/**
 * The id doubles as submission time. Callers list the newest first, because trends compare the
 * first two entries.
 */
const checkIn = (id: string, answers: Record<string, unknown>, asked = fields) =>
  ({
    id,
    submitted_at: id,
    responses_json: answers,
    form: { id: 'f', name: 'Weekly', fields_json: asked },
  }) as unknown as FormSubmission

test('figures come first, and among them the ones that coaches look at first; the newest two are compared', () => {
  const { columns, photoCounts } = checkInTable([
    checkIn('3', { weight: 80, stress: 7, steps: 9000, photos: ['a', 'b', 'c'], how: 'Fine' }),
    checkIn('2', { weight: 81, stress: '6', photos: 'a' }),
    checkIn('1', { weight: 70, steps: 1 }),
  ])
  // Weight falls from 81 to 80. Stress rises from the text "6" to 7, as answers are turned into
  // numbers first. Steps are missing from the second check-in, so they get no trend, although the
  // third has them.
  expect(columns.map(({ key, trend }) => [key, trend])).toEqual([
    ['weight', 'down'],
    ['stress', 'up'],
    ['steps', null],
    ['how', null],
    ['photos', null],
  ])
  // A list counts its entries, a bare string counts as one photo, and a missing answer as none.
  expect([...photoCounts.values()]).toEqual([3, 1, 0])
  expect(checkInTable([checkIn('1', { weight: 80 })]).columns.every(({ trend }) => trend === null)).toBe(true)
})

test('a check-in shows the figures among its first four fields', () => {
  // The heading takes one of the four places, so weight comes fifth and is cut off. A stress of 0
  // still counts as an answer.
  const asked = [field('title', 'heading'), ...fields]
  expect(checkInHighlights(checkIn('1', { steps: 9000, stress: 0, weight: 80 }, asked)).figures).toEqual([
    { id: 'steps', label: 'steps', text: '9000' },
    { id: 'stress', label: 'stress', text: '0' },
  ])
})

test('a voice note reads as its transcript', () => {
  const note = { url: 'https://files.example/a.webm', transcript: 'All good' }
  expect(answerCellText(field('note', 'voice_note'), note)).toBe('voice note: All good')
})

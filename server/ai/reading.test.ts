/*
 * Feeds replies as a model might write them to `readAnswer` and `withoutThoughts`, and compares
 * what comes out. The tables part what can be mended to fit one small form from what must give
 * nothing at all.
 */
import { expect, test } from 'vitest'
import { z } from 'zod'
import { measuredIn, readAnswer, withoutThoughts } from './reading'

const form = z.object({
  name: z.string(),
  amount: z.number().optional(),
  protein: measuredIn('g', z.number()).optional(),
  lines: z.array(z.string()).default([]),
  kind: z.enum(['meal_plan', 'note']).default('note'),
})
const read = (answer: string) => readAnswer(answer, form)

// `toMatchObject` compares just the keys listed, so the dropped "high" shows only by the answer
// being read at all.
test.each([
  ['{"name": "A"}', { name: 'A', lines: [], kind: 'note' }],
  [
    '{"name": "A", "amount": "2,200.5", "lines": "one", "kind": "Meal plan"}',
    { amount: 2200.5, lines: ['one'], kind: 'meal_plan' },
  ],
  [
    '{"name": 7, "amount": "high", "lines": ["one", null, {"what": "Knee", "since": "Monday"}], "kind": "poem"}',
    { name: '7', lines: ['one', 'Knee, Monday'], kind: 'note' },
  ],
  ['{"name": "A", "protein": "4.4 g"}', { protein: 4.4 }],
  ['{"name": "A", "protein": null}', { name: 'A' }],
  ['<think>{"name"? {"a": 1}}</think> Here: {"name": "a \\"}\\" b"} {sic}', { name: 'a "}" b' }],
])('%s is read', (answer, expected) => expect(read(answer)).toMatchObject(expected))

// "30 g" holds a digit, so it isn't left out as "high" is, and the answer fails. "30 mg" does end
// in "g", but "30 m" is no number.
test.each([
  '',
  'No.',
  '{"name": "A"',
  '{"name": null}',
  '{"name": "A", "amount": "30 g"}',
  '{"name": "A", "protein": "30 mg"}',
  '[]',
])('%j is not guessed at', (answer) => expect(read(answer)).toBeUndefined())

test.each([
  ['<think>{"reply": "900 kcal"} No, unsafe.</think>{"reply": "No change"}', '{"reply": "No change"}'],
  ['900 kcal? No.</think>No change', 'No change'],
  ['No change<think>Or perhaps', 'No change'],
  ['One <think>a</think>and <think>b</think>two', 'One and two'],
])('%s: what is thought aloud is no answer', (said, answer) => expect(withoutThoughts(said)).toBe(answer))

/*
 * Checks which gaps between a check-in and the week's log are worth pointing out, and which
 * expected figures neither of them gives.
 */
import { expect, test } from 'vitest'
import type { UnitSystem } from '@/lib/base/units'
import type { Answer } from '../told'
import { contradictionsIn, missingIn } from './contradictions'

test('an answer far from what was logged that week is pointed out, a rounded one is not', () => {
  // Leaving out `logged` gives an empty map, so there is nothing to compare with.
  const told = (metric: string, answered: number, logged?: number, units: UnitSystem = 'metric') =>
    contradictionsIn(
      {
        answered: new Map([[metric, answered]]),
        logged: new Map(logged === undefined ? [] : [[metric, logged]]),
      },
      units,
    )
  expect(told('sys-weight', 84, 82.4)).toEqual(['Weight: 84 kg in the check-in, 82.4 kg logged that week'])
  // The comparison stays in kilograms; units change only the wording.
  expect(told('sys-weight', 84, 82.4, 'imperial')[0]).toBe(
    'Weight: 185.2 lb in the check-in, 181.7 lb logged that week',
  )
  // Exactly 1.5 kg apart is still within the tolerance.
  expect(told('sys-weight', 84, 82.5)).toEqual([])
  expect(told('sys-weight', 84)).toEqual([])
  // Of 6,100 steps 30% is 1,830, so the floor of 2,000 applies: 5,900 apart is reported, 1,400 is
  // not.
  expect(told('sys-steps', 12000, 6100)).toEqual(['Steps a day: 12,000 in the check-in, 6,100 logged that week'])
  expect(told('sys-steps', 7500, 6100)).toEqual([])
})

test('what the check-in itself answers is not missing', () => {
  const missing = (...answers: Answer[]) =>
    missingIn({ answered: new Map([['sys-weight', 84]]), logged: new Map([['sys-steps', 6100]]) }, answers)
  // A score rates the sleep but gives no hours, so sleep stays missing.
  expect(
    missing({ question: 'How well did you sleep?', text: '8', score: { value: 8, min: 1, max: 10, direction: 'up' } }),
  ).toEqual(['calories', 'sleep'])
  // The coach's own question, which feeds no metric
  expect(missing({ question: 'Hours of sleep', text: '5' })).toEqual(['calories'])
})

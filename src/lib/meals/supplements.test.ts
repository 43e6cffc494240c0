/*
 * Runs the supplement helpers directly on literal rows, with nothing stubbed: reading stored data,
 * comparing plans by snapshot, counting filled rows and completing links.
 */
import { expect, test } from 'vitest'
import {
  newSupplementItem,
  normalizeLink,
  normalizeSupplements,
  supplementPlanSnapshot,
  supplementPlanSummary,
} from './supplements'

test('stored rows become texts with an id of their own', () => {
  // Null and 'text' fail the object filter. The repeated id 'a' is already taken, so the last row
  // gets a new one. Its empty `timeOfDay` wins over 'Noon', because `??` passes over null and
  // undefined but not ''.
  const stored = [
    { id: 'a', name: 'Iron', time_of_day: 'Noon' },
    null,
    'text',
    { id: 'a', dosage: 5, timeOfDay: '', time_of_day: 'Noon' },
  ]
  const [first, second, ...others] = normalizeSupplements(stored)
  expect(others).toEqual([])
  expect(first).toEqual({ id: 'a', name: 'Iron', dosage: '', timeOfDay: 'Noon', notes: '', link: '' })
  expect(second).toMatchObject({ name: '', dosage: '5', timeOfDay: '' })
  expect(second?.id).not.toBe('a')
  expect(normalizeSupplements({ 0: stored[0] })).toEqual([])
})

test('blank rows and outer spaces are no change, and are not counted', () => {
  const iron = newSupplementItem({ name: 'Iron' })
  const blank = newSupplementItem({ notes: '  ' })
  // Both sides share one `iron`, since a row's id is part of the snapshot.
  expect(supplementPlanSnapshot(' Basics', '', 'x ', [blank, iron])).toBe(
    supplementPlanSnapshot('Basics', ' ', 'x', [iron]),
  )
  // The plan's own three texts are trimmed, but a row's texts go in as typed, so 'Iron ' counts as
  // a change.
  expect(supplementPlanSnapshot('Basics', '', '', [{ ...iron, name: 'Iron ' }])).not.toBe(
    supplementPlanSnapshot('Basics', '', '', [iron]),
  )
  expect(supplementPlanSummary([blank, iron])).toBe('1 supplement · 0 with a time of day')
})

test.each([
  [' shop.example/iron ', 'https://shop.example/iron'],
  ['MAILTO:me@shop.example', 'MAILTO:me@shop.example'],
  ['   ', ''],
])('the link "%s" becomes "%s"', (typed, link) => {
  expect(normalizeLink(typed)).toBe(link)
})

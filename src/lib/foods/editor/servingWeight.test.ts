/*
 * Checks which food a suggested serving weight comes from: the one most alike by name, otherwise
 * the first in the list with a matching measure.
 */
import { expect, test } from 'vitest'
import type { LibraryFood } from '../records'
import { suggestServingWeight } from './servingWeight'

const food = (name: string, ...units: [string, number][]) =>
  ({
    name,
    servingUnits: units.map(([displayName, gramsPerUnit]) => ({ unitId: displayName, displayName, gramsPerUnit })),
  }) as LibraryFood

const library = [
  food('Bread', ['g', 1], ['slice', 30]),
  food('Turkey breast', ['1 breast', 800]),
  food('Chicken breast (cooked)', ['gram', 1], ['1 breast', 120]),
]

// Chicken wins over the turkey listed before it; cheese resembles neither, so "breast" takes the
// turkey's 800.
test.each([
  ['Chicken breast (raw)', '1 medium breast', 120],
  ['Cheese', '1 φέτα', 30],
  ['Cheese', 'breast', 800],
  ['Cheese', 'g', undefined],
  ['Cheese', 'leaf', undefined],
])('for %s, "%s" is suggested to weigh %s g', (name, label, grams) => {
  expect(suggestServingWeight(name, label, library)?.gramsPerUnit).toBe(grams)
})

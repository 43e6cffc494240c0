/*
 * Checks how a recipe's categories toggle and how tag suggestions are found, ordered and added.
 */
import { expect, test } from 'vitest'
import { matchingTags, toggleCategory, withTag } from './recipeDetails'

test('a recipe always has a category', () => {
  // Undefined already stands for Lunch, so Dinner joins it rather than replacing it.
  expect(toggleCategory(undefined, 'Dinner')).toBe('Lunch,Dinner')
  expect(toggleCategory('Lunch, Dinner', 'Lunch')).toBe('Dinner')
  expect(toggleCategory('Dinner', 'Dinner')).toBe('Dinner')
  expect(toggleCategory('pre-workout, snack', 'Snack')).toBe('Pre-Workout')
})

test('tags are matched and compared without case', () => {
  const offered = ['High Protein', 'Protein Pack', 'high protein', 'Quick']
  expect(matchingTags(offered, [], 'p')).toEqual([])
  // The second spelling of High Protein counts as taken, and Protein Pack leads because it begins
  // with the text.
  expect(matchingTags(offered, [], 'pro')).toEqual(['Protein Pack', 'High Protein'])
  expect(matchingTags(offered, ['protein pack'], 'pro')).toEqual(['High Protein'])
  expect(matchingTags(['Σαλάτες', 'Crème'], [], 'σαλατ')).toEqual(['Σαλάτες'])
  expect(withTag(['quick'], 'Quick')).toEqual(['quick'])
  expect(withTag(['quick'], ' spicy,')).toEqual(['quick', 'spicy'])
})

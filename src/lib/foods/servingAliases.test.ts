/*
 * Fixes how food names are cut into keywords and scored against a search, and when two unit labels
 * mean the same measure. The last test guards the vocabulary that both comparisons read.
 */
import { expect, test } from 'vitest'
import { FOOD_KEYWORD_SYNONYMS, SERVING_UNIT_ALIASES } from '@/data/foods/vocabulary'
import { foodKeywords, matchFoodName, tokenizeFoodName, unitLabelsMatch } from './servingAliases'

test('a name is cut into words of any script, without numbers, signs and words that tell nothing', () => {
  expect(tokenizeFoodName('Chicken Breast (Grilled) 150g, 2.5g and 500ml')).toEqual([
    'chicken',
    'breast',
    'grilled',
    'and',
    'ml',
  ])
  expect(tokenizeFoodName('κ.σ. ελαιόλαδο')).toEqual(['ελαιόλαδο'])
  expect(tokenizeFoodName('Κοτόπουλο ΣΤΗΘΟΣ')).toEqual(['κοτόπουλο', 'στηθος'])
  expect(foodKeywords('homemade fresh bread')).toEqual(['bread'])
})

// Each keyword of the search that is answered gives 10, with 15 more for all of them or 8 from
// three quarters: 3 of 4 make 38. A repeated word is matched once but counted twice in the share,
// so "chicken chicken" gets 10. Different body parts give 0 whatever else agrees.
test.each([
  ['Chicken breast, grilled', 'chicken breast', 35],
  ['Chicken breast', 'grilled chicken breast', 20],
  ['Rice, white, cooked', 'rice cooked white long', 38],
  ['Chicken', 'κοτόπουλο', 25],
  ['Chicken', 'chicken chicken', 10],
  ['Salmon', 'the salmon', 25],
  ['Oatmeal', 'oats', 25],
  ['Chicken fillet', 'chicken breast', 10],
  ['Beef tenderloin', 'beef filet', 10],
  ['Chicken thigh', 'chicken breast', 0],
  ['Chicken wing', 'chicken drumstick wing', 0],
  ['Eggs', 'egg', 0],
  ['Licorice', 'rice', 0],
  ['Oatmeal', 'the 100g', 0],
])('%s answers "%s" with %i', (name, search, score) => {
  expect(matchFoodName(name, search)).toMatchObject({ score, matches: score > 0 })
})

// The relation doesn't carry over: "φέτα" matches both "slice" and "wedge", which don't match each
// other, so labels can't be merged into groups by it.
test.each([
  ['serving', 'portion', true],
  ['slices', 'slice', true],
  ['φέτα', 'slice', true],
  ['φέτα', 'wedge', true],
  ['oz', 'ounce', true],
  ['σκουπ', 'scoop', true],
  ['slice', 'wedge', false],
  ['tbsp', 'tsp', false],
  ['cucharada', 'cucharadita', false],
])('unit labels %s and %s match: %s', (a, b, isSame) => {
  expect(unitLabelsMatch(a, b)).toBe(isSame)
  expect(unitLabelsMatch(b, a)).toBe(isSame)
})

// Names and labels are put in lower case before they are looked up, so an alias with a capital
// would not be found as a keyword.
test('every group begins with its own key, in lower case throughout', () => {
  for (const { key, aliases } of [...SERVING_UNIT_ALIASES, ...FOOD_KEYWORD_SYNONYMS]) {
    expect(aliases[0]).toBe(key)
    expect(aliases.map((alias) => alias.toLowerCase().trim())).toEqual(aliases)
  }
})

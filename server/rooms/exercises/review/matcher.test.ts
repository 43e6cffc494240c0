/*
 * Checks that word order, plurals, abbreviations and synonyms still give an exact match, while a
 * partial overlap lowers the confidence.
 */
import { expect, test } from 'vitest'
import { createMatcher } from './matcher'

const matchesOf = createMatcher(
  ['Barbell Squat', 'Dumbbell Row', 'Push Ups', 'Barbell Bench Press', 'Cable Fly', 'Stability Ball Crunch'].map(
    (name) => ({ id: name, name }),
  ),
)

// "Back Squat" shares only "squat" with "Barbell Squat", where the tool weighs half: 200 × 1 / (2
// + 1.5) rounds to 57, which is weak.
test.each([
  [['Squat (Barbell)'], 'Barbell Squat', 'exact'],
  [['DB Rows'], 'Dumbbell Row', 'exact'],
  [['Push-Up'], 'Push Ups', 'exact'],
  [['Fitball Crunches', 'Fitball Crunch'], 'Stability Ball Crunch', 'exact'],
  [['Bench Press'], 'Barbell Bench Press', 'probable'],
  [['Back Squat'], 'Barbell Squat', 'weak'],
  [['Knee bend', 'Barbell squat'], 'Barbell Squat', 'exact'],
])('%j fits %s: %s', (names, expected, confidence) => {
  expect(matchesOf(names)[0]).toMatchObject({ name: expected, confidence })
})

test('a word in passing is no match', () => {
  expect(matchesOf(['Cable Machine Row to Neck'])).toEqual([])
  expect(matchesOf(['Neck Stretch'])).toEqual([])
})

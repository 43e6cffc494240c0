// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { FoodMatchList } from './MatchLists'

// Almonds are matched and carry no matched_name, so they appear in neither list; they count only
// in the badge, which is not a paragraph.
test('the foods of a plan that the database calls otherwise are named by both names, behind those that are kept', () => {
  const { container } = render(
    <FoodMatchList
      foods={[
        { name: 'Cooked rice', status: 'matched', matched_name: 'Rice, white, cooked', quantity: 200, unit: 'g' },
        { name: 'almonds', status: 'matched', quantity: 10, unit: 'piece' },
        { name: 'Rice', status: 'kept', quantity: null, reason: 'no amount is given' },
      ]}
    />,
  )
  // The two spaces in the second line stand on either side of the arrow icon, which adds no text.
  expect([...container.querySelectorAll('p')].map((line) => line.textContent)).toEqual([
    'Rice · no amount is given',
    'Cooked rice  Rice, white, cooked',
  ])
})

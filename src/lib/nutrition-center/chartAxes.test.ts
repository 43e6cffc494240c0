/*
 * Checks the limits and tick labels of the chart's axes for calories, weights and answers.
 */
import { expect, test } from 'vitest'
import { calorieAxis, feelingTicks, weightAxis } from './chartAxes'

// With 8% of room, 3,700 becomes 3,996 and fits under 4,000 in steps of 500, but 3,800 becomes
// 4,104 and needs 5,000, in steps of 1,000.
test.each([
  [3700, 4000, 9],
  [3800, 5000, 6],
  [null, 1000, 3],
])('the calories reach from 0 past %s', (calories, top, ticks) => {
  const axis = calorieAxis([{ calories, goal: null }])
  expect(axis.top).toBe(top)
  expect(axis.ticks).toHaveLength(ticks)
  expect(axis.ticks.at(-1)).toBe(top)
})

test('the weights have room above and below, in steps that fit their range', () => {
  // From 79 to 82 is a range of 3, the widest that keeps half steps.
  expect(weightAxis([{ weight: 80.2 }, { weight: null }, { weight: 81.1 }])).toEqual({
    low: 79,
    high: 82,
    decimals: 1,
    ticks: [79, 79.5, 80, 80.5, 81, 81.5, 82],
  })
  expect(weightAxis([{ weight: 80 }, { weight: 84 }])).toMatchObject({ low: 79, high: 85, decimals: 0 })
  expect(weightAxis([{ weight: null }])).toBeNull()
})

test('answers on two different scales share no numbers', () => {
  expect(feelingTicks(10, 5)).toEqual(['low', '', 'high'])
  expect(feelingTicks(null, 5)).toEqual(['0', '3', '5'])
  expect(feelingTicks(null, null)).toEqual(['0', '5', '10'])
})

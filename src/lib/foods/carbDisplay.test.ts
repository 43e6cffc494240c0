/*
 * Checks that carbohydrate converts between its stored and its shown form on both bases.
 */
import { expect, it } from 'vitest'
import { carbsBalanceForBasis, carbsForDisplay, carbsForDisplayOrNull, netCarbsFromTotal } from './carbDisplay'

it('shows fibre inside the carbohydrate only where that is usual, and stores it never', () => {
  expect([carbsForDisplay(20, 5, 'us'), carbsForDisplay(20, 5, 'eu')]).toEqual([25, 20])
  // More fibre than typed carbohydrate, 3 against 5, stores 0 and nothing negative.
  expect([netCarbsFromTotal(25, 5, 'us'), netCarbsFromTotal(3, 5, 'us'), netCarbsFromTotal(25, 5, 'eu')]).toEqual([
    20, 0, 25,
  ])
  // On "us" the shown 25 stays: 17 + 8.
  expect([carbsBalanceForBasis(20, 5, 8, 'us'), carbsBalanceForBasis(20, 5, 8, 'eu')]).toEqual([17, 20])
  expect([carbsForDisplayOrNull(null, 5, 'us'), carbsForDisplayOrNull(0, null, 'us')]).toEqual([null, 0])
})

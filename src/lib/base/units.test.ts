/*
 * Checks conversions between metric and imperial body measures.
 */
import { expect, it } from 'vitest'
import { cmToFeetInches, feetInchesToCm, kgToLb, lbToKg } from './units'

it('converts body measures as people write them', () => {
  expect([kgToLb(100), lbToKg(220.46), feetInchesToCm(5, 11)]).toEqual([220.46, 100, 180.34])
  expect(cmToFeetInches(180)).toEqual({ feet: 5, inches: 10.9 })
  // 182.8 cm are about 71.97 inches: the 11.97 beyond 5 feet round to 12 and carry over.
  expect(cmToFeetInches(182.8)).toEqual({ feet: 6, inches: 0 })
})

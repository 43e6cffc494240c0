import { roundTo, toTenth } from '@/lib/base/numbers'

export type UnitSystem = 'metric' | 'imperial'

/** For body measures, as people type them. Loads are converted exactly, by `KG_PER_LB` of the training log. */
const LB_PER_KG = 2.20462
const INCHES_PER_CM = 0.393701

const hundredths = (value: number) => roundTo(value, 2)

export const kgToLb = (kg: number) => hundredths(kg * LB_PER_KG)

export const lbToKg = (lb: number) => hundredths(lb / LB_PER_KG)

/** Inches to a tenth. 182.8 cm are 6 feet 0, not 5 feet 12. */
export function cmToFeetInches(cm: number): { feet: number; inches: number } {
  const inches = cm * INCHES_PER_CM
  const feet = Math.floor(inches / 12)
  const rest = toTenth(inches - feet * 12)
  return rest === 12 ? { feet: feet + 1, inches: 0 } : { feet, inches: rest }
}

export const feetInchesToCm = (feet: number, inches: number) => hundredths(feet * 30.48 + inches * 2.54)

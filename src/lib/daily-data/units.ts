import type { UnitSystem } from '@/lib/base/units'
import { KG_PER_LB } from '@/lib/training-log/loads'

const CM_PER_INCH = 2.54

const UNIT_TOKENS: Record<string, string> = {
  lb: 'lb',
  lbs: 'lb',
  pound: 'lb',
  pounds: 'lb',
  kg: 'kg',
  kgs: 'kg',
  kilo: 'kg',
  kilos: 'kg',
  kilogram: 'kg',
  kilograms: 'kg',
  cm: 'cm',
  in: 'in',
  inch: 'in',
  inches: 'in',
}

/** One way of writing for units that are converted; any other stays as it is written. Coaches name units in forms freely. */
export function normalizeUnitToken(unit: string | null | undefined): string {
  const token = unit?.trim() ?? ''
  return UNIT_TOKENS[token.toLowerCase()] ?? token
}

/** The unit in which a reader of that system sees a value. */
export function displayUnitFor(unit: string | null | undefined, system: UnitSystem): string {
  const token = normalizeUnitToken(unit)
  if (token === 'kg' || token === 'lb') return system === 'imperial' ? 'lb' : 'kg'
  if (token === 'cm' || token === 'in') return system === 'imperial' ? 'in' : 'cm'
  return token
}

/** A weight or length in another unit, not rounded. Units that don't belong together leave the value as it is. */
export function convertUnit(value: number, fromUnit: string | null | undefined, toUnit: string | null | undefined) {
  const conversion = `${normalizeUnitToken(fromUnit)} ${normalizeUnitToken(toUnit)}`
  if (conversion === 'lb kg') return value * KG_PER_LB
  if (conversion === 'kg lb') return value / KG_PER_LB
  if (conversion === 'in cm') return value * CM_PER_INCH
  if (conversion === 'cm in') return value / CM_PER_INCH
  return value
}

/** Both a weight, or both a length, in whichever unit. */
export const isSameMeasure = (unit: string | null | undefined, other: string | null | undefined) =>
  Boolean(unit) && displayUnitFor(unit, 'metric') === displayUnitFor(other, 'metric')

/** "Weight (kg)"; a label that is its unit says it once: "Steps". */
export const labelWithUnit = (label: string, unit: string | null | undefined) =>
  unit && unit.toLowerCase() !== label.toLowerCase() ? `${label} (${unit})` : label

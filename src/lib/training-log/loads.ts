import { shownDifference, toTenth } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'

/** Exact, for loads. Typed body weight uses the rounded factor of the unit conversions. */
export const KG_PER_LB = 0.45359237

/** A load in its own unit as kilograms; a load without a unit is in kilograms. */
export function loadToKg(load: number | string, unit: string | null | undefined): number {
  const isPounds = /^\s*(lb|pound)/i.test(unit ?? '')
  return isPounds ? Number(load) * KG_PER_LB : Number(load)
}

export function weightUnitLabel(unitSystem: UnitSystem): 'kg' | 'lb' {
  return unitSystem === 'imperial' ? 'lb' : 'kg'
}

const inUnitsOf = (unitSystem: UnitSystem, kg: number) => (unitSystem === 'imperial' ? kg / KG_PER_LB : kg)

/** Kilograms in the units of the reader: 80 or 82.5. */
export const formatWeight = (kg: number, unitSystem: UnitSystem): string => String(toTenth(inUnitsOf(unitSystem, kg)))

/** How far two weights lie apart as `formatWeight` shows them, so that a reader who subtracts them finds the same. */
export const formatWeightDifference = (kg: number, other: number, unitSystem: UnitSystem): string =>
  String(Math.abs(shownDifference(inUnitsOf(unitSystem, kg), inUnitsOf(unitSystem, other), 1)))

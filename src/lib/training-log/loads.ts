import { toTenth } from '@/lib/base/numbers'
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

/** Kilograms in the units of the reader: 80 or 82.5. */
export function formatWeight(kg: number, unitSystem: UnitSystem): string {
  const shown = toTenth(unitSystem === 'imperial' ? kg / KG_PER_LB : kg)
  return Number.isInteger(shown) ? String(shown) : shown.toFixed(1)
}

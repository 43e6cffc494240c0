/*
 * Describes which values each tracking level has and converts them between storage and display.
 * Rows store carbohydrate without fibre, whatever the display basis is. Reading a value for
 * display and writing a typed one must therefore both go through the functions here with the same
 * basis, or the fibre would be counted twice or lost.
 */
import { roundTo } from '@/lib/base/numbers'
import { carbsBalanceForBasis, carbsForDisplay, netCarbsFromTotal } from '@/lib/foods/carbDisplay'
import type { Macros } from '@/lib/nutrition/planContent'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { TrackingLevel } from './energy'

export const TRACKING_LEVEL_OPTIONS: { value: TrackingLevel; label: string }[] = [
  { value: 'calories', label: 'Calories Only' },
  { value: 'calories_protein', label: 'Calories + Protein' },
  { value: 'full_macros', label: 'Full Macros' },
]

export const MACRO_FIELD_LABELS: Record<keyof Macros, string> = {
  calories: 'Calories',
  protein: 'Protein (g)',
  carbs: 'Carbs (g)',
  fats: 'Fats (g)',
  fiber: 'Fiber (g)',
}

const LEVEL_KEYS: Record<TrackingLevel, (keyof Macros)[]> = {
  calories: ['calories'],
  calories_protein: ['calories', 'protein'],
  full_macros: ['calories', 'protein', 'carbs', 'fats', 'fiber'],
}

export const trackedMacroKeys = (level: TrackingLevel) => LEVEL_KEYS[level]

/**
 * Expects carbs without fibre: 150, 200 and 60 g give 600 + 800 + 540 = 1,940.
 */
export const kcalFromMacros = (protein: number, carbs: number, fats: number) =>
  roundTo(4 * protein + 4 * carbs + 9 * fats, 0)

/** A day or meal of a macros plan: what is missing counts as 0. */
type MacroRow = Partial<Macros>

export const macroDisplayValue = (row: MacroRow, key: keyof Macros, basis: CarbDisplayBasis): number =>
  key === 'carbs' ? carbsForDisplay(row.carbs, row.fiber, basis) : (row[key] ?? 0)

/** The row with a value as it was typed, that is with the fibre among the carbs where they are shown so. */
export function setMacroValue<Row extends MacroRow>(
  row: Row,
  key: keyof Macros,
  value: number,
  basis: CarbDisplayBasis,
): Row {
  if (key === 'carbs') return { ...row, carbs: netCarbsFromTotal(value, row.fiber, basis) }
  if (key === 'fiber') {
    // Stored carbs move against the fibre so that the number shown stays put. The old fibre is
    // needed for that, hence both values are passed.
    return { ...row, fiber: value, carbs: carbsBalanceForBasis(row.carbs, row.fiber, value, basis) }
  }
  return { ...row, [key]: value }
}

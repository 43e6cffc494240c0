interface Macros {
  protein: number
  /** Without fibre. */
  carbs: number
  fats: number
  fiber?: number
  alcohol?: number
}

export const caloriesOfMacros = ({ protein, carbs, fats, alcohol = 0 }: Macros) =>
  4 * protein + 4 * carbs + 9 * fats + 7 * alcohol

/**
 * Whether the calories can't belong to these macros: they are off by more than 20 kcal and more than a fifth. Labels
 * may count 2 kcal for a gram of fibre, which is a fifth of the energy of some seeds.
 */
export function areCaloriesOff(calories: number, macros: Macros): boolean {
  const least = caloriesOfMacros(macros)
  const most = least + 2 * (macros.fiber ?? 0)
  const gap = Math.max(least - calories, calories - most)
  return calories > 0 && gap > Math.max(20, 0.2 * Math.max(calories, least))
}

import type { MacroGroup } from './records'

export interface MacroGroupSuggestion {
  suggested: MacroGroup
  /** Shares of the grams, not of the energy. */
  percentages: Record<'protein' | 'carbs' | 'fats', number>
}

/** The first of protein, carbohydrate and fat that makes up more than 40 % of the three. */
export function suggestMacroGroup(protein: number, carbs: number, fats: number): MacroGroupSuggestion {
  const total = protein + carbs + fats
  const share = (grams: number) => (total === 0 ? 0 : (grams / total) * 100)
  const percentages = { protein: share(protein), carbs: share(carbs), fats: share(fats) }
  const suggested = (['protein', 'carbs', 'fats'] as const).find((group) => percentages[group] > 40) ?? 'other'
  return { suggested, percentages }
}

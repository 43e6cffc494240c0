/*
 * Picks the option of a meal to show and adds up its macros from the figures stored on its
 * ingredients, with a missing figure counting as 0.
 */
import { sumLines } from '@/lib/nutrition/lineMacros'
import type { Macros, OptionLabel, PlanContentMeal, PlanContentOption } from '@/lib/nutrition/planContent'

export const filledOptions = ({ options }: PlanContentMeal): PlanContentOption[] =>
  (options ?? []).filter(({ ingredients }) => (ingredients ?? []).length > 0)

/** The option that was chosen, else the first with foods in it. */
export function shownOption(meal: PlanContentMeal, chosen: OptionLabel | undefined): PlanContentOption | undefined {
  const filled = filledOptions(meal)
  // A chosen option without foods was filtered out above, so it falls back to the first filled one
  // too; a meal with no filled option gives undefined.
  return filled.find(({ label }) => label === chosen) ?? filled[0]
}

export const storedOptionTotals = ({ ingredients }: PlanContentOption): Macros =>
  sumLines(
    ingredients.map(({ calories = 0, protein = 0, carbs = 0, fats = 0, fiber = 0 }) => ({
      computedTotals: { calories, protein, carbs, fats, fiber },
    })),
  )

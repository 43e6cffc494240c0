import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import type { BuilderFood } from './builderFoods'
import type { IngredientLine } from './editorPlan'
import { computeLineMacros } from './lineMacros'

/*
 * A food that a coach makes by typing its name into a plan. The library doesn't get it, and until somebody gives its
 * values it counts with some that are no one's.
 */

const PLACEHOLDER = {
  nutrientsPerGram: { caloriesPerG: 1, proteinPerG: 0.05, carbsPerG: 0.1, fatsPerG: 0.03, fiberPerG: 0.01 },
  servingUnits: [{ unitId: 'g', displayName: 'g', gramsPerUnit: 1 }],
}

export const placeholderFood = (name: string): BuilderFood => ({
  ...PLACEHOLDER,
  id: newId(),
  name,
  isGeneric: false,
  source: 'COACH_CUSTOM',
  category: 'other',
  tags: [],
  preparationState: 'other',
  hasOverride: false,
})

/** Whether a line has only the name and amount that an import read: it counts nothing until somebody picks its food. */
export const hasNoValues = ({ foodId, foodLabelRawText, quantity, computedTotals }: IngredientLine) =>
  !foodId && Boolean(foodLabelRawText && quantity) && computedTotals.calories === 0

/** Whether a line counts with values that nobody gave. A plan that was stored knows its food no more, only the figures. */
export function hasPlaceholderValues(line: IngredientLine, food: BuilderFood | undefined): boolean {
  if (!line.foodId) return false
  if (food) return food.tags.length === 0 && isSameValue(food.nutrientsPerGram, PLACEHOLDER.nutrientsPerGram)
  const { computedTotals, unitId, quantity } = line
  return Boolean(quantity) && isSameValue(computedTotals, computeLineMacros(PLACEHOLDER, unitId, quantity))
}

import { roundTo } from '@/lib/base/numbers'
import type { BuilderFood } from './builderFoods'
import type { EditorPlan, EditorPlanDay, IngredientLine } from './editorPlan'
import type { FoodLookup } from './recipeInput'

/*
 * What the views of a plan look up and how they write it.
 */

/** How many foods the phone's picker lists. */
export const FOOD_PICKER_LIMIT = 40

/** The foods of the plan, the one placed last first. Swaps don't count. */
export function collectPlanFoods(plan: EditorPlan, findFood: FoodLookup): BuilderFood[] {
  const lines = plan.days
    .flatMap((day) => day.mealBlocks)
    .flatMap((meal) => meal.options)
    .flatMap((option) => option.ingredients)
  const lineOfFood = new Map<string, IngredientLine>()
  for (const line of lines.toReversed()) {
    if (line.foodId && !lineOfFood.has(line.foodId)) lineOfFood.set(line.foodId, line)
  }
  return [...lineOfFood.values()].flatMap((line) => resolveLineFood(line, findFood) ?? [])
}

/** A loaded line has only its food's id. */
export function resolveLineFood(
  { food, foodId }: Pick<IngredientLine, 'food' | 'foodId'>,
  findFood: FoodLookup,
): BuilderFood | undefined {
  if (food && food.id === foodId) return food
  return (foodId ? findFood(foodId) : undefined) ?? food
}

export const unitDisplayName = (food: Pick<BuilderFood, 'servingUnits'> | undefined, unitId: string): string =>
  food?.servingUnits.find((unit) => unit.unitId === unitId)?.displayName ?? unitId

/** "2", "0.33" */
export const formatQuantity = (quantity: number | null | undefined): string =>
  Number.isFinite(quantity) ? String(roundTo(quantity ?? 0, 2)) : '0'

/** What a tap on plus or minus changes. */
export function quantityStep(food: Pick<BuilderFood, 'servingUnits'> | undefined, unitId: string): number {
  if (unitId === 'g' || unitId === 'ml') return 5
  const unit = food?.servingUnits.find((one) => one.unitId === unitId)
  return unit && unit.gramsPerUnit > 1 ? 1 : 5
}

/** What a day of a diet strategy is called: "Refeed", "Off plan". Nothing for the coach's own days. */
export function dayStrategyLabel({ isRefeed, strategyType, strategyId }: EditorPlanDay): string | null {
  if (isRefeed) return 'Refeed'
  if (strategyType) {
    const words = strategyType.replace(/[_-]+/g, ' ').trim()
    return words ? words[0]!.toUpperCase() + words.slice(1) : null
  }
  return strategyId ? 'Strategy' : null
}

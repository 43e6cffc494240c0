import { gramsPerUnitOf } from '@/lib/foods/servingUnits'
import type { BuilderFood } from './builderFoods'
import type { IngredientLine } from './editorPlan'
import { isFatDominantFood } from './lineMacros'
import { resolveLineFood, unitDisplayName } from './planLookups'
import type { FoodLookup } from './recipeInput'

const FATTY_CATEGORIES = ['oils', 'fats', 'nuts_seeds']
/** Grams of fat that a swap may add or take away unmentioned. */
const TOLERATED_FAT = 5
/** Of its quantity a fatty food keeps at least this share. */
const SMALLEST_SHARE = 0.25

/** What another line of the meal would have to be for a swap to leave the fat as it was. */
export interface FatBalanceSuggestion {
  lineId: string
  foodName: string
  fromQuantity: number
  toQuantity: number
  unitName: string
  /** What the swap adds; negative when it takes fat away. */
  fatDelta: number
}

export const isFatHeavyFood = (food: Pick<BuilderFood, 'category' | 'nutrientsPerGram' | 'servingUnits'>): boolean =>
  food.nutrientsPerGram.caloriesPerG > 0 && (isFatDominantFood(food) || FATTY_CATEGORIES.includes(food.category))

/** Nothing when the difference is small, or no other line is fatty enough to make up for it. */
export function suggestFatBalance(
  lines: IngredientLine[],
  swappedLineId: string,
  fatDelta: number,
  findFood: FoodLookup,
): FatBalanceSuggestion | null {
  if (!Number.isFinite(fatDelta) || Math.abs(fatDelta) <= TOLERATED_FAT) return null
  for (const line of lines) {
    const food = line.id === swappedLineId ? undefined : resolveLineFood(line, findFood)
    if (food && isFatHeavyFood(food)) return balancedBy(line, food, fatDelta)
  }
  return null
}

function balancedBy(line: IngredientLine, food: BuilderFood, fatDelta: number): FatBalanceSuggestion | null {
  const { fatsPerG } = food.nutrientsPerGram
  const gramsPerUnit = gramsPerUnitOf(food, line.unitId) ?? 1
  if (fatsPerG <= 0) return null
  // Spoons and pieces are measured in quarters.
  const step = gramsPerUnit > 1 ? 0.25 : 1
  const rounded = (quantity: number) => Math.round(quantity / step) * step
  const fromQuantity = line.quantity ?? 0
  const wanted = fromQuantity - fatDelta / fatsPerG / gramsPerUnit
  const toQuantity = Math.max(rounded(wanted), rounded(fromQuantity * SMALLEST_SHARE), step)
  if (toQuantity === fromQuantity) return null
  return {
    lineId: line.id,
    foodName: food.name || line.foodLabelRawText || 'ingredient',
    fromQuantity,
    toQuantity,
    unitName: unitDisplayName(food, line.unitId),
    fatDelta,
  }
}

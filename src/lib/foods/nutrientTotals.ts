import { formatUngrouped } from '@/lib/base/formats'
import { MICRONUTRIENTS, type Micronutrient, micronutrientPerGram } from './micronutrients'
import type { NormalizedFood } from './records'
import { gramsPerUnitOf } from './servingUnits'

/** What a food, a meal or a day holds. Carbohydrate is without fibre; null stands where nothing was measured. */
export interface NutrientTotals extends Record<Micronutrient, number | null> {
  calories: number
  protein: number
  carbs: number
  fat: number
  fiber: number
  /** Shown only where it is given. */
  addedSugar?: number | null
}

/** A line of a plan or recipe, its macronutrients already worked out. */
export interface IngredientLine {
  foodId?: string | null
  unitId?: string | null
  quantity?: number | null
  computedTotals: { calories: number; protein: number; carbs: number; fats: number; fiber: number }
}

/** What is needed of a food to add up its nutrients. */
type MeasuredFood = Pick<NormalizedFood, 'id' | 'servingUnits' | 'micronutrients'>

/** Sums up lines. The micronutrients come from their foods; a line whose food is unknown still counts with its macros. */
export function aggregateMicronutrients(lines: IngredientLine[], foods: MeasuredFood[]) {
  const foodById = new Map(foods.map((food) => [food.id, food]))
  const totals: NutrientTotals = { calories: 0, protein: 0, carbs: 0, fat: 0, fiber: 0, ...nothingMeasured() }
  for (const { computedTotals, foodId, unitId, quantity } of lines) {
    totals.calories += computedTotals.calories
    totals.protein += computedTotals.protein
    totals.carbs += computedTotals.carbs
    totals.fat += computedTotals.fats
    totals.fiber += computedTotals.fiber

    const food = foodById.get(foodId ?? '')
    const gramsPerUnit = food && gramsPerUnitOf(food, unitId)
    if (!food?.micronutrients || !gramsPerUnit) continue
    const grams = (quantity ?? 0) * gramsPerUnit
    for (const nutrient of MICRONUTRIENTS) {
      const perGram = micronutrientPerGram(food.micronutrients, nutrient)
      if (perGram !== null) totals[nutrient] = (totals[nutrient] ?? 0) + perGram * grams
    }
  }
  return { totals, ingredientCount: lines.filter((line) => line.foodId).length }
}

const nothingMeasured = () =>
  Object.fromEntries(MICRONUTRIENTS.map((nutrient) => [nutrient, null])) as Record<Micronutrient, null>

/** What 100 g of a food hold. */
export function totalsPer100g({ nutrientsPerGram, micronutrients }: NormalizedFood): NutrientTotals {
  const per100 = (perGram: number | null | undefined) => (perGram == null ? null : perGram * 100)
  const measured = MICRONUTRIENTS.map((nutrient) => [nutrient, per100(micronutrientPerGram(micronutrients, nutrient))])
  return {
    calories: nutrientsPerGram.caloriesPerG * 100,
    protein: nutrientsPerGram.proteinPerG * 100,
    carbs: nutrientsPerGram.carbsPerG * 100,
    fat: nutrientsPerGram.fatsPerG * 100,
    fiber: nutrientsPerGram.fiberPerG * 100,
    ...(Object.fromEntries(measured) as Record<Micronutrient, number | null>),
    addedSugar: per100(micronutrients?.addedSugarPerG),
  }
}

/** "1234", "12.3", "0.45": the smaller, the more exact. */
export const formatNutrientAmount = (amount: number) =>
  formatUngrouped(amount, amount >= 100 ? 0 : amount >= 10 ? 1 : 2)

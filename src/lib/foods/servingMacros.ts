import { toTenth } from '@/lib/base/numbers'
import type { FoodNutrientsPerGram, ServingUnit } from './records'

interface ServedFood {
  nutrientsPerGram: FoodNutrientsPerGram
  servingUnits: ServingUnit[]
}

/** What some units of a food hold, rounded for reading; zeros for a unit that it doesn't have. Carbohydrate is without fibre. */
export function computeServingMacros({ nutrientsPerGram, servingUnits }: ServedFood, quantity: number, unitId: string) {
  const grams = quantity * (servingUnits.find((unit) => unit.unitId === unitId)?.gramsPerUnit ?? 0)
  return {
    calories: Math.round(grams * nutrientsPerGram.caloriesPerG),
    protein: toTenth(grams * nutrientsPerGram.proteinPerG),
    carbs: toTenth(grams * nutrientsPerGram.carbsPerG),
    fats: toTenth(grams * nutrientsPerGram.fatsPerG),
    fiber: toTenth(grams * (nutrientsPerGram.fiberPerG ?? 0)),
  }
}

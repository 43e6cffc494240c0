import { MICRONUTRIENTS, type Micronutrient, micronutrientPerGram } from '@/lib/foods/micronutrients'
import type { Food, FoodMicronutrients, FoodOverride } from '@/lib/foods/records'
import { type FoodLogEntry, type MacroTotals, macrosOfEntries } from './foodLog'

/** The micronutrients per gram of foods, with what the organisation changed of them. */
export function microsByFood({ foods, overrides }: { foods: Food[]; overrides: FoodOverride[] }) {
  const byFood = new Map<string, FoodMicronutrients>(foods.map((food) => [food.id, food.micronutrients_json ?? {}]))
  for (const { platform_food_id: id, micronutrients_json: own } of overrides) {
    if (own && Object.keys(own).length > 0) byFood.set(id, { ...byFood.get(id), ...own })
  }
  return byFood
}

export interface DayNutrients extends MacroTotals {
  /** Null when nothing that was eaten tells: that is not 0. */
  micros: Record<Micronutrient, number | null>
}

/** What a day's entries hold together, carbohydrate without fibre. */
export function sumDayNutrients(
  entries: FoodLogEntry[],
  microsByFoodId: ReadonlyMap<string, FoodMicronutrients>,
): DayNutrients {
  const amountOf = (entry: FoodLogEntry, nutrient: Micronutrient): number | null => {
    // An entry's own values are amounts, although they bear the names of values per gram.
    const own = micronutrientPerGram(entry.nutrients_snapshot_json?.micros, nutrient)
    if (own !== null) return own
    const perGram = micronutrientPerGram(microsByFoodId.get(entry.food_id ?? ''), nutrient)
    return perGram === null ? null : perGram * (Number(entry.quantity_grams) || 0)
  }
  const sumOf = (nutrient: Micronutrient) =>
    entries.reduce<number | null>((sum, entry) => {
      const amount = amountOf(entry, nutrient)
      return amount === null ? sum : (sum ?? 0) + amount
    }, null)
  return {
    ...macrosOfEntries(entries),
    micros: Object.fromEntries(MICRONUTRIENTS.map((nutrient) => [nutrient, sumOf(nutrient)])) as DayNutrients['micros'],
  }
}

import { FOOD_CATEGORY_META, type FoodCategory } from '@/data/foods/categories'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'

/** One option of one meal of a plan. */
export interface OptionRef {
  dayId: string
  mealId: string
  optionLabel: string
}

export interface ShoppingQuantity {
  shoppingQuantity: number
  shoppingUnit: 'g' | 'kg' | 'pcs'
  shoppingLabel: string
}

export interface ShoppingListItem extends Omit<ShoppingQuantity, 'shoppingUnit'> {
  id: string
  foodId: string
  displayName: string
  category: string
  /** Unrounded; "pcs" is for eggs. */
  exactQuantityGrams: number
  shoppingUnit: string
  exactLabel: string
}

/** The list as the server keeps it. */
export interface StoredShoppingList {
  id: string
  plan_id: string | null
  plan_name: string | null
  weeks: number
  excluded_options: OptionRef[]
  items: ShoppingListItem[]
  generated_at: string
  last_sent_at: string | null
}

export type ShoppingListToSave = Omit<StoredShoppingList, 'id' | 'last_sent_at'>

/** The grams of one food in one option, already scaled to the weeks of the list. */
export interface FoodLine {
  foodId: string
  foodName: string
  category: string
  quantityGrams: number
}

export interface FoodTotal {
  foodId: string
  displayName: string
  category: string
  totalGrams: number
}

export type UnitsByFood = Map<string, { unitId: string; gramsPerUnit: number }[]>

export const gramsPerUnit = (foodId: string, unitId: string, units: UnitsByFood): number =>
  units.get(foodId)?.find((unit) => unit.unitId === unitId)?.gramsPerUnit ?? 1

export const optionKey = (dayId: string, mealId: string, optionLabel: string) => [dayId, mealId, optionLabel].join('|')

export const optionKeyOf = ({ dayId, mealId, optionLabel }: OptionRef) => optionKey(dayId, mealId, optionLabel)

/** One total for each food, in the order in which they come up; the first line names it. */
export function sumGramsByFood(lines: FoodLine[]): FoodTotal[] {
  const totals = new Map<string, FoodTotal>()
  for (const { foodId, foodName, category, quantityGrams } of lines) {
    const known = totals.get(foodId)
    if (known) known.totalGrams += quantityGrams
    else totals.set(foodId, { foodId, displayName: foodName, category, totalGrams: quantityGrams })
  }
  return [...totals.values()]
}

/** The smallest multiple of the step that is no less. Sums carry trifles such as 1750.0000000000002: they buy nothing. */
export function roundUpTo(value: number, step: number): number {
  const exact = Math.round(value * 1000) / 1000
  return Math.ceil(Math.round((exact / step) * 1e6) / 1e6) * step
}

const EGG = /(?<!\p{L})eggs?(?!\p{L})|αυγ/u
const EGG_PART = /white|liquid|ασπράδ/

/** Whole eggs are bought by the piece. Eggplant and veggie burgers are none. */
export function isWholeEgg(foodName: string): boolean {
  const name = foodName.toLowerCase()
  return EGG.test(name) && !EGG_PART.test(name)
}

/** How grams, already rounded to what can be bought, are written: in kilograms from a thousand on. */
export function toShoppingQuantity(grams: number): ShoppingQuantity {
  const isHeavy = grams >= 1000
  const shoppingQuantity = isHeavy ? Math.round(grams / 100) / 10 : grams
  const shoppingUnit = isHeavy ? 'kg' : 'g'
  return { shoppingQuantity, shoppingUnit, shoppingLabel: `${shoppingQuantity} ${shoppingUnit}` }
}

export const formatGrams = (grams: number) => `${Math.round(grams)} g`

export interface OptionTreeDay {
  dayId: string
  dayName: string
  meals: { mealId: string; mealName: string; optionLabels: string[] }[]
}

/** The days, meals and options of a plan, for choosing what to shop for. */
export const planOptionTree = (content: NutritionPlanContent | null | undefined): OptionTreeDay[] =>
  (content?.days ?? []).map((day, dayIndex) => ({
    dayId: day.id || day.name || '',
    dayName: day.name || `Day ${dayIndex + 1}`,
    meals: (day.meals ?? []).map((meal, mealIndex) => ({
      mealId: meal.id || meal.name || '',
      mealName: meal.name || `Meal ${mealIndex + 1}`,
      optionLabels: (meal.options ?? []).map((option) => option.label || 'A'),
    })),
  }))

export const FOOD_CATEGORY_LABELS = Object.fromEntries(
  Object.entries(FOOD_CATEGORY_META).map(([key, { label }]) => [key, label]),
) as Record<FoodCategory, string>

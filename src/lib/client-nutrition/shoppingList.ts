import { FOOD_CATEGORY_META, type FoodCategory } from '@/data/foods/categories'
import { roundTo, sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import { isStrategyDay } from '@/lib/nutrition/planDays'
import { type ClientNutritionPlan, isStructuredPlan } from './plans'

/*
 * What a client has to buy for a plan: the grams of each food over the weeks, rounded up to what shops sell.
 */

/** One option of one meal of a plan. */
export interface ShoppingOptionRef {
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
  excluded_options: ShoppingOptionRef[]
  items: ShoppingListItem[]
  generated_at: string
  last_sent_at: string | null
}

export type ShoppingListToSave = Omit<StoredShoppingList, 'id' | 'last_sent_at'>

export interface ShoppingList {
  generatedAt: string
  weeks: number
  planId: string
  planName: string
  items: ShoppingListItem[]
}

export const shoppingListToSave = (list: ShoppingList, excluded: ShoppingOptionRef[]): ShoppingListToSave => ({
  plan_id: list.planId,
  plan_name: list.planName,
  weeks: list.weeks,
  excluded_options: excluded,
  items: list.items,
  generated_at: list.generatedAt,
})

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

export const optionKeyOf = ({ dayId, mealId, optionLabel }: ShoppingOptionRef) => optionKey(dayId, mealId, optionLabel)

/** The lines of a plan with what is eaten of each: a day has its share of the week, an option its share of the meal. */
function shoppedLines(content: NutritionPlanContent | null | undefined, excluded: ShoppingOptionRef[], weeks: number) {
  const leftOut = new Set(excluded.map(optionKeyOf))
  const days = (content?.days ?? []).filter((day) => !isStrategyDay(day))
  return days.flatMap((day) =>
    (day.meals ?? []).flatMap((meal) => {
      const options = (meal.options ?? []).filter(
        (option) => !leftOut.has(optionKey(idOf(day), idOf(meal), option.label || 'A')),
      )
      const times = ((7 / days.length) * weeks) / options.length
      return options.flatMap((option) =>
        (option.ingredients ?? []).map((line) => {
          const amount = Number(line.quantity)
          return { ...line, total: Number.isFinite(amount) && amount > 0 ? amount * times : 0 }
        }),
      )
    }),
  )
}

/** What is eaten of the library's foods; lines that only have a typed name weigh nothing. */
export const weeklyIngredientGrams = (
  content: NutritionPlanContent | null | undefined,
  excluded: ShoppingOptionRef[],
  weeks: number,
  units: UnitsByFood,
): FoodLine[] =>
  shoppedLines(content, excluded, weeks).flatMap(({ foodId, foodName, category, unitId, total }) => {
    if (!foodId || total === 0) return []
    const quantityGrams = total * gramsPerUnit(foodId, unitId || 'g', units)
    return { foodId, foodName: foodName || foodId, category: category || 'other', quantityGrams }
  })

/** Older days and meals may have no id. */
const idOf = ({ id, name }: { id?: string; name?: string }) => id || name || ''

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
export const roundUpTo = (value: number, step: number): number =>
  Math.ceil(Math.round((roundTo(value, 3) / step) * 1e6) / 1e6) * step

const EGG = /(?<!\p{L})eggs?(?!\p{L})|αυγ/u
const EGG_PART = /white|yolk|liquid|powder|scotch|sandwich|salad|ασπράδ|κρόκ/

/** Where eggs may be filed. What is filed as a soup or as grain is only made with them. */
const EGG_CATEGORIES = ['protein', 'dairy', 'other']

/** Whole eggs are bought by the piece. Eggplant, veggie burgers and egg noodles are none. */
export function isWholeEgg(foodName: string, category: string): boolean {
  const name = foodName.toLowerCase()
  return EGG_CATEGORIES.includes(category) && EGG.test(name) && !EGG_PART.test(name)
}

/** How grams, already rounded to what can be bought, are written: in kilograms from a thousand on. */
export function toShoppingQuantity(grams: number): ShoppingQuantity {
  const isHeavy = grams >= 1000
  const shoppingQuantity = isHeavy ? Math.round(grams / 100) / 10 : grams
  const shoppingUnit = isHeavy ? 'kg' : 'g'
  return { shoppingQuantity, shoppingUnit, shoppingLabel: `${shoppingQuantity} ${shoppingUnit}` }
}

const GRAMS_PER_EGG = 50
const EGG_CARTONS = [6, 10, 12]

/** The smallest packs of a kind of food, and in which steps larger amounts are sold, up to a limit and beyond it. */
interface PackSizes {
  packs: number[]
  step: number
  limit?: number
  beyond?: number
}

const MEAT: PackSizes = { packs: [250, 500], step: 250, limit: 1000, beyond: 500 }
const DRY: PackSizes = { packs: [500], step: 500 }
const FRESH: PackSizes = { packs: [100, 250], step: 250 }
const PACK_SIZES: Record<string, PackSizes> = {
  protein: MEAT,
  fish_seafood: MEAT,
  carbs: DRY,
  legumes: DRY,
  dairy: { packs: [200, 500], step: 500 },
  vegetable: FRESH,
  fruit: FRESH,
}

function gramsToBuy(grams: number, category: string): number {
  const sizes = Object.hasOwn(PACK_SIZES, category) ? PACK_SIZES[category] : undefined
  if (!sizes) return roundUpTo(grams, grams < 250 ? 50 : grams <= 1000 ? 100 : 250)
  const { packs, step, limit = Number.POSITIVE_INFINITY, beyond = step } = sizes
  return packs.find((pack) => grams <= pack) ?? roundUpTo(grams, grams <= limit ? step : beyond)
}

/** What one buys to have so many grams of a food. */
export function roundToBuyUnit(exactGrams: number, category: string, foodName: string): ShoppingQuantity {
  const grams = roundTo(exactGrams, 3)
  if (!isWholeEgg(foodName, category)) return toShoppingQuantity(gramsToBuy(grams, category))
  const eggs = roundUpTo(grams, GRAMS_PER_EGG) / GRAMS_PER_EGG
  const shoppingQuantity = EGG_CARTONS.find((carton) => eggs <= carton) ?? roundUpTo(eggs, 12)
  return { shoppingQuantity, shoppingUnit: 'pcs', shoppingLabel: `${shoppingQuantity} pcs` }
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
    dayId: idOf(day),
    dayName: day.name || `Day ${dayIndex + 1}`,
    meals: (day.meals ?? []).map((meal, mealIndex) => ({
      mealId: idOf(meal),
      mealName: meal.name || `Meal ${mealIndex + 1}`,
      optionLabels: (meal.options ?? []).map((option) => option.label || 'A'),
    })),
  }))

export const FOOD_CATEGORY_LABELS = Object.fromEntries(
  Object.entries(FOOD_CATEGORY_META).map(([key, { label }]) => [key, label]),
) as Record<FoodCategory, string>

type ShoppedPlan = Pick<ClientNutritionPlan, 'id' | 'name' | 'content_json'>

/** The plan that the client shops for: of those in use that are made of foods, the one changed last. */
export const planToShopFor = (plans: ClientNutritionPlan[]): ClientNutritionPlan | undefined =>
  plans
    .filter((plan) => plan.status === 'active' && isStructuredPlan(plan))
    .sort((a, b) => (a.updated_at ?? '').localeCompare(b.updated_at ?? ''))
    .at(-1)

/** The foods whose serving units the list needs. */
export const shoppingFoodIds = (content: NutritionPlanContent | null | undefined): string[] =>
  weeklyIngredientGrams(content, [], 1, new Map()).map(({ foodId }) => foodId)

/** Foods that an import didn't find in the library, in the amounts that the file gave. */
function typedItems(content: NutritionPlanContent | null | undefined, excluded: ShoppingOptionRef[], weeks: number) {
  const lines = shoppedLines(content, excluded, weeks).filter(({ foodId, foodName }) => !foodId && foodName?.trim())
  const known = groupBy(lines, ({ foodName, unitId, total }) => `${foodName} ${total > 0 ? unitId : ''}`.slice(0, 500))
  return [...known].map(([id, [first, ...others]]): ShoppingListItem => {
    const displayName = first!.foodName.slice(0, 500)
    const total = roundTo(sumOf([first!, ...others].map((line) => line.total)), 2)
    const item = { id, foodId: id, displayName, category: 'other', exactQuantityGrams: 0 }
    if (['g', 'ml'].includes(first!.unitId) && total > 0)
      return {
        ...item,
        exactQuantityGrams: total,
        exactLabel: formatGrams(total),
        ...roundToBuyUnit(total, 'other', ''),
      }
    const shoppingUnit = first!.unitId === 'piece' ? 'pcs' : first!.unitId
    const label = (count: number) => (count > 0 ? `${count} ${shoppingUnit}` : 'as needed')
    const shoppingQuantity = roundUpTo(total, 1)
    return { ...item, exactLabel: label(total), shoppingQuantity, shoppingUnit, shoppingLabel: label(shoppingQuantity) }
  })
}

export function buildShoppingList(
  plan: ShoppedPlan,
  { weeks, excluded, units, now }: { weeks: number; excluded: ShoppingOptionRef[]; units: UnitsByFood; now: Date },
): ShoppingList {
  const known = sumGramsByFood(weeklyIngredientGrams(plan.content_json, excluded, weeks, units)).map(
    ({ foodId, displayName, category, totalGrams }): ShoppingListItem => ({
      id: foodId,
      foodId,
      displayName,
      category,
      exactQuantityGrams: totalGrams,
      exactLabel: formatGrams(totalGrams),
      ...roundToBuyUnit(totalGrams, category, displayName),
    }),
  )
  const items = [...known, ...typedItems(plan.content_json, excluded, weeks)].sort(
    (a, b) => a.category.localeCompare(b.category) || a.displayName.localeCompare(b.displayName),
  )
  return { generatedAt: now.toISOString(), weeks, planId: plan.id, planName: plan.name, items }
}

export const weeksText = (weeks: number) => pluralize(weeks, 'week')

export const shoppingCategoryLabel = (category: string): string =>
  Object.hasOwn(FOOD_CATEGORY_LABELS, category) ? FOOD_CATEGORY_LABELS[category as FoodCategory] : category

/** The list as the client reads it in the chat. What the coach ticked as already there stays in it. */
export function shoppingListText({ planName, weeks, items }: ShoppingList, date: string): string {
  const blocks = [...groupBy(items, (item) => item.category)].map(([category, ofCategory]) =>
    [
      shoppingCategoryLabel(category),
      ...ofCategory.map((item) => `• ${item.displayName} · ${item.shoppingLabel}`),
    ].join('\n'),
  )
  const head = `Shopping list · ${planName} · ${weeksText(weeks)}\n${date}`
  return [head, ...blocks, 'Already have something? Skip it.'].join('\n\n')
}

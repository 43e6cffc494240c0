/*
 * Turns stored plan days and recipes into the nested day, meal, option and line objects that the
 * editors work on, and turns edited days back into stored form. Loading runs top down: each level
 * takes its stored id or makes one, then hands it to its children as their parent id. Saving walks
 * the same tree and drops those parent ids and indexes, since nesting and array order already
 * express them. Loaded lines carry stored totals and a food id but no food, so saving can take a
 * map of foods, for which the ids are collected beforehand. Copying follows the same tree with new
 * ids at each level.
 */
import { newId } from '@/lib/base/ids'
import { plainUnitId } from '@/lib/foods/servingUnits'
import type { BuilderFood } from './builderFoods'
import {
  defaultDayName,
  defaultMealName,
  type EditorPlan,
  type EditorPlanDay,
  type IngredientLine,
  type LineAlternative,
  type MealBlock,
  type MealOption,
  OPTION_LABELS,
  type OptionLabel,
  type StrategyMarkers,
} from './editorPlan'
import { computeLineMacros, type MeasuredFood, scaleMacros } from './lineMacros'
import {
  type Macros,
  type NutritionPlanContent,
  type PlanContentAlternative,
  type PlanContentDay,
  type PlanContentIngredient,
  type PlanContentMeal,
  type PlanContentOption,
  recipeMealOf,
} from './planContent'
import type { Recipe, RecipeIngredient } from './recipes'

/*
 * Between stored plans and recipes and the model of the editors. Ids stay the same on the way there and back.
 */

/** The foods by id. Those of the library serve as well as the builder's. */
export type PlanFoodLookup = ReadonlyMap<string, MeasuredFood & Pick<BuilderFood, 'name' | 'category'>>

/**
 * Content that is null or has no array of days gives a plan without days. The plan's id is the
 * part of the first day's id before its first hyphen, so "ab12-0" gives "ab12"; without a first
 * day id, each call makes another one.
 */
export function toEditorPlan(content: NutritionPlanContent | null | undefined, title: string): EditorPlan {
  const days = Array.isArray(content?.days) ? content.days : []
  const now = new Date()
  // The same content always gets the same id: views remember by it which meals are folded.
  const planId = days[0]?.id?.split('-')[0] || newId()
  return {
    id: planId,
    title,
    type: 'STRUCTURED',
    status: 'READY',
    createdAt: now,
    updatedAt: now,
    days: days.map((day, index) => toEditorDay(day, planId, index)),
  }
}

/**
 * Picks just these five fields, so that the same function serves loading and saving without
 * letting other fields of a day through.
 */
const strategyMarkers = ({
  strategyId,
  strategyType,
  isRefeed,
  copiedFrom,
  copiedFromId,
}: StrategyMarkers): StrategyMarkers => ({ strategyId, strategyType, isRefeed, copiedFrom, copiedFromId })

/**
 * `dayIndex` is the position in the array, whatever was stored. The id is settled before the meals
 * are mapped because they refer to it.
 */
function toEditorDay(day: PlanContentDay & { day?: string }, planId: string, index: number): EditorPlanDay {
  const id = day.id || newId()
  return {
    id,
    nutritionPlanId: planId,
    dayIndex: index,
    // The oldest plans called it `day`.
    dayName: day.name || day.day || defaultDayName(index),
    ...strategyMarkers(day),
    mealBlocks: (day.meals ?? []).map((meal, position) => toMealBlock(meal, id, position)),
  }
}

/**
 * A meal without options still loads: it gets an empty list, and an old recipe meal also keeps its
 * stored fields in `storedRecipe`, from which saving rebuilds it.
 */
function toMealBlock(meal: PlanContentMeal, dayId: string, index: number): MealBlock {
  const id = meal.id || newId()
  const options = meal.options ?? []
  const storedRecipe = recipeMealOf(meal)
  // Decides which options start enabled. A meal with only "B" stored gets A off and B on; a meal
  // in which no known label is stored gets A on, so that there is one option to fill.
  const stored = (label: OptionLabel) => options.some((option) => option.label === label)
  return {
    id,
    nutritionPlanDayId: dayId,
    mealIndex: index,
    mealName: meal.name || storedRecipe?.meal || defaultMealName(index),
    notesToClient: meal.notes || undefined,
    optionNames: meal.optionNames,
    optionsEnabled: { A: stored('A') || !OPTION_LABELS.some(stored), B: stored('B'), C: stored('C') },
    options: options.map((option, position) => toMealOption(option, id, position)),
    time: meal.time,
    storedRecipe,
  }
}

/**
 * An option stored without a label becomes "A". Empty notes become undefined here and again on
 * saving, so an empty string isn't stored.
 */
function toMealOption(option: PlanContentOption, mealId: string, index: number): MealOption {
  const id = option.id || newId()
  return {
    id,
    mealBlockId: mealId,
    optionKey: option.label || 'A',
    orderIndex: index,
    notesToClient: option.notes || undefined,
    ingredients: (option.ingredients ?? []).map((line, position) => toLine(line, id, position)),
  }
}

/**
 * Serves both plan and recipe ingredients. The totals are taken as stored and not computed anew,
 * so opening a plan doesn't change its numbers even if a food's values have changed since.
 */
function toLine(line: PlanContentIngredient | RecipeIngredient, optionId: string, index: number): IngredientLine {
  const id = line.id || newId()
  return {
    id,
    mealOptionId: optionId,
    lineIndex: index,
    foodId: line.foodId,
    foodLabelRawText: line.foodName ?? '',
    storedCategory: line.category,
    unitId: plainUnitId(line.unitId),
    quantity: line.quantity,
    computedTotals: storedTotals(line),
    alternatives: (line.alternatives ?? []).map((other, position) => toAlternative(other, id, position)),
  }
}

/**
 * A missing macro counts as 0, so that sums over the totals don't become NaN.
 */
const storedTotals = ({ calories = 0, protein = 0, carbs = 0, fats = 0, fiber = 0 }: Partial<Macros>): Macros => ({
  calories,
  protein,
  carbs,
  fats,
  fiber,
})

/**
 * `measuredAt` keeps quantity, unit and totals together as they were stored. `quantity` and
 * `unitId` may be edited afterwards, and saving needs the old figures to scale from when the food
 * isn't at hand.
 */
const toAlternative = (
  stored: Omit<PlanContentAlternative, keyof Macros> & Partial<Macros>,
  lineId: string,
  index: number,
): LineAlternative => ({
  id: stored.id || newId(),
  ingredientLineId: lineId,
  altIndex: index,
  foodId: stored.foodId,
  storedFoodName: stored.foodName,
  measuredAt: {
    quantity: stored.quantity,
    unitId: plainUnitId(stored.unitId),
    totals: storedTotals(stored),
  },
  unitId: plainUnitId(stored.unitId),
  quantity: stored.quantity,
  equivalenceMeta: {
    isEquivalent: true,
    deltaCalories: 0,
    deltaProtein: 0,
    deltaCarbs: 0,
    deltaFats: 0,
    deltaFiber: 0,
  },
})

/** The days as they are stored. Load their foods first (`collectPlanFoodIds`): a new swap has no macros without its food. */
export const toStoredPlanDays = (days: EditorPlanDay[], foodById?: PlanFoodLookup): PlanContentDay[] =>
  days.map((day) => ({
    id: day.id,
    name: day.dayName,
    ...strategyMarkers(day),
    meals: day.mealBlocks.map((meal) => toStoredMeal(meal, foodById)),
  }))

/**
 * Undoes `toMealBlock`, with a separate path for old recipe meals.
 */
function toStoredMeal(meal: MealBlock, foodById?: PlanFoodLookup): PlanContentMeal {
  const { storedRecipe } = meal
  // Once such a meal has been given an option, it is stored as an ordinary meal and its recipe
  // fields are no longer written.
  if (storedRecipe && meal.options.length === 0) {
    // Its readers know such a meal by having no options.
    const name = storedRecipe.name && meal.mealName
    // The spread keeps the recipe's own fields. `name` takes the edited meal name only if the
    // recipe had a name; otherwise the name shown came from `meal` or the default and isn't stored
    // as the recipe's. The cast is needed because the stored type demands `options`.
    return { ...storedRecipe, name, notes: meal.notesToClient || undefined } as unknown as PlanContentMeal
  }
  // Only enabled options are written: with B switched off, its ingredients are not in the stored
  // meal.
  return {
    id: meal.id,
    name: meal.mealName,
    notes: meal.notesToClient || undefined,
    optionNames: meal.optionNames,
    time: meal.time,
    options: meal.options
      .filter((option) => meal.optionsEnabled[option.optionKey])
      .map((option) => ({
        id: option.id,
        label: option.optionKey,
        notes: option.notesToClient || undefined,
        ingredients: option.ingredients.map((line) => toStoredLine(line, foodById)),
      })),
  }
}

/**
 * Writes the line's `computedTotals` as they are, so whoever changes a quantity or unit must have
 * updated them before saving.
 */
export function toStoredLine(line: IngredientLine, foodById?: PlanFoodLookup): PlanContentIngredient {
  // The food on the line wins over the one in the map. If neither exists, the name and category
  // that were loaded with the line are stored again.
  const food = line.food ?? foodById?.get(line.foodId ?? '')
  const { calories = 0, protein = 0, carbs = 0, fats = 0, fiber = 0 } = line.computedTotals ?? {}
  return {
    id: line.id,
    foodId: line.foodId ?? '',
    foodName: food?.name ?? line.foodLabelRawText ?? '',
    category: food ? food.category : line.storedCategory,
    quantity: line.quantity ?? 0,
    unitId: line.unitId,
    unitLabel: line.unitId,
    calories,
    protein,
    carbs,
    fats,
    fiber,
    alternatives: (line.alternatives ?? []).map((other) => toStoredAlternative(other, foodById)),
  }
}

/**
 * Unlike a line, a swap has its macros worked out here, at the time of saving.
 */
function toStoredAlternative(alternative: LineAlternative, foodById?: PlanFoodLookup): PlanContentAlternative {
  const { measuredAt } = alternative
  const food = alternative.food ?? foodById?.get(alternative.foodId)
  // Stored figures serve only when no food is found, the unit is unchanged and the stored quantity
  // isn't 0, which would divide by zero. A swap stored at 100 g and now at 150 g is scaled by 150
  // / 100 = 1.5.
  const isMeasured = !food && measuredAt?.quantity && measuredAt.unitId === alternative.unitId
  return {
    id: alternative.id,
    foodId: alternative.foodId,
    foodName: food?.name ?? alternative.storedFoodName ?? '',
    quantity: alternative.quantity,
    unitId: alternative.unitId,
    unitLabel: alternative.unitId,
    ...(isMeasured
      ? scaleMacros(measuredAt.totals, alternative.quantity / measuredAt.quantity)
      : computeLineMacros(food, alternative.unitId, alternative.quantity)),
  }
}

/** Every food of the days, swaps included, in the order in which they appear. */
export const collectPlanFoodIds = (days: EditorPlanDay[]): string[] => [
  ...new Set(
    days
      .flatMap((day) => day.mealBlocks)
      .flatMap((meal) => meal.options)
      .flatMap((option) => option.ingredients)
      .flatMap((line) => [line.foodId ?? '', ...line.alternatives.map((other) => other.foodId)])
      .filter(Boolean),
  ),
]

/** A recipe as a plan of one meal, in which it is edited. */
export function recipeToPlan(recipe: Recipe): EditorPlan {
  // All four ids are made first, because the objects are built from the inside out and each names
  // its parent.
  const [planId, dayId, mealId, optionId] = [newId(), newId(), newId(), newId()]
  // Recipe ingredients may lack a quantity or unit; they count as 0 and grams.
  const lines = (recipe.ingredients_json ?? []).map((line, index) =>
    toLine({ ...line, quantity: line.quantity ?? 0, unitId: line.unitId || 'g' }, optionId, index),
  )
  const option: MealOption = { id: optionId, mealBlockId: mealId, optionKey: 'A', orderIndex: 0, ingredients: lines }
  const meal: MealBlock = {
    id: mealId,
    nutritionPlanDayId: dayId,
    mealIndex: 0,
    mealName: defaultMealName(0),
    optionsEnabled: { A: true, B: false, C: false },
    options: [option],
  }
  // Missing dates become the present, and servings of 0 or none become 1. Empty texts and times of
  // 0 become undefined.
  return {
    id: planId,
    title: recipe.name,
    type: 'STRUCTURED',
    status: 'DRAFT',
    createdAt: recipe.created_at ? new Date(recipe.created_at) : new Date(),
    updatedAt: recipe.updated_at ? new Date(recipe.updated_at) : new Date(),
    days: [{ id: dayId, nutritionPlanId: planId, dayIndex: 0, dayName: defaultDayName(0), mealBlocks: [meal] }],
    metadata: {
      category: recipe.category,
      prepTimeMinutes: recipe.prep_time_minutes || undefined,
      cookTimeMinutes: recipe.cook_time_minutes || undefined,
      servings: recipe.servings || 1,
      description: recipe.description || undefined,
      tags: recipe.tags_json ?? [],
      instructions: recipe.instructions_text || undefined,
      imageUrl: recipe.image_url || undefined,
    },
  }
}

/** A copy with ids of its own, which belongs to no diet strategy. */
export function cloneDay(day: EditorPlanDay, index: number, name: string): EditorPlanDay {
  // The fields are listed one by one instead of spread, which is what leaves the strategy markers
  // behind. Meals keep their index and name.
  const id = newId()
  return {
    id,
    nutritionPlanId: day.nutritionPlanId,
    dayIndex: index,
    dayName: name,
    mealBlocks: day.mealBlocks.map((meal) => copyMealBlock(meal, id, meal.mealIndex, meal.mealName)),
  }
}

/** A copy with ids of its own. */
export function copyMealBlock(meal: MealBlock, dayId: string, index: number, name: string): MealBlock {
  // The new values must follow the spread, or the original's id and parent would win.
  // `optionNames` and `optionsEnabled` are copied as well, so that switching an option in one meal
  // doesn't switch it in the other.
  const id = newId()
  return {
    ...meal,
    id,
    nutritionPlanDayId: dayId,
    mealIndex: index,
    mealName: name,
    ...(meal.optionNames && { optionNames: { ...meal.optionNames } }),
    optionsEnabled: { ...meal.optionsEnabled },
    options: meal.options.map((option) => copyMealOption(option, id)),
  }
}

function copyMealOption(option: MealOption, mealId: string): MealOption {
  const id = newId()
  return {
    ...option,
    id,
    mealBlockId: mealId,
    ingredients: option.ingredients.map((line) => copyLine(line, id)),
  }
}

/**
 * Totals and the list of swaps are copied, but `food` and each swap's `measuredAt` and
 * `equivalenceMeta` remain shared with the original; replace those whole instead of changing them
 * in place.
 */
function copyLine(line: IngredientLine, optionId: string): IngredientLine {
  const id = newId()
  return {
    ...line,
    id,
    mealOptionId: optionId,
    computedTotals: { ...line.computedTotals },
    alternatives: line.alternatives.map((other) => ({ ...other, id: newId(), ingredientLineId: id })),
  }
}

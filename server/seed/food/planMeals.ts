/*
 * Turns short lists of foods into days of the plan editor. Work runs from the day to its meals,
 * their options and the lines in them, and each level is created before its children because they
 * carry its id. Foods are looked up in the store by platform name, so they must be seeded before
 * any day is built. An unknown food or unit throws, so a misspelt entry stops the seeding.
 */
import { newId } from '@/lib/base/ids'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import type { Food } from '@/lib/foods/records'
import { type BuilderFood, toBuilderFood } from '@/lib/nutrition/builderFoods'
import {
  type EditorPlanDay,
  type IngredientLine,
  type MealBlock,
  newIngredientLine,
  newMealBlock,
  newMealOption,
  newPlanDay,
  OPTION_LABELS,
} from '@/lib/nutrition/editorPlan'
import { computeEquivalentAlternative, computeLineMacros, toEquivalenceMeta } from '@/lib/nutrition/lineMacros'
import { foods } from '../../rooms/foods/records'
import type { Store } from '../../store'
import { platformFoodId } from './platformFoods'

/*
 * Meals as the plan editor would build them from the platform's foods, so that every figure is the editor's own.
 */

/** A food with its grams, or with a number of one of its units; then foods to swap it for. */
export type Ingredient = [food: string, amount: number, unit?: string | null, ...swaps: string[]]

/**
 * Its place in the meal's options decides its letter: the first is A, the second B.
 */
export interface SeededOption {
  /** In place of "Option B". */
  name?: string
  notes?: string
  foods: Ingredient[]
}

/**
 * Options are switched on for A, B and C only, so a meal should list one to three.
 */
export interface SeededMeal {
  name: string
  notes?: string
  options: SeededOption[]
}

function builderFood(store: Store, name: string): BuilderFood {
  const food = store.get(foods, platformFoodId(name))
  if (!food) throw new Error(`The platform has no food "${name}"`)
  return toBuilderFood(normalizeFood(food as unknown as Food))
}

/**
 * Builds one line with its macros and swaps. Null in the third place means grams and is needed if
 * swaps follow: in ['Rolled oats', 60, null, 'Muesli'], leaving null out would make "Muesli" the
 * unit.
 */
export function seededLine(
  store: Store,
  optionId: string,
  index: number,
  [name, quantity, unitName, ...swaps]: Ingredient,
): IngredientLine {
  const food = builderFood(store, name)
  // Units are matched by the name shown, not by id, so "medium egg" has to be spelled as the food
  // has it.
  const unit = food.servingUnits.find(({ displayName }) => displayName === (unitName || 'g'))
  if (!unit) throw new Error(`"${name}" is not counted in "${unitName}"`)
  const line = newIngredientLine(optionId, index)
  const computedTotals = computeLineMacros(food, unit.unitId, quantity)
  return {
    ...line,
    foodId: food.id,
    food,
    foodLabelRawText: name,
    unitId: unit.unitId,
    quantity,
    computedTotals,
    alternatives: swaps.map((swap, altIndex) => {
      const other = builderFood(store, swap)
      // A swap's amount is not typed. It is computed in grams against the line's totals, even if
      // the line itself is counted in slices or scoops.
      const equivalent = computeEquivalentAlternative(computedTotals, other, 'g')
      return {
        id: newId(),
        ingredientLineId: line.id,
        altIndex,
        foodId: other.id,
        food: other,
        unitId: 'g',
        quantity: equivalent.quantity,
        equivalenceMeta: toEquivalenceMeta(equivalent),
      }
    }),
  }
}

export function seededDay(store: Store, planId: string, index: number, dayName: string, meals: SeededMeal[]) {
  const day = newPlanDay(planId, index)
  return { ...day, dayName, mealBlocks: meals.map((meal, at) => seededMeal(store, day.id, at, meal)) } as EditorPlanDay
}

function seededMeal(store: Store, dayId: string, index: number, { name, notes, options }: SeededMeal): MealBlock {
  const meal = newMealBlock(dayId, index)
  const made = options.map((option, at) => {
    // The empty option comes first, as its id goes into each of its lines.
    const empty = newMealOption(meal.id, OPTION_LABELS[at]!)
    const ingredients = option.foods.map((food, line) => seededLine(store, empty.id, line, food))
    return { ...empty, notesToClient: option.notes, ingredients }
  })
  // Only named options enter optionNames. With two options of which just the second is called
  // "Tuna salad", that is { B: 'Tuna salad' }, and A and B are enabled while C is not.
  return {
    ...meal,
    mealName: name,
    notesToClient: notes,
    optionNames: Object.fromEntries(
      options.flatMap((option, at) => (option.name ? [[OPTION_LABELS[at]!, option.name]] : [])),
    ),
    optionsEnabled: { A: true, B: options.length > 1, C: options.length > 2 },
    options: made,
  }
}

/*
 * Edits the foods of one option and the swaps of one line by building a new plan from the old one.
 * An operation passes a callback to `changeLine`, `changeLines` or `changeOption`, which finds the
 * place and takes the callback's result. A known food gives its macros directly; without one, a
 * new quantity scales the macros that the line already has. A line's totals are also what its
 * swaps are matched against, so the line has to be settled before its swaps. Recipes go through
 * `fillOption`, whether the option is an existing one or that of a new meal.
 */
import { newId } from '@/lib/base/ids'
import { moveWithin } from '@/lib/base/lists'
import type { BuilderFood } from './builderFoods'
import { defaultServingFor } from './defaultServing'
import {
  type EditorPlan,
  type IngredientLine,
  type LineAlternative,
  MAX_ALTERNATIVES,
  type MealBlock,
  newIngredientLine,
} from './editorPlan'
import {
  alternativeEquivalence,
  computeEquivalentAlternative,
  computeLineMacros,
  scaleMacros,
  toEquivalenceMeta,
} from './lineMacros'
import { isOptionEmpty } from './mealOptions'
import { addPlanMeal, renameOption } from './planOperations'
import {
  type AlternativePlace,
  changeLine,
  changeLines,
  changeOption,
  type LinePlace,
  type OptionPlace,
  renumberLines,
  withDays,
} from './planPlaces'
import { appendInstructions, type FoodLookup, type RecipeInput, recipeToLines } from './recipeInput'

/*
 * What a coach can do to the foods of a structured plan, on the canvas and on a phone alike: lines, recipes and swaps.
 * An edit that doesn't apply gives null.
 */

// Foods

/** New lines at a position, at the end without one. */
export function insertLinesAt(lines: IngredientLine[], added: IngredientLine[], position?: number): IngredientLine[] {
  // Position 0 is before the first line and `lines.length` is the end. A position outside that
  // range appends too, because `toSpliced` would count a negative one from the end.
  const isInside = position !== undefined && position >= 0 && position <= lines.length
  return renumberLines(lines.toSpliced(isInside ? position : lines.length, 0, ...added))
}

/** A line for the food at its usual serving. */
export function lineForFood(food: BuilderFood, optionId: string, index: number): IngredientLine {
  // The serving's unit and quantity go both into the line and into its macros, so that the totals
  // belong to the amount shown. It is spread after `newIngredientLine` to replace the defaults.
  const serving = defaultServingFor(food)
  return {
    ...newIngredientLine(optionId, index),
    foodId: food.id,
    food,
    foodLabelRawText: food.name,
    ...serving,
    computedTotals: computeLineMacros(food, serving.unitId, serving.quantity),
  }
}

export function addFood(
  plan: EditorPlan,
  place: OptionPlace,
  food: BuilderFood,
  position?: number,
): { plan: EditorPlan; line: IngredientLine } | null {
  // The option's id is known only inside the callback, so the line is made there and kept here for
  // the result.
  let line: IngredientLine | undefined
  const changed = changeLines(plan, place, (lines, option) => {
    line = lineForFood(food, option.id, lines.length)
    return insertLinesAt(lines, [line], position)
  })
  return changed && line ? { plan: changed, line } : null
}

/** An empty line, for a food that is typed. */
export const addIngredient = (plan: EditorPlan, place: OptionPlace): EditorPlan | null =>
  changeLines(plan, place, (lines, option) => [...lines, newIngredientLine(option.id, lines.length)])

/**
 * The check matters: beyond the end `toSpliced` would remove nothing and the edit would seem to
 * have worked, and -1 would remove the last line.
 */
export const deleteIngredient = (plan: EditorPlan, place: LinePlace): EditorPlan | null =>
  changeLines(plan, place, (lines) => (lines[place.line] ? lines.toSpliced(place.line, 1) : null))

export const reorderIngredients = (plan: EditorPlan, place: LinePlace, to: number): EditorPlan | null =>
  changeLines(plan, place, (lines) => {
    // A refused move passes through as it is; only a real move is renumbered.
    const moved = moveWithin(lines, place.line, to)
    return moved && renumberLines(moved)
  })

/** Macros follow a change of food, unit or quantity. */
export const updateIngredient = (
  plan: EditorPlan,
  place: LinePlace,
  change: Partial<IngredientLine>,
  findFood: FoodLookup,
): EditorPlan | null => changeLine(plan, place, (line) => changedLine(line, change, findFood))

/**
 * Takes one of three ways. With a known food the macros are computed anew. With another food or
 * unit but no known food, the old totals stay. With only another quantity and no known food, they
 * are scaled from a remembered amount.
 */
function changedLine(line: IngredientLine, change: Partial<IngredientLine>, findFood: FoodLookup): IngredientLine {
  const changed = { ...line, ...change }
  // The stored category described the previous food. `changed` is already a copy, so the line
  // passed in stays untouched.
  if (change.foodId !== undefined) changed.storedCategory = undefined
  const { foodId, unitId, quantity } = changed
  // A change of unit counts here too, since the old totals can't be scaled across units. The
  // quantity is tested with `in` because an emptied box sends the key with undefined.
  const isOtherFood = change.foodId !== undefined || change.unitId !== undefined
  const changesAmount = 'quantity' in change
  if (!isOtherFood && !changesAmount) return changed

  // Each candidate must have the line's current id; otherwise the line's old food would supply
  // macros for a new one.
  const food =
    [change.food, findFood(foodId ?? ''), line.food].find((known) => known && known.id === foodId) ?? undefined
  // An emptied box keeps its macros until the next number.
  const isEmptied = !isOtherFood && quantity === undefined
  if (food && isEmptied) return changed
  if (food) {
    return { ...changed, food, measuredAt: undefined, computedTotals: computeLineMacros(food, unitId, quantity) }
  }
  // The remembered amount was in the old food or unit, so it must not serve as a basis for later
  // quantities.
  if (isOtherFood) return { ...changed, measuredAt: undefined }

  // Scaling starts from the first known amount, not from the last one typed. With 200 kcal at 100
  // g, typing 1 and then 150 gives 2 and then 300 kcal, both from 100 g. A line without a
  // quantity, or with 0, offers no basis, which also rules out a division by zero.
  const measuredAt = line.measuredAt ?? (line.quantity && { quantity: line.quantity, totals: line.computedTotals })
  if (!measuredAt) return changed
  // The quantity is gone from the line now, so the basis has to be kept for the next number.
  if (isEmptied) return { ...changed, measuredAt }
  const computedTotals = scaleMacros(measuredAt.totals, (quantity ?? 0) / measuredAt.quantity)
  return { ...changed, measuredAt, computedTotals }
}

/** Puts a food in the place of another one wherever the plan has it, in the same amounts. */
export function replaceFood(plan: EditorPlan, foodId: string, food: BuilderFood): EditorPlan | null {
  // Stands in for the lookup, so that the new food is found even if the caller's list lacks it.
  const found = () => food
  let isFound = false
  const replaced = (line: IngredientLine): IngredientLine => {
    const isLines = line.foodId === foodId
    const isSwap = line.alternatives.some((other) => other.foodId === foodId)
    if (!isLines && !isSwap) return line
    isFound = true
    // The line changes first, because its swaps are then compared with its new totals.
    const changed = isLines ? changedLine(line, { foodId: food.id, food, foodLabelRawText: food.name }, found) : line
    const alternatives = changed.alternatives.map((other) =>
      other.foodId === foodId ? changedAlternative(changed, { ...other, foodId: food.id }, { food }, found) : other,
    )
    return { ...changed, alternatives }
  }
  // Goes through every option of every meal, whether enabled or not. The copy is dropped when
  // `isFound` stays false.
  const days = plan.days.map((day) => ({
    ...day,
    mealBlocks: day.mealBlocks.map((meal) => ({
      ...meal,
      options: meal.options.map((option) => ({ ...option, ingredients: option.ingredients.map(replaced) })),
    })),
  }))
  return isFound ? withDays(plan, days) : null
}

// Recipes

interface RecipeInsertion {
  findFood: FoodLookup
  /** Adapted to macros; one serving without them. */
  quantities?: number[]
  /**
   * As in `insertLinesAt`: without one, or outside the list, the lines go to the end.
   */
  position?: number
}

/** An option without name and foods takes the recipe's name; the instructions join its notes. */
function fillOption(
  plan: EditorPlan,
  place: OptionPlace,
  recipe: RecipeInput,
  { findFood, quantities, position }: RecipeInsertion,
): { plan: EditorPlan; added: number } | null {
  const meal = plan.days[place.day]?.mealBlocks[place.meal]
  let isEmpty = false
  let added = 0
  // Emptiness is judged by the foods before the insertion, and decides both how the instructions
  // join the notes and whether the option is renamed afterwards.
  const filled = changeOption(plan, place, (option) => {
    const lines = recipeToLines(recipe, option.id, option.ingredients.length, findFood, quantities)
    isEmpty = isOptionEmpty(meal?.optionNames?.[place.option], option.ingredients)
    added = lines.length
    return {
      ...option,
      notesToClient: appendInstructions(option.notesToClient, recipe, !isEmpty),
      ingredients: insertLinesAt(option.ingredients, lines, position),
    }
  })
  const named = filled && isEmpty ? renameOption(filled, place, recipe.name) : filled
  return named && { plan: named, added }
}

/** One serving into an option. Null when none of its foods is known. */
export function insertRecipe(plan: EditorPlan, place: OptionPlace, recipe: RecipeInput, insertion: RecipeInsertion) {
  // A recipe that adds no line is refused here, even though its instructions may have changed the
  // notes. `addRecipeAsMeal` keeps the meal in that case, with `added` 0.
  const filled = fillOption(plan, place, recipe, insertion)
  return filled?.added ? filled : null
}

/** One serving as a new meal of its name. */
export function addRecipeAsMeal(
  plan: EditorPlan,
  dayIndex: number,
  recipe: RecipeInput,
  insertion: RecipeInsertion,
): { plan: EditorPlan; meal: MealBlock; added: number } | null {
  const withMeal = addPlanMeal(plan, dayIndex, { mealName: recipe.name })
  if (!withMeal) return null
  const place: OptionPlace = { day: dayIndex, meal: withMeal.meal.mealIndex, option: 'A' }
  // The filled plan must be spread last to replace the one whose new meal has no foods yet. `meal`
  // is still the meal as `addPlanMeal` made it.
  return { ...withMeal, ...fillOption(withMeal.plan, place, recipe, insertion)! }
}

// Swaps

/** A food that the client may take instead, in grams that match the line's calories. Three at most. */
export const addAlternative = (plan: EditorPlan, place: LinePlace, food: BuilderFood): EditorPlan | null =>
  changeLine(plan, place, (line) => {
    if (line.alternatives.length >= MAX_ALTERNATIVES) return null
    // Quantity and comparison come from the same result, so they agree from the start.
    const equivalent = computeEquivalentAlternative(line.computedTotals, food, 'g')
    const alternative: LineAlternative = {
      id: newId(),
      ingredientLineId: line.id,
      altIndex: line.alternatives.length,
      foodId: food.id,
      food,
      unitId: 'g',
      quantity: equivalent.quantity,
      equivalenceMeta: toEquivalenceMeta(equivalent),
    }
    return { ...line, alternatives: [...line.alternatives, alternative] }
  })

/** In another unit a swap gets the quantity that matches the line again. */
export const updateAlternative = (
  plan: EditorPlan,
  place: AlternativePlace,
  change: Partial<LineAlternative>,
  findFood: FoodLookup,
): EditorPlan | null =>
  changeLine(plan, place, (line) => {
    const alternative = line.alternatives[place.alternative]
    // `with` throws on an index beyond the list, so a missing swap has to end here.
    if (!alternative) return null
    const changed = changedAlternative(line, { ...alternative, ...change }, change, findFood)
    return { ...line, alternatives: line.alternatives.with(place.alternative, changed) }
  })

/**
 * `changed` is the swap with the edit merged in, while `change` tells which fields were edited.
 * Only a new unit without a quantity sets the quantity anew; otherwise the amount stays and just
 * its comparison with the line is renewed.
 */
function changedAlternative(
  line: IngredientLine,
  changed: LineAlternative,
  change: Partial<LineAlternative>,
  findFood: FoodLookup,
): LineAlternative {
  const food = change.food ?? findFood(changed.foodId) ?? changed.food
  // Without a food there is nothing to compute from, so the edit is kept with the old comparison.
  if (!food) return changed
  if (change.unitId !== undefined && change.quantity === undefined) {
    const equivalent = computeEquivalentAlternative(line.computedTotals, food, changed.unitId)
    return { ...changed, food, quantity: equivalent.quantity, equivalenceMeta: toEquivalenceMeta(equivalent) }
  }
  const equivalence = alternativeEquivalence(line, changed, food)
  return equivalence ? { ...changed, food, equivalenceMeta: toEquivalenceMeta(equivalence) } : changed
}

export const deleteAlternative = (plan: EditorPlan, place: AlternativePlace): EditorPlan | null =>
  changeLine(plan, place, (line) => {
    if (!line.alternatives[place.alternative]) return null
    // The rest is numbered from 0 again: without the first of three, 1 and 2 become 0 and 1.
    // `addAlternative` relies on this when it takes the length as the next index.
    const rest = line.alternatives.toSpliced(place.alternative, 1)
    return { ...line, alternatives: rest.map((alternative, altIndex) => ({ ...alternative, altIndex })) }
  })

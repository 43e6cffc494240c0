import { newId } from '@/lib/base/ids'
import type { BuilderFood } from './builderFoods'
import { defaultServingFor } from './defaultServing'
import {
  type EditorPlan,
  type EditorPlanDay,
  type IngredientLine,
  type LineAlternative,
  MAX_ALTERNATIVES,
  type MealBlock,
  type MealOption,
  newIngredientLine,
  newMealBlock,
  newMealOption,
  newPlanDay,
  type OptionLabel,
} from './editorPlan'
import {
  alternativeEquivalence,
  computeEquivalentAlternative,
  computeLineMacros,
  scaleMacros,
  toEquivalenceMeta,
} from './lineMacros'
import {
  getEnabledOptions,
  isOptionEmpty,
  moveOption as moveOptionOf,
  nextOptionKey,
  optionNameOf,
  removeOption,
} from './mealOptions'
import { cloneDay, copyMealBlock } from './planConverters'
import { appendInstructions, type FoodLookup, type RecipeInput, recipeToLines } from './recipeInput'

/*
 * Everything a coach can do to a structured plan, on the canvas and on a phone alike. A plan goes in and a new one
 * comes out; what is untouched stays the same object. An edit that doesn't apply gives null.
 */

export interface MealPlace {
  day: number
  meal: number
}
export interface OptionPlace extends MealPlace {
  option: OptionLabel
}
export interface LinePlace extends OptionPlace {
  line: number
}
export interface AlternativePlace extends LinePlace {
  alternative: number
}

const withDays = (plan: EditorPlan, days: EditorPlanDay[]): EditorPlan => ({ ...plan, days, updatedAt: new Date() })

/** Items whose index is their position stay the same objects. */
const renumberDays = (days: EditorPlanDay[]) =>
  days.map((day, index) => (day.dayIndex === index ? day : { ...day, dayIndex: index }))
const renumberMeals = (meals: MealBlock[]) =>
  meals.map((meal, index) => (meal.mealIndex === index ? meal : { ...meal, mealIndex: index }))
const renumberLines = (lines: IngredientLine[]) =>
  lines.map((line, index) => (line.lineIndex === index ? line : { ...line, lineIndex: index }))

function changeDay(
  plan: EditorPlan,
  index: number,
  change: (day: EditorPlanDay) => EditorPlanDay | null,
): EditorPlan | null {
  const day = plan.days[index]
  const changed = day && change(day)
  return changed ? withDays(plan, plan.days.with(index, changed)) : null
}

const changeMeals = (plan: EditorPlan, day: number, change: (meals: MealBlock[]) => MealBlock[] | null) =>
  changeDay(plan, day, (old) => {
    const mealBlocks = change(old.mealBlocks)
    return mealBlocks && { ...old, mealBlocks: renumberMeals(mealBlocks) }
  })

const changeMeal = (plan: EditorPlan, place: MealPlace, change: (meal: MealBlock) => MealBlock | null) =>
  changeMeals(plan, place.day, (meals) => {
    const meal = meals[place.meal]
    const changed = meal && change(meal)
    return changed ? meals.with(place.meal, changed) : null
  })

/** Older plans have meals without any option: an enabled one comes into being with its first change. */
const changeOption = (plan: EditorPlan, place: OptionPlace, change: (option: MealOption) => MealOption | null) =>
  changeMeal(plan, place, (meal) => {
    const index = meal.options.findIndex((option) => option.optionKey === place.option)
    if (index < 0 && !meal.optionsEnabled[place.option]) return null
    const changed = change(meal.options[index] ?? newMealOption(meal.id, place.option))
    if (!changed) return null
    return { ...meal, options: index < 0 ? [...meal.options, changed] : meal.options.with(index, changed) }
  })

const changeLines = (
  plan: EditorPlan,
  place: OptionPlace,
  change: (lines: IngredientLine[], option: MealOption) => IngredientLine[] | null,
) =>
  changeOption(plan, place, (option) => {
    const ingredients = change(option.ingredients, option)
    return ingredients && { ...option, ingredients }
  })

const changeLine = (plan: EditorPlan, place: LinePlace, change: (line: IngredientLine) => IngredientLine | null) =>
  changeLines(plan, place, (lines) => {
    const line = lines[place.line]
    const changed = line && change(line)
    return changed ? lines.with(place.line, changed) : null
  })

// Days

export function addPlanDay(plan: EditorPlan): { plan: EditorPlan; dayIndex: number } {
  const dayIndex = plan.days.length
  return { plan: withDays(plan, [...plan.days, newPlanDay(plan.id, dayIndex)]), dayIndex }
}

/** The copy stands right after its day. */
export function duplicateDay(plan: EditorPlan, index: number): { plan: EditorPlan; dayIndex: number } | null {
  const day = plan.days[index]
  if (!day) return null
  const copy = cloneDay(day, index + 1, `${day.dayName} (Copy)`)
  return { plan: withDays(plan, renumberDays(plan.days.toSpliced(index + 1, 0, copy))), dayIndex: index + 1 }
}

/** A plan keeps its last day. */
export const deleteDay = (plan: EditorPlan, index: number): EditorPlan | null =>
  plan.days.length > 1 && plan.days[index] ? withDays(plan, renumberDays(plan.days.toSpliced(index, 1))) : null

export const renameDay = (plan: EditorPlan, index: number, dayName: string): EditorPlan | null =>
  changeDay(plan, index, (day) => (day.dayName === dayName ? null : { ...day, dayName }))

// Meals

export function addPlanMeal(
  plan: EditorPlan,
  dayIndex: number,
  fields: Partial<MealBlock> = {},
): { plan: EditorPlan; meal: MealBlock } | null {
  const day = plan.days[dayIndex]
  if (!day) return null
  const meal = { ...newMealBlock(day.id, day.mealBlocks.length), ...fields }
  return { plan: changeMeals(plan, dayIndex, (meals) => [...meals, meal])!, meal }
}

export const updateMeal = (plan: EditorPlan, place: MealPlace, fields: Partial<MealBlock>): EditorPlan | null =>
  changeMeal(plan, place, (meal) => ({ ...meal, ...fields }))

export const deleteMeal = (plan: EditorPlan, { day, meal }: MealPlace): EditorPlan | null =>
  changeMeals(plan, day, (meals) => (meals[meal] ? meals.toSpliced(meal, 1) : null))

export const moveMeal = (plan: EditorPlan, { day, meal: from }: MealPlace, to: number): EditorPlan | null =>
  changeMeals(plan, day, (meals) => moveWithin(meals, from, to))

function moveWithin<T>(list: T[], from: number, to: number): T[] | null {
  const item = list[from]
  if (item === undefined || from === to || to < 0 || to >= list.length) return null
  return list.toSpliced(from, 1).toSpliced(to, 0, item)
}

/** The copy stands right after its meal. */
export function duplicateMeal(plan: EditorPlan, place: MealPlace): { plan: EditorPlan; meal: MealBlock } | null {
  const day = plan.days[place.day]
  const source = day?.mealBlocks[place.meal]
  if (!day || !source) return null
  const meal = copyMealBlock(source, day.id, place.meal + 1, `${source.mealName} (Copy)`)
  return { plan: changeMeals(plan, place.day, (meals) => meals.toSpliced(place.meal + 1, 0, meal))!, meal }
}

// Options

export function addOption(plan: EditorPlan, place: MealPlace): { plan: EditorPlan; key: OptionLabel } | null {
  const meal = plan.days[place.day]?.mealBlocks[place.meal]
  const key = meal && nextOptionKey(meal)
  if (!key) return null
  const changed = changeMeal(plan, place, (old) => ({
    ...old,
    optionsEnabled: { ...old.optionsEnabled, [key]: true },
    // An option that was switched off may still be there under this letter.
    options: [...old.options.filter((option) => option.optionKey !== key), newMealOption(old.id, key)],
  }))
  return changed && { plan: changed, key }
}

export interface OptionRemoval {
  plan: EditorPlan
  /** The letter that the option shown before has now. */
  activeKey: OptionLabel
  /** The meal's last option stays, empty. */
  cleared: boolean
  removedName: string
}

export function deleteOption(plan: EditorPlan, place: OptionPlace, activeKey: OptionLabel): OptionRemoval | null {
  const meal = plan.days[place.day]?.mealBlocks[place.meal]
  if (!meal) return null
  const removedName = optionNameOf(meal, place.option)
  if (getEnabledOptions(meal).length <= 1) {
    const cleared = clearOption(plan, place)
    return cleared && { plan: cleared, activeKey: place.option, cleared: true, removedName }
  }
  const rest = removeOption(meal, place.option)
  const changed = rest && updateMeal(plan, place, rest)
  return changed && { plan: changed, activeKey: keyAfter(meal, activeKey, rest), cleared: false, removedName }
}

const clearOption = (plan: EditorPlan, place: OptionPlace) =>
  changeMeal(plan, place, (meal) => {
    if (!meal.options.some((option) => option.optionKey === place.option)) return null
    const { [place.option]: _, ...optionNames } = meal.optionNames ?? {}
    const options = meal.options.map((option) =>
      option.optionKey === place.option ? { ...option, ingredients: [], notesToClient: undefined } : option,
    )
    return { ...meal, options, optionNames }
  })

/** The new letter of the option that had this one; A when it is gone. */
function keyAfter(before: MealBlock, key: OptionLabel, { options }: Pick<MealBlock, 'options'>): OptionLabel {
  const id = before.options.find((option) => option.optionKey === key)?.id
  return options.find((option) => option.id === id)?.optionKey ?? 'A'
}

/** Moves an option to a slot between the others. The one shown before stays shown, under its new letter. */
export function moveOption(
  plan: EditorPlan,
  place: OptionPlace,
  slot: number,
  activeKey: OptionLabel,
): { plan: EditorPlan; activeKey: OptionLabel } | null {
  const meal = plan.days[place.day]?.mealBlocks[place.meal]
  const moved = meal && moveOptionOf(meal, place.option, slot)
  const changed = moved && updateMeal(plan, place, moved)
  return changed ? { plan: changed, activeKey: keyAfter(meal, activeKey, moved) } : null
}

export const setOptionNotes = (plan: EditorPlan, place: OptionPlace, notes: string): EditorPlan | null =>
  changeOption(plan, place, (option) => ({ ...option, notesToClient: notes || undefined }))

/** Without a name of its own the option goes by its letter. */
export const renameOption = (plan: EditorPlan, place: OptionPlace, name: string): EditorPlan | null =>
  changeMeal(plan, place, (meal) => {
    const { [place.option]: _, ...others } = meal.optionNames ?? {}
    const newName = name.trim()
    const isOwn = newName !== '' && newName !== `Option ${place.option}`
    return { ...meal, optionNames: isOwn ? { ...others, [place.option]: newName } : others }
  })

// Foods

/** New lines at a position, at the end without one. */
export function insertLinesAt(lines: IngredientLine[], added: IngredientLine[], position?: number): IngredientLine[] {
  const isInside = position !== undefined && position >= 0 && position <= lines.length
  return renumberLines(lines.toSpliced(isInside ? position : lines.length, 0, ...added))
}

/** A line for the food at its usual serving. */
export function lineForFood(food: BuilderFood, optionId: string, index: number): IngredientLine {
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

export const deleteIngredient = (plan: EditorPlan, place: LinePlace): EditorPlan | null =>
  changeLines(plan, place, (lines) => (lines[place.line] ? lines.toSpliced(place.line, 1) : null))

export const reorderIngredients = (plan: EditorPlan, place: LinePlace, to: number): EditorPlan | null =>
  changeLines(plan, place, (lines) => {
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

function changedLine(line: IngredientLine, change: Partial<IngredientLine>, findFood: FoodLookup): IngredientLine {
  const changed = { ...line, ...change }
  const { foodId, unitId, quantity } = changed
  const isOtherFood = change.foodId !== undefined || change.unitId !== undefined
  const changesAmount = 'quantity' in change
  if (!isOtherFood && !changesAmount) return changed

  const food =
    [change.food, findFood(foodId ?? ''), line.food].find((known) => known && known.id === foodId) ?? undefined
  // An emptied box keeps its macros until the next number.
  const isEmptied = !isOtherFood && quantity === undefined
  if (food && isEmptied) return changed
  if (food) {
    return { ...changed, food, measuredAt: undefined, computedTotals: computeLineMacros(food, unitId, quantity) }
  }
  if (isOtherFood) return { ...changed, measuredAt: undefined }

  const measuredAt = line.measuredAt ?? (line.quantity && { quantity: line.quantity, totals: line.computedTotals })
  if (!measuredAt) return changed
  if (isEmptied) return { ...changed, measuredAt }
  const computedTotals = scaleMacros(measuredAt.totals, (quantity ?? 0) / measuredAt.quantity)
  return { ...changed, measuredAt, computedTotals }
}

// Recipes

interface RecipeInsertion {
  findFood: FoodLookup
  /** Adapted to macros; one serving without them. */
  quantities?: number[]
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
  return { ...withMeal, ...fillOption(withMeal.plan, place, recipe, insertion)! }
}

// Swaps

/** A food that the client may take instead, in grams that match the line's calories. Three at most. */
export const addAlternative = (plan: EditorPlan, place: LinePlace, food: BuilderFood): EditorPlan | null =>
  changeLine(plan, place, (line) => {
    if (line.alternatives.length >= MAX_ALTERNATIVES) return null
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
    if (!alternative) return null
    const changed = changedAlternative(line, { ...alternative, ...change }, change, findFood)
    return { ...line, alternatives: line.alternatives.with(place.alternative, changed) }
  })

function changedAlternative(
  line: IngredientLine,
  changed: LineAlternative,
  change: Partial<LineAlternative>,
  findFood: FoodLookup,
): LineAlternative {
  const food = change.food ?? findFood(changed.foodId) ?? changed.food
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
    const rest = line.alternatives.toSpliced(place.alternative, 1)
    return { ...line, alternatives: rest.map((alternative, altIndex) => ({ ...alternative, altIndex })) }
  })

import {
  type EditorPlan,
  type EditorPlanDay,
  type IngredientLine,
  type MealBlock,
  type MealOption,
  newMealOption,
  type OptionLabel,
} from './editorPlan'

/*
 * Changes one place of a plan, by position. A plan goes in and a new one comes out; what is untouched stays the same
 * object. A change that gives null, or a place that isn't there, gives null.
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

export const withDays = (plan: EditorPlan, days: EditorPlanDay[]): EditorPlan => ({
  ...plan,
  days,
  updatedAt: new Date(),
})

/** Items whose index is their position stay the same objects. */
export const renumberDays = (days: EditorPlanDay[]) =>
  days.map((day, index) => (day.dayIndex === index ? day : { ...day, dayIndex: index }))
const renumberMeals = (meals: MealBlock[]) =>
  meals.map((meal, index) => (meal.mealIndex === index ? meal : { ...meal, mealIndex: index }))
export const renumberLines = (lines: IngredientLine[]) =>
  lines.map((line, index) => (line.lineIndex === index ? line : { ...line, lineIndex: index }))

export function changeDay(
  plan: EditorPlan,
  index: number,
  change: (day: EditorPlanDay) => EditorPlanDay | null,
): EditorPlan | null {
  const day = plan.days[index]
  const changed = day && change(day)
  return changed ? withDays(plan, plan.days.with(index, changed)) : null
}

export const changeMeals = (plan: EditorPlan, day: number, change: (meals: MealBlock[]) => MealBlock[] | null) =>
  changeDay(plan, day, (old) => {
    const mealBlocks = change(old.mealBlocks)
    return mealBlocks && { ...old, mealBlocks: renumberMeals(mealBlocks) }
  })

export const changeMeal = (plan: EditorPlan, place: MealPlace, change: (meal: MealBlock) => MealBlock | null) =>
  changeMeals(plan, place.day, (meals) => {
    const meal = meals[place.meal]
    const changed = meal && change(meal)
    return changed ? meals.with(place.meal, changed) : null
  })

/** Older plans have meals without any option: an enabled one comes into being with its first change. */
export const changeOption = (plan: EditorPlan, place: OptionPlace, change: (option: MealOption) => MealOption | null) =>
  changeMeal(plan, place, (meal) => {
    const index = meal.options.findIndex((option) => option.optionKey === place.option)
    if (index < 0 && !meal.optionsEnabled[place.option]) return null
    const changed = change(meal.options[index] ?? newMealOption(meal.id, place.option))
    if (!changed) return null
    return { ...meal, options: index < 0 ? [...meal.options, changed] : meal.options.with(index, changed) }
  })

export const changeLines = (
  plan: EditorPlan,
  place: OptionPlace,
  change: (lines: IngredientLine[], option: MealOption) => IngredientLine[] | null,
) =>
  changeOption(plan, place, (option) => {
    const ingredients = change(option.ingredients, option)
    return ingredients && { ...option, ingredients }
  })

export const changeLine = (
  plan: EditorPlan,
  place: LinePlace,
  change: (line: IngredientLine) => IngredientLine | null,
) =>
  changeLines(plan, place, (lines) => {
    const line = lines[place.line]
    const changed = line && change(line)
    return changed ? lines.with(place.line, changed) : null
  })

/*
 * Edits a plan that holds target numbers by day and meal instead of foods. The plan edits find a
 * day by its id and hand the new list of days to `withDays`, which copies the plan and sets its
 * time of change, even when no id matched. The meal helpers return only a list of meals, which the
 * caller has to put into a day.
 */
import { moveOnto } from '@/lib/base/lists'
import { carbsBalanceForBasis } from '@/lib/foods/carbDisplay'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { type MacrosPlan, newMacrosDay, newMacrosMeal } from './editorPlan'
import type { Macros, MacrosPlanDay, MacrosPlanMeal } from './planContent'

/*
 * Edits of a plan of numbers. Each returns a new plan.
 */

const withDays = (plan: MacrosPlan, days: MacrosPlanDay[]): MacrosPlan => ({ ...plan, days, updatedAt: new Date() })

/**
 * A plan may come without days, so the edits read them through here.
 */
export const macrosDaysOf = (plan: MacrosPlan): MacrosPlanDay[] => plan.days ?? []

/**
 * The new day's index is the number of days before it, as it goes to the end.
 */
export function addMacrosDay(plan: MacrosPlan): MacrosPlan {
  const days = macrosDaysOf(plan)
  return withDays(plan, [...days, newMacrosDay(plan.id, days.length)])
}

export const removeMacrosDay = (plan: MacrosPlan, dayId: string): MacrosPlan =>
  withDays(
    plan,
    macrosDaysOf(plan).filter((day) => day.id !== dayId),
  )

/** Where it was. */
export const restoreMacrosDay = (plan: MacrosPlan, day: MacrosPlanDay, position: number): MacrosPlan =>
  withDays(plan, macrosDaysOf(plan).toSpliced(position, 0, day))

/**
 * The position counts within that day's meals, and later meals shift by one instead of being
 * replaced.
 */
export const restoreMacrosMeal = (plan: MacrosPlan, dayId: string, meal: MacrosPlanMeal, position: number) =>
  withDays(
    plan,
    macrosDaysOf(plan).map((day) =>
      day.id === dayId ? { ...day, meals: day.meals.toSpliced(position, 0, meal) } : day,
    ),
  )

/**
 * The merge is shallow: `meals` among the changes replaces the whole list.
 */
export const changeMacrosDay = (plan: MacrosPlan, dayId: string, changes: Partial<MacrosPlanDay>): MacrosPlan =>
  withDays(
    plan,
    macrosDaysOf(plan).map((day) => (day.id === dayId ? { ...day, ...changes } : day)),
  )

export const addMacrosMeal = (day: MacrosPlanDay): MacrosPlanMeal[] => [
  ...day.meals,
  newMacrosMeal(day.id, day.meals.length),
]

/** The meal takes the place of the other one. */
export const moveMacrosMeal = (meals: MacrosPlanMeal[], mealId: string, overId: string): MacrosPlanMeal[] =>
  moveOnto(meals, mealId, overId).map((meal, mealIndex) => ({ ...meal, mealIndex }))

/** With another fibre the carbohydrate that is shown stays the same. */
export const changeFiber = (
  { carbs, fiber }: Partial<Macros>,
  newFiber: number | undefined,
  basis: CarbDisplayBasis,
): Partial<Macros> => ({
  fiber: newFiber,
  ...(carbs !== undefined && { carbs: carbsBalanceForBasis(carbs, fiber, newFiber, basis) }),
})

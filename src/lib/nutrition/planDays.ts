import { roundTo } from '@/lib/base/numbers'
import type { FoodLine } from './allergens'
import type {
  MacroGoalDay,
  Macros,
  MacrosPlanDay,
  NutritionPlanContent,
  PlanContentDay,
  PlanContentMeal,
  PlanContentOption,
} from './planContent'

type Content = NutritionPlanContent | null | undefined

export const PRIMARY_OPTION_LABEL = 'A'

/** The option of a meal that counts in totals: the one labelled "A", else the first. */
export function primaryOption(meal: Pick<PlanContentMeal, 'options'>): PlanContentOption | undefined {
  return meal.options?.find((option) => option.label === PRIMARY_OPTION_LABEL) ?? meal.options?.[0]
}

/** A day that a diet strategy laid into the plan; it counts in no average. */
export const isStrategyDay = (day: Pick<PlanContentDay, 'strategyId' | 'isRefeed'>) =>
  Boolean(day.strategyId) || day.isRefeed === true

const daysOf = (content: Content): PlanContentDay[] => (Array.isArray(content?.days) ? content.days : [])

const sumOf = <Item>(items: readonly Item[] | undefined, amountOf: (item: Item) => unknown) =>
  (items ?? []).reduce((sum, item) => sum + (Number(amountOf(item)) || 0), 0)

/** Macros plans and macro-goal plans have numbers in place of foods. */
type AnyDay = PlanContentDay | MacrosPlanDay | MacroGoalDay

function amountIn(day: AnyDay, macro: keyof Macros): number {
  if ('dailyTargets' in day) {
    return day.mode === 'per_meal' ? sumOf(day.meals, (meal) => meal[macro]) : Number(day.dailyTargets?.[macro]) || 0
  }
  // What the meals are to have, or without that the day's goal.
  if ('dailyGoal' in day) return sumOf(day.meals, (meal) => meal[macro]) || Number(day.dailyGoal?.[macro]) || 0
  return sumOf(day.meals, (meal) => sumOf(primaryOption(meal)?.ingredients, (line) => line[macro]))
}

const countedDays = (content: Content) => daysOf(content).filter((day) => !isStrategyDay(day))

/** What a day of the plan holds on average: whole calories, the others to one decimal; zeros when no day counts. */
export function nutritionPlanDayAverages(content: Content): Macros {
  const days = countedDays(content)
  const average = (macro: keyof Macros, decimals: number) => {
    const total = sumOf(days, (day) => amountIn(day, macro))
    return days.length ? roundTo(total / days.length, decimals) : 0
  }
  return {
    calories: average('calories', 0),
    protein: average('protein', 1),
    carbs: average('carbs', 1),
    fats: average('fats', 1),
    fiber: average('fiber', 1),
  }
}

/** The days that have calories. */
export const caloriesByPlanDay = (content: Content) =>
  countedDays(content).flatMap((day: AnyDay) => {
    const kcal = Math.round(amountIn(day, 'calories'))
    return kcal > 0 ? { name: 'dayName' in day ? day.dayName : day.name, kcal } : []
  })

/** Every food that the plan may put on the table: all days, all options, and the alternatives. */
export function planFoodLines(content: Content): FoodLine[] {
  return daysOf(content)
    .flatMap((day) => day.meals ?? [])
    .flatMap((meal) => meal.options ?? [])
    .flatMap((option) => option.ingredients ?? [])
    .flatMap(({ foodId, foodName, category, allergens_json, alternatives = [] }) => [
      { foodId, foodName, category, allergens_json },
      ...alternatives.map((other) => ({ foodId: other.foodId, foodName: other.foodName })),
    ])
}

/** Whether a plan of days has no meal yet. Written plans and guidelines have no days and are never empty. */
export const isEmptyNutritionPlan = (content: Content) =>
  Array.isArray(content?.days) && content.days.every((day) => !day.meals?.length)

import type { FoodLine } from './allergens'
import type {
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

/** A macros plan has numbers in place of foods. */
const isMacrosDay = (day: PlanContentDay | MacrosPlanDay): day is MacrosPlanDay => 'dailyGoal' in day

/** The day's goal, or without one what its meals are to have. */
const plannedIn = ({ dailyGoal, meals }: MacrosPlanDay, macro: keyof Macros) =>
  dailyGoal?.[macro] || sumOf(meals, (meal) => meal[macro])

const eatenIn = ({ meals }: PlanContentDay, macro: keyof Macros) =>
  sumOf(meals, (meal) => sumOf(primaryOption(meal)?.ingredients, (line) => line[macro]))

/** What a day of the plan holds on average: whole calories, the others to one decimal; zeros when no day counts. */
export function nutritionPlanDayAverages(content: Content): Macros {
  const days = daysOf(content).filter((day) => !isStrategyDay(day))
  const average = (macro: keyof Macros, factor: number) => {
    const total = sumOf(days, (day) => (isMacrosDay(day) ? plannedIn(day, macro) : eatenIn(day, macro)))
    return days.length ? Math.round((total / days.length) * factor) / factor : 0
  }
  return {
    calories: average('calories', 1),
    protein: average('protein', 10),
    carbs: average('carbs', 10),
    fats: average('fats', 10),
    fiber: average('fiber', 10),
  }
}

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

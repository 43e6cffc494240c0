import { formatInt } from '@/lib/base/formats'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { isPositiveNumber, isWithinTolerance } from '@/lib/nutrition/macroStatus'
import { caloriesByPlanDay } from '@/lib/nutrition/planDays'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { EMPTY_GOAL_FORM, goalFormToPayload, goalValuesOf, type NutritionGoalForm, roundedText } from './nutritionGoal'
import { type ClientNutritionPlan, isStructuredPlan } from './plans'

type PlanNumbers = Pick<ClientNutritionPlan, 'name' | 'plan_type' | 'calories' | 'protein' | 'carbs' | 'fats' | 'fiber'>

const textOf = (grams: number | null | undefined) => (grams == null ? '' : roundedText(Number(grams), 1))

/** The goal editor as it opens for taking over a plan's numbers. */
export function goalFromPlan(plan: PlanNumbers, basis: CarbDisplayBasis) {
  const title = `Nutrition goal from "${plan.name}"`
  // A plan of macro goals may track less than every macro. Its calories then stand for themselves.
  if (plan.carbs == null && plan.fats == null && isPositiveNumber(plan.calories)) {
    const level = plan.protein == null ? 'calories' : 'calories_protein'
    const initialForm: NutritionGoalForm = {
      ...EMPTY_GOAL_FORM,
      level,
      calories: textOf(plan.calories),
      protein: textOf(plan.protein),
    }
    return { title, note: undefined, initialForm }
  }
  const hasFiber = isPositiveNumber(plan.fiber)
  const initialForm: NutritionGoalForm = {
    ...EMPTY_GOAL_FORM,
    level: 'full_macros',
    protein: textOf(plan.protein),
    carbs: plan.carbs == null ? '' : textOf(carbsForDisplay(Number(plan.carbs), Number(plan.fiber ?? 0), basis)),
    fats: textOf(plan.fats),
    fiberOn: hasFiber,
    fiber: hasFiber ? textOf(plan.fiber) : '',
  }
  const calories = isPositiveNumber(plan.calories) && formatInt(Number(plan.calories))
  // The numbers of a written plan are as its coach stated them.
  const source = isStructuredPlan(plan) ? ', counted from its foods' : ''
  return {
    title,
    note: calories
      ? `Same grams as the plan. The plan shows ${calories} kcal${source}; the goal counts its calories from these grams (4/4/9), so they can differ a little.`
      : undefined,
    initialForm,
  }
}

type PlanOfDays = PlanNumbers & Partial<Pick<ClientNutritionPlan, 'content_json'>>

/**
 * The same as a goal that is met by eating the plan. A goal counts no calories for its fibre and foods do, so with much of
 * it the plan itself would be off target every day: then the fibre goal is left off, where that helps. Days that differ,
 * as for training and rest, may still miss a goal that is the same every day.
 */
export function goalMetByPlan(plan: PlanOfDays, basis: CarbDisplayBasis, tolerancePct: number) {
  const start = goalFromPlan(plan, basis)
  const kcal = Number(plan.calories)
  const caloriesOf = (form: NutritionGoalForm) => goalValuesOf(goalFormToPayload(form), basis).calories
  const isMissedBy = (eaten: number, form: NutritionGoalForm) =>
    isPositiveNumber(eaten) && isWithinTolerance(eaten, caloriesOf(form), tolerancePct) === false

  const withoutFiber = { ...start.initialForm, fiberOn: false, fiber: '' }
  const isMissed = isMissedBy(kcal, start.initialForm)
  const isMetWithout = isMissed && !isMissedBy(kcal, withoutFiber)
  const initialForm = isMetWithout ? withoutFiber : start.initialForm
  const missed = `${formatInt(Math.abs(Math.round(kcal - (caloriesOf(start.initialForm) ?? 0))))} kcal`
  const daysOff = caloriesByPlanDay(plan.content_json).filter((day) => isMissedBy(day.kcal, initialForm))
  const notes = [
    start.note,
    isMetWithout && `The fiber goal is left off: with it, the plan would miss the goal by ${missed}.`,
    isMissed && !isMetWithout && `Whoever eats the plan misses this goal by ${missed}.`,
    (!isMissed || isMetWithout) &&
      daysOff.length > 0 &&
      `The plan’s days differ. Off this goal: ${daysOff.map((day) => `${day.name} (${formatInt(day.kcal)} kcal)`).join(', ')}.`,
  ]
  return { ...start, initialForm, note: notes.filter(Boolean).join(' ') || undefined }
}

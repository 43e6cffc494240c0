/*
 * Turns a built plan into the nested records of the plan editor: a plan of days, meals, options
 * and ingredient lines. Each level makes its own id before its children, which carry it as their
 * parent reference. Days are evaluated on the way, because options are built from evaluated meals
 * with fitted quantities. Meals with a deviation of their own also add an entry to a shared list,
 * which ends up in the plan's metadata.
 */
import { newId } from '@/lib/base/ids'
import { type EditorPlan, type MealBlock, newPlan, OPTION_LABELS, type OptionLabel } from '@/lib/nutrition/editorPlan'
import { computeLineMacros } from '@/lib/nutrition/lineMacros'
import type { GenerationDeviation } from '@/lib/nutrition/planContent'
import type { FoodsById } from './candidates'
import type { BuildContext, MealFit } from './fitting'
import { type BuiltPlan, evaluatePlanDay } from './plan'
import { alternativeOptions } from './swaps'

/**
 * The built plan as the plan editor takes it, with as many options for each meal as there are, up to `options`.
 * The foods it was built from may count fibre as carbohydrate; its lines hold `foods`, as they are stored.
 */
export function toGeneratedPlan(
  plan: BuiltPlan,
  context: BuildContext,
  title: string,
  options: number,
  foods: FoodsById = context.foodsById,
): EditorPlan {
  const made = newPlan('STRUCTURED', title)
  const deviations: GenerationDeviation[] = []
  const days = plan.days.map((day, dayIndex) => {
    const id = newId()
    const mealBlocks = evaluatePlanDay(day, context).meals.map((meal, mealIndex) => {
      const mealName = day.spec.labels[mealIndex]!
      // The planned meal goes first in the list, so it becomes option A, and alternatives take the
      // labels after it.
      const others = options > 1 ? alternativeOptions(plan, dayIndex, mealIndex, meal, context) : []
      // Compares with undefined because a deviation of 0 is an exact hit and is still recorded.
      if (meal.own !== undefined) deviations.push(deviationOf(meal.own, { dayIndex, mealIndex, mealName }))
      return toMealBlock([meal, ...others].slice(0, options), id, mealIndex, mealName, foods)
    })
    return { id, nutritionPlanId: made.id, dayIndex, dayName: day.spec.name, mealBlocks }
  })
  // Read after the days are mapped, since that mapping fills the list. With no deviations the
  // metadata key is left out.
  return { ...made, days, ...(deviations.length > 0 && { metadata: { generationDeviations: deviations } }) }
}

function deviationOf(
  own: number,
  meal: Pick<GenerationDeviation, 'dayIndex' | 'mealIndex' | 'mealName'>,
): GenerationDeviation {
  // Rounds before grading, so 0.054 becomes 5 and counts as good, while 0.106 becomes 11 and
  // counts as bad.
  const worstDevPct = Math.round(own * 100)
  return {
    ...meal,
    optionKey: 'A',
    worstDevPct,
    quality: worstDevPct <= 5 ? 'good' : worstDevPct <= 10 ? 'moderate' : 'bad',
  }
}

function toMealBlock(fits: MealFit[], dayId: string, mealIndex: number, mealName: string, foods: FoodsById): MealBlock {
  const id = newId()
  // With two fits, B (index 1) is on and C (index 2) is off, so an option without a meal stays
  // disabled.
  const has = (label: OptionLabel) => OPTION_LABELS.indexOf(label) < fits.length
  return {
    id,
    nutritionPlanDayId: dayId,
    mealIndex,
    mealName,
    optionsEnabled: { A: true, B: has('B'), C: has('C') },
    optionNames: Object.fromEntries(fits.map(({ item }, at) => [OPTION_LABELS[at]!, item.name])),
    options: fits.map((fit, at) => toOption(fit, id, at, foods)),
  }
}

function toOption({ lines }: MealFit, mealBlockId: string, orderIndex: number, foods: FoodsById) {
  const id = newId()
  return {
    id,
    mealBlockId,
    optionKey: OPTION_LABELS[orderIndex]!,
    orderIndex,
    ingredients: lines.map(({ food: built, q, unit }, lineIndex) => {
      // The stored food replaces the one used for fitting, and the totals below are computed from
      // it. A food missing from the map keeps its built form.
      const food = foods.get(built.id) ?? built
      return {
        id: newId(),
        mealOptionId: id,
        lineIndex,
        foodId: food.id,
        food,
        foodLabelRawText: food.name,
        unitId: unit,
        quantity: q,
        computedTotals: computeLineMacros(food, unit, q),
        alternatives: [],
      }
    }),
  }
}

/*
 * Seeds the days on which a client eats differently from the usual goal, and later the meals that
 * go with them. seedStrategies works for one person: it reads the nutrition goals, so these must
 * be stored first, and writes a strategy with its scheduled days. seedStrategyMeals runs over the
 * whole practice once strategies and client plans are there, links the two, and gives refeeds a
 * day and diet breaks a plan of their own.
 */
import { type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { newId } from '@/lib/base/ids'
import { sumOf } from '@/lib/base/numbers'
import { activeClientNutritionPlan } from '@/lib/client-nutrition/plans'
import type { DietStrategy } from '@/lib/client-nutrition/strategies'
import { planDayKcal, withCopiedDay } from '@/lib/client-nutrition/strategyMeals'
import type { StrategyDay } from '@/lib/client-nutrition/strategySchedule'
import { mondayIndex } from '@/lib/client-training/activities/repeat'
import { scaleMacros } from '@/lib/nutrition/lineMacros'
import type { PlanContentDay, PlanContentIngredient } from '@/lib/nutrition/planContent'
import type { NutritionTarget } from '@/lib/training-log/statistics'
import { clientNutritionPlans } from '../../rooms/client-nutrition'
import { dietStrategies, strategySchedule } from '../../rooms/client-nutrition/records'
import { targetVersions } from '../../rooms/goals/targets'
import type { SeededPerson } from '../clients'
import type { Practice } from '../practice'

/**
 * Type, name and calories must be given; whatever else is given replaces the defaults in add.
 */
type NewStrategy = Pick<DietStrategy, 'strategy_type' | 'name' | 'calories'> & Partial<DietStrategy>

/**
 * Counted from Monday as 0.
 */
const SATURDAY = 5

/** Refeeds, off-plan days and diet breaks. They come before the food that is logged: clients eat to them. */
export function seedStrategies({ store, orgId, today }: Practice, person: SeededPerson) {
  const { aim, story, weeks, sessions, clientId } = person
  const day = (offset: number) => shiftIsoDate(toIsoDate(today), offset)
  const on = (date: IsoDay): StrategyDay => ({ scheduled_date: date, is_recurring: false })
  const everySaturday = (since: IsoDay): StrategyDay => ({
    scheduled_date: null,
    is_recurring: true,
    recurring_day_of_week: SATURDAY,
    starts_on: since,
    ends_on: null,
  })
  // A strategy of whole weeks is scheduled as single dates, so two weeks make 14 of them.
  const weekFrom = (first: IsoDay, length: number) =>
    Array.from({ length: 7 * length }, (_, at) => on(shiftIsoDate(first, at)))
  // The Monday on or before the day at this offset. If that day is a Thursday, it goes back three
  // days; a Monday stays as it is.
  const lastMonday = (offset: number) => shiftIsoDate(day(offset), -mondayIndex(day(offset)))

  const goals = store.list(targetVersions, { client_id: clientId, kind: 'nutrition' }, { order: 'effective_date' })
  // The last in order of effective date. Without any goal, the strategies are stored with no
  // macros.
  const goal = goals.at(-1)?.values as NutritionTarget | undefined
  /** As in the coach's form, what differs from the goal is carbohydrate. */
  const macrosFor = (calories: number | null) =>
    calories && goal
      ? { protein: goal.protein, carbs: Math.round(goal.carbs! + (calories - goal.calories!) / 4), fats: goal.fats }
      : { protein: null, carbs: null, fats: null }

  const add = (strategy: NewStrategy, days: StrategyDay[]) => {
    const owner = { org_id: orgId, client_id: clientId }
    // The strategy is spread last so that its notes win over the null above. With a goal of 2400
    // kcal and 250 g of carbohydrate, 2700 kcal give 250 + 300 / 4 = 325 g. The entry date is the
    // earliest of today and the scheduled days, as ISO dates sort like text: a dinner in eight
    // days was entered today, a wedding twelve days ago on its first day.
    const stored = store.insert(dietStrategies, {
      ...owner,
      ...macrosFor(strategy.calories),
      fiber: null,
      meals_json: [],
      notes: null,
      client_nutrition_plan_id: null,
      override_plan_id: null,
      plan_day_id: null,
      owns_plan_copy: false,
      // One for days that are over was entered before them.
      entered_on: [day(0), ...days.flatMap((one) => one.starts_on ?? one.scheduled_date ?? [])].sort()[0],
      ...strategy,
    })
    for (const one of days) store.insert(strategySchedule, { ...owner, ...one, strategy_id: stored.id })
  }

  // The conditions here and below exclude one another, so a person gets the strategies of one
  // block at most, and many get none.
  if (aim === 'gaining' && story === 'thriving' && sessions === 5) {
    add({ strategy_type: 'refeed', name: 'Refeed Saturday', calories: 3450 }, [everySaturday(day(-14))])
    add({ strategy_type: 'off_plan', name: 'Birthday dinner', calories: null }, [on(day(8))])
  }
  if (aim === 'fat_loss' && story === 'slipping' && weeks === 16) {
    add({ strategy_type: 'refeed', name: 'Long-run Saturday', calories: 2300 }, [everySaturday(day(-32))])
    const notes = 'Eat what everybody eats. Protein at breakfast, and water between the glasses.'
    add({ strategy_type: 'off_plan', name: 'Wedding in Cork', calories: 2600, notes }, [on(day(-12)), on(day(-11))])
  }
  if (aim === 'fat_loss' && story === 'steady' && weeks === 26) {
    const notes = 'Two weeks at maintenance. Keep the steps and the protein.'
    // Going back from day 13 to its Monday takes six days at most, so the break starts 7 to 13
    // days from today and still lies ahead.
    add({ strategy_type: 'diet_break', name: 'Diet Break', calories: 2700, notes }, weekFrom(lastMonday(13), 2))
  }
  if (aim === 'fat_loss' && story === 'steady' && weeks === 11) {
    // Starts 21 to 27 days ago and lasts one week, so it is over by now.
    add({ strategy_type: 'diet_break', name: 'Week in Chania', calories: 2850 }, weekFrom(lastMonday(-21), 1))
  }
}

/** The days and plans that strategies have for themselves, copied from the client's plan as the coach's screen does it. */
export function seedStrategyMeals({ store, orgId }: Practice) {
  for (const strategy of store.list(dietStrategies, { org_id: orgId })) {
    // Read anew for each strategy, because a refeed may just have added a day to this client's
    // plan and the next strategy has to build on that.
    const plan = activeClientNutritionPlan(store.list(clientNutritionPlans, { client_id: strategy.client_id }))
    if (!plan) continue
    const client_nutrition_plan_id = plan.id
    store.update(dietStrategies, strategy.id, { client_nutrition_plan_id })
    // Other kinds of plan keep the link stored above but get no copy.
    if (plan.plan_type !== 'structured') continue
    // The id is taken out so that the copy inserted for a diet break doesn't carry that of the
    // original plan.
    const { content_json, id: _, ...copied } = plan
    const [source] = content_json.days ?? []
    if (strategy.strategy_type === 'refeed' && source) {
      // Made beforehand, since it is needed three times: for the copied day, to find that day
      // again among the others, and in the strategy that points to it.
      const plan_day_id = newId()
      const days = withCopiedDay(content_json.days!, source.id, { id: plan_day_id, strategy }).map((day) =>
        day.id === plan_day_id ? withMoreCarbs(day, strategy.calories!) : day,
      )
      store.update(clientNutritionPlans, plan.id, { content_json: { ...content_json, days } })
      store.update(dietStrategies, strategy.id, { plan_day_id, owns_plan_copy: true })
    }
    if (strategy.strategy_type === 'diet_break') {
      // The fields after the spread replace those of the client's plan. The copy is inactive and
      // not the main one, so it stands beside the plan in use. Its meals are taken over unchanged;
      // only the calories of the plan as a whole are set.
      const override = store.insert(clientNutritionPlans, {
        ...copied,
        content_json,
        name: `Diet Break - ${plan.name}`,
        description: 'Diet break copy for adjusted nutrition',
        calories: strategy.calories,
        status: 'inactive',
        plan_category: 'override',
        is_main: false,
      })
      store.update(dietStrategies, strategy.id, { override_plan_id: override.id, owns_plan_copy: true })
    }
  }
}

/** As the coach has edited the copy: larger portions of oats, rice and potatoes, until the day has these calories. */
function withMoreCarbs(day: PlanContentDay, calories: number): PlanContentDay {
  // Only carbohydrate foods weighed in grams are enlarged. Those counted in pieces or spoons stay,
  // as rounding to steps of 5 wouldn't suit them.
  const isPortion = ({ category, unitId }: PlanContentIngredient) => category === 'carbs' && unitId === 'g'
  const portions = day.meals.flatMap((meal) => meal.options[0]!.ingredients.filter(isPortion))
  // The missing calories are spread over the portions in the first option of each meal. If a day
  // of 3000 kcal has 900 kcal in them and should reach 3450, the factor is 1 + 450 / 900 = 1.5.
  // The sum is the divisor, so the day needs at least one such portion with calories.
  const factor = 1 + (calories - planDayKcal(day)) / sumOf(portions.map((line) => line.calories))
  const enlarged = (line: PlanContentIngredient): PlanContentIngredient => {
    // Rounded to 5 g, as a person would weigh it: at a factor of 1.5, 80 g become 120 g, and 75 g
    // become 115 g instead of 112.5 g. The day therefore comes close to the calories asked for,
    // not exactly to them.
    const quantity = Math.round((line.quantity * factor) / 5) * 5
    // Scaled by the rounded quantity and not by the factor, so that the macros fit the grams
    // shown.
    return { ...line, quantity, ...scaleMacros(line, quantity / line.quantity) }
  }
  // The other options grow by the same factor, though it was reckoned from the first ones. Meals,
  // options and lines are copied on the way, so the day passed in stays as it was.
  const meals = day.meals.map((meal) => ({
    ...meal,
    options: meal.options.map((option) => ({
      ...option,
      ingredients: option.ingredients.map((line) => (isPortion(line) ? enlarged(line) : line)),
    })),
  }))
  return { ...day, meals }
}

import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { isWithinTolerance } from '@/lib/nutrition/macroStatus'
import type { PlanContentDay } from '@/lib/nutrition/planContent'
import { isStrategyDay, primaryOption } from '@/lib/nutrition/planDays'
import { activeClientNutritionPlan, type ClientNutritionPlan, isStructuredPlan } from './plans'
import { DIET_STRATEGY_TYPES, type DietStrategy } from './strategies'
import type { StrategyEats, StrategyFormState } from './strategyForm'

/** The client's plans, as a strategy chooses among them. */
export interface StrategyPlans {
  all: ClientNutritionPlan[]
  /** The one that the client follows. */
  main: ClientNutritionPlan | null
  isStructured: boolean
  /** Of the main plan. */
  days: PlanContentDay[]
  /** Those that no strategy laid into it. */
  regularDays: PlanContentDay[]
  others: ClientNutritionPlan[]
}

/** Where the meals are that a strategy may change: a plan, or one day of it. */
export interface PlanPlace {
  planId: string
  dayId?: string | null
}

export function strategyPlansOf(all: ClientNutritionPlan[]): StrategyPlans {
  const main = activeClientNutritionPlan(all) ?? null
  const days = Array.isArray(main?.content_json?.days) ? main.content_json.days : []
  return {
    all,
    main,
    isStructured: main !== null && isStructuredPlan(main),
    days,
    regularDays: days.filter((day) => !isStrategyDay(day)),
    others: all.filter(({ id, status, plan_category }) => {
      return id !== main?.id && status === 'active' && plan_category !== 'override'
    }),
  }
}

/** Calories of a day, each meal with its first choice. */
export const planDayKcal = ({ meals }: Pick<PlanContentDay, 'meals'>) =>
  Math.round(
    (meals ?? [])
      .flatMap((meal) => primaryOption(meal)?.ingredients ?? [])
      .reduce((sum, line) => sum + (Number(line.calories) || 0), 0),
  )

/** "Training day · high carb" is a "Training day". */
export const planNameBase = (name: string) => name.split(' · ')[0] || 'Day'

/** The day that a strategy names: its own copy first, as copies may share an id with their source. */
const dayWithId = (days: PlanContentDay[], id: string, ownsCopy: boolean) =>
  (ownsCopy && days.find((day) => day.id === id && isStrategyDay(day))) || days.find((day) => day.id === id)

const copiedDayOf = (strategy: DietStrategy, days: PlanContentDay[]) =>
  strategy.plan_day_id ? dayWithId(days, strategy.plan_day_id, strategy.owns_plan_copy) : undefined

/** The choice that stands for the copy that a strategy has already. */
export function strategyCopyChoice(strategy: DietStrategy, days: PlanContentDay[]): StrategyEats | null {
  if (!strategy.owns_plan_copy) return null
  if (strategy.strategy_type === 'diet_break') return strategy.override_plan_id ? 'copy' : null
  const day = copiedDayOf(strategy, days)
  if (!day) return null
  const hasSource = days.some((one) => one.id === day.copiedFromId && !isStrategyDay(one))
  return hasSource ? `copy:${day.copiedFromId}` : 'kept'
}

/** What the client eats on a stored strategy's days. */
export function strategyEats(strategy: DietStrategy, days: PlanContentDay[]): StrategyEats {
  const copy = strategyCopyChoice(strategy, days)
  if (copy) return copy
  if (strategy.strategy_type === 'diet_break' && strategy.override_plan_id) return `plan:${strategy.override_plan_id}`
  // The client may follow another plan by now, without that day.
  const day = strategy.strategy_type === 'refeed' && days.find((one) => one.id === strategy.plan_day_id)
  return day ? `day:${day.id}` : 'usual'
}

/** What the copy that a diet break follows is called at first. */
export const breakPlanName = ({ name }: Pick<ClientNutritionPlan, 'name'>) => `Diet Break - ${name}`

/** The name of a saved break's own plan, where that is no copy of today's main plan. */
function otherCopyName({ override_plan_id }: DietStrategy, { all, main }: StrategyPlans) {
  const copy = all.find(({ id }) => id === override_plan_id)
  return copy && main && copy.name !== breakPlanName(main) ? copy.name : null
}

/** "Meal plan: …" below a strategy in the list; empty for none. */
export function strategyMealPlanLine(strategy: DietStrategy, plans: StrategyPlans): string {
  const { all, main, days } = plans
  const { strategy_type, owns_plan_copy, override_plan_id } = strategy
  if (strategy_type === 'diet_break') {
    if (!override_plan_id) return ''
    if (owns_plan_copy) return `Meal plan: ${otherCopyName(strategy, plans) ?? `a copy of ${main?.name ?? 'the plan'}`}`
    const plan = all.find((one) => one.id === override_plan_id)
    return plan ? `Meal plan: ${plan.name}` : ''
  }
  const day = strategy_type === 'refeed' && copiedDayOf(strategy, days)
  if (!day) return ''
  if (!owns_plan_copy) return `Meal plan: ${day.name}`
  return `Meal plan: “${day.name}”${day.copiedFrom ? `, a copy of ${day.copiedFrom}` : ''}`
}

export interface EatsOptions {
  /** A heading above the group. */
  label?: string
  options: { value: StrategyEats; label: string }[]
}

/** What there is to choose from; nothing where there is no choice. */
export function mealPlanOptions(
  { type, name }: Pick<StrategyFormState, 'type' | 'name'>,
  plans: StrategyPlans,
  edited: DietStrategy | null,
): EatsOptions[] {
  const { main, isStructured, regularDays, days } = plans
  if (!main || type === 'off_plan') return []
  if (type === 'diet_break') return [{ options: breakOptions(plans, main, edited) }]
  if (!isStructured || regularDays.length === 0) return []

  const isKept = edited && strategyCopyChoice(edited, days) === 'kept'
  const kept = isKept ? [{ value: 'kept' as const, label: `“${name.trim() || edited.name}” (saved copy)` }] : []
  const sized = (day: PlanContentDay) => `${day.name} · ${formatInt(planDayKcal(day))} kcal`
  const [only] = regularDays
  if (regularDays.length === 1 && only) {
    return [
      {
        options: [
          { value: 'usual', label: `${main.name}, as usual (${sized(only)})` },
          ...kept,
          { value: `copy:${only.id}`, label: `A copy of ${planNameBase(only.name)} to edit` },
        ],
      },
    ]
  }
  const copies = regularDays.map((day) => ({
    value: `copy:${day.id}` as const,
    label: `A copy of ${planNameBase(day.name)}`,
  }))
  return [
    { options: [{ value: 'usual', label: `${main.name}, as usual` }] },
    { label: 'A day of the plan', options: regularDays.map((day) => ({ value: `day:${day.id}`, label: sized(day) })) },
    { label: 'Copy a day to edit', options: [...kept, ...copies] },
  ]
}

function breakOptions(plans: StrategyPlans, main: ClientNutritionPlan, edited: DietStrategy | null) {
  const { all, others, isStructured, days } = plans
  const options: EatsOptions['options'] = [{ value: 'usual', label: `${main.name}, as usual` }]
  const hasCopy = edited && strategyCopyChoice(edited, days)
  const copyName = hasCopy && otherCopyName(edited, plans)
  const copyLabel = copyName ? `${copyName} (saved copy)` : `A copy of ${main.name} to edit`
  if (isStructured || hasCopy) options.push({ value: 'copy', label: copyLabel })
  options.push(...others.map((plan) => ({ value: `plan:${plan.id}` as const, label: plan.name })))
  const followed = edited && !edited.owns_plan_copy ? edited.override_plan_id : null
  if (followed && !others.some((plan) => plan.id === followed)) {
    const plan = all.find((one) => one.id === followed)
    options.push({ value: `plan:${followed}`, label: plan?.name ?? 'Current break plan' })
  }
  return options
}

export interface MealPlanHint {
  text: string
  /** Whether the day's calories fit those of the strategy. */
  fits?: boolean
  /** The copy is there to be edited. */
  hasCopy?: boolean
}

interface HintContext {
  plans: StrategyPlans
  edited: DietStrategy | null
  dates: IsoDay[]
  tolerancePct: number
}

/** What the choice means for the client. */
export function mealPlanHint(form: StrategyFormState, context: HintContext): MealPlanHint | null {
  const { main } = context.plans
  if (!main) return null
  return form.type === 'diet_break' ? breakHint(form, context, main) : refeedHint(form, context, main)
}

function breakHint({ eats }: StrategyFormState, { plans, edited, dates }: HintContext, main: ClientNutritionPlan) {
  const [first, last] = [dates[0], dates.at(-1)]
  const period = first && last ? `${formatDayMonth(first)} to ${formatDayMonth(last)}` : 'the break'
  const back = last ? formatDayMonth(shiftIsoDate(last, 1)) : 'the day after'
  if (eats === 'usual') return { text: `The client keeps ${main.name} during the break.` }
  const hasCopy = eats === 'copy' && edited && strategyCopyChoice(edited, plans.days) === 'copy'
  if (eats === 'copy' && !hasCopy) {
    return {
      text: `A copy of ${main.name} is made for you to edit. From ${period} it is the client's plan; on ${back} back to ${main.name}.`,
    }
  }
  const plan = hasCopy
    ? plans.all.find((one) => one.id === edited.override_plan_id)
    : plans.others.find((one) => eats === `plan:${one.id}`)
  return plan ? { text: `From ${period} the client follows ${plan.name}; on ${back} back to ${main.name}.` } : null
}

function refeedHint(form: StrategyFormState, context: HintContext, main: ClientNutritionPlan): MealPlanHint | null {
  const { plans, edited, tolerancePct } = context
  const { eats, kcal } = form
  const name = form.name.trim() || DIET_STRATEGY_TYPES[form.type].label
  if (edited?.plan_day_id && eats === strategyCopyChoice(edited, plans.days)) {
    const copy = copiedDayOf(edited, plans.days)
    const source = copy?.copiedFrom ? `, a copy of ${copy.copiedFrom},` : ''
    return { text: `“${copy?.name || name}” in ${main.name}${source} is the plan on these days.`, hasCopy: true }
  }
  if (eats.startsWith('copy:')) {
    const source = plans.regularDays.find((day) => eats === `copy:${day.id}`)
    if (!source) return null
    return {
      text: `A copy of ${planNameBase(source.name)} (${formatInt(planDayKcal(source))} kcal) is added to ${main.name} as “${name}” for these days. Edit its meals after saving.`,
    }
  }
  const isOnlyDay = plans.regularDays.length === 1
  if (eats === 'usual' && !isOnlyDay) return { text: 'Nothing changes in the plan on these days.' }
  const day = eats === 'usual' ? plans.regularDays[0] : plans.regularDays.find((one) => eats === `day:${one.id}`)
  if (!day || !kcal) return null
  const planned = planDayKcal(day)
  const has = `${planNameBase(day.name)} has ${formatInt(planned)} kcal`
  if (isWithinTolerance(planned, kcal, tolerancePct)) {
    return { text: `${has}, within ±${tolerancePct}% of ${formatInt(kcal)}.`, fits: true }
  }
  const off = `${formatInt(Math.abs(planned - kcal))} ${planned > kcal ? 'over' : 'under'} ${formatInt(kcal)}`
  const way = isOnlyDay ? 'A copy lets you change its meals.' : 'Pick another day or a copy.'
  return { text: `${has}, ${off}. ${way}`, fits: false }
}

/** The main plan's days with a copy of one of them for a strategy; the copy's id is given, as it may be a second try. */
export function withCopiedDay(
  days: PlanContentDay[],
  sourceId: string,
  copy: { id: string; strategy: Pick<DietStrategy, 'id' | 'name' | 'strategy_type'> },
): PlanContentDay[] {
  const source =
    days.find((day) => day.id === sourceId && !isStrategyDay(day)) ?? days.find((day) => day.id === sourceId)
  if (!source || days.some((day) => day.id === copy.id)) return days
  const { isRefeed: _, ...content } = structuredClone(source)
  return [
    ...days,
    {
      ...content,
      id: copy.id,
      name: copy.strategy.name,
      strategyId: copy.strategy.id,
      strategyType: copy.strategy.strategy_type,
      copiedFrom: planNameBase(source.name),
      copiedFromId: source.id,
    },
  ]
}

/** The days without copies that a strategy needs no more. A day of the plan itself is never one. */
export const withoutCopiedDays = (days: PlanContentDay[], copyIds: string[]) =>
  days.filter((day) => !(isStrategyDay(day) && copyIds.includes(day.id)))

/*
 * Turns a client's plan into the short texts of lists and headings: its type, its period, its
 * calories against the goal, and its macros on one line. The functions are pure, and parts that
 * don't apply become null or false, which the joins drop, so no separator is left dangling.
 */
import { format, isValid, parseISO } from 'date-fns'
import { formatInt } from '@/lib/base/formats'
import { carbsForDisplay, carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import { formatCaloriesVsGoal } from '@/lib/nutrition/macroStatus'
import { isEmptyNutritionPlan } from '@/lib/nutrition/planDays'
import type { PlanMacros } from '@/lib/nutrition/plans'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { type ClientNutritionPlan, isStructuredPlan } from './plans'

const PLAN_TYPE_LABELS: Record<string, string> = {
  structured: 'Structured',
  smart_builder: 'Structured',
  text: 'Written',
  macros: 'Macros',
  pdf: 'PDF',
  guidelines: 'Guidelines',
  macro_goal: 'Macro Goal',
}

/** Only a plan of days and foods can lack them: the others are what their text or numbers say. */
export const hasNoMeals = (plan: Pick<ClientNutritionPlan, 'plan_type' | 'content_json'>) =>
  isStructuredPlan(plan) && isEmptyNutritionPlan(plan.content_json)

/**
 * A type without a label is shown as its raw value.
 */
export const planTypeLabel = (type: string) => PLAN_TYPE_LABELS[type] ?? type

type PlanOfList = Pick<ClientNutritionPlan, 'plan_type' | 'content_json' | 'calories' | 'end_date'>

/** "2,050 kcal · matches goal", and for an earlier plan "2,050 kcal · ended 05 Mar 26". */
export function nutritionPlanSummary(plan: PlanOfList, goalCalories: number | null, isPast: boolean): string {
  // Comes first, so a structured plan without meals says so even when it is past or has calories
  // stored.
  if (hasNoMeals(plan)) return '0 kcal · no meals yet'
  // Guidelines in use are not compared with the goal. A past plan without a readable end date
  // shows its calories alone.
  const outcome = isPast
    ? endText(plan.end_date)
    : plan.plan_type !== 'guidelines' && formatCaloriesVsGoal(plan.calories, goalCalories)
  return [`${formatInt(plan.calories ?? 0)} kcal`, outcome].filter(Boolean).join(' · ')
}

function shortDay(day: string | null): string | null {
  // `format` throws on an invalid date, so text that can't be parsed has to become null before it.
  const date = day ? parseISO(day) : null
  return date && isValid(date) ? format(date, 'dd MMM yy') : null
}

function endText(day: string | null): string | null {
  const end = shortDay(day)
  return end && `ended ${end}`
}

/** "05 Mar 26 – Present" */
export const planPeriod = (plan: Pick<ClientNutritionPlan, 'start_date' | 'end_date'>) =>
  `${shortDay(plan.start_date) ?? '—'} – ${shortDay(plan.end_date) ?? 'Present'}`

/** "2,050 kcal | P150 C200 F60"; nothing for a plan without calories and protein. */
export function planMacroLine(plan: PlanMacros, basis: CarbDisplayBasis): string | null {
  // Zero counts as missing here: a plan with only carbs or fats gets no line either.
  if (!plan.calories && !plan.protein) return null
  const carbs = carbsForDisplay(plan.carbs, plan.fiber, basis)
  const [protein, shownCarbs, fats] = [plan.protein ?? 0, carbs, plan.fats ?? 0].map(formatInt)
  return `${formatInt(plan.calories ?? 0)} kcal | P${protein} C${shownCarbs} F${fats}`
}

/** "2050 kcal · P: 150g · C: 200g · F: 60g": the numbers that the version has. */
export function snapshotMacroLine(version: PlanMacros, basis: CarbDisplayBasis): string | null {
  const { calories, protein, carbs, fats, fiber } = version
  // Unlike in `planMacroLine`, a 0 is shown, as "0g", and only a missing value is left out. The
  // no-break space keeps label and number on one line.
  const grams = (label: string, value: number | null) => value != null && `${label}:\u00a0${Math.round(value)}g`
  const parts = [
    calories != null && `${calories} kcal`,
    grams('P', protein),
    grams('C', carbsForDisplayOrNull(carbs, fiber, basis)),
    grams('F', fats),
  ]
  // With no numbers at all the join is an empty string, which becomes null.
  return parts.filter(Boolean).join(' · ') || null
}

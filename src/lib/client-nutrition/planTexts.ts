import { format, isValid, parseISO } from 'date-fns'
import { formatInt } from '@/lib/base/formats'
import { formatCaloriesVsGoal } from '@/lib/nutrition/macroStatus'
import { isEmptyNutritionPlan } from '@/lib/nutrition/planDays'
import type { ClientNutritionPlan } from './plans'

const PLAN_TYPE_LABELS: Record<string, string> = {
  structured: 'Structured',
  text: 'Written',
  macros: 'Macros',
  pdf: 'PDF',
  guidelines: 'Guidelines',
  macro_goal: 'Macro Goal',
}

export const planTypeLabel = (type: string) => PLAN_TYPE_LABELS[type] ?? type

/** What a coach can start a client's plan with. */
export const NUTRITION_PLAN_KINDS = [
  {
    type: 'detailed',
    label: 'Detailed Plan',
    description: 'Build days, meals, and ingredients with full macro tracking and alternatives.',
    button: 'Create Plan',
  },
  {
    type: 'smart',
    label: 'Smart Builder',
    description: 'Configure targets and let the system build your plan using matched recipes.',
    button: 'Start Building',
  },
  {
    type: 'guidelines',
    label: 'Nutrition Guidelines',
    description: 'Write free-form guidelines, notes or instructions for the client.',
    button: 'Create Guidelines',
  },
] as const

export type NutritionPlanKind = (typeof NUTRITION_PLAN_KINDS)[number]['type']

type PlanOfList = Pick<ClientNutritionPlan, 'plan_type' | 'content_json' | 'calories' | 'end_date'>

/** "2,050 kcal · matches goal", and for an earlier plan "2,050 kcal · ended 05 Mar 26". */
export function nutritionPlanSummary(plan: PlanOfList, goalCalories: number | null, isPast: boolean): string {
  const hasMeals = plan.plan_type !== 'guidelines'
  if (hasMeals && isEmptyNutritionPlan(plan.content_json)) return '0 kcal · no meals yet'
  const outcome = isPast ? endText(plan.end_date) : hasMeals && formatCaloriesVsGoal(plan.calories, goalCalories)
  return [`${formatInt(plan.calories ?? 0)} kcal`, outcome].filter(Boolean).join(' · ')
}

function endText(day: string | null): string | null {
  const end = day ? parseISO(day) : null
  return end && isValid(end) ? `ended ${format(end, 'dd MMM yy')}` : null
}

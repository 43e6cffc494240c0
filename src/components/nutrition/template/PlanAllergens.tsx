import { cn } from '@/lib/base/classes'
import { allergenNames } from '@/lib/nutrition/allergens'
import type { NutritionPlan } from '@/lib/nutrition/plans'

interface PlanAllergensProps {
  plans: Pick<NutritionPlan, 'detected_allergens_json'>[]
  className?: string
}

/** For the dialogs that give clients plans: "Contains Peanuts, Dairy". Nothing without allergens. */
export function PlanAllergens({ plans, className }: PlanAllergensProps) {
  const names = allergenNames([...new Set(plans.flatMap((plan) => plan.detected_allergens_json ?? []))])
  return names && <span className={cn('block text-warning', className)}>Contains {names}</span>
}

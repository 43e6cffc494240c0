import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import {
  formatCalorieTargetLine,
  formatGoalSummary,
  type GoalValues,
  parseNutritionGoal,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import { useNutritionGoal } from './useNutritionGoal'

/** A client's nutrition goal in words, for the places that only tell what it is; or another one that holds on some days. */
export function useGoalTexts(clientId: string, onSomeDays?: GoalValues | null) {
  const { data, isError, refetch } = useNutritionGoal(clientId)
  const basis = useCarbDisplayBasis()
  const values = onSomeDays ?? parseNutritionGoal(data?.current?.values)
  return {
    isKnown: data !== undefined,
    hasFailed: isError && !data,
    retry: refetch,
    /** "2,000 kcal · P 150 g"; null without a goal. */
    summary: values && formatGoalSummary(values, basis),
    /** "on target ±5% (1,900–2,100 kcal)" */
    targetLine:
      values && formatCalorieTargetLine(values, resolveTolerancePct(data?.current, data?.default_tolerance_pct)),
  }
}

import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientDailyTargets } from '@/hooks/goals/useClientDailyTargets'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { queryGroup } from '@/hooks/queryGroup'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { EffectiveMetricDay } from '@/lib/metrics/effectiveMetrics'
import { parseNutritionGoal } from '@/lib/nutrition/macroStatus'
import { effectiveForDisplay } from '@/lib/nutrition/shownCarbs'
import { nutritionDaysQuery } from '@/lib/nutrition-center/cache'
import { nutritionEntries, sumNutritionDays, type WaterTarget } from '@/lib/nutrition-center/days'

/** A year, today included. */
export const DAYS_BACK = 364

const NO_DAYS: EffectiveMetricDay[] = []

/**
 * What a client logged on each day of the last year, with the goals of these days. The carbohydrate is on the
 * organisation's basis. `hasFailed('days' | 'targets' | 'goal')` tells a part that could not be loaded from an empty one.
 */
export function useNutritionCenterData(clientId: string) {
  const basis = useCarbDisplayBasis()
  const to = useClientToday(clientId)
  const from = shiftIsoDate(to, -DAYS_BACK)
  // Before it is known where the client lives, their day may have begun already.
  const days = useQuery(nutritionDaysQuery(clientId, { from, to: shiftIsoDate(to, 1) }))
  const targets = useClientDailyTargets(clientId, from, to)
  const goal = useNutritionGoal(clientId)

  const values = days.data ?? NO_DAYS
  const dailyData = useMemo(() => {
    const shown = effectiveForDisplay({ days: values, weeks: [] }, basis)
    return sumNutritionDays(nutritionEntries(shown.days, to))
  }, [values, to, basis])
  const currentGoal = goal.data?.current
  const goals = useMemo(
    () =>
      currentGoal ? parseNutritionGoal({ ...currentGoal.values, tolerance_pct: currentGoal.tolerance_pct }) : null,
    [currentGoal],
  )
  const { waterFor: waterRangeFor } = targets
  const waterFor = useMemo(
    () =>
      (day: IsoDay): WaterTarget | null => {
        const { min, max } = waterRangeFor(day) ?? {}
        return min != null && max != null && max > 0 ? { low: min, high: max } : null
      },
    [waterRangeFor],
  )

  return {
    dailyData,
    /** The client's current goal; each day is judged by its own (`goalFor`). */
    goals,
    goalFor: targets.goalFor,
    wasPaused: targets.wasPaused,
    waterFor,
    defaultTolerance: targets.defaultTolerance,
    ...queryGroup({ days, targets: targets.query, goal }),
  }
}

import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import { parseNutritionGoal } from '@/lib/nutrition/macroStatus'
import { clientTargetsQuery } from '@/lib/training-log/cache'
import type { TargetDay } from '@/lib/training-log/statistics'

const NO_DAYS: TargetDay[] = []

/** A client's nutrition goal and water target on each day of a range. */
export function useClientDailyTargets(clientId: string, from: IsoDay, to: IsoDay) {
  const query = useQuery(clientTargetsQuery(clientId, { from, to }))
  const days = query.data?.days ?? NO_DAYS

  // Charts compute from these functions, and would do so on every render if they were new each time.
  const lookUps = useMemo(() => {
    const goals = new Map(days.map((day) => [day.date, parseNutritionGoal(day.nutrition)]))
    const paused = new Set(days.flatMap((day) => (day.is_paused ? day.date : [])))
    const water = new Map(days.map((day) => [day.date, day.water ?? null]))
    return {
      goalFor: (date: IsoDay) => goals.get(date) ?? null,
      waterFor: (date: IsoDay) => water.get(date) ?? null,
      wasPaused: (date: IsoDay) => paused.has(date),
    }
  }, [days])

  return { ...lookUps, query, isLoading: query.isLoading, defaultTolerance: query.data?.default_tolerance_pct }
}

/*
 * Derives the figures of the week chosen in `useWeekNav`, and a look-up of days, from data that
 * the caller has already loaded.
 */
import { useMemo } from 'react'
import { fromIsoDate } from '@/lib/base/dates'
import { weekWindow } from '@/lib/nutrition-center/days'
import { type WeekJudging, weekFiguresOf } from '@/lib/nutrition-center/weekFigures'
import type { WeekNav } from './useWeekNav'

interface NutritionWeekSource extends WeekJudging {
  weekStartsOn: number
}

/** What is said about the shown week, and its days by date. */
export function useNutritionWeek({ week, offset }: WeekNav, source: NutritionWeekSource) {
  const { dailyData, goalFor, waterFor, accountDefault, basis, today, weekStartsOn } = source
  // Holds all loaded days, not just the shown week's.
  const byDate = useMemo(() => new Map(dailyData.map((day) => [day.date, day])), [dailyData])
  const figures = useMemo(() => {
    // Offsets count backwards: at `offset` 0 this is last week, at 2 it is three weeks back.
    const before = weekWindow(fromIsoDate(today), weekStartsOn, offset + 1)
    return weekFiguresOf(week, before, { dailyData, goalFor, waterFor, today, accountDefault, basis })
  }, [week, today, weekStartsOn, offset, dailyData, goalFor, waterFor, accountDefault, basis])
  return { byDate, figures }
}

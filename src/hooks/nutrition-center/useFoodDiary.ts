/*
 * Reads a client's food log for a span of days and returns it both flat and grouped.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import { foodDiaryQuery } from '@/lib/nutrition-center/cache'
import { groupFoodDiary } from '@/lib/nutrition-center/diary'
import type { FoodLogEntry } from '@/lib/nutrition-center/foodLog'

/**
 * Shared, so that `days` isn't grouped anew at each render before data comes.
 */
const NO_ENTRIES: FoodLogEntry[] = []

/** What a client ate from one day to another, meal by meal. */
export function useFoodDiary(clientId: string, from: IsoDay, to: IsoDay) {
  const { data, isLoading, isError, error, isFetching, refetch } = useQuery(foodDiaryQuery(clientId, from, to))
  const entries = data ?? NO_ENTRIES
  const days = useMemo(() => groupFoodDiary(entries), [entries])
  // After a failed refetch the earlier data stays, and that isn't told as a failure.
  return { entries, days, isLoading, hasFailed: isError && !data, error, isFetching, retry: refetch }
}

/*
 * Runs the shared food list query for the current organisation and converts each food of the
 * response, leaving its overrides aside.
 */
import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { memoize } from '@/lib/base/memoize'
import type { FoodLibraryResponse } from '@/lib/foods/api'
import { foodListQuery } from '@/lib/foods/cache'
import { toLibraryFood } from '@/lib/foods/normalizeFood'
import type { LibraryFood } from '@/lib/foods/records'

/**
 * One shared array, so `foods` keeps its identity across renders until data arrives.
 */
const NO_FOODS: LibraryFood[] = []
/**
 * Created once, outside the hook, so its results outlive a render.
 */
const libraryFoods = memoize(({ foods }: FoodLibraryResponse) => foods.map(toLibraryFood))

/** Every food as its owner entered it, without what the organisation changed of the platform's. */
export function useFoodLibrary() {
  const {
    data = NO_FOODS,
    isLoading,
    error,
    refetch,
  } = useQuery({
    ...foodListQuery(useOrgId()),
    select: libraryFoods,
  })
  return { foods: data, isLoading, error, refetch }
}

import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { memoize } from '@/lib/base/memoize'
import type { FoodLibraryResponse } from '@/lib/foods/api'
import { foodListQuery } from '@/lib/foods/cache'
import { toLibraryFood } from '@/lib/foods/normalizeFood'
import type { LibraryFood } from '@/lib/foods/records'
import { useFoodChanges, useTogglePreferredFood } from './useFoodChanges'

const NO_FOODS: LibraryFood[] = []
const libraryFoods = memoize(({ foods }: FoodLibraryResponse) => foods.map(toLibraryFood))

/** Every food as its owner entered it, without the organisation's changes, and the ways to change the library. */
export function useFoodLibrary() {
  const { data, isLoading, error, refetch } = useQuery({ ...foodListQuery(useOrgId()), select: libraryFoods })
  return {
    foods: data ?? NO_FOODS,
    isLoading,
    error,
    refetch,
    ...useFoodChanges(),
    togglePreferred: useTogglePreferredFood(),
  }
}

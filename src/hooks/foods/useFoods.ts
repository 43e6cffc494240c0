import { type UseQueryResult, useInfiniteQuery, useQueries, useQuery } from '@tanstack/react-query'
import { useEffect, useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { memoize } from '@/lib/base/memoize'
import type { FoodFilters, FoodLibraryResponse } from '@/lib/foods/api'
import { foodListQuery, foodPagesQuery, foodPickerQuery, foodQuery, retryFailedFoods } from '@/lib/foods/cache'
import { mergeOverrides } from '@/lib/foods/normalizeFood'
import type { FoodOverride, NormalizedFood } from '@/lib/foods/records'

/*
 * Foods with what the organisation changed of them. Every answer of the server brings the changes along, so that no
 * list can show a food without them.
 */

const NO_FOODS: NormalizedFood[] = []
const NO_OVERRIDES: FoodOverride[] = []
/** Once for each answer, however many views read it: the whole library can be thousands of foods. */
const mergedFoods = memoize(({ foods, overrides }: FoodLibraryResponse) => mergeOverrides(foods, overrides))
const mergedList = memoize((response: FoodLibraryResponse) => ({ ...response, foods: mergedFoods(response) }))

/** The whole library, or the best matches of a search (`FOOD_SEARCH_LIMIT`) in the server's order. */
export function useFoodWithOverrides(search?: string) {
  const { data, isLoading, isError, refetch } = useQuery({ ...foodListQuery(useOrgId(), search), select: mergedList })
  return {
    foods: data?.foods ?? NO_FOODS,
    overrides: data?.overrides ?? NO_OVERRIDES,
    isLoading,
    isError,
    refetch,
  }
}

/** The library in pages of 50, for lists that load more while they are scrolled. */
export function usePagedFoods(filters: FoodFilters) {
  const query = useInfiniteQuery(foodPagesQuery(useOrgId(), withoutEmpty(filters)))
  const foods = useMemo(() => query.data?.pages.flatMap(mergedFoods) ?? NO_FOODS, [query.data])
  return {
    foods,
    total: query.data?.pages[0]?.meta?.total ?? 0,
    hasMore: query.hasNextPage,
    loadMore: () => {
      if (query.hasNextPage && !query.isFetchingNextPage) query.fetchNextPage()
    },
    isLoading: query.isLoading,
    isFetchingMore: query.isFetchingNextPage,
    isError: query.isError,
    refetch: query.refetch,
  }
}

/** The same question gets the same pages, whichever way it leaves a filter out. */
const withoutEmpty = ({ search, categories, source, favourites, prepStates }: FoodFilters): FoodFilters => ({
  search: search?.trim() || undefined,
  categories: categories?.length ? categories : undefined,
  source,
  favourites: favourites || undefined,
  prepStates: prepStates?.length ? prepStates : undefined,
})

interface HydratedFoods {
  foods: NormalizedFood[]
  isHydrating: boolean
  /** Some are missing because they could not be loaded; `retryFailedFoods` asks for them again. */
  hasFailed: boolean
}

/** The foods with these ids, archived ones too, in no set order. Each is loaded once, whoever asks for it. */
export function useHydratedFoods(foodIds: string[]): HydratedFoods {
  const orgId = useOrgId()
  const wanted = [...new Set(foodIds)].filter(Boolean).sort().join(',')
  const ids = useMemo(() => wanted.split(',').filter(Boolean), [wanted])
  // biome-ignore lint/correctness/useExhaustiveDependencies: another list of ids is the moment to try again
  useEffect(() => {
    retryFailedFoods(orgId)
  }, [orgId, ids])
  // A plan's editor has a thousand of them, and renders with every key.
  const queries = useMemo(() => ids.map((id) => ({ ...foodQuery(orgId, id), select: mergedFoods })), [orgId, ids])
  return useQueries({ queries, combine: hydrated })
}

const hydrated = (results: UseQueryResult<NormalizedFood[]>[]) => ({
  foods: results.flatMap(({ data }) => data ?? []),
  isHydrating: results.some(({ isLoading }) => isLoading),
  hasFailed: results.some(({ isLoadingError }) => isLoadingError),
})

/** The best matches for a picker; while nothing is typed, the first foods of the library. */
export function useFoodPickerSearch(term: string, { limit = 12, enabled = true } = {}) {
  const orgId = useOrgId()
  const query = foodPickerQuery(orgId, term.trim(), limit)
  const { data, isLoading, isFetching, isPlaceholderData, isError } = useQuery({
    ...query,
    enabled: enabled && Boolean(orgId),
    select: mergedFoods,
  })
  const foods = data ?? NO_FOODS
  /** What was found for these words before stands while they are asked for anew. */
  const isSearching = isFetching && (isPlaceholderData || foods.length === 0)
  return { foods, isLoading, isSearching, isError }
}

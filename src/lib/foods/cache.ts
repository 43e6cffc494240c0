import { type InfiniteData, infiniteQueryOptions, keepPreviousData, queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { nutritionPlansChanged, recipesChanged } from '@/lib/nutrition/cache'
import { FOOD_PAGE_SIZE, type FoodFilters, type FoodLibraryResponse, fetchFoodLibrary, searchBrandedFoods } from './api'
import { mergeOverrides } from './normalizeFood'
import type { Food, NormalizedFood } from './records'

/** A search in the food database gets at most this many matches. */
export const FOOD_SEARCH_LIMIT = 100

const foodKeys = {
  all: ['food_library'] as const,
  of: (orgId: string, ...more: unknown[]) => [...foodKeys.all, orgId, ...more] as const,
  allPages: (orgId: string) => foodKeys.of(orgId, 'pages'),
  allById: (orgId: string) => foodKeys.of(orgId, 'by-id'),
  branded: ['off_branded_search'] as const,
}

/** The whole library, or the matches of a search in the server's order. */
export const foodListQuery = (orgId: string, search = '') =>
  queryOptions({
    queryKey: foodKeys.of(orgId, 'list', search),
    queryFn: ({ signal }) => fetchFoodLibrary(orgId, search ? { search, limit: FOOD_SEARCH_LIMIT } : {}, signal),
    enabled: Boolean(orgId),
    // Comparing thousands of foods with their predecessors takes longer than drawing a page of them.
    structuralSharing: false,
    // Each editor reads the list when it opens. Thousands of foods, fetched anew, would hold up the first letters in it.
    staleTime: 60_000,
  })

export const foodPagesQuery = (orgId: string, filters: FoodFilters) =>
  infiniteQueryOptions({
    queryKey: [...foodKeys.allPages(orgId), filters] as const,
    queryFn: ({ pageParam: page, signal }) =>
      fetchFoodLibrary(orgId, { ...filters, page, limit: FOOD_PAGE_SIZE }, signal),
    initialPageParam: 1,
    getNextPageParam: ({ meta }) => (meta?.has_more ? meta.page + 1 : undefined),
    enabled: Boolean(orgId),
    staleTime: 60_000,
  })

/**
 * The few foods that a picker offers: the best matches, or the first of the library while nothing is typed. Asked anew
 * each time: a food that is missing in a plan is added in another tab.
 */
export const foodPickerQuery = (orgId: string, search: string, limit: number) =>
  queryOptions({
    queryKey: foodKeys.of(orgId, 'picker', search, limit),
    queryFn: ({ signal }) => fetchFoodLibrary(orgId, search ? { search, limit } : { page: 1, limit }, signal),
    enabled: Boolean(orgId),
    staleTime: 0,
    placeholderData: keepPreviousData,
  })

/** One food by its id, archived or not. Those asked for at the same moment travel together. */
export const foodQuery = (orgId: string, foodId: string) =>
  queryOptions({
    queryKey: [...foodKeys.allById(orgId), foodId] as const,
    queryFn: () => loadTogether(orgId, foodId),
    enabled: Boolean(orgId),
    staleTime: 5 * 60_000,
  })

/** Packaged products. The service behind it is somebody else's: it is asked once, and only when somebody wants to know. */
export const brandedSearchQuery = (orgId: string, term: string) =>
  queryOptions({
    queryKey: [...foodKeys.branded, orgId, term] as const,
    queryFn: ({ signal }) => searchBrandedFoods(orgId, term, 30, signal),
    enabled: Boolean(orgId) && term.length >= 2,
    staleTime: 30 * 60_000,
    gcTime: 60 * 60_000,
    retry: false,
    refetchOnWindowFocus: false,
  })

const IDS_PER_REQUEST = 100
const gathering = new Map<string, Map<string, (found: Promise<FoodLibraryResponse>) => void>>()

function loadTogether(orgId: string, foodId: string): Promise<FoodLibraryResponse> {
  if (!gathering.has(orgId)) {
    gathering.set(orgId, new Map())
    // A task and no microtask: after a failure each food is tried again by a timer of its own, all at the same time.
    setTimeout(() => loadGathered(orgId))
  }
  return new Promise((answer) => gathering.get(orgId)!.set(foodId, answer))
}

function loadGathered(orgId: string) {
  const asked = [...gathering.get(orgId)!]
  gathering.delete(orgId)
  for (let start = 0; start < asked.length; start += IDS_PER_REQUEST) {
    const together = asked.slice(start, start + IDS_PER_REQUEST)
    const loaded = fetchFoodLibrary(orgId, { ids: together.map(([id]) => id) })
    for (const [id, answer] of together) answer(loaded.then((response) => onlyFood(response, id)))
  }
}

const onlyFood = ({ foods, overrides }: FoodLibraryResponse, id: string): FoodLibraryResponse => ({
  foods: foods.filter((food) => food.id === id),
  overrides: overrides.filter((override) => override.platform_food_id === id),
})

/** The foods with these ids, for what is worked out outside a view; it fails when one can't be loaded. */
export async function loadFoods(orgId: string, foodIds: string[]): Promise<NormalizedFood[]> {
  const responses = await Promise.all(foodIds.map((id) => queryClient.fetchQuery(foodQuery(orgId, id))))
  return responses.flatMap(({ foods, overrides }) => mergeOverrides(foods, overrides))
}

/** Foods that could not be loaded are asked for again. */
export const retryFailedFoods = (orgId: string) =>
  queryClient.refetchQueries({
    queryKey: foodKeys.allById(orgId),
    type: 'active',
    predicate: ({ state }) => state.status === 'error',
  })

/** A food or a customisation was made, changed, removed or imported: every list of foods reads anew. */
export const foodsChanged = () =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: foodKeys.all }),
    // A product may be in the library now.
    queryClient.invalidateQueries({ queryKey: foodKeys.branded }),
    // They have the allergens of their foods.
    recipesChanged(),
    nutritionPlansChanged(),
  ])

/** The organisation marked a food. Only paged lists need their server for it: marked foods come first there. */
export function foodPreferenceChanged(orgId: string, foodId: string, isPreferred: boolean) {
  const mark = (food: Food) => (food.id === foodId ? { ...food, is_preferred: isPreferred } : food)
  const marked = (response: FoodLibraryResponse) => ({ ...response, foods: response.foods.map(mark) })
  queryClient.setQueriesData<FoodLibraryResponse | InfiniteData<FoodLibraryResponse>>(
    { queryKey: foodKeys.of(orgId) },
    (cached) => cached && ('pages' in cached ? { ...cached, pages: cached.pages.map(marked) } : marked(cached)),
  )
  return queryClient.invalidateQueries({ queryKey: foodKeys.allPages(orgId) })
}

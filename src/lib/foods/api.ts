import type { ChangeSince } from '@/lib/base/objects'
import type { ApiEnvelope } from '@/lib/core/apiError'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import type { BrandedProduct, BrandedSearchResult, BrandedVerification } from './branded'
import type { Food, FoodFilters, FoodOverride } from './records'

export type { FoodFilters }

export const FOOD_PAGE_SIZE = 50

export interface FoodLibraryQuery extends FoodFilters {
  includeArchived?: boolean
  overridesOnly?: boolean
  /** Also finds archived foods, because plans keep them. */
  ids?: string[]
  /** From 1. The filters other than the search need a page. */
  page?: number
  limit?: number
}

export interface FoodLibraryResponse {
  foods: Food[]
  overrides: FoodOverride[]
  /** Comes with a page. */
  meta?: { page: number; has_more: boolean; total: number }
}

/** The platform's foods and the organisation's own, and what it changed of the platform's. Complete without a limit. */
export async function fetchFoodLibrary(
  orgId: string,
  query: FoodLibraryQuery = {},
  signal?: AbortSignal,
): Promise<FoodLibraryResponse> {
  const { search, page } = query
  const isLimited = query.limit !== undefined || Boolean(search) || page !== undefined
  const asked = {
    org_id: orgId,
    include_archived: query.includeArchived && '1',
    overrides_only: query.overridesOnly && '1',
    ids: query.ids?.join(','),
    search,
    ...(page !== undefined && {
      page: String(page),
      categories: query.categories?.join(','),
      source: query.source,
      favourites: query.favourites && '1',
      prep_states: query.prepStates?.join(','),
    }),
    limit: isLimited && String(query.limit ?? FOOD_PAGE_SIZE),
  }
  const sent = Object.fromEntries(Object.entries(asked).filter(([, value]) => value))
  return (await apiGet<FoodLibraryResponse>('/food-library', sent, { signal })).data
}

/** What a food is made or changed with. */
export type FoodBody = Partial<Omit<Food, 'created_at' | 'updated_at'>>

export const createFood = async (food: FoodBody): Promise<Food> => (await apiPost<Food>('/food-library', food)).data

export const updateFood = async (foodId: string, changes: ChangeSince<FoodBody>): Promise<Food> =>
  (await apiPatch<Food>(path`/food-library/${foodId}`, changes)).data

/** The ids of the organisation's tags on a food of its own. */
export const fetchFoodTags = async (foodId: string): Promise<string[]> =>
  (await apiGet<string[]>(path`/food-library/${foodId}/tags`)).data

export async function saveFoodTags(foodId: string, tagIds: string[], seen: string[] = []): Promise<void> {
  await apiPut(path`/food-library/${foodId}/tags`, { tag_ids: tagIds, seen_tag_ids: seen })
}

export async function favouriteFood(foodId: string, orgId: string): Promise<void> {
  await apiPost(path`/food-library/${foodId}/favourite`, { org_id: orgId })
}

export async function unfavouriteFood(foodId: string, orgId: string): Promise<void> {
  await apiDelete(path`/food-library/${foodId}/favourite?org_id=${orgId}`)
}

/** The parts of a platform food that an organisation replaces. */
export type FoodOverrideData = Omit<FoodOverride, 'id' | 'org_id' | 'platform_food_id'>

export const createFoodOverride = async (override: Omit<FoodOverride, 'id'>): Promise<FoodOverride> =>
  (await apiPost<FoodOverride>('/food-overrides', override)).data

export const updateFoodOverride = async (overrideId: string, changes: FoodOverrideData): Promise<FoodOverride> =>
  (await apiPatch<FoodOverride>(path`/food-overrides/${overrideId}`, changes)).data

export async function deleteFoodOverride(overrideId: string): Promise<void> {
  await apiDelete(path`/food-overrides/${overrideId}`)
}

/** Packaged products by product or brand name, from the product service. */
export async function searchBrandedFoods(
  orgId: string,
  search: string,
  limit = 30,
  signal?: AbortSignal,
): Promise<BrandedSearchResult> {
  const query = { org_id: orgId, q: search, limit: String(limit) }
  const { data } = await apiGet<Partial<BrandedSearchResult>>('/food-library/off-search', query, { signal })
  return { ...data, products: data.products ?? [] }
}

/** Starts the check of a product's label, which ends with a food of the library or with a question to the coach. */
export const verifyBrandedFood = async (
  orgId: string,
  { barcode, name, brand }: Pick<BrandedProduct, 'barcode' | 'name' | 'brand'>,
): Promise<BrandedVerification> =>
  (await apiPost<BrandedVerification>('/food-library/branded/verify', { org_id: orgId, barcode, name, brand })).data

export const fetchBrandedVerification = async (id: string): Promise<BrandedVerification> =>
  (await apiGet<BrandedVerification>(path`/food-library/branded/verifications/${id}`)).data

/** Saves the product with the values read from its label ("ai"), or with those of Open Food Facts ("off"). */
export const resolveBrandedVerification = async (id: string, choice: 'ai' | 'off'): Promise<BrandedVerification> =>
  (await apiPost<BrandedVerification>(path`/food-library/branded/verifications/${id}/resolve`, { choice })).data

/** One batch of a public food composition file. */
export interface FoodImportBatch {
  org_id: string
  foods: unknown[]
  /** Where the foods come from, such as "usda_foundation". */
  source_type: string
  force_insert: boolean
}

/** What became of a batch. */
export interface FoodImportReply {
  error?: unknown
  summary?: Partial<Record<'inserted' | 'replaced' | 'merged' | 'skipped' | 'errors', number>>
  categoryBreakdown?: Record<string, number>
  macroGroupBreakdown?: Record<string, number>
}

export const importFoods = (batch: FoodImportBatch): Promise<ApiEnvelope & FoodImportReply> =>
  apiPost<unknown, FoodImportReply>('/import-foods', batch)

import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { createFood, fetchFoodLibrary, updateFood } from '@/lib/foods/api'
import { computeAutoTags, valuesPer100g } from '@/lib/foods/autoTags'
import { parseCuratedCsv, toCuratedFood } from '@/lib/foods/curatedFoods'
import { normalizeFoodName } from '@/lib/foods/names'
import type { Food } from '@/lib/foods/records'

/*
 * What the operator does with the foods that every organisation sees. They belong to the platform's own organisation.
 */

const BATCH_SIZE = 50
const messageOf = (error: unknown) => (error instanceof Error && error.message) || 'Unknown error'

function* batchesOf<T>(items: T[]) {
  for (let start = 0; start < items.length; start += BATCH_SIZE) yield items.slice(start, start + BATCH_SIZE)
}

/** The curated list as it is served with the application. */
export async function fetchCuratedFoods() {
  const response = await fetch('/data/curated-foods.csv')
  if (!response.ok) throw new Error('Failed to fetch CSV file')
  return parseCuratedCsv(await response.text()).map(toCuratedFood)
}

export interface CuratedImportResult {
  importedCount: number
  /** Foods that the catalogue had already. They stay as they are. */
  knownCount: number
  errors: string[]
}

/** Brings the curated foods that are missing into the catalogue. One that fails holds up no other. */
export async function importCuratedFoods(): Promise<CuratedImportResult> {
  const listed = await fetchCuratedFoods()
  if (listed.length === 0) throw new Error('No valid foods found in CSV')
  const { foods } = await fetchFoodLibrary(FALLBACK_ORG_ID, { includeArchived: true })
  const known = new Set(foods.map((food) => normalizeFoodName(food.name)))
  const missing = listed.filter((food) => !known.has(normalizeFoodName(food.name)))
  const result: CuratedImportResult = { importedCount: 0, knownCount: listed.length - missing.length, errors: [] }
  for (const batch of batchesOf(missing)) {
    const outcomes = await Promise.allSettled(batch.map((food) => createFood({ ...food, org_id: FALLBACK_ORG_ID })))
    const failed = outcomes.find((outcome) => outcome.status === 'rejected')
    result.importedCount += outcomes.filter((outcome) => outcome.status === 'fulfilled').length
    if (failed) result.errors.push(`Batch insert error: ${messageOf(failed.reason)}`)
  }
  return result
}

export interface TagRecomputeProgress {
  current: number
  total: number
  currentFood: string
}

export interface TagRecomputeResult {
  processedCount: number
  updatedCount: number
  errors: string[]
}

/** Gives every platform food the automatic tags that it lacks. None is taken away: the operator may have set it. */
export async function recomputePlatformFoodTags(
  onProgress: (progress: TagRecomputeProgress) => void,
): Promise<TagRecomputeResult> {
  const { foods } = await fetchFoodLibrary(FALLBACK_ORG_ID).catch((error) => {
    throw new Error(`Failed to fetch foods: ${messageOf(error)}`)
  })
  const result: TagRecomputeResult = { processedCount: foods.length, updatedCount: 0, errors: [] }
  for (const [index, food] of foods.entries()) {
    onProgress({ current: index + 1, total: foods.length, currentFood: food.name })
    const tags = withAutoTags(food)
    if (tags.length === food.tags_json.length) continue
    try {
      await updateFood(food.id, { tags_json: tags })
      result.updatedCount += 1
    } catch (error) {
      result.errors.push(`Failed to update food ${food.id}: ${messageOf(error)}`)
    }
  }
  return result
}

/** The computed tags first, then those that only the record has. */
function withAutoTags(food: Food): string[] {
  const values = valuesPer100g(food.nutrients_per_gram_json, food.micronutrients_json)
  const computed = computeAutoTags(food.category || 'other', food.name, values, food.allergens_json)
  return [...new Set([...computed, ...food.tags_json])]
}

/*
 * Wraps the server's endpoints for nutrition plans, recipes and recipe photos in typed functions.
 * Each one builds a path and a query or body, hands it to a request helper and unwraps `data`, or
 * returns nothing for deletions and favourites. No state is kept and no error is caught, so a
 * failed request rejects at the caller, who also has to refresh any cached lists. The generation
 * of many photos runs as a job, which is started, asked about and cancelled by separate calls.
 */
import { type ChangeSince, withoutEmpty } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, apiPostForm, path } from '@/lib/core/request'
import type { NutritionPlan, NutritionPlanFilters } from './plans'
import type { Recipe, RecipeImageJob } from './recipes'

/** Templates of the organisation ("org"), of the platform ("system") or both. */
export type PlanScope = 'system' | 'org' | 'all'

export interface NutritionPlanQuery extends Pick<NutritionPlanFilters, 'planType' | 'status'> {
  scope?: PlanScope
}

export async function fetchNutritionPlans(
  orgId: string,
  { scope, planType, status }: NutritionPlanQuery = {},
): Promise<NutritionPlan[]> {
  // Filters that are not set are left out of the query, so a call without filters sends the
  // organisation alone. `planType` becomes `plan_type` on the way.
  const query = { org_id: orgId, ...withoutEmpty({ scope, plan_type: planType, status }) }
  return (await apiGet<NutritionPlan[]>('/nutrition-plans', query)).data
}

export async function fetchNutritionPlan(planId: string): Promise<NutritionPlan> {
  return (await apiGet<NutritionPlan>(path`/nutrition-plans/${planId}`)).data
}

/**
 * The result is the plan as the server returns it; use this rather than the partial one that was
 * passed in.
 */
export async function createNutritionPlan(plan: Partial<NutritionPlan>): Promise<NutritionPlan> {
  return (await apiPost<NutritionPlan>('/nutrition-plans', plan)).data
}

/**
 * Only what is in `changes` is sent, so a field left out of it is not mentioned to the server at
 * all.
 */
export async function updateNutritionPlan(planId: string, changes: ChangeSince<NutritionPlan>): Promise<NutritionPlan> {
  return (await apiPatch<NutritionPlan>(path`/nutrition-plans/${planId}`, changes)).data
}

export async function deleteNutritionPlan(planId: string): Promise<void> {
  await apiDelete(path`/nutrition-plans/${planId}`)
}

/** The organisation's recipes and the platform's. */
export const fetchRecipes = async (orgId: string, signal?: AbortSignal): Promise<Recipe[]> =>
  (await apiGet<Recipe[]>('/recipes', { org_id: orgId }, { signal })).data

export const createRecipe = async (recipe: Partial<Recipe>): Promise<Recipe> =>
  (await apiPost<Recipe>('/recipes', recipe)).data

export const updateRecipe = async (recipeId: string, changes: ChangeSince<Recipe>): Promise<Recipe> =>
  (await apiPatch<Recipe>(path`/recipes/${recipeId}`, changes)).data

export async function deleteRecipe(recipeId: string): Promise<void> {
  await apiDelete(path`/recipes/${recipeId}`)
}

export async function favouriteRecipe(recipeId: string, orgId: string): Promise<void> {
  await apiPost(path`/recipes/${recipeId}/favourite`, { org_id: orgId })
}

export async function unfavouriteRecipe(recipeId: string, orgId: string): Promise<void> {
  // The organisation goes into the query string here, while `favouriteRecipe` sends it in the
  // body.
  await apiDelete(path`/recipes/${recipeId}/favourite?org_id=${orgId}`)
}

/** Without a photo on the screen it replaces none. */
export async function generateRecipeImage<Result = unknown>(recipeId: string, hasPhoto: boolean): Promise<Result> {
  // Null is sent on purpose: `replaces: null` says that no photo was there, while a missing key
  // says nothing about it. Leaving the key out in both cases would lose that difference.
  const body = hasPhoto ? {} : { replaces: null }
  return (await apiPost<Result>(path`/recipes/${recipeId}/generate-image`, body)).data
}

/** The same for a photo of one's own. */
export async function uploadRecipeImage<Result = unknown>(
  recipeId: string,
  image: File,
  hasPhoto: boolean,
): Promise<Result> {
  const form = new FormData()
  // A form turns null into the text "null", so the field is appended as plain text, and not at all
  // when there is a photo.
  if (!hasPhoto) form.append('replaces', '')
  form.append('image', image)
  return (await apiPostForm<Result>(path`/recipes/${recipeId}/image`, form)).data
}

/**
 * Answers with the job, not with photos. Its `RecipeImageJob` can be fetched again by organisation
 * or by job id.
 */
export async function generateRecipeImages(orgId: string): Promise<RecipeImageJob> {
  return (await apiPost<RecipeImageJob>('/recipes/generate-images', { org_id: orgId })).data
}

/**
 * Needs no job id, so it also serves a caller that did not start the job. The answer can be null.
 */
export async function fetchRecipeImageJobStatus(orgId: string): Promise<RecipeImageJob | null> {
  return (await apiGet<RecipeImageJob | null>('/recipes/image-job', { org_id: orgId })).data
}

/**
 * Takes the organisation besides the job id, unlike `fetchRecipeImageJob`.
 */
export async function cancelRecipeImageJob(jobId: string, orgId: string): Promise<RecipeImageJob> {
  return (await apiPost<RecipeImageJob>(path`/recipes/image-job/${jobId}/cancel`, { org_id: orgId })).data
}

/**
 * This path starts with `/recipe-image-jobs`, not with `/recipes/image-job` as the other two do.
 */
export async function fetchRecipeImageJob(jobId: string): Promise<RecipeImageJob> {
  return (await apiGet<RecipeImageJob>(path`/recipe-image-jobs/${jobId}`)).data
}

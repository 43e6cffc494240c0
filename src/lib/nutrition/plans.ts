import type { ContentRevision } from '@/lib/base/revisions'
import { matchesSearch } from '@/lib/base/search'
import { detectAllergens } from './allergens'
import type { Macros, NutritionPlanContent, PlanType } from './planContent'
import { nutritionPlanDayAverages, planFoodLines } from './planDays'
import { tagKey } from './recipes'

/** A plan template of the coach's library or of the platform. */
export interface NutritionPlan extends PlanMacros, ContentRevision {
  id: string
  org_id: string
  name: string
  plan_type: PlanType
  status: string
  description: string | null
  image_url: string | null
  content_json: NutritionPlanContent
  detected_allergens_json: string[] | null
  /** Names of the plan's tags. */
  tags_json: string[] | null
  created_at: string
  updated_at: string
}

/** What a day of the plan holds on average, as last saved. */
export type PlanMacros = { [Macro in keyof Macros]: number | null }

/** What a coach saves; allergens follow from the content, and macros too where it has days. */
export interface NutritionPlanInput {
  name: string
  plan_type: PlanType
  status?: string
  description?: string | null
  image_url?: string | null
  content_json: NutritionPlanContent
  tags_json?: string[]
  /** What a written plan is said to hold: its text can't be counted. */
  macros?: PlanMacros
}

export const nutritionPlanBody = (orgId: string, plan: NutritionPlanInput) => ({
  org_id: orgId,
  name: plan.name,
  plan_type: plan.plan_type,
  status: plan.status ?? 'draft',
  description: plan.description,
  image_url: plan.image_url,
  ...plan.macros,
  ...contentFields(plan.content_json),
  tags_json: plan.tags_json ?? [],
})

/** For a new template of the organisation with the same content. */
export const copyOfTemplate = (
  { id, created_at, updated_at, revision, ...plan }: NutritionPlan,
  org_id: string,
): Omit<NutritionPlan, 'id' | 'created_at' | 'updated_at'> => ({
  ...plan,
  org_id,
  name: `${plan.name} (Copy)`,
  status: 'draft',
})

/** The fields given, and with a new content the macros and allergens that follow from it. */
export function nutritionPlanChanges({ content_json, ...fields }: Partial<NutritionPlanInput>) {
  const { name, plan_type, status, description, image_url, tags_json } = fields
  const given = Object.entries({ name, plan_type, status, description, image_url, tags_json }).filter(
    ([, value]) => value !== undefined,
  )
  const changes: Partial<NutritionPlan> = Object.fromEntries(given)
  return { ...changes, ...(content_json !== undefined && contentFields(content_json)) }
}

/** A content with the macros and allergens that follow from it. */
export const contentFields = (content: NutritionPlanContent) => ({
  content_json: content,
  // Zeros would stand in the place of what a written plan was said to hold.
  ...(content.days?.length && nutritionPlanDayAverages(content)),
  detected_allergens_json: detectAllergens(planFoodLines(content)),
})

export interface NutritionPlanFilters {
  source?: 'system' | 'coach' | 'all'
  planType?: string
  status?: string
  minCalories?: number
  maxCalories?: number
  minProtein?: number
  maxProtein?: number
  search?: string
  excludeAllergens?: string[]
  tags?: string[]
}

/** The filters that the server doesn't know. A limit of 0 is a limit. */
export function filterNutritionPlans(plans: NutritionPlan[], filters: NutritionPlanFilters): NutritionPlan[] {
  const { minCalories, maxCalories, minProtein, maxProtein, excludeAllergens = [] } = filters
  const tags = new Set(filters.tags?.map(tagKey))
  return plans.filter(
    (plan) =>
      atLeast(plan.calories, minCalories) &&
      atMost(plan.calories, maxCalories) &&
      atLeast(plan.protein, minProtein) &&
      atMost(plan.protein, maxProtein) &&
      matchesSearch(filters.search ?? '', plan.name) &&
      !excludeAllergens.some((key) => plan.detected_allergens_json?.includes(key)) &&
      (!tags.size || (plan.tags_json ?? []).some((tag) => tags.has(tagKey(tag)))),
  )
}

/** A plan without a figure counts as 0 against a lower limit, and passes an upper one. */
const atLeast = (value: number | null, limit?: number) => limit === undefined || Number(value ?? 0) >= limit
const atMost = (value: number | null, limit?: number) => limit === undefined || value == null || Number(value) <= limit

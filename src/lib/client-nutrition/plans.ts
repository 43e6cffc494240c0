import type { ChangeSince } from '@/lib/base/objects'
import type { ContentRevision, Following } from '@/lib/base/revisions'
import type { ClientPlanType, NutritionPlanContent } from '@/lib/nutrition/planContent'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import type { NutritionPlan, PlanMacros } from '@/lib/nutrition/plans'

export interface ClientNutritionPlan extends PlanMacros, ContentRevision {
  id: string
  client_id: string
  org_id: string
  name: string
  plan_type: ClientPlanType
  mode: string
  /** The template that it was copied from. */
  source_nutrition_plan_id: string | null
  content_json: NutritionPlanContent
  description: string | null
  start_date: string | null
  end_date: string | null
  status: string
  /** The plan that the client follows now; one at most. */
  is_main: boolean
  /** "override" marks a plan that serves a diet strategy. */
  plan_category?: string | null
  created_at: string
  updated_at?: string
}

/** Plans that the automatic builder made are plans of days and foods like any other. */
export const isStructuredPlan = ({ plan_type }: Pick<ClientNutritionPlan, 'plan_type'>) =>
  plan_type === 'structured' || plan_type === 'smart_builder'

export type NewClientNutritionPlan = Pick<ClientNutritionPlan, 'client_id' | 'org_id' | 'name' | 'plan_type'> &
  Partial<
    Pick<
      ClientNutritionPlan,
      'id' | 'mode' | 'source_nutrition_plan_id' | 'content_json' | 'description' | 'start_date' | keyof PlanMacros
    >
  >

/** A zero says as little as nothing. */
const givenMacros = ({ calories, protein, carbs, fats, fiber }: PlanMacros): PlanMacros => ({
  calories: calories || null,
  protein: protein || null,
  carbs: carbs || null,
  fats: fats || null,
  fiber: fiber || null,
})

/** A client's copy of a template. */
export const copyForClient = (
  template: NutritionPlan,
  { client_id, org_id }: Pick<ClientNutritionPlan, 'client_id' | 'org_id'>,
): NewClientNutritionPlan => ({
  client_id,
  org_id,
  name: template.name,
  plan_type: template.plan_type,
  mode: 'copy',
  source_nutrition_plan_id: template.id,
  content_json: template.content_json,
  description: template.description || null,
  ...givenMacros(template),
})

/**
 * For another plan with the same content: all but what is said of this one alone. Its files are shared: they stay as long
 * as one plan names them.
 */
export function copyOfPlan(plan: ClientNutritionPlan): NewClientNutritionPlan {
  const { id, created_at, updated_at, revision, status, start_date, end_date, is_main, plan_category, ...content } =
    plan
  return { ...content, ...givenMacros(plan), mode: 'copy' }
}

/** The record to create. No macros are worked out here: a plan given without them has none. */
export const clientNutritionPlanBody = ({ client_id: _, ...plan }: NewClientNutritionPlan, clientToday: string) => ({
  ...plan,
  mode: plan.mode ?? 'copy',
  source_nutrition_plan_id: plan.source_nutrition_plan_id ?? null,
  content_json: plan.content_json ?? {},
  description: plan.description ?? null,
  calories: plan.calories ?? null,
  protein: plan.protein ?? null,
  carbs: plan.carbs ?? null,
  fats: plan.fats ?? null,
  fiber: plan.fiber ?? null,
  start_date: plan.start_date ?? clientToday,
  status: 'active',
})

export type ClientNutritionPlanChanges = ChangeSince<
  Pick<
    ClientNutritionPlan,
    'name' | 'content_json' | 'status' | 'description' | 'start_date' | 'end_date' | keyof PlanMacros
  >
> &
  Following

/** The fields given; new days bring the macros that follow from them, unless the caller gives macros itself. */
export function clientNutritionPlanChanges({ was, ...changes }: Partial<ClientNutritionPlanChanges>) {
  const { name, content_json, status, description, calories, protein, carbs, fats, fiber, start_date, end_date } =
    changes
  const fields = {
    name,
    content_json,
    status,
    description,
    calories,
    protein,
    carbs,
    fats,
    fiber,
    start_date,
    end_date,
    follows: changes.follows,
  }
  const given = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
  const followsFromDays = Boolean(content_json?.days?.length) && calories === undefined
  return { ...(followsFromDays && nutritionPlanDayAverages(content_json)), ...given, was }
}

/** The plan that a client follows: the main one, else the newest active one that serves no diet strategy. */
export function activeClientNutritionPlan<
  Plan extends Pick<ClientNutritionPlan, 'is_main' | 'status' | 'plan_category' | 'created_at'>,
>(plans: Plan[]): Plan | undefined {
  const active = plans.filter((plan) => plan.status === 'active' && plan.plan_category !== 'override')
  const main = active.find((plan) => plan.is_main)
  if (main) return main
  return active.reduce<Plan | undefined>(
    (newest, plan) => (!newest || (plan.created_at ?? '') > (newest.created_at ?? '') ? plan : newest),
    undefined,
  )
}

/** An earlier version of a client's plan. */
export interface NutritionPlanSnapshot extends PlanMacros {
  id: string
  plan_id: string
  client_id: string
  org_id: string
  content_json: NutritionPlanContent
  /** "manual" versions have a name and are never cleared away. */
  snapshot_type: 'auto' | 'manual'
  label: string | null
  created_at: string
}

export type NewNutritionPlanSnapshot = Omit<NutritionPlanSnapshot, 'id' | 'created_at'>

/** So many automatic versions of a plan are kept; the oldest go. */
export const MAX_AUTO_SNAPSHOTS = 10

/** Plans in use, earlier ones, and those that serve a diet strategy, each in the order given. */
export function clientPlanGroups<Plan extends Pick<ClientNutritionPlan, 'status' | 'plan_category'>>(plans: Plan[]) {
  const own = plans.filter((plan) => plan.plan_category !== 'override')
  return {
    active: own.filter((plan) => plan.status === 'active'),
    past: own.filter((plan) => plan.status !== 'active'),
    overrides: plans.filter((plan) => plan.plan_category === 'override'),
  }
}

/** The plan that is shown first. */
export function planToShow(plans: ClientNutritionPlan[]): ClientNutritionPlan | undefined {
  const { active } = clientPlanGroups(plans)
  return active.find((plan) => plan.is_main) ?? active[0]
}

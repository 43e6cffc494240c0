import {
  createNutritionPlanSnapshot,
  deleteNutritionPlanSnapshot,
  fetchNutritionPlanSnapshots,
} from '@/lib/client-nutrition/api'
import { nutritionPlanSnapshotsChanged } from '@/lib/client-nutrition/cache'
import { type ClientNutritionPlan, MAX_AUTO_SNAPSHOTS } from '@/lib/client-nutrition/plans'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import type { PlanMacros } from '@/lib/nutrition/plans'

/**
 * Keeps a version of a plan before another content takes its place: the stored one, unless another is given. */
export async function keepPlanVersion(
  plan: ClientNutritionPlan,
  content: NutritionPlanContent = plan.content_json,
  macros: Partial<PlanMacros> = {},
) {
  const { id: plan_id, client_id, org_id, calories, protein, carbs, fats, fiber } = plan
  await createNutritionPlanSnapshot({
    plan_id,
    client_id,
    org_id,
    content_json: content,
    calories,
    protein,
    carbs,
    fats,
    fiber,
    ...macros,
    snapshot_type: 'auto',
    label: null,
  })
  // One version too many is no reason not to save.
  await removeOldestVersions(plan_id).catch(() => {})
  void nutritionPlanSnapshotsChanged(plan_id)
}

async function removeOldestVersions(planId: string) {
  const versions = await fetchNutritionPlanSnapshots(planId)
  const automatic = versions.filter(({ snapshot_type }) => snapshot_type === 'auto')
  for (const { id } of automatic.slice(MAX_AUTO_SNAPSHOTS)) await deleteNutritionPlanSnapshot(id)
}

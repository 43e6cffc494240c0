import type { Call } from '../../app'
import { type ClientNutritionPlanRow, clientNutritionPlans, dietStrategies, snapshots } from './records'

/**
 * What goes with a plan: its earlier versions, with the files that only they name. Diet strategies that led to it lead
 * nowhere, and stay.
 */
export function leavePlan({ store, files }: Pick<Call, 'store' | 'files'>, plan: ClientNutritionPlanRow) {
  const versions = store.list(snapshots, { plan_id: plan.id }).map((version) => JSON.stringify(version))
  store.removeWhere(snapshots, { plan_id: plan.id })
  files.removeUnused(store, plan.org_id, versions)
  for (const strategy of store.list(dietStrategies, { client_id: plan.client_id })) {
    const isMadeFor = strategy.client_nutrition_plan_id === plan.id
    const isFollowed = strategy.override_plan_id === plan.id
    if (!isMadeFor && !isFollowed) continue
    store.update(dietStrategies, strategy.id, {
      ...(isMadeFor && { client_nutrition_plan_id: null }),
      ...(isFollowed && { override_plan_id: null, owns_plan_copy: false }),
    })
  }
}

export function removePlan(call: Pick<Call, 'store' | 'files'>, plan: ClientNutritionPlanRow) {
  leavePlan(call, plan)
  call.store.remove(clientNutritionPlans, plan.id)
  call.files.removeUnused(call.store, plan.org_id, [JSON.stringify(plan)])
}

import type { Store } from '../../store'
import { type ClientNutritionPlanRow, clientNutritionPlans, dietStrategies, snapshots } from './records'

/** What goes with a plan: its earlier versions. Diet strategies that led to it lead nowhere, and stay. */
export function leavePlan(store: Store, plan: ClientNutritionPlanRow) {
  store.removeWhere(snapshots, { plan_id: plan.id })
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

export function removePlan(store: Store, plan: ClientNutritionPlanRow) {
  leavePlan(store, plan)
  store.remove(clientNutritionPlans, plan.id)
}

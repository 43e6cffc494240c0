import { groupBy } from '@/lib/base/objects'
import { electMainPlan } from '../rooms/client-training/mainPlan'
import { clientPlans } from '../rooms/client-training/records'
import type { Store } from '../store'

/** A program of nothing but cardio counted as one beside the client's own, also where it was the only one: a runner had none. */
export function countRunnersPrograms(store: Store) {
  const plans = groupBy(store.list(clientPlans), (plan) => plan.client_id)
  for (const [clientId, own] of plans) {
    if (own.some((plan) => !plan.is_cardio)) continue
    for (const { id, updated_at } of own) store.update(clientPlans, id, { is_cardio: false, updated_at })
    electMainPlan(store, clientId, new Date())
  }
}

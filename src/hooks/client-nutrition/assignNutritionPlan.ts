import { clientLocalDate } from '@/lib/base/clientDates'
import { assignableClientsQuery } from '@/lib/client/cache'
import { createClientNutritionPlan } from '@/lib/client-nutrition/api'
import { clientNutritionPlansChanged } from '@/lib/client-nutrition/cache'
import { clientNutritionPlanBody, copyForClient } from '@/lib/client-nutrition/plans'
import { queryClient } from '@/lib/core/cache'
import { failureReason } from '@/lib/core/failures'
import type { NutritionPlan } from '@/lib/nutrition/plans'

/** Gives each client a copy of a template from the client's own today on, one after another. */
export async function assignPlanToClients(orgId: string, template: NutritionPlan, clientIds: string[]) {
  const clients = await queryClient.ensureQueryData(assignableClientsQuery(orgId))
  const results = []
  for (const client_id of clientIds) {
    const timezone = clients.find((client) => client.id === client_id)?.timezone
    const body = clientNutritionPlanBody(
      copyForClient(template, { client_id, org_id: orgId }),
      clientLocalDate(timezone),
    )
    try {
      await createClientNutritionPlan(client_id, body)
      void clientNutritionPlansChanged(client_id)
      results.push({ client_id, success: true })
    } catch (error) {
      results.push({ client_id, success: false, error: failureReason(error) })
    }
  }
  return results
}

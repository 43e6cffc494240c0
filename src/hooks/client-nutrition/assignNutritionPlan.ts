/*
 * Hands out nutrition plan templates to several clients. `assignCopies` receives the function that
 * loads a template and a callback that creates one client's copy, and its results decide whose
 * cached plans are refreshed.
 */
import { assignCopies } from '@/hooks/bulkRequests'
import { clientLocalDate } from '@/lib/base/clientDates'
import { assignableClientsQuery } from '@/lib/client/cache'
import { createClientNutritionPlan } from '@/lib/client-nutrition/api'
import { clientNutritionPlansChanged } from '@/lib/client-nutrition/cache'
import { clientNutritionPlanBody, copyForClient } from '@/lib/client-nutrition/plans'
import { queryClient } from '@/lib/core/cache'
import { fetchNutritionPlan } from '@/lib/nutrition/api'
import type { NutritionPlan } from '@/lib/nutrition/plans'

/** Gives each client a copy of each template from the client's own today on, one after another. */
export async function assignPlansToClients(
  orgId: string,
  templates: Pick<NutritionPlan, 'id' | 'name'>[],
  clientIds: string[],
) {
  const clients = await queryClient.ensureQueryData(assignableClientsQuery(orgId))
  const results = await assignCopies(clientIds, templates, fetchNutritionPlan, (client_id, template) => {
    // The start date depends on the time zone: at 23:30 UTC in January, a client in Berlin already
    // starts on the next day, one in London does not.
    const timezone = clients.find((client) => client.id === client_id)?.timezone
    const copy = copyForClient(template, { client_id, org_id: orgId })
    return createClientNutritionPlan(client_id, clientNutritionPlanBody(copy, clientLocalDate(timezone)))
  })
  // Clients who received nothing are skipped, and the refresh is not awaited, so the results
  // return without delay.
  for (const { client_id, created } of results) if (created > 0) void clientNutritionPlansChanged(client_id)
  return results
}

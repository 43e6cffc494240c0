/*
 * Duplicates, deletes or assigns several supplement templates in one go. Duplicating and deleting
 * go through `run`, which was handed the selection and the template refresh. Assigning goes
 * through `assignCopies` instead, so it refreshes the clients' plans and clears the selection
 * itself. Copies are made from templates read by id at that moment, not from the rows that were
 * passed in.
 */
import { assignCopies, useBulkRequests } from '@/hooks/bulkRequests'
import { readAnew } from '@/lib/core/cache'
import { createSupplementPlan, deleteSupplementPlan } from '@/lib/meals/api'
import { clientSupplementPlansChanged, supplementTemplatesChanged, supplementTemplatesQuery } from '@/lib/meals/cache'
import type { SupplementPlan } from '@/lib/meals/supplements'
import { useSupplementsOrgId } from './useSupplementPlans'

/**
 * Id, client and source template are left out on purpose: a copy must not inherit them, and
 * assigning adds its own.
 */
const contentOf = ({ org_id, name, description, supplements_json, notes }: SupplementPlan) => ({
  org_id,
  name,
  description,
  supplements_json,
  notes,
})

const copyOf = (plan: SupplementPlan) => ({ ...contentOf(plan), name: `${plan.name} (Copy)` })

/** What can be done with several supplement templates at once. */
export function useSupplementTemplateActions(selection: { clear: () => void }) {
  const orgId = useSupplementsOrgId()
  const { isBusy, run } = useBulkRequests(selection, supplementTemplatesChanged)

  const stored = (id: string) => readAnew(supplementTemplatesQuery(orgId), id)

  return {
    isBusy,
    duplicateMany: (plans: SupplementPlan[]) =>
      run(plans, async ({ id }) => createSupplementPlan(copyOf(await stored(id))), {
        done: 'Duplicated',
        item: 'template',
        failed: 'Failed to duplicate templates',
      }),
    removeMany: (plans: SupplementPlan[]) =>
      run(plans, (plan) => deleteSupplementPlan(plan.id), {
        done: 'Deleted',
        item: 'template',
        failed: 'Failed to delete templates',
      }),
    assign: async (clientIds: string[], plans: SupplementPlan[]) => {
      // `source_template_id` ties the client's copy to the template it came from, which a plain
      // duplicate doesn't get.
      const results = await assignCopies(clientIds, plans, stored, (client_id, plan) =>
        createSupplementPlan({ ...contentOf(plan), client_id, source_template_id: plan.id, is_active: true }),
      )
      // Not awaited, so the results reach the caller without waiting for the refresh.
      void clientSupplementPlansChanged()
      // Where nobody got anything the dialog stays open for another try.
      if (results.some(({ created }) => created > 0)) selection.clear()
      return results
    },
  }
}

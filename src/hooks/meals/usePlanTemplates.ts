/*
 * Holds the state of the plan template library and offers the actions on it. The search text and
 * the filters shape the request, the type narrows the answer on the client, and the ids that
 * remain are what can be selected. Bulk duplication and deletion work on the selected plans that
 * are still in the list. Each way of narrowing the list also clears the selection, so the setters
 * handed out are wrapped and the bare ones stay inside.
 */
import { useMemo, useState } from 'react'
import { useBulkRequests } from '@/hooks/bulkRequests'
import { assignPlansToClients } from '@/hooks/client-nutrition/assignNutritionPlan'
import { useOrgId } from '@/hooks/core/useOrgId'
import {
  useDeleteNutritionPlan,
  useDuplicateNutritionPlan,
  useNutritionPlans,
  useUpdateNutritionPlan,
} from '@/hooks/nutrition/useNutritionPlans'
import { useDebounced } from '@/hooks/useDebounced'
import { useListSelection } from '@/hooks/useListSelection'
import { countLibraryFilters, listFilters, NO_LIBRARY_FILTERS } from '@/lib/meals/libraryFilters'
import { createNutritionPlan, deleteNutritionPlan, fetchNutritionPlan } from '@/lib/nutrition/api'
import { nutritionPlansChanged } from '@/lib/nutrition/cache'
import type { PlanType } from '@/lib/nutrition/planContent'
import { copyOfTemplate, type NutritionPlan } from '@/lib/nutrition/plans'

/**
 * One shared array: a new `[]` on each render would change the inputs of the memos below while
 * there is no data.
 */
const NO_PLANS: NutritionPlan[] = []

/** The library of plan templates: what it is narrowed to, what is selected, and what can be done with that. */
export function usePlanTemplates() {
  const orgId = useOrgId()
  const [search, setSearch] = useState('')
  const [type, setType] = useState<PlanType | 'all'>('all')
  const [filters, setFilters] = useState(NO_LIBRARY_FILTERS)

  // Typing goes first: the list follows when there is time.
  const wanted = useDebounced(search)
  // The request uses the delayed text, while the field shows `search` at once. The memo keeps the
  // same object until a filter or that text changes.
  const query = useNutritionPlans(useMemo(() => ({ ...listFilters(filters), search: wanted }), [filters, wanted]))
  // The type is not part of the request, so switching from one type to another only filters again
  // what was already loaded.
  const plans = useMemo(
    () => (query.data ?? NO_PLANS).filter((plan) => type === 'all' || plan.plan_type === type),
    [query.data, type],
  )
  const selection = useListSelection(useMemo(() => plans.map(({ id }) => id), [plans]))
  // Taken from the shown plans, in their order, so an id without a shown plan can't reach a bulk
  // action.
  const selected = plans.filter(({ id }) => selection.isSelected(id))
  const bulk = useBulkRequests(selection, nutritionPlansChanged)
  /** What is ticked and no longer shown must not be changed unseen. */
  const narrow =
    <Value>(set: (value: Value) => void) =>
    (value: Value) => {
      // The selection goes with every call, even when the new value equals the old one.
      set(value)
      selection.clear()
    }

  return {
    query,
    plans,
    selection,
    selected,
    search,
    type,
    filters,
    filterCount: countLibraryFilters(filters),
    isNarrowed: search.trim() !== '' || type !== 'all' || countLibraryFilters(filters) > 0,
    setSearch: narrow(setSearch),
    setType: narrow(setType),
    setFilters: narrow(setFilters),
    // Uses the bare setters, so that the selection is cleared once and not once per field.
    showAll() {
      setSearch('')
      setType('all')
      setFilters(NO_LIBRARY_FILTERS)
      selection.clear()
    },

    renaming: useUpdateNutritionPlan(),
    duplication: useDuplicateNutritionPlan(),
    deletion: useDeleteNutritionPlan(),
    isBusy: bulk.isBusy,
    // Each template is fetched by its id just before it is copied; the entry in the list only
    // supplies that id. The copy belongs to the current organisation.
    duplicateSelected: () =>
      bulk.run(selected, async ({ id }) => createNutritionPlan(copyOfTemplate(await fetchNutritionPlan(id), orgId)), {
        done: 'Duplicated',
        item: 'template',
        failed: 'Failed to duplicate templates',
      }),
    deleteSelected: () =>
      bulk.run(selected, (plan) => deleteNutritionPlan(plan.id), {
        done: 'Deleted',
        item: 'template',
        failed: 'Failed to delete templates',
      }),
    // Works on the plans it is given, not on the selection, yet clears the selection on success.
    // One result with something created is enough: with 0 and 2 created it is cleared, with 0 and
    // 0 it stays.
    async assign(clientIds: string[], given: NutritionPlan[]) {
      const results = await assignPlansToClients(orgId, given, clientIds)
      // Where nobody got anything the dialog stays open for another try.
      if (results.some(({ created }) => created > 0)) selection.clear()
      return results
    },
  }
}

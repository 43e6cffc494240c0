/*
 * Reads an organisation's saved supplements and supplement templates, and creates, changes and
 * deletes them through React Query. Both lists come from queries keyed by the same organisation
 * id, so hooks that ask for the same list share one cache entry. A write runs as a mutation: the
 * request goes out, then its success handler shows a toast and returns the cache refresh. React
 * Query awaits that return value, so the pending flags stay set and the caller's promise stays
 * open until the refresh has settled.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { sendClick } from '@/hooks/editing/sendClick'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import type { ChangeSince } from '@/lib/base/objects'
import { readAnew } from '@/lib/core/cache'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import {
  createSupplementLibraryItem,
  createSupplementPlan,
  deleteSupplementLibraryItem,
  deleteSupplementPlan,
  updateSupplementLibraryItem,
  writeSupplementPlan,
} from '@/lib/meals/api'
import {
  clientSupplementPlansChanged,
  supplementLibraryChanged,
  supplementLibraryQuery,
  supplementTemplatesChanged,
  supplementTemplatesQuery,
} from '@/lib/meals/cache'
import { normalizeSupplementPlan, type SupplementLibraryItem, type SupplementPlan } from '@/lib/meals/supplements'
import type { SupplementPlanValues } from './useSupplementPlanDraft'

/**
 * Makes the picked fields optional and also accepts an explicit `undefined`, so a caller can pass
 * a value through without first checking that it is there.
 */
type Given<T, Key extends keyof T> = { [K in Key]?: T[K] | undefined }

export interface NewSupplement
  extends Given<SupplementLibraryItem, 'default_dosage' | 'default_time_of_day' | 'default_notes' | 'default_link'> {
  name: string
}

export interface NewSupplementPlan
  extends Given<SupplementPlan, 'description' | 'supplements_json' | 'notes' | 'client_id' | 'source_template_id'> {
  name: string
}

/**
 * One shared array, so the fallback keeps its identity from render to render. A fresh `[]` would
 * look like a change to effects and memos that depend on the list.
 */
const NO_ITEMS: never[] = []

/**
 * The `||` makes any falsy id fall back, not just a missing one, so the queries and writes below
 * have an organisation to name.
 */
export const useSupplementsOrgId = () => useOrgId() || FALLBACK_ORG_ID

/** The supplements that the coach has saved, to choose from. */
export function useSavedSupplements() {
  const { data: items = NO_ITEMS, ...query } = useQuery(supplementLibraryQuery(useSupplementsOrgId()))
  // `isLoadingError` is true only when the first load failed. When a later refetch fails, the old
  // items stay and `error` remains null.
  return { items, isLoading: query.isLoading, error: query.isLoadingError ? query.error : null, refetch: query.refetch }
}

/** The same, with what changes them. */
export function useSupplementLibrary() {
  const orgId = useSupplementsOrgId()
  const query = useQuery(supplementLibraryQuery(orgId))

  const creation = useMutation({
    // Blank texts are sent as null because of `||`: a dosage of '' and a dosage left out both
    // arrive as null.
    mutationFn: (item: NewSupplement) =>
      sendClick(supplementLibraryQuery(orgId), () =>
        createSupplementLibraryItem({
          org_id: orgId,
          name: item.name,
          default_dosage: item.default_dosage || null,
          default_time_of_day: item.default_time_of_day || null,
          default_notes: item.default_notes || null,
          default_link: item.default_link || null,
        }),
      ),
    meta: { title: 'Error', failed: 'Failed to save supplement' },
    onSuccess: () => {
      toast.success('Supplement saved to library')
      return supplementLibraryChanged()
    },
  })
  const change = useMutation({
    // The id picks the row and is split off here, so it isn't sent among the changes.
    mutationFn: ({ id, ...changes }: ChangeSince<SupplementLibraryItem> & { id: string }) =>
      updateSupplementLibraryItem(id, changes),
    meta: { title: 'Error', failed: 'Failed to update supplement' },
    onSuccess: () => {
      toast.success('Supplement updated')
      return supplementLibraryChanged()
    },
  })
  const removal = useMutation({
    mutationFn: ({ id }: SupplementLibraryItem) => deleteSupplementLibraryItem(id),
    meta: { title: 'Error', failed: 'Failed to delete supplement' },
    // The answer to the deletion isn't used. The id comes from the item that was passed to the
    // mutation.
    onSuccess: (_nothing, { id }) => {
      toastDeleted('Supplement removed from library', id)
      return supplementLibraryChanged()
    },
  })

  // The `mutateAsync` functions reject when the request fails, so a caller that awaits one has to
  // expect that.
  return {
    items: query.data ?? NO_ITEMS,
    isLoading: query.isLoading,
    /** Set when there is nothing to show because the list could not be loaded. */
    error: query.isLoadingError ? query.error : null,
    refetch: query.refetch,
    createItem: creation.mutateAsync,
    isCreating: creation.isPending,
    updateItem: change.mutateAsync,
    deleteItem: removal.mutateAsync,
  }
}

/** A plan was written: the templates are read anew, and its client's plans when it has one. */
function planWritten(words: string, clientId?: string | null) {
  toast.success('Success', { description: words })
  // Without a client the second entry is just null or undefined, which `Promise.all` takes as
  // already done.
  return Promise.all([supplementTemplatesChanged(), clientId && clientSupplementPlansChanged(clientId)])
}

/** The organisation's supplement templates. What changes them also writes the copies that clients hold. */
export function useSupplementTemplates() {
  const orgId = useSupplementsOrgId()
  const query = useQuery(supplementTemplatesQuery(orgId))

  // Shared by creation and duplication, so both send the same fields and get a normalised plan
  // back. Blank texts become null, while `??` lets an empty list of supplements through as it is.
  // A plan given without `client_id` belongs to no client.
  const create = async (plan: NewSupplementPlan) =>
    normalizeSupplementPlan(
      await createSupplementPlan({
        org_id: orgId,
        name: plan.name,
        description: plan.description || null,
        supplements_json: plan.supplements_json ?? [],
        notes: plan.notes || null,
        client_id: plan.client_id ?? null,
        source_template_id: plan.source_template_id ?? null,
      }),
    )

  const creation = useMutation({
    mutationFn: create,
    meta: { title: 'Error', failed: 'Failed to create supplement plan' },
    onSuccess: (plan) => planWritten('Supplement plan created successfully', plan.client_id),
  })
  const change = useMutation({
    // The spread also carries the revision fields of the values. Description and notes have to
    // come after it, or their blank texts would replace the nulls.
    mutationFn: async ({ plan, values }: { plan: SupplementPlan; values: SupplementPlanValues }) =>
      normalizeSupplementPlan(
        await writeSupplementPlan(plan, {
          ...values,
          description: values.description || null,
          notes: values.notes || null,
        }),
      ),
    meta: { title: 'Error', failed: 'Failed to update supplement plan' },
    // The client is taken from the plan that the write returned, so a client's copy has that
    // client's plans refreshed along with the templates.
    onSuccess: (plan) => planWritten('Supplement plan updated successfully', plan.client_id),
  })
  const removal = useMutation({
    mutationFn: deleteSupplementPlan,
    meta: { title: 'Error', failed: 'Failed to delete supplement plan' },
    onSuccess: () => planWritten('Supplement plan deleted successfully'),
  })
  const duplication = useMutation({
    mutationFn: async (id: string) => {
      // The caller gives just an id, and the content is read for this copy instead of being taken
      // from the list on screen. Client and source template are not passed on, so `create` sets
      // both to null and the copy stands alone. “Basics” becomes “Basics (Copy)”, and a copy of
      // that “Basics (Copy) (Copy)”.
      const { name, description, supplements_json, notes } = await readAnew(supplementTemplatesQuery(orgId), id)
      return create({ name: `${name} (Copy)`, description, supplements_json, notes })
    },
    meta: { title: 'Error', failed: 'Failed to duplicate supplement plan' },
    onSuccess: () => planWritten('Supplement plan duplicated successfully'),
  })

  return {
    templates: query.data ?? NO_ITEMS,
    isLoading: query.isLoading,
    /** Set when there is nothing to show because the list could not be loaded. */
    error: query.isLoadingError ? query.error : null,
    refetch: query.refetch,
    createPlan: creation.mutateAsync,
    isCreating: creation.isPending,
    updatePlan: change.mutateAsync,
    isUpdating: change.isPending,
    deletePlan: removal.mutateAsync,
    isDeleting: removal.isPending,
    duplicatePlan: duplication.mutateAsync,
  }
}

/*
 * Sends the requests for supplement plans, both an organisation's templates and a client's own,
 * and for the supplement library. The functions for reading, creating and updating unwrap the data
 * of the response, and failures reach the caller as rejections. writeSupplementPlan alone combines
 * two requests: it tries an update and falls back to creating the plan.
 */
import type { ChangeSince } from '@/lib/base/objects'
import type { NextRevision } from '@/lib/base/revisions'
import { isNotFound } from '@/lib/core/apiError'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type { SupplementLibraryItem, SupplementPlan } from './supplements'

export async function fetchSupplementTemplates(orgId: string): Promise<SupplementPlan[]> {
  return (await apiGet<SupplementPlan[]>('/supplement-plans', { org_id: orgId })).data
}

/** All plans that a client has or had, newest first. */
export async function fetchClientSupplementPlans(clientId: string): Promise<SupplementPlan[]> {
  return (await apiGet<SupplementPlan[]>(path`/clients/${clientId}/supplement-plans`)).data
}

export async function createSupplementPlan(plan: Partial<SupplementPlan>): Promise<SupplementPlan> {
  return (await apiPost<SupplementPlan>('/supplement-plans', plan)).data
}

/**
 * A not-found rejection has to pass through here unchanged, since writeSupplementPlan decides by
 * it.
 */
export async function updateSupplementPlan(
  planId: string,
  changes: ChangeSince<SupplementPlan>,
): Promise<SupplementPlan> {
  return (await apiPatch<SupplementPlan>(path`/supplement-plans/${planId}`, changes)).data
}

/**
 * The written part of a plan; its id, owner, source and active state are not among it.
 */
type SupplementPlanContent = Pick<SupplementPlan, 'name' | 'description' | 'notes' | 'supplements_json'>

/** Stores what was written into a plan. One that somebody has deleted meanwhile comes back with it. */
export async function writeSupplementPlan(
  plan: SupplementPlan,
  { follows, ...content }: SupplementPlanContent & NextRevision,
): Promise<SupplementPlan> {
  try {
    // The await is needed: without it a rejected request would leave the try block unseen by the
    // catch. `follows` goes with the update only and is not part of the creation below.
    return await updateSupplementPlan(plan.id, { ...content, follows })
  } catch (error) {
    // Other failures are passed on, as they don't tell that the plan is gone.
    if (!isNotFound(error)) throw error
    // Taken from the caller's copy, so the plan comes back under its old id and with the same
    // owner. A failure of this second request also reaches the caller.
    const { id, org_id, client_id, source_template_id, is_active } = plan
    return createSupplementPlan({ id, org_id, client_id, source_template_id, is_active, ...content })
  }
}

export async function deleteSupplementPlan(planId: string): Promise<void> {
  await apiDelete(path`/supplement-plans/${planId}`)
}

export async function fetchSupplementLibrary(orgId: string): Promise<SupplementLibraryItem[]> {
  return (await apiGet<SupplementLibraryItem[]>('/supplement-library', { org_id: orgId })).data
}

export async function createSupplementLibraryItem(
  item: Partial<SupplementLibraryItem>,
): Promise<SupplementLibraryItem> {
  return (await apiPost<SupplementLibraryItem>('/supplement-library', item)).data
}

export async function updateSupplementLibraryItem(
  itemId: string,
  changes: ChangeSince<SupplementLibraryItem>,
): Promise<SupplementLibraryItem> {
  return (await apiPatch<SupplementLibraryItem>(path`/supplement-library/${itemId}`, changes)).data
}

export async function deleteSupplementLibraryItem(itemId: string): Promise<void> {
  await apiDelete(path`/supplement-library/${itemId}`)
}

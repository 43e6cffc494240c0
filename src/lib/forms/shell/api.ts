import { apiGet } from '@/lib/core/request'
import { isAwaitingReply } from '../checkInReply'
import type { FormSubmission } from '../records'

/** With `awaiting` only check-ins that wait for the coach, which spares reading years of answered ones. */
export async function fetchFormSubmissions(
  orgId: string,
  signal?: AbortSignal,
  awaiting = false,
): Promise<FormSubmission[]> {
  const query = awaiting ? { org_id: orgId, awaiting } : { org_id: orgId }
  return (await apiGet<FormSubmission[]>('/form-submissions', query, { signal })).data
}

/** Check-ins that still wait for the coach, or with `done` those that were answered or reviewed. */
export async function fetchCheckInQueue(orgId: string, done: boolean, signal?: AbortSignal): Promise<FormSubmission[]> {
  const submissions = await fetchFormSubmissions(orgId, signal, !done)
  return submissions.filter((one) => one.form?.category === 'check_in' && isAwaitingReply(one) !== done)
}

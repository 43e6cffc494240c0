import { apiGet } from '@/lib/core/request'
import { isAwaitingReply } from '../checkInReply'
import type { ListedSubmission } from '../records'

/** With `awaiting` only check-ins that wait for the coach; all others come without questions and answers. */
export async function fetchFormSubmissions(
  orgId: string,
  signal?: AbortSignal,
  awaiting = false,
): Promise<ListedSubmission[]> {
  const query = { org_id: orgId, ...(awaiting ? { awaiting } : { answers: false }) }
  return (await apiGet<ListedSubmission[]>('/form-submissions', query, { signal })).data
}

/** Check-ins that still wait for the coach, or with `done` those that were answered or reviewed. */
export async function fetchCheckInQueue(
  orgId: string,
  done: boolean,
  signal?: AbortSignal,
): Promise<ListedSubmission[]> {
  const submissions = await fetchFormSubmissions(orgId, signal, !done)
  return submissions.filter((one) => one.form?.category === 'check_in' && isAwaitingReply(one) !== done)
}

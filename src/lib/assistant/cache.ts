import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchAiApprovals, fetchAiCheckinPreread } from './api'

export const assistantKeys = {
  approvals: ['ai-approvals'] as const,
  preread: (submissionId: string) => ['ai-checkin-preread', submissionId] as const,
}

/** Written once and stored with the check-in; a failure is shown at once, since asking again rarely helps. */
export const checkinPrereadQuery = (submissionId: string) =>
  queryOptions({
    queryKey: assistantKeys.preread(submissionId),
    queryFn: () => fetchAiCheckinPreread(submissionId),
    staleTime: 10 * 60_000,
    retry: false,
  })

export const approvalsQuery = queryOptions({
  queryKey: assistantKeys.approvals,
  queryFn: ({ signal }) => fetchAiApprovals(signal),
  staleTime: 30_000,
})

/** A proposal was accepted or refused. An accepted note lands in its client's file. */
export const approvalResolved = () =>
  Promise.all(
    [assistantKeys.approvals, ['ai-digest'], ['client-notes']].map((queryKey) =>
      queryClient.invalidateQueries({ queryKey }),
    ),
  )

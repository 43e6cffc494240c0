/*
 * Defines how the assistant's data is cached: the keys, the queries with their lifetimes, and what
 * to reload after a decision. Queries and invalidations take their keys from `assistantKeys`, so
 * they can't drift apart. The four queries about a client stay idle while the id is empty. Both
 * invalidating helpers return a promise that a caller can await.
 */
import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import {
  fetchAiApprovals,
  fetchAiCheckinPreread,
  fetchAiNoteSuggestions,
  fetchBestContactTime,
  fetchClientBrief,
  fetchInjuryRadar,
} from './api'

/**
 * Invalidation matches by the start of a key. With the id in second place one client can be
 * reloaded alone, while a bare ['client-notes'], as in `approvalResolved`, reaches every client's
 * notes.
 */
export const assistantKeys = {
  approvals: ['ai-approvals'] as const,
  preread: (submissionId: string) => ['ai-checkin-preread', submissionId] as const,
  brief: (clientId: string) => ['ai-coach-brief', clientId] as const,
  bestTime: (clientId: string) => ['ai-best-time', clientId] as const,
  injuryRadar: (clientId: string) => ['ai-injury-radar', clientId] as const,
  suggestedNotes: (clientId: string) => ['ai-suggested-notes', clientId] as const,
}

const MINUTE = 60_000

export const clientBriefQuery = (clientId: string) =>
  queryOptions({
    queryKey: assistantKeys.brief(clientId),
    // Wrapped in a function because the library passes its own context as the first argument,
    // where the fetcher expects an id.
    queryFn: () => fetchClientBrief(clientId),
    enabled: Boolean(clientId),
    staleTime: 5 * MINUTE,
  })

export const bestContactTimeQuery = (clientId: string) =>
  queryOptions({
    queryKey: assistantKeys.bestTime(clientId),
    queryFn: () => fetchBestContactTime(clientId),
    enabled: Boolean(clientId),
    staleTime: 60 * MINUTE,
  })

export const injuryRadarQuery = (clientId: string) =>
  queryOptions({
    queryKey: assistantKeys.injuryRadar(clientId),
    queryFn: () => fetchInjuryRadar(clientId),
    enabled: Boolean(clientId),
    staleTime: 30 * MINUTE,
  })

export const suggestedNotesQuery = (clientId: string) =>
  queryOptions({
    queryKey: assistantKeys.suggestedNotes(clientId),
    queryFn: () => fetchAiNoteSuggestions(clientId),
    enabled: Boolean(clientId),
  })

/** New suggestions were looked for, or one was decided on. An accepted one lands in the client's file. */
export const suggestedNotesChanged = (clientId: string) =>
  Promise.all(
    [assistantKeys.suggestedNotes(clientId), ['client-notes', clientId]].map((queryKey) =>
      queryClient.invalidateQueries({ queryKey }),
    ),
  )

/** Written once and stored with the check-in; a failure is shown at once, since asking again rarely helps. */
export const checkinPrereadQuery = (submissionId: string) =>
  queryOptions({
    queryKey: assistantKeys.preread(submissionId),
    // There is no `enabled` here, so use this query only once a submission id is known.
    queryFn: () => fetchAiCheckinPreread(submissionId),
    staleTime: 10 * 60_000,
    retry: false,
  })

export const approvalsQuery = queryOptions({
  queryKey: assistantKeys.approvals,
  // Passing the signal on lets the library abort the request when the query is cancelled.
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

/*
 * Reads and changes the health limitations of clients, and reduces them to plain titles for
 * whoever plans for a client. Titles are sorted with the pinned ones first. The mutations each
 * carry the client's id, by which the cached limitations of that client are renewed after a
 * success.
 */
import { useMutation, useQueries, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import type { ChangeSince } from '@/lib/base/objects'
import { createClientLimitation, deleteClientLimitation, updateClientLimitation } from '@/lib/client/api'
import { clientLimitationsChanged, clientLimitationsQuery } from '@/lib/client/cache'
import type { ClientLimitation, NewClientLimitation } from '@/lib/client/limitations'

/** A client's health restrictions and injuries, in the server's order. */
export const useClientLimitations = (clientId: string | null | undefined) =>
  useQuery(clientLimitationsQuery(clientId ?? ''))

/** What a plan for the client has to heed, such as "Allergy: peanuts". Active ones first, as few coaches pin an allergy. */
const limitationTitles = (limitations: ClientLimitation[] = []) =>
  limitations.toSorted((a, b) => Number(b.pinned ?? false) - Number(a.pinned ?? false)).map(({ title }) => title)

/**
 * Empty while loading as well as when there are none. Pinned false, true, null gives the second
 * title first, then the first and third in their old order, as the sort is stable.
 */
export const useLimitationTitles = (clientId: string): string[] => limitationTitles(useClientLimitations(clientId).data)

/** Those of several clients, in their order. */
export function useLimitationTitlesOf(clientIds: string[]) {
  // Results come in the order of the queries, so `titles[i]` belongs to `clientIds[i]`. A client
  // not read yet has an empty list there.
  const queries = useQueries({ queries: clientIds.map(clientLimitationsQuery) })
  // A failed refresh that still has earlier data doesn't count, as its titles can be shown.
  const failed = queries.filter(({ isError, data }) => isError && !data)
  return {
    titles: queries.map(({ data }) => limitationTitles(data)),
    isFailed: failed.length > 0,
    // Asks again only for the clients that failed; the others keep what they have.
    reload: () => Promise.all(failed.map(({ refetch }) => refetch())),
  }
}

export const useCreateClientLimitation = () =>
  useMutation({
    // `client_id` is taken out of the record and passed as its own argument.
    mutationFn: ({ client_id, ...limitation }: NewClientLimitation & { client_id: string }) =>
      createClientLimitation(client_id, limitation),
    meta: { title: 'Error', failed: 'Failed to save.' },
    onSuccess: (_limitation, { client_id }) => clientLimitationsChanged(client_id),
  })

export const useUpdateClientLimitation = () =>
  useMutation({
    mutationFn: ({ id, clientId, updates }: { id: string; clientId: string; updates: ChangeSince<ClientLimitation> }) =>
      updateClientLimitation(clientId, id, updates),
    meta: { title: 'Error', failed: 'Failed to save.' },
    onSuccess: (_limitation, { clientId }) => clientLimitationsChanged(clientId),
  })

export const useDeleteClientLimitation = () =>
  useMutation({
    mutationFn: ({ id, clientId }: { id: string; clientId: string }) => deleteClientLimitation(clientId, id),
    meta: { title: 'Error', failed: 'Failed to delete.' },
    onSuccess: (_nothing, { id, clientId }) => {
      toastDeleted('Deleted', id)
      return clientLimitationsChanged(clientId)
    },
  })

/** Marks a limitation as active, or as past. */
export const usePinClientLimitation = (clientId: string) =>
  useMutation({
    // Flips the state that the caller's record shows, so a stale record would send the wrong
    // value. Null counts as not pinned and becomes true.
    mutationFn: ({ id, pinned }: ClientLimitation) => updateClientLimitation(clientId, id, { pinned: !pinned }),
    meta: { title: 'Error', failed: 'Failed to update pin.' },
    onSuccess: (_limitation, { pinned }) => {
      // `pinned` is the value from before the change, hence the words that seem the wrong way
      // round.
      toast.success(pinned ? 'Unpinned' : 'Pinned')
      return clientLimitationsChanged(clientId)
    },
  })

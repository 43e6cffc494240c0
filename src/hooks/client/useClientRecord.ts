import { useMutation, useMutationState, useQuery, useQueryClient } from '@tanstack/react-query'
import { type ChangeSince, changesSince } from '@/lib/base/objects'
import { fetchClient, updateClient } from '@/lib/client/api'
import { clientQuery } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'
import type { FailureWords } from '@/lib/core/failures'

const changeKey = (clientId: string) => ['change-client', clientId]

/**
 * The client as the server will have them once the changes under way have arrived; a failed one falls back by itself. A
 * copy from a list serves to show the page at once, but not to work out a change: until the record itself was read there
 * is no `client`.
 */
export function useClientRecord(clientId: string) {
  const query = useQuery(clientQuery(clientId))
  const changes = useMutationState({
    filters: { mutationKey: changeKey(clientId), status: 'pending' },
    select: ({ state }) => state.variables as ClientChange,
  })
  const stored = query.isPlaceholderData ? undefined : query.data
  return { ...query, client: stored && changes.reduce(withChange, stored) }
}

function withChange(client: Client, change: ClientChange): Client {
  const { was, ...fields } = typeof change === 'function' ? { was: null, ...change(client) } : change
  return { ...client, ...fields }
}

/** Fields to store, or a function that works them out from what is stored. */
export type ClientChange = ChangeSince<Client> | ((stored: Client) => Partial<Client>)

interface ChangeSettings {
  words: FailureWords
  /** Refreshes what else shows these fields, such as the lists. */
  onChanged?: (client: Client, change: ClientChange) => unknown
}

/**
 * Changes a client's record. Changes wait for each other, and a worked-out one starts from what the server has at that
 * moment: of two quick ones none is lost.
 */
export function useChangeClient(clientId: string, { words, onChanged }: ChangeSettings) {
  const cache = useQueryClient()
  return useMutation({
    mutationKey: changeKey(clientId),
    scope: { id: `client:${clientId}` },
    mutationFn: async (change: ClientChange) => {
      if (typeof change !== 'function') return updateClient(clientId, change)
      const stored = await fetchClient(clientId)
      return updateClient(clientId, changesSince<Partial<Client>>(stored, change(stored)))
    },
    meta: { ...words },
    // Perhaps only the answer got lost: a switch then shows what is stored.
    onError: () => void cache.invalidateQueries(clientQuery(clientId)),
    onSuccess: async (client, change) => {
      const { queryKey } = clientQuery(clientId)
      // A read that began before would bring the old values back.
      await cache.cancelQueries({ queryKey })
      cache.setQueryData(queryKey, client)
      return onChanged?.(client, change)
    },
  })
}

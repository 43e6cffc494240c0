import { useMutation } from '@tanstack/react-query'
import { useOpenClientTabs } from '@/hooks/core/useOpenClientTabs'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { deleteClient, updateClient } from '@/lib/client/api'
import { clientKeys, clientsChanged } from '@/lib/client/cache'
import { clientFiguresChanged } from '@/lib/client/figures/cache'
import type { Client } from '@/lib/client/records'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { bulkUpdateClientTags } from '@/lib/tags/api'
import { clientTagsChanged } from '@/lib/tags/cache'
import type { Tag } from '@/lib/tags/records'

const WHILE_PAUSED = 'No planned messages go out until you resume.'
const WHILE_ARCHIVED = 'No planned messages go out until you restore.'
const ONCE_BACK = 'Planned messages go out again, from today on.'

export const STATUS_CHANGES = {
  archive: { status: 'archived', done: 'archived', note: WHILE_ARCHIVED },
  restore: { status: 'active', done: 'restored', note: `Active from now on. ${ONCE_BACK}` },
  pause: { status: 'paused', done: 'paused', note: WHILE_PAUSED },
  resume: { status: 'active', done: 'resumed', note: ONCE_BACK },
} as const

export type StatusChange = keyof typeof STATUS_CHANGES

/** Changing more than these takes so long that it is said meanwhile. */
const MOST_IN_A_MOMENT = 5
/** A browser refuses requests when too many wait. */
const MOST_AT_ONCE = 100

/**
 * Changes the status of clients, each with a request of its own, and tells once how many were changed. Returns the ids of
 * those where it failed.
 */
export async function changeStatus(change: StatusChange, clientIds: string[]): Promise<string[]> {
  const { status, done, note } = STATUS_CHANGES[change]
  const waiting =
    clientIds.length > MOST_IN_A_MOMENT &&
    toast.info(`Updating ${clientIds.length} clients…`, { duration: Number.POSITIVE_INFINITY })
  const failed: string[] = []
  let lastError: unknown

  async function changeOne(clientId: string) {
    try {
      await updateClient(clientId, { status })
    } catch (error) {
      failed.push(clientId)
      lastError = error
    }
  }
  for (let first = 0; first < clientIds.length; first += MOST_AT_ONCE) {
    await Promise.all(clientIds.slice(first, first + MOST_AT_ONCE).map(changeOne))
  }

  if (waiting !== false) toast.dismiss(waiting)
  const isOne = clientIds.length === 1
  const changed = clientIds.length - failed.length
  if (changed > 0) {
    toast.success(`${isOne ? 'Client' : pluralize(changed, 'client')} ${done}`, { description: note })
  }
  if (failed.length > 0) {
    reportFailure(lastError, {
      failed: `Failed to ${change} ${isOne ? 'client' : pluralize(failed.length, 'client')}`,
    })
  }
  // Calendars and figures follow what is asked of them.
  void clientFiguresChanged(clientIds)
  return failed
}

export function useDeleteClient() {
  const { removeClient: closeTab } = useOpenClientTabs()
  return useMutation({
    mutationFn: deleteClient,
    meta: { failed: 'Failed to delete client' },
    onSuccess: (_nothing, clientId) => {
      toast.success('Client deleted')
      closeTab(clientId)
      return clientsChanged()
    },
  })
}

export interface TagChange {
  clientIds: string[]
  tag: Pick<Tag, 'id' | 'name' | 'color'>
  add: boolean
}

/** Puts a tag on clients or takes it away. The list shows it at once. */
export function useTagClients(orgId: string) {
  const listKey = clientKeys.list(orgId)
  return useMutation({
    mutationFn: ({ clientIds, tag, add }: TagChange) =>
      bulkUpdateClientTags(orgId, clientIds, add ? [tag.id] : [], add ? [] : [tag.id]),
    meta: { failed: 'Failed to update tags' },
    onMutate: async (change) => {
      await queryClient.cancelQueries({ queryKey: listKey })
      const before = queryClient.getQueryData<Client[]>(listKey)
      queryClient.setQueryData(listKey, before && withTag(before, change))
      return before
    },
    // Without a connection the list can't be read again either.
    onError: (_error, _change, before) => queryClient.setQueryData(listKey, before),
    onSettled: () => clientTagsChanged(orgId),
  })
}

function withTag(clients: Client[], { clientIds, tag, add }: TagChange): Client[] {
  const concerned = new Set(clientIds)
  return clients.map((client) => {
    if (!concerned.has(client.id)) return client
    const others = (client.tags ?? []).filter((one) => one.id !== tag.id)
    return { ...client, tags: add ? [...others, tag] : others }
  })
}

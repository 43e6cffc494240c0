import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { deleteClient, updateClient } from '@/lib/client/api'
import { clientChanged, clientKeys, clientsChanged } from '@/lib/client/cache'
import type { Client, ClientStatus } from '@/lib/client/records'
import { queryClient } from '@/lib/core/cache'
import { bulkUpdateClientTags } from '@/lib/tags/api'
import { clientTagsChanged } from '@/lib/tags/cache'
import type { Tag } from '@/lib/tags/records'

function useStatusChange(status: ClientStatus, done: string, failed: string) {
  return useMutation({
    mutationFn: (clientId: string) => updateClient(clientId, { status }),
    meta: { failed },
    onSuccess: (_client, clientId) => {
      toast.success(done)
      return clientChanged(clientId)
    },
  })
}

export const useArchiveClient = () => useStatusChange('archived', 'Client archived', 'Failed to archive client')
export const useRestoreClient = () => useStatusChange('active', 'Client restored', 'Failed to restore client')
export const usePauseClient = () => useStatusChange('paused', 'Client paused', 'Failed to pause client')
export const useResumeClient = () => useStatusChange('active', 'Client resumed', 'Failed to resume client')

export const useDeleteClient = () =>
  useMutation({
    mutationFn: deleteClient,
    meta: { failed: 'Failed to delete client' },
    onSuccess: () => {
      toast.success('Client deleted')
      return clientsChanged()
    },
  })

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
      queryClient.setQueryData<Client[]>(listKey, (clients) => clients && withTag(clients, change))
    },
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

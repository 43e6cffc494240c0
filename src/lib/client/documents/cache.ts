import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchClientFiles, fetchClientFolders } from './api'

export const clientFoldersQuery = (clientId: string, parentId: string | null) =>
  queryOptions({
    queryKey: ['client-folders', clientId, parentId],
    queryFn: () => fetchClientFolders(clientId, parentId),
    enabled: Boolean(clientId),
  })

export const clientFilesQuery = (clientId: string, folderId: string | null) =>
  queryOptions({
    queryKey: ['client-files', clientId, folderId],
    queryFn: () => fetchClientFiles(clientId, folderId),
    enabled: Boolean(clientId),
  })

/** Folders or files of a client came or went. */
export const clientDocumentsChanged = (clientId: string) =>
  Promise.all(
    ['client-folders', 'client-files'].map((key) => queryClient.invalidateQueries({ queryKey: [key, clientId] })),
  )

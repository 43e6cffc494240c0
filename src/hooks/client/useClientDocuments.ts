/*
 * Lists, adds and deletes the folders and files of one client. Uploading takes two steps for each
 * file, first the content and then a record that points at it, and a batch runs through an item
 * sender that lets a failed batch be chosen again. Each change ends in `clientDocumentsChanged`,
 * after failed uploads as well.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { useItemSender } from '@/hooks/editing/useComposer'
import { toast } from '@/hooks/toast'
import { createClientFile, createClientFolder, deleteClientFile, deleteClientFolder } from '@/lib/client/documents/api'
import { clientDocumentsChanged, clientFilesQuery, clientFoldersQuery } from '@/lib/client/documents/cache'
import { contentFileType } from '@/lib/content/records'
import { isRefused } from '@/lib/core/apiError'
import { deleteMediaQuietly, uploadMedia } from '@/lib/media/api'

export const useClientFolders = (clientId: string, parentId: string | null) =>
  useQuery(clientFoldersQuery(clientId, parentId))

export const useClientFiles = (clientId: string, folderId: string | null) =>
  useQuery(clientFilesQuery(clientId, folderId))

/**
 * Where something new is put. A null `folderId` is the top level, outside any folder.
 */
interface Place {
  clientId: string
  orgId: string
  folderId: string | null
}

export const useCreateClientFolder = ({ clientId, orgId, folderId }: Place) =>
  useMutation({
    mutationFn: (name: string) => createClientFolder(clientId, { org_id: orgId, name, parent_folder_id: folderId }),
    meta: { title: 'Error', failed: 'Failed to create the folder' },
    onSuccess: () => {
      toast.success('Folder created')
      return clientDocumentsChanged(clientId)
    },
  })

/**
 * Sends files one after another. When one fails, the earlier ones stay and the later ones are not sent. Whoever then
 * chooses them all again gets none twice.
 */
export function useUploadClientFiles({ clientId, orgId, folderId }: Place) {
  const attempt = useItemSender()
  return useMutation({
    // The whole batch is one attempt, not each file: it fails as soon as one file does, and
    // choosing the files again continues from there.
    mutationFn: (files: File[]) =>
      attempt(async () => {
        for (const file of files) await uploadClientFile({ clientId, orgId, folderId }, file)
      }),
    meta: { failed: 'Upload failed' },
    onSuccess: () => toast.success('Files uploaded'),
    // Also after a failure: some may have arrived.
    onSettled: () => clientDocumentsChanged(clientId),
  })
}

/**
 * The content goes first because the record needs the `storage_path` that the upload returns.
 */
async function uploadClientFile({ clientId, orgId, folderId }: Place, file: File) {
  const { path: storage_path } = await uploadMedia(file, 'client', orgId)
  try {
    return await createClientFile(clientId, {
      org_id: orgId,
      folder_id: folderId,
      name: file.name,
      file_type: contentFileType(file.type),
      mime_type: file.type || 'application/octet-stream',
      file_size: file.size,
      storage_path,
    })
  } catch (error) {
    // A refusal means that no record was made, so the uploaded content is of no use. After another
    // error, such as a lost answer, the record may exist and need it, so it stays. The removal
    // isn't awaited, and the caller gets the original error.
    if (isRefused(error)) void deleteMediaQuietly(storage_path)
    throw error
  }
}

export const useDeleteClientFile = (clientId: string) =>
  useMutation({
    mutationFn: deleteClientFile,
    meta: { title: 'Error', failed: 'Failed to delete the file' },
    onSuccess: (_nothing, id) => {
      toastDeleted('File deleted', id)
      return clientDocumentsChanged(clientId)
    },
  })

export const useDeleteClientFolder = (clientId: string) =>
  useMutation({
    mutationFn: deleteClientFolder,
    meta: { title: 'Error', failed: 'Folder may not be empty.' },
    onSuccess: (_nothing, id) => {
      toastDeleted('Folder deleted', id)
      return clientDocumentsChanged(clientId)
    },
  })

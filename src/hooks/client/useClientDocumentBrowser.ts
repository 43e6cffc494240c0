import { useState } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import type { ClientFile, ClientFolder } from '@/lib/client/documents/records'
import {
  useClientFiles,
  useClientFolders,
  useCreateClientFolder,
  useDeleteClientFile,
  useDeleteClientFolder,
  useUploadClientFiles,
} from './useClientDocuments'

const NO_FOLDERS: ClientFolder[] = []
const NO_FILES: ClientFile[] = []

/** One client's documents, as far as somebody has walked into their folders. */
export function useClientDocumentBrowser(clientId: string, orgId: string) {
  const canManage = useOrg().permissions.can_manage_clients
  const [trail, setTrail] = useState<ClientFolder[]>([])
  const folderId = trail.at(-1)?.id ?? null
  const place = { clientId, orgId, folderId }

  const folders = useClientFolders(clientId, folderId)
  const files = useClientFiles(clientId, folderId)
  const upload = useUploadClientFiles(place)
  const createFolder = useCreateClientFolder(place)
  const deleteFile = useDeleteClientFile(clientId)
  const deleteFolder = useDeleteClientFolder(clientId)

  return {
    /** The open folder and those around it, the outermost first. */
    trail,
    folders: folders.data ?? NO_FOLDERS,
    files: files.data ?? NO_FILES,
    isLoading: folders.isLoading || files.isLoading,
    isFailed: folders.isLoadingError || files.isLoadingError,
    reload: () => Promise.all([folders.refetch(), files.refetch()]),
    open: (folder: ClientFolder) => setTrail([...trail, folder]),
    /** Shows the folder that this many steps lead to; the top with 0. */
    backTo: (depth: number) => setTrail(trail.slice(0, Math.max(depth, 0))),

    canManage,
    isUploading: upload.isPending,
    upload: (chosen: File[]) => chosen.length > 0 && upload.mutate(chosen),
    createFolder: createFolder.mutateAsync,
    deleteFile: deleteFile.mutateAsync,
    deleteFolder: deleteFolder.mutateAsync,
  }
}

export type ClientDocumentBrowser = ReturnType<typeof useClientDocumentBrowser>

/** What both forms of the browser get. */
export interface ClientFilesProps {
  browser: ClientDocumentBrowser
  onOpenFile: (file: ClientFile) => void
  onNewFolder: () => void
  onUpload: () => void
}

import { apiDelete, apiGet, apiPost, path } from '@/lib/core/request'
import type { ClientFile, ClientFolder, NewClientFile, NewClientFolder } from './records'

/** The folders inside a folder; those at the top without one. */
export async function fetchClientFolders(clientId: string, parentId: string | null): Promise<ClientFolder[]> {
  const query = { parent_folder_id: parentId ?? '' }
  return (await apiGet<ClientFolder[] | null>(path`/clients/${clientId}/folders`, query)).data ?? []
}

export async function createClientFolder(clientId: string, folder: NewClientFolder): Promise<ClientFolder> {
  return (await apiPost<ClientFolder>(path`/clients/${clientId}/folders`, folder)).data
}

/** Refused while the folder holds anything. */
export async function deleteClientFolder(folderId: string): Promise<void> {
  await apiDelete(path`/client-folders/${folderId}`)
}

export async function fetchClientFiles(clientId: string, folderId: string | null): Promise<ClientFile[]> {
  return (await apiGet<ClientFile[] | null>(path`/clients/${clientId}/files`, { folder_id: folderId ?? '' })).data ?? []
}

export async function createClientFile(clientId: string, file: NewClientFile): Promise<ClientFile> {
  return (await apiPost<ClientFile>(path`/clients/${clientId}/files`, file)).data
}

/** The stored content goes with the record. */
export async function deleteClientFile(fileId: string): Promise<void> {
  await apiDelete(path`/client-files/${fileId}`)
}

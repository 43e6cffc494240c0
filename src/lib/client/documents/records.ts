import type { ContentFileType } from '@/lib/content/records'

export interface ClientFolder {
  id: string
  client_id: string
  org_id: string
  name: string
  /** Nothing at the top. */
  parent_folder_id: string | null
}

export interface ClientFile {
  id: string
  client_id: string
  org_id: string
  /** Nothing at the top. */
  folder_id: string | null
  name: string
  file_type: ContentFileType
  mime_type: string
  /** Bytes. */
  file_size: number
  storage_path: string
  created_by: string
  created_at: string
}

export type NewClientFolder = Pick<ClientFolder, 'org_id' | 'name' | 'parent_folder_id'>

export type NewClientFile = Pick<
  ClientFile,
  'org_id' | 'folder_id' | 'name' | 'file_type' | 'mime_type' | 'file_size' | 'storage_path'
>

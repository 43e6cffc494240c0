/** The largest file that the library takes. */
export const MAX_CONTENT_MB = 20
export const MAX_CONTENT_BYTES = MAX_CONTENT_MB * 1024 * 1024

export type ContentFileType = 'image' | 'video' | 'pdf' | 'spreadsheet' | 'doc' | 'other'

/** A folder of the coach's library of material. */
export interface ContentFolder {
  id: string
  org_id: string
  name: string
  /** Nothing at the top level. */
  parent_folder_id: string | null
  file_count?: number
  subfolder_count?: number
  /** Given to every client created from now on. */
  give_to_new_clients: boolean
  created_at: string
}

export interface ContentFile {
  id: string
  org_id: string
  folder_id: string | null
  name: string
  file_type: ContentFileType
  mime_type: string
  /** Bytes. */
  file_size: number
  storage_path: string
  created_by: string
  /** The same for all files of one upload. */
  upload_batch: string
  give_to_new_clients: boolean
  /** false: clients may only look at the file. */
  allow_download?: boolean
  created_at: string
}

/** A file or a folder given to a client. */
export interface ContentAssignment {
  id: string
  org_id: string
  content_file_id: string | null
  content_folder_id: string | null
  target_type: 'client'
  target_id: string
  created_at: string
  file?: Pick<ContentFile, 'name' | 'file_type' | 'give_to_new_clients'> | null
  folder?: Pick<ContentFolder, 'name' | 'give_to_new_clients'> | null
}

/** A client who holds a file or folder, by a gift of its own or through a folder around it. */
export interface ContentRecipient {
  client_id: string
  full_name: string
  direct: boolean
  via_folder?: string
  assignment_id?: string
}

export interface ContentUsage {
  clients: number
  /** Groups that show it, or something inside it. */
  groups?: number
  /** For folders: what a deletion takes along. */
  files?: number
  folders?: number
}

export function contentFileType(mimeType: string): ContentFileType {
  if (mimeType.startsWith('image/')) return 'image'
  if (mimeType.startsWith('video/')) return 'video'
  if (mimeType === 'application/pdf') return 'pdf'
  if (mimeType.includes('spreadsheet') || mimeType.includes('excel') || mimeType === 'text/csv') return 'spreadsheet'
  if (mimeType.includes('document') || mimeType.includes('msword') || mimeType.includes('text/')) return 'doc'
  return 'other'
}

export interface AssignmentCounts {
  created: number
  removed: number
}

/** What to say after material was given and taken back. */
export function assignmentsSavedText({ created, removed }: AssignmentCounts): string {
  if (created > 0 && removed > 0) return 'Material updated'
  if (removed > 0) return removed === 1 ? 'Assignment removed' : `${removed} assignments removed`
  return created === 1 ? '1 item given' : `${created} items given`
}

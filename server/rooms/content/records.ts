/*
 * Defines the row types and store collections for the library's folders and files and for the
 * gifts of them. Each collection names its organisation column and a parent: the folder around a
 * folder or file, or the item that was given.
 */
import type { ContentAssignment, ContentFile, ContentFolder } from '@/lib/content/records'
import { collection, type Stored } from '../../store'

/**
 * Both counts are worked out when a folder is answered, so they have no place in the row.
 */
export type FolderRow = Stored<Omit<ContentFolder, 'file_count' | 'subfolder_count'>>
export type FileRow = Stored<ContentFile>
/** `item_id` repeats the id of the file or folder, to be found by it. */
export type AssignmentRow = Stored<Omit<ContentAssignment, 'file' | 'folder'>> & { item_id: string }

export const contentFolders = collection<FolderRow>('content_folders', {
  org: 'org_id',
  parent: 'parent_folder_id',
  label: 'Folder',
})

export const contentFiles = collection<FileRow>('content_files', {
  org: 'org_id',
  parent: 'folder_id',
  key: 'storage_path',
  label: 'File',
})

export const contentAssignments = collection<AssignmentRow>('content_assignments', {
  org: 'org_id',
  client: 'target_id',
  parent: 'item_id',
  label: 'Assignment',
})

/*
 * Defines the row types and store collections for the notes, limitations, folders and files kept
 * for a client. Each collection names the columns that hold its organisation and its client;
 * folders and files also name the one that holds their parent folder.
 */
import type { ClientFile, ClientFolder } from '@/lib/client/documents/records'
import type { ClientLimitation } from '@/lib/client/limitations'
import type { ClientNote } from '@/lib/client/notes'
import { collection, type Stored } from '../../store'

/**
 * A row keeps `author_id` in place of `author` and `can_change`. The id is added back because
 * TypeScript cannot tell that `Omit` over a generic `T` still has it.
 */
type Authored<T extends { id: string }> = Stored<Omit<T, 'author' | 'can_change'> & { id: string }> & {
  author_id?: string | null
}

export type NoteRow = Authored<ClientNote>
export type LimitationRow = Authored<ClientLimitation>
export type FolderRow = Stored<ClientFolder>
export type FileRow = Stored<ClientFile>

export const clientNotes = collection<NoteRow>('client_notes', { org: 'org_id', client: 'client_id', label: 'Note' })

export const clientLimitations = collection<LimitationRow>('client_limitations', {
  org: 'org_id',
  client: 'client_id',
  label: 'Limitation',
})

export const clientFolders = collection<FolderRow>('client_folders', {
  org: 'org_id',
  client: 'client_id',
  parent: 'parent_folder_id',
  label: 'Folder',
})

export const clientFiles = collection<FileRow>('client_files', {
  org: 'org_id',
  client: 'client_id',
  parent: 'folder_id',
  key: 'storage_path',
  label: 'File',
})

/*
 * Sends the content library's requests: folders, files, and the assignments that give them to
 * clients. A function puts its arguments into a path, a query or a JSON body, hands them to the
 * helpers of core/request and returns the `data` of the reply. Nothing is caught here, so a failed
 * request rejects into the caller. A write doesn't touch the cached reads either: its caller has
 * to run the matching function of cache.ts afterwards.
 */
import { type ChangeSince, withoutEmpty } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type {
  AssignmentCounts,
  ContentAssignment,
  ContentFile,
  ContentFolder,
  ContentRecipient,
  ContentUsage,
} from './records'

export async function fetchContentFolders(orgId: string, parentFolderId: string | null): Promise<ContentFolder[]> {
  // The top level is null to callers but goes out as an empty text in the query;
  // createContentFolder sends null itself, since JSON can carry it.
  const query = { org_id: orgId, parent_folder_id: parentFolderId ?? '' }
  return (await apiGet<ContentFolder[] | null>('/content-folders', query)).data ?? []
}

export async function fetchContentFolder(folderId: string): Promise<ContentFolder | null> {
  return (await apiGet<ContentFolder | null>(path`/content-folders/${folderId}`)).data
}

export async function createContentFolder(
  orgId: string,
  name: string,
  parentFolderId: string | null,
): Promise<ContentFolder> {
  const folder = { org_id: orgId, name, parent_folder_id: parentFolderId }
  return (await apiPost<ContentFolder>('/content-folders', folder)).data
}

export async function updateContentFolder(
  folderId: string,
  changes: ChangeSince<ContentFolder>,
): Promise<ContentFolder> {
  return (await apiPatch<ContentFolder>(path`/content-folders/${folderId}`, changes)).data
}

export async function deleteContentFolder(folderId: string): Promise<void> {
  await apiDelete(path`/content-folders/${folderId}`)
}

export async function fetchContentFolderUsage(folderId: string): Promise<ContentUsage> {
  return (await apiGet<ContentUsage>(path`/content-folders/${folderId}/usage`)).data
}

/** The files of a folder, or with a search text the matching files of the whole library. */
export async function fetchContentFiles(
  orgId: string,
  folderId: string | null,
  search = '',
  signal?: AbortSignal,
): Promise<ContentFile[]> {
  // A search text drops the folder from the query: with "plan" and a folder id, only org_id and
  // search are sent.
  const query = search ? { org_id: orgId, search } : { org_id: orgId, folder_id: folderId ?? '' }
  return (await apiGet<ContentFile[] | null>('/content-files', query, { signal })).data ?? []
}

export type NewContentFile = Omit<ContentFile, 'id' | 'created_at' | 'give_to_new_clients' | 'allow_download'>

/**
 * A caller that sets the id itself can try again after a lost reply: isTakenId in core/apiError
 * then tells that an earlier try had arrived.
 */
export async function createContentFile(file: NewContentFile & { id?: string }): Promise<ContentFile> {
  return (await apiPost<ContentFile>('/content-files', file)).data
}

export async function updateContentFile(fileId: string, changes: ChangeSince<ContentFile>): Promise<ContentFile> {
  return (await apiPatch<ContentFile>(path`/content-files/${fileId}`, changes)).data
}

/** Puts other content behind a file; its name, settings and recipients stay. */
export async function replaceContentFile(
  fileId: string,
  content: Pick<ContentFile, 'storage_path' | 'mime_type' | 'file_type' | 'file_size'> & { replaces: string },
): Promise<ContentFile> {
  return (await apiPost<ContentFile>(path`/content-files/${fileId}/replace`, content)).data
}

export async function fetchContentFileUsage(fileId: string): Promise<ContentUsage> {
  return (await apiGet<ContentUsage>(path`/content-files/${fileId}/usage`)).data
}

export async function deleteContentFile(fileId: string): Promise<void> {
  await apiDelete(path`/content-files/${fileId}`)
}

export type ContentAssignmentFilters = Partial<
  Pick<ContentAssignment, 'content_file_id' | 'content_folder_id' | 'target_type' | 'target_id'>
>

export async function fetchContentAssignments(
  orgId: string,
  filters: ContentAssignmentFilters = {},
): Promise<ContentAssignment[]> {
  const query = { org_id: orgId, ...withoutEmpty(filters) }
  return (await apiGet<ContentAssignment[] | null>('/content-assignments', query)).data ?? []
}

/** A gift to make: exactly one of file and folder is set. */
export interface NewContentAssignment {
  /**
   * The type accepts neither or both of these ids, so whoever builds the object has to keep to
   * one.
   */
  content_file_id?: string
  content_folder_id?: string
  target_id: string
}

export interface ContentAssignmentChanges {
  adds?: NewContentAssignment[]
  /** Ids of assignments. */
  removes?: string[]
}

/**
 * The two lists hold different things: `adds` describes gifts by client and item, `removes` names
 * assignments that exist. The adds of recipientChoices are plain client ids, so they must be
 * turned into such objects first. A list left out is sent as an empty one.
 */
export async function saveContentAssignments(
  orgId: string,
  { adds = [], removes = [] }: ContentAssignmentChanges,
): Promise<AssignmentCounts> {
  return (await apiPost<AssignmentCounts>('/content-assignments/bulk', { org_id: orgId, adds, removes })).data
}

export async function fetchContentRecipients(
  fileId: string | null,
  folderId: string | null,
): Promise<ContentRecipient[]> {
  // Callers pass null for the kind they don't ask about, and withoutEmpty is there to keep that id
  // out of the query.
  const query = withoutEmpty({ content_file_id: fileId, content_folder_id: folderId })
  return (await apiGet<ContentRecipient[]>('/content-assignments/recipients', query)).data
}

export async function deleteContentAssignment(assignmentId: string): Promise<void> {
  await apiDelete(path`/content-assignments/${assignmentId}`)
}

/*
 * Ties the library's reads to cache keys, and tells the cache which of them a write has outdated.
 * A component takes one of the query options, which fetches through api.ts once the ids it needs
 * are there. After a write the caller runs the matching function at the end, which invalidates by
 * the first part of the key. Those names therefore have to stay the same in both places, or old
 * data remains on screen.
 */
import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchMediaUrl } from '@/lib/media/api'
import {
  fetchContentAssignments,
  fetchContentFiles,
  fetchContentFileUsage,
  fetchContentFolder,
  fetchContentFolders,
  fetchContentFolderUsage,
  fetchContentRecipients,
} from './api'
import { folderPath } from './folderPath'

export const contentFoldersQuery = (orgId: string, parentFolderId: string | null) =>
  queryOptions({
    queryKey: ['content-folders', orgId, parentFolderId],
    queryFn: () => fetchContentFolders(orgId, parentFolderId),
    enabled: Boolean(orgId),
  })

export const contentFilesQuery = (orgId: string, folderId: string | null, search = '') =>
  queryOptions({
    queryKey: ['content-files', orgId, folderId, search],
    // Since the signal is passed on, TanStack Query can abort a search that nobody waits for any
    // more, as when the text has changed meanwhile.
    queryFn: ({ signal }) => fetchContentFiles(orgId, folderId, search, signal),
    enabled: Boolean(orgId),
  })

export const contentBreadcrumbsQuery = (orgId: string, folderId: string | null) =>
  queryOptions({
    queryKey: ['content-breadcrumbs', orgId, folderId],
    // Reads one folder per level, each after the one inside it. folderPath swallows failed reads,
    // so this query gives a shorter path instead of an error.
    queryFn: () => folderPath(folderId ?? '', fetchContentFolder),
    enabled: Boolean(orgId && folderId),
  })

export const clientContentAssignmentsQuery = (orgId: string, clientId: string) =>
  queryOptions({
    queryKey: ['content-assignments', orgId, 'client', clientId],
    queryFn: () => fetchContentAssignments(orgId, { target_type: 'client', target_id: clientId }),
    enabled: Boolean(orgId && clientId),
  })

export const contentRecipientsQuery = (fileId: string | null, folderId: string | null) =>
  queryOptions({
    queryKey: ['content-recipients', fileId, folderId],
    queryFn: () => fetchContentRecipients(fileId, folderId),
    enabled: Boolean(fileId || folderId),
  })

export const contentFolderUsageQuery = (folderId: string | null) =>
  queryOptions({
    queryKey: ['content-folder-usage', folderId],
    queryFn: () => fetchContentFolderUsage(folderId ?? ''),
    enabled: Boolean(folderId),
  })

export const contentFileUsageQuery = (fileId: string | null) =>
  queryOptions({
    queryKey: ['content-file-usage', fileId],
    queryFn: () => fetchContentFileUsage(fileId ?? ''),
    enabled: Boolean(fileId),
  })

/**
 * A link counts as fresh for 50 of its 60 minutes, so one taken from the cache while fresh still
 * has about ten left.
 */
export const contentSignedUrlQuery = (storagePath: string | null) =>
  queryOptions({
    queryKey: ['content-signed-url', storagePath],
    queryFn: () => fetchMediaUrl(storagePath ?? ''),
    enabled: Boolean(storagePath),
    // A link opens for 60 minutes.
    staleTime: 50 * 60_000,
    retry: false,
  })

/**
 * Matches whole parts of a key: "content-files" covers every organization, folder and search, but
 * not "content-file-usage". The promise waits for the refetch of queries in use; the others are
 * only marked stale.
 */
const refresh = (...prefixes: string[]) =>
  Promise.all(prefixes.map((prefix) => queryClient.invalidateQueries({ queryKey: [prefix] })))

/** Folders or files were added, renamed or deleted. */
export const contentItemsChanged = () =>
  refresh('content-folders', 'content-files', 'content-breadcrumbs', 'content-folder-usage')

/** A file shows something else now, or is given under other conditions. Clients' lists of material show it too. */
export const contentFileChanged = () => refresh('content-files', 'content-assignments')
export const contentFolderChanged = () => refresh('content-folders', 'content-assignments')
/**
 * Without the signed URLs in this list, a link cached for the same storage path could be reused
 * for up to 50 minutes.
 */
export const contentFileReplaced = () => refresh('content-files', 'content-assignments', 'content-signed-url')

/** Material was given to clients or taken back. */
export const contentAssignmentsChanged = () =>
  refresh('content-assignments', 'content-recipients', 'content-folder-usage', 'content-file-usage')

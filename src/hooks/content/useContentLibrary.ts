import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import {
  clientContentAssignmentsQuery,
  contentBreadcrumbsQuery,
  contentFilesQuery,
  contentFileUsageQuery,
  contentFoldersQuery,
  contentFolderUsageQuery,
  contentRecipientsQuery,
  contentSignedUrlQuery,
} from '@/lib/content/cache'

/** The folders inside a folder; those of the top level without one. */
export const useContentFolders = (parentId: string | null = null) => useQuery(contentFoldersQuery(useOrgId(), parentId))

/** The files of a folder, or with a search text the matching files of the whole library. */
export const useContentFiles = (folderId: string | null = null, search = '') =>
  useQuery(contentFilesQuery(useOrgId(), folderId, search))

/** The folders on the way to the given one, outermost first. */
export const useContentBreadcrumbs = (folderId: string | null) =>
  useQuery(contentBreadcrumbsQuery(useOrgId(), folderId))

export const useClientContentAssignments = (clientId: string) =>
  useQuery(clientContentAssignmentsQuery(useOrgId(), clientId))

export const useContentRecipients = (fileId: string | null = null, folderId: string | null = null) =>
  useQuery(contentRecipientsQuery(fileId, folderId))

export const useContentFolderUsage = (folderId: string | null) => useQuery(contentFolderUsageQuery(folderId))

export const useContentFileUsage = (fileId: string | null) => useQuery(contentFileUsageQuery(fileId))

export const useContentSignedUrl = (storagePath: string | null) => useQuery(contentSignedUrlQuery(storagePath))

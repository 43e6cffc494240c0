/*
 * Changes the content library: folders, files, their bytes and who gets them. Each hook is a
 * mutation that calls the API and then has the cached content queries refreshed. Uploading and
 * replacing store the bytes before the record that points to them, and deleting removes the record
 * before the bytes, so a failure halfway leaves no record without its bytes. Uploads also share a
 * map of ids across tries, which keeps a repeated try from storing a file twice.
 */
import { useMutation } from '@tanstack/react-query'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import type { ChangeSince } from '@/lib/base/objects'
import {
  type ContentAssignmentChanges,
  createContentFile,
  createContentFolder,
  deleteContentAssignment,
  deleteContentFile,
  deleteContentFolder,
  type NewContentFile,
  replaceContentFile,
  saveContentAssignments,
  updateContentFile,
  updateContentFolder,
} from '@/lib/content/api'
import {
  contentAssignmentsChanged,
  contentFileChanged,
  contentFileReplaced,
  contentFileUsageQuery,
  contentFolderChanged,
  contentFolderUsageQuery,
  contentItemsChanged,
} from '@/lib/content/cache'
import {
  assignmentsSavedText,
  type ContentFile,
  type ContentFolder,
  type ContentUsage,
  contentFileType,
} from '@/lib/content/records'
import { isNotFound, isTakenId } from '@/lib/core/apiError'
import { queryClient, refuseUncounted } from '@/lib/core/cache'
import { deleteMediaQuietly, uploadMedia } from '@/lib/media/api'

interface ContentItem {
  type: 'folder' | 'file'
  id: string
}

/**
 * Hands out a function, so that a missing organisation fails the mutation when it is used and not
 * the rendering of the component.
 */
function useNeededOrgId() {
  const orgId = useOrgId()
  return () => {
    if (!orgId) throw new Error('No org')
    return orgId
  }
}

/** What the server knows about a file besides its name. */
const contentOf = (file: File, storagePath: string) => ({
  storage_path: storagePath,
  mime_type: file.type || 'application/octet-stream',
  file_type: contentFileType(file.type),
  file_size: file.size,
})

export function useCreateContentFolder() {
  const orgId = useNeededOrgId()
  return useMutation({
    mutationFn: async ({ name, parentFolderId }: { name: string; parentFolderId: string | null }) =>
      createContentFolder(orgId(), name, parentFolderId),
    meta: { failed: 'Failed to create the folder' },
    onSuccess: () => {
      toast.success('Folder created')
      return contentItemsChanged()
    },
  })
}

export const useRenameContentItem = () =>
  useMutation({
    // `seen` is the name that stood there when the renaming began; it is sent as `was` beside the
    // new one.
    mutationFn: async ({ type, id, name, seen }: ContentItem & { name: string; seen: string }) => {
      await (type === 'folder' ? updateContentFolder : updateContentFile)(id, { name, was: { name: seen } })
    },
    meta: { failed: 'Failed to rename' },
    onSuccess: () => {
      toast.success('Renamed')
      return contentItemsChanged()
    },
  })

interface ContentDeletion extends ContentItem {
  storagePath?: string | null
  /** What the question has counted. */
  seen: ContentUsage | undefined
}

export const useDeleteContentItem = () =>
  useMutation({
    // Counts afresh what uses the item, compares that with what the user was shown, and only then
    // deletes. An item that is already gone counts as unused, so a repeated try gets past the
    // check.
    mutationFn: async ({ type, id, storagePath, seen }: ContentDeletion) => {
      const usage = type === 'folder' ? contentFolderUsageQuery(id) : contentFileUsageQuery(id)
      // With `staleTime: 0` a cached count is not good enough: the usage may have grown since the
      // question was shown.
      const now = await queryClient.fetchQuery({ ...usage, staleTime: 0 }).catch((error) => {
        // Perhaps by an earlier try whose answer was lost.
        if (isNotFound(error)) return {}
        // Without a fresh count nothing is deleted.
        throw error
      })
      // Has to come before the delete calls, which can't be taken back from here.
      refuseUncounted(seen, now)
      if (type === 'folder') return deleteContentFolder(id)
      await deleteContentFile(id)
      // Only now: a file whose deletion is refused must still open.
      if (storagePath) await deleteMediaQuietly(storagePath)
    },
    meta: { failed: 'Failed to delete' },
    onSuccess: () => {
      toast.success('Deleted')
      return contentItemsChanged()
    },
  })

interface ContentUpload {
  files: File[]
  folderId: string | null
  /** Percent done of the file at this place. */
  onProgress?: (index: number, percent: number) => void
}

/** Under which id a file is on its way: the next try after a lost answer goes on with the same record. */
const idsUnderWay = new WeakMap<File, string>()

/**
 * Creates the record under an id chosen here, so that trying again can't make a second one. If the
 * first try stored the record but its answer got lost, the second sends the same id, is told that
 * it is taken, and updates that record instead.
 */
async function storeOnce(file: File, record: NewContentFile): Promise<ContentFile> {
  const id = idsUnderWay.get(file) ?? newId()
  // Remembered before the request goes out, since afterwards a lost answer would leave nothing to
  // go on with. The key is the `File` object itself, not its name.
  idsUnderWay.set(file, id)
  const stored = await createContentFile({ ...record, id }).catch((error) => {
    // Other errors leave the id in the map for the next try.
    if (!isTakenId(error)) throw error
    const { folder_id, storage_path, mime_type } = record
    // The next try has uploaded the bytes again and may aim at another folder, so the record must
    // follow to the new path and place.
    return updateContentFile(id, { folder_id, storage_path, mime_type })
  })
  // Reached after a success only. From now on the same `File` counts as a new upload.
  idsUnderWay.delete(file)
  return stored
}

/** Sends files one after another. When one fails the earlier ones stay, and the later ones are not sent. */
export function useUploadContentFiles() {
  const orgId = useOrgId()
  const { user } = useAuth()
  return useMutation({
    mutationFn: async ({ files, folderId, onProgress }: ContentUpload) => {
      if (!orgId || !user) throw new Error('Not authenticated')
      // Shared by the records created in this call.
      const batch = newId()
      const created: ContentFile[] = []
      for (const [index, file] of files.entries()) {
        onProgress?.(index, 0)
        // Waiting here keeps the files in order, and an error leaves the loop before the next file
        // is touched.
        const upload = await uploadMedia(file, 'content', orgId)
        // The steps are fixed, not measured: 0 at the start, 80 once the bytes are there, 100 once
        // the record is stored.
        onProgress?.(index, 80)
        const record = {
          org_id: orgId,
          folder_id: folderId,
          name: file.name,
          ...contentOf(file, upload.path),
          created_by: String(user.id),
          upload_batch: batch,
        }
        created.push(await storeOnce(file, record))
        onProgress?.(index, 100)
      }
      return created
    },
    meta: { failed: 'Failed to upload the files' },
    onSuccess: () => toast.success('Files uploaded'),
    // Also after a failure, or the files that did arrive would be sent again.
    onSettled: () => void contentItemsChanged(),
  })
}

export function useReplaceContentFile() {
  const orgId = useNeededOrgId()
  return useMutation({
    mutationFn: async ({ id, storage_path, file }: Pick<ContentFile, 'id' | 'storage_path'> & { file: File }) => {
      // The bytes go first: if this fails, the record still points to the old ones.
      const upload = await uploadMedia(file, 'content', orgId())
      // `replaces` names the path that the caller knew as the current one.
      return replaceContentFile(id, { ...contentOf(file, upload.path), replaces: storage_path })
    },
    meta: { failed: 'Failed to replace the file' },
    onSuccess: () => {
      toast.success('File replaced')
      return contentFileReplaced()
    },
  })
}

export const useUpdateContentFile = () =>
  useMutation({
    mutationFn: ({ id, ...changes }: { id: string } & ChangeSince<ContentFile>) => updateContentFile(id, changes),
    meta: { failed: 'Failed to update the file' },
    onSuccess: contentFileChanged,
  })

export const useUpdateContentFolder = () =>
  useMutation({
    mutationFn: ({ id, ...changes }: { id: string } & ChangeSince<ContentFolder>) => updateContentFolder(id, changes),
    meta: { failed: 'Failed to update the folder' },
    onSuccess: contentFolderChanged,
  })

export function useContentAssignmentsMutation() {
  const orgId = useNeededOrgId()
  return useMutation({
    mutationFn: async (changes: ContentAssignmentChanges) => saveContentAssignments(orgId(), changes),
    meta: { failed: 'Failed to save who gets this' },
    // The text is made from the counts in the server's answer, not from the changes that were
    // sent.
    onSuccess: (counts) => {
      toast.success(assignmentsSavedText(counts))
      return contentAssignmentsChanged()
    },
  })
}

export const useRemoveContentAssignments = () =>
  useMutation({
    mutationFn: deleteContentAssignment,
    meta: { failed: 'Failed to remove the assignment' },
    onSuccess: () => {
      toast.success('Assignment removed')
      return contentAssignmentsChanged()
    },
  })

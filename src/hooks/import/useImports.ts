/*
 * Connects the import jobs on the server with the cache. Steps that move an existing job on pass
 * the answer to `importMoved`, and a failed confirmation or preview goes to `importRefused`.
 * Confirming and undoing also change the coach's own data, so both call `importWrote` as well.
 * Errors reach the coach through the text in `meta`, except that a preview adds the server's first
 * complaint to its error.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { ApiError } from '@/lib/core/apiError'
import { Refusal } from '@/lib/core/failures'
import {
  cancelImport,
  confirmImport,
  deleteImport,
  type ImportContext,
  previewImportMapping,
  retryImportAnalysis,
  undoImport,
  uploadImport,
} from '@/lib/import/jobs/api'
import {
  importMoved,
  importQuery,
  importRefused,
  importsChanged,
  importsQuery,
  importWrote,
  showOnceWritten,
} from '@/lib/import/jobs/cache'
import type { ImportJob, ImportMapping } from '@/lib/import/jobs/records'

export const useImports = () => useQuery(importsQuery(useOrgId()))

export const useImport = (id: string) => useQuery(importQuery(id))

export function useUploadImport() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: ({ file, context }: { file: File; context: ImportContext }) => uploadImport(orgId, file, context),
    meta: { failed: 'Upload failed' },
    onSuccess: () => importsChanged(),
  })
}

export const useConfirmImport = (id: string) =>
  useMutation({
    mutationFn: (mapping: ImportMapping) => confirmImport(id, mapping),
    meta: { failed: 'Could not start the import' },
    onError: () => importRefused(id),
    onSuccess: (job) => {
      // Clients, plans and metrics are there, also while the values of a large file are still being written.
      importWrote()
      // Started first and returned last: the mutation waits for this, but not for
      // `showOnceWritten`, whose result is dropped.
      const moved = importMoved(job)
      if (job.status === 'importing') showOnceWritten(id)
      return moved
    },
  })

/** The first of the server's complaints, which come as a list or by field. */
function firstComplaint(error: unknown): string | undefined {
  const errors = error instanceof ApiError ? (error.response?.errors as unknown) : undefined
  // `Object.values` reads a list and an object alike, and `flat` opens the lists inside: { title:
  // ['Too long'], unit: ['Missing'] } gives 'Too long'.
  const first = errors && typeof errors === 'object' ? Object.values(errors).flat()[0] : undefined
  return typeof first === 'string' ? first : undefined
}

export const usePreviewImportMapping = (id: string) =>
  useMutation({
    mutationFn: async (mapping: ImportMapping) => {
      try {
        return await previewImportMapping(id, mapping)
      } catch (error) {
        const complaint = firstComplaint(error)
        // The complaint is added only when it says something new: 'Invalid mapping' with 'Unknown
        // sheet' becomes 'Invalid mapping: Unknown sheet', while one equal to the message leaves
        // the error as it was.
        throw complaint && error instanceof Error && complaint !== error.message
          ? new Refusal(`${error.message}: ${complaint}`)
          : error
      }
    },
    meta: { failed: 'Could not refresh the preview' },
    onError: () => importRefused(id),
  })

export const useCancelImport = (id: string) =>
  useMutation({ mutationFn: () => cancelImport(id), meta: { failed: 'Could not cancel' }, onSuccess: importMoved })

export const useRetryImportAnalysis = (id: string) =>
  useMutation({
    mutationFn: () => retryImportAnalysis(id),
    meta: { failed: 'Could not retry the analysis' },
    onSuccess: importMoved,
  })

export const useUndoImport = (id: string) =>
  useMutation({
    mutationFn: () => undoImport(id),
    meta: { failed: 'Could not undo the import' },
    onSuccess: (job) => {
      // A missing result, a missing list and an empty list all count as nothing kept.
      if (job.result?.undone?.kept?.length) toast.info('Import undone, except for what is listed here.')
      else toast.success('Import undone. All imported data was removed.')
      importWrote()
      return importMoved(job)
    },
  })

export const useDeleteImport = () =>
  useMutation({
    mutationFn: ({ id }: ImportJob) => deleteImport(id),
    meta: { failed: 'Could not delete' },
    // Status and file name come from the job that was passed in, as the answer to a deletion is
    // not used.
    onSuccess: (_nothing, { id, status, original_filename }) => {
      // Nothing else holds what it would take to undo the import.
      if (status === 'completed') {
        const stays = 'What it imported stays. Without this entry it can’t be taken back.'
        toastDeleted('Import deleted from the history', id, `${original_filename}. ${stays}`)
      }
      return importsChanged()
    },
  })

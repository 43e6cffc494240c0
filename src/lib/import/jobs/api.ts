/*
 * Sends the requests about import jobs and unwraps the `data` of the replies. An upload creates a
 * job, whose mapping can then be previewed and confirmed under the job's id. Nothing here touches
 * the query cache: the queries in cache.ts call the two reads.
 */
import { LAST_WINS } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPost, apiPostForm, path } from '@/lib/core/request'
import type { ImportJob, ImportMapping, ImportPreview } from './records'

export async function listImports(orgId: string): Promise<ImportJob[]> {
  // A reply without data counts as no imports, so callers always get a list.
  return (await apiGet<ImportJob[] | undefined>('/imports', { org_id: orgId })).data ?? []
}

export async function fetchImport(id: string): Promise<ImportJob> {
  return (await apiGet<ImportJob>(path`/imports/${id}`)).data
}

export interface ImportContext {
  /** In the order chosen. */
  contains: string[]
  client_name?: string
  notes?: string
}

export async function uploadImport(orgId: string, file: File, context: ImportContext): Promise<ImportJob> {
  const form = new FormData()
  form.append('org_id', orgId)
  for (const hint of context.contains) form.append('context[contains][]', hint)
  // An empty name or empty notes are left out of the form, not sent as empty text.
  if (context.client_name) form.append('context[client_name]', context.client_name)
  if (context.notes) form.append('context[notes]', context.notes)
  // Last: the server reads the rest before the bytes arrive.
  form.append('file', file, file.name)
  return (await apiPostForm<ImportJob>('/imports', form)).data
}

export async function previewImportMapping(id: string, mapping: ImportMapping): Promise<ImportPreview> {
  return (await apiPost<ImportPreview>(path`/imports/${id}/preview`, { mapping })).data
}

export async function confirmImport(id: string, mapping: ImportMapping): Promise<ImportJob> {
  // It replaces what the analysis has proposed.
  return (await apiPost<ImportJob>(path`/imports/${id}/confirm`, { mapping, was: LAST_WINS })).data
}

/**
 * Takes the action first and the id later, which makes each constant below a function of the id
 * alone.
 */
const act = (action: string) => async (id: string) =>
  (await apiPost<ImportJob>(`${path`/imports/${id}`}/${action}`)).data

export const cancelImport = act('cancel')
export const retryImportAnalysis = act('retry')
export const undoImport = act('undo')

export async function deleteImport(id: string): Promise<void> {
  await apiDelete(path`/imports/${id}`)
}

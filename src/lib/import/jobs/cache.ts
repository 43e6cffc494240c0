import { QueryObserver, queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchImport, listImports } from './api'
import { type ImportJob, isImportRunning } from './records'

export const IMPORT_POLL_INTERVAL_MS = 2500

const jobKey = (id: string) => ['client-import', id] as const

/** Asked again and again while one of them runs. */
export const importsQuery = (orgId: string) =>
  queryOptions({
    queryKey: ['client-imports', orgId] as const,
    queryFn: () => listImports(orgId),
    enabled: Boolean(orgId),
    refetchInterval: ({ state }) => (state.data?.some(isImportRunning) ? IMPORT_POLL_INTERVAL_MS : false),
  })

export const importQuery = (id: string) =>
  queryOptions({
    queryKey: jobKey(id),
    queryFn: () => fetchImport(id),
    enabled: Boolean(id),
    refetchInterval: ({ state }) => (state.data && isImportRunning(state.data) ? IMPORT_POLL_INTERVAL_MS : false),
  })

export const importsChanged = () => queryClient.invalidateQueries({ queryKey: ['client-imports'] })

/** The server answered with the job as it is now. */
export function importMoved(job: ImportJob) {
  queryClient.setQueryData(jobKey(job.id), job)
  return importsChanged()
}

/** A refused step may be one of an earlier state: after an update of the server the file is read anew. */
export const importRefused = (id: string) => queryClient.invalidateQueries({ queryKey: jobKey(id) })

/** An import writes into nearly every room: whatever was read before is read again when it shows. */
export const importWrote = () =>
  queryClient.invalidateQueries({
    predicate: ({ queryKey: [name] }) => name !== 'client-import' && name !== 'kept-input',
  })

/** The values of a large file come in bit by bit: once all are there they show, wherever the coach has gone meanwhile. */
export function showOnceWritten(id: string) {
  const stop = new QueryObserver(queryClient, importQuery(id)).subscribe(({ data, error }) => {
    if (data?.status === 'importing' && !error) return
    stop()
    void importWrote()
  })
}

import { useMutation } from '@tanstack/react-query'
import { saveFile } from '@/hooks/saveFile'
import { apiGetBlob } from '@/lib/core/request'

interface ServerFile {
  /** The server's path, with its query. */
  url: string
  name: string
}

/** Fetches a file that the server makes, and hands it to the operator. */
export async function downloadFile({ url, name }: ServerFile) {
  saveFile(await apiGetBlob(url), name)
}

export const useServerFile = () =>
  useMutation({ mutationFn: downloadFile, meta: { failed: 'The file could not be downloaded' } })

/** A query for a path: every filter is part of it, an empty one too. */
export const fileQuery = (fields: Record<string, string | number>) =>
  new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)])).toString()

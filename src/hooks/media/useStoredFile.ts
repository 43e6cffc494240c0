import { useQuery } from '@tanstack/react-query'
import { saveFile } from '@/hooks/saveFile'
import { reportFailure } from '@/lib/core/failures'
import { fetchMediaBlob, fetchMediaUrl } from '@/lib/media/api'
import { convertForPreview } from '@/lib/media/previewContent'
import { filePreviewKind, isLoadedKind, type LoadedPreviewKind, type PreviewFile } from '@/lib/media/previewKinds'

const MINUTE = 60_000

/** A link to a stored file that opens without signing in. One serves for 50 of the 60 minutes it is good for. */
export function useSignedFileUrl(storagePath: string) {
  return useQuery({
    queryKey: ['client-file-signed-url', storagePath],
    queryFn: () => fetchMediaUrl(storagePath),
    staleTime: 50 * MINUTE,
    gcTime: 50 * MINUTE,
  })
}

export async function loadFilePreviewContent(file: PreviewFile, kind: LoadedPreviewKind, signal?: AbortSignal) {
  const blob = await fetchMediaBlob(file.storage_path, signal)
  return convertForPreview(await blob.arrayBuffer(), file, kind)
}

/** The converted content of a file that the browser can't show itself. */
export function useFilePreviewContent(file: PreviewFile) {
  const kind = filePreviewKind(file.name, file.mime_type)
  return useQuery({
    queryKey: ['client-file-preview', file.storage_path, kind],
    queryFn: ({ signal }) => loadFilePreviewContent(file, kind as LoadedPreviewKind, signal),
    enabled: isLoadedKind(kind),
    staleTime: 10 * MINUTE,
    gcTime: 10 * MINUTE,
    retry: false,
  })
}

export async function downloadStoredFile({ name, storage_path }: Pick<PreviewFile, 'name' | 'storage_path'>) {
  try {
    saveFile(await fetchMediaBlob(storage_path), name)
  } catch (error) {
    reportFailure(error, { failed: 'Download failed' })
  }
}

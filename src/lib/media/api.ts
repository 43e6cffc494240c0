import { apiDelete, apiGet, apiGetBlob, apiPostForm, type OnProgress, storagePath } from '@/lib/core/request'
import type { MediaKind, MediaUpload } from './files'

export async function uploadMedia(
  file: File,
  type: MediaKind = 'other',
  organizationId?: string,
  onProgress?: OnProgress,
) {
  const form = new FormData()
  form.append('file', file)
  form.append('type', type)
  if (organizationId) form.append('organization_id', organizationId)
  return (await apiPostForm<MediaUpload>('/media/upload', form, onProgress)).data
}

/** A link to a stored file that opens without signing in, for `expires` minutes. */
export async function fetchMediaUrl(storedPath: string, expires = 60): Promise<string> {
  const reply = await apiGet<{ url: string }>(`/media/url/${storagePath(storedPath)}`, { expires: String(expires) })
  return reply.data.url
}

export function fetchMediaBlob(storedPath: string, signal?: AbortSignal): Promise<Blob> {
  return apiGetBlob(`/media/raw/${storagePath(storedPath)}`, signal)
}

/** Clears away a file that nothing refers to any more; a file that stays behind is no one's problem. */
export async function deleteMediaQuietly(storedPath: string): Promise<void> {
  try {
    await apiDelete(`/media/${storagePath(storedPath)}`)
  } catch {
    // The record is what counts, and it is gone already.
  }
}

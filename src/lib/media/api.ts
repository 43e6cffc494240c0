import { apiDelete, apiGet, apiGetBlob, apiPostForm, mayBeDone, type OnProgress, storagePath } from '@/lib/core/request'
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
  const { data } = await apiPostForm<MediaUpload>('/media/upload', form, onProgress).catch((error) => {
    // Stored or not, it shows nowhere yet: nobody is told that what it was sent for may have worked.
    throw mayBeDone(error) ? new TypeError('The file got no answer', { cause: error }) : error
  })
  return data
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

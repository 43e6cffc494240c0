import { queryOptions, useQuery } from '@tanstack/react-query'
import { webLink } from '@/lib/base/links'
import { groupBy } from '@/lib/base/objects'
import { fetchClientMediaEntries } from '@/lib/progress/api'
import { progressPhotosKey } from '@/lib/progress/cache'
import type { MediaEntry } from '@/lib/progress/media'

export interface ProgressPhoto {
  id: string
  /** Empty for a photo that can't be shown. */
  url: string
}

/** The progress photos of one day. */
export interface ProgressPhotoSet {
  id: string
  /** "yyyy-MM-dd" */
  capturedAt: string
  photos: ProgressPhoto[]
}

const progressPhotosQuery = (clientId: string) =>
  queryOptions({
    queryKey: progressPhotosKey(clientId),
    queryFn: async () => photoSets(await fetchClientMediaEntries(clientId, { mediaType: 'photo' })),
    enabled: Boolean(clientId),
  })

function photoSets(entries: MediaEntry[]): ProgressPhotoSet[] {
  const days = groupBy(entries, (entry) => entry.recorded_date.slice(0, 10))
  return [...days]
    .map(([capturedAt, photos]) => ({
      id: capturedAt,
      capturedAt,
      photos: photos.map(({ id, storage_path }) => ({ id, url: webLink(storage_path) ?? '' })),
    }))
    .sort((a, b) => b.capturedAt.localeCompare(a.capturedAt))
}

/** A client's progress photos, a set for each day, newest first. */
export const useProgressPhotos = (clientId: string) => useQuery(progressPhotosQuery(clientId))

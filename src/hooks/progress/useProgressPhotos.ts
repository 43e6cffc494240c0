/*
 * Loads a client and their photo entries side by side, then the pose library for the client's
 * `org_id`, and combines them into one cached result per client.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { clientQuery } from '@/lib/client/cache'
import { queryClient } from '@/lib/core/cache'
import { poseLibraryQuery } from '@/lib/forms/library/cache'
import { fetchClientMediaEntries } from '@/lib/progress/api'
import { progressPhotosKey } from '@/lib/progress/cache'
import { NO_PHOTOS, type ProgressPhotos, photoSetsOf } from '@/lib/progress/photos/photoSets'

const progressPhotosQuery = (clientId: string) =>
  queryOptions({
    queryKey: progressPhotosKey(clientId),
    queryFn: async (): Promise<ProgressPhotos> => {
      // The client is needed only for its `org_id`, so a cached one will do.
      const [client, entries] = await Promise.all([
        queryClient.ensureQueryData(clientQuery(clientId)),
        fetchClientMediaEntries(clientId, { mediaType: 'photo' }),
      ])
      // Without entries the pose library is never asked for.
      if (entries.length === 0) return NO_PHOTOS
      return photoSetsOf(clientId, entries, await queryClient.fetchQuery(poseLibraryQuery(client.org_id)))
    },
    enabled: Boolean(clientId),
  })

/** A client's progress photos, a set for each day, newest first. */
export const useProgressPhotos = (clientId: string) => useQuery(progressPhotosQuery(clientId))

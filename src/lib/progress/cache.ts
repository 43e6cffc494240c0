import { queryOptions } from '@tanstack/react-query'
import { saveQueue } from '@/lib/base/saveQueue'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import {
  fetchClientCycleSettings,
  fetchDefaultProgressLayout,
  fetchProgressLayout,
  fetchProgressPhotoContext,
  fetchTechniqueVideos,
} from './api'

type Id = string | null | undefined

const cycleSettingsKey = (clientId: Id) => ['client-cycle-settings', clientId] as const

/** Null for a client whose cycle was never set up. */
export const clientCycleSettingsQuery = (clientId: Id) =>
  queryOptions({
    queryKey: cycleSettingsKey(clientId),
    queryFn: () => fetchClientCycleSettings(clientId as string),
    enabled: Boolean(clientId),
  })

export const clientCycleSettingsChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: cycleSettingsKey(clientId) })

export const progressPhotosKey = (clientId: Id) => ['progress-photos', clientId] as const

const progressPhotoContextKey = (clientId: Id) => ['progress-photo-context', clientId] as const

export const progressPhotoContextQuery = (clientId: string, enabled = true) =>
  queryOptions({
    queryKey: progressPhotoContextKey(clientId),
    queryFn: () => fetchProgressPhotoContext(clientId),
    enabled: Boolean(clientId) && enabled,
    staleTime: 60_000,
  })

/** Weights, phases or marks of the days with photos are others. */
export const progressPhotoContextChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: progressPhotoContextKey(clientId) })

/** Progress photos of a client came or went. */
export const progressPhotosChanged = (clientId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: progressPhotosKey(clientId) }),
    progressPhotoContextChanged(clientId),
  ])

/** Poses were renamed or deleted, whose names stand on photos. */
export const progressPosesChanged = () => queryClient.invalidateQueries({ queryKey: ['progress-photos'] })

export const PROGRESS_LAYOUT_DEFAULT_KEY = ['progress-layout', 'default'] as const
export const progressLayoutKey = (clientId: Id) => ['progress-layout', 'client', clientId] as const

const queueLayoutWrite = saveQueue<() => Promise<unknown>>({
  save: (write) => write(),
  onFailed: (error) => reportFailure(error, { failed: 'Could not save the Progress layout' }),
  onSettledAfterFailure: () => queryClient.invalidateQueries({ queryKey: ['progress-layout'] }),
})
let lastLayoutWrite: Promise<unknown> = Promise.resolve()

/** All changes of progress boards, of whatever client, reach the server one after another in the order they were made. */
export function progressLayoutWrites(write: () => Promise<unknown>) {
  lastLayoutWrite = queueLayoutWrite(write)
}

/** A board that is read while changes are on their way would come back without them. */
async function afterLayoutWrites<T>(read: () => Promise<T>): Promise<T> {
  await lastLayoutWrite
  return read()
}

export const defaultProgressLayoutQuery = queryOptions({
  queryKey: PROGRESS_LAYOUT_DEFAULT_KEY,
  queryFn: () => afterLayoutWrites(fetchDefaultProgressLayout),
})

export const progressLayoutQuery = (clientId: Id) =>
  queryOptions({
    queryKey: progressLayoutKey(clientId),
    queryFn: () => afterLayoutWrites(() => fetchProgressLayout(clientId as string)),
    enabled: Boolean(clientId),
  })

/** The videos of their technique that a client has sent, newest first. */
export const techniqueVideosQuery = (clientId: string) =>
  queryOptions({
    queryKey: ['client-technique-videos', clientId],
    queryFn: () => fetchTechniqueVideos(clientId),
    enabled: Boolean(clientId),
  })

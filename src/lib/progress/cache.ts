import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchClientCycleSettings } from './api'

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

/** Progress photos of a client came or went. */
export const progressPhotosChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: progressPhotosKey(clientId) })

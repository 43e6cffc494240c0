import { queryOptions } from '@tanstack/react-query'
import { savesSettled } from '@/lib/base/saveChain'
import { loadOrgSettings } from './api'

export const orgSettingsKey = (orgId: string | null | undefined) => ['org-settings', orgId] as const

/** Names the record in the queue of its saves. */
export const orgSettingsRecord = (orgId: string) => `org-settings:${orgId}`

export const orgSettingsQuery = (orgId: string | null | undefined) =>
  queryOptions({
    queryKey: orgSettingsKey(orgId),
    queryFn: async () => {
      // An editor just closed may still be sending its last edits.
      await savesSettled(orgSettingsRecord(orgId ?? ''))
      return loadOrgSettings(orgId ?? '')
    },
    enabled: Boolean(orgId),
    // Read everywhere, down to each section of a workout, and seldom changed.
    staleTime: 5 * 60_000,
  })

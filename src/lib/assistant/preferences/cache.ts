import { queryOptions } from '@tanstack/react-query'
import { fetchAiDigestPreferences, fetchAiHealth, fetchAiProfile } from '../api'

export const preferenceKeys = {
  digest: ['ai-digest-preferences'] as const,
  health: ['ai-health'] as const,
  profile: ['ai-coach-profile'] as const,
}

const MINUTE = 60_000

export const digestPreferencesQuery = queryOptions({
  queryKey: preferenceKeys.digest,
  queryFn: fetchAiDigestPreferences,
  staleTime: 5 * MINUTE,
})

/** Both follow from what was judged elsewhere a moment ago, so they are read whenever they are opened. */
const onEveryVisit = { refetchOnMount: 'always' } as const

export const aiHealthQuery = queryOptions({
  queryKey: preferenceKeys.health,
  queryFn: fetchAiHealth,
  staleTime: MINUTE,
  ...onEveryVisit,
})

export const coachProfileQuery = queryOptions({
  queryKey: preferenceKeys.profile,
  queryFn: fetchAiProfile,
  staleTime: 5 * MINUTE,
  ...onEveryVisit,
})

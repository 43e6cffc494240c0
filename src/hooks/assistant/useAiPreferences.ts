/*
 * Reads and changes a coach's AI settings. The queries share one cache with the mutations, which
 * either write the new value into it directly, as for the digest and the consent, or invalidate
 * what the change has made stale, as for muting. Reading a program out of text touches no cache
 * here.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { muteAiHealthItem, runAiMigration, saveAiDigestPreferences, setAiContentConsent } from '@/lib/assistant/api'
import { assistantKeys } from '@/lib/assistant/cache'
import {
  aiHealthQuery,
  coachProfileQuery,
  digestPreferencesQuery,
  preferenceKeys,
} from '@/lib/assistant/preferences/cache'
import { queryClient } from '@/lib/core/cache'

export const useAiDigestPreferences = () => useQuery(digestPreferencesQuery)
export const useAiHealth = () => useQuery(aiHealthQuery)
export const useAiCoachProfile = () => useQuery(coachProfileQuery)

export const useSaveAiDigestPreferences = () =>
  useMutation({
    mutationFn: saveAiDigestPreferences,
    meta: { failed: 'Could not save those settings.' },
    onSuccess: (preferences) => {
      // The reply becomes the cached value, so the settings are up to date without another
      // request.
      queryClient.setQueryData(preferenceKeys.digest, preferences)
      toast.success('Digest settings saved.')
    },
  })

export const useMuteAiFeature = () =>
  useMutation({
    mutationFn: ({ feature, muted }: { feature: string; muted: boolean }) => muteAiHealthItem(feature, muted),
    meta: { failed: 'Could not change that setting.' },
    onSuccess: () => {
      // What waits for a decision leaves out the kinds that are switched off.
      void queryClient.invalidateQueries({ queryKey: assistantKeys.approvals })
      // Returned, so the mutation stays pending until the health query has been refetched; the
      // approvals refresh above isn't waited for.
      return queryClient.invalidateQueries({ queryKey: preferenceKeys.health })
    },
  })

export const useSetAiContentConsent = () =>
  useMutation({
    mutationFn: setAiContentConsent,
    meta: { failed: 'Could not save that.' },
    onSuccess: (_, consented) => {
      toast.success('Saved.')
      // Patches the one field with the value that was sent. If the preferences aren't cached yet,
      // the updater gives undefined and the cache stays empty.
      queryClient.setQueryData(
        digestPreferencesQuery.queryKey,
        (known) => known && { ...known, content_consent: consented },
      )
    },
  })

/** Reads a program out of text or pictures and stores it as a draft. */
export const useAiProgramFromText = <Result>() =>
  useMutation({
    // `write` comes after the spread, so a request can't override it.
    mutationFn: (request: object) => runAiMigration<Result>({ ...request, write: true }),
    meta: { failed: 'Could not read a program from that.' },
  })

/*
 * Reads and saves an organisation's AI settings through one cache entry. Both hooks take their key
 * from the same query options, so a finished save lands just where the read looks.
 */
import { queryOptions, useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { fetchAiSettings, saveAiSettings } from '@/lib/assistant/api'
import type { AiSettings } from '@/lib/assistant/records'
import { queryClient } from '@/lib/core/cache'

const settingsQuery = (orgId: string) =>
  queryOptions({
    queryKey: ['ai-tier-settings', orgId] as const,
    queryFn: () => fetchAiSettings(orgId),
    enabled: Boolean(orgId),
    staleTime: 60_000,
  })

/** Which AI serves the organisation, and what its clients may do with it. */
export const useAiTierSettings = (orgId: string) => useQuery(settingsQuery(orgId))

export const useSaveAiTierSettings = (orgId: string) =>
  useMutation({
    mutationFn: (changes: Partial<AiSettings>) => saveAiSettings(orgId, changes),
    meta: { failed: 'Failed to save the AI settings' },
    onSuccess: (settings) => {
      const { queryKey } = settingsQuery(orgId)
      // The server's answer shows at once. The invalidation after it makes mounted readers fetch
      // again, even within the 60 seconds in which the entry counts as fresh.
      queryClient.setQueryData(queryKey, settings)
      void queryClient.invalidateQueries({ queryKey })
      toast.success('AI settings saved')
    },
  })

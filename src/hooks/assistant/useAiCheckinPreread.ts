import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { fetchAiCheckinPreread } from '@/lib/assistant/api'
import { assistantKeys, checkinPrereadQuery } from '@/lib/assistant/cache'

/** What the AI says about a check-in, read against the rest of the client's data. */
export const useAiCheckinPreread = (submissionId: string | null | undefined, enabled = true) =>
  useQuery({ ...checkinPrereadQuery(submissionId ?? ''), enabled: Boolean(submissionId) && enabled })

/** Has the pre-read written again; the new one takes the old one's place at once. */
export function useRefreshAiCheckinPreread(submissionId: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: () => fetchAiCheckinPreread(submissionId, true),
    meta: { failed: 'Could not refresh the pre-read.' },
    onSuccess: (preread) => cache.setQueryData(assistantKeys.preread(submissionId), preread),
  })
}

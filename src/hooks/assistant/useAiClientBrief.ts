import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { regenerateClientBrief } from '@/lib/assistant/api'
import { assistantKeys, bestContactTimeQuery, clientBriefQuery, injuryRadarQuery } from '@/lib/assistant/cache'
import { reportAiFailure, TOLD_AS_AI_FAILURE } from './aiFailure'

type Id = string | null | undefined

/** What the AI wrote about a client; null before it was asked to. */
export const useAiCoachBrief = (clientId: Id) => useQuery(clientBriefQuery(clientId ?? ''))

/** When a client usually replies. */
export const useAiBestTime = (clientId: Id) => useQuery(bestContactTimeQuery(clientId ?? ''))

/** Pain that a client mentions again and again. */
export const useAiInjuryRadar = (clientId: Id) => useQuery(injuryRadarQuery(clientId ?? ''))

/** Has the brief written again; the new one takes the old one's place at once. */
export function useRefreshAiCoachBrief(clientId: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: () => regenerateClientBrief(clientId),
    meta: TOLD_AS_AI_FAILURE,
    onSuccess: (brief) => cache.setQueryData(assistantKeys.brief(clientId), brief),
    onError: (error) => reportAiFailure(error, 'Could not write the brief.'),
  })
}

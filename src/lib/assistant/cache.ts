import { queryOptions } from '@tanstack/react-query'
import { fetchAiCheckinPreread } from './api'

export const assistantKeys = {
  preread: (submissionId: string) => ['ai-checkin-preread', submissionId] as const,
}

/** Written once and kept with the check-in; a failure is shown at once, since asking again rarely helps. */
export const checkinPrereadQuery = (submissionId: string) =>
  queryOptions({
    queryKey: assistantKeys.preread(submissionId),
    queryFn: () => fetchAiCheckinPreread(submissionId),
    staleTime: 10 * 60_000,
    retry: false,
  })

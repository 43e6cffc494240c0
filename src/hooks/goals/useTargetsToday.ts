import { useQuery } from '@tanstack/react-query'
import { clientTargetsQuery } from '@/lib/training-log/cache'
import { useClientToday } from './useClientToday'

/** The targets in force on the client's today; no data while they load. */
export function useTargetsToday(clientId: string) {
  const today = useClientToday(clientId)
  const query = useQuery(clientTargetsQuery(clientId, { from: today, to: today }))
  return { ...query, data: query.data?.days.find((day) => day.date === today) }
}

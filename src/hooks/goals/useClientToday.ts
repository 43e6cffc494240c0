import { useQuery } from '@tanstack/react-query'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import { clientQuery } from '@/lib/client/cache'

/** The calendar day where the client lives. Phases, targets and milestones go by it. */
export function useClientToday(clientId: string | null | undefined): IsoDay {
  const { data: client } = useQuery(clientQuery(clientId ?? ''))
  return clientLocalDate(client?.timezone)
}

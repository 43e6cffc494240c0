import { useQuery } from '@tanstack/react-query'
import { clientLocalDate, clientWallClock } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import { clientQuery } from '@/lib/client/cache'

/** The calendar day where the client lives. Phases, targets and milestones go by it. */
export function useClientToday(clientId: string | null | undefined): IsoDay {
  const { data: client } = useQuery(clientQuery(clientId ?? ''))
  return clientLocalDate(client?.timezone)
}

/** What a client sent has the day and hour of where they live, like the values that it was recorded to. Who is no client has the coach's. */
export function useClientClock(clientId: string | null | undefined): (moment: string) => Date {
  const { data: client } = useQuery(clientQuery(clientId ?? ''))
  return (moment) => (client ? clientWallClock(client.timezone, moment) : new Date(moment))
}

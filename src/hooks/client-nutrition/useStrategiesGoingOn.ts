import { useQuery } from '@tanstack/react-query'
import type { IsoDay } from '@/lib/base/dates'
import { strategySchedulesQuery } from '@/lib/client-nutrition/cache'
import { strategiesGoingOn } from '@/lib/client-nutrition/strategySchedule'
import { coachingPhasesQuery } from '@/lib/goals/cache'
import { phaseEndDate } from '@/lib/goals/phases'

/** What goes on adjusting the client's goal from a day on, in lines to show where the goal changes or a phase begins. */
export function useStrategiesGoingOn(clientId: string, orgId: string, from: IsoDay, startsPhase: boolean) {
  const rows = useQuery(strategySchedulesQuery(clientId, orgId)).data
  const running = useQuery(coachingPhasesQuery(clientId, false)).data?.find(({ status }) => status === 'active')
  const endsOn = startsPhase && running ? phaseEndDate(running) : null
  return rows && from ? strategiesGoingOn(rows, from, endsOn) : []
}

import { type DayRange, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import type { ConsistencyData, ConsistencyFigures } from '@/lib/home/consistency'
import { weekStartKey } from '@/lib/training-log/weeks'
import { cachedRoute } from '../../app'
import { type Adherence, adherencePercent } from '../../engines/consistency'
import { adherenceInSpans } from './adherenceInSpans'
import { coachedClients, personOf } from './clients'

/** Complete weeks that tell what is usual for a client. */
const USUAL_WEEKS = 6

/** A client's own weeks, oldest first: the complete ones that tell what is usual, and the current one. */
export function ownWeeks(today: IsoDay, weekStartsOn: WeekStart): DayRange[] {
  const current = weekStartKey(today, weekStartsOn)
  return Array.from({ length: USUAL_WEEKS + 1 }, (_, index) => {
    const from = shiftIsoDate(current, 7 * (index - USUAL_WEEKS))
    return { from, to: shiftIsoDate(from, 6) }
  })
}

const figures = (weeks: Adherence[]): ConsistencyFigures => {
  const history = weeks.map(adherencePercent)
  return { this_week: history.pop() ?? null, history }
}

/** How much each client did of what was due in their own week so far, and in the weeks before. */
cachedRoute('/dashboard/consistency', (call): ConsistencyData => {
  const clients = coachedClients(call)
  const adherence = adherenceInSpans(call.store, clients, ownWeeks, call.now)
  return {
    total: clients.length,
    clients: clients.map((client) => ({
      ...personOf(client),
      training: figures(adherence.get(client.id)!.training),
      nutrition: figures(adherence.get(client.id)!.nutrition),
    })),
  }
})

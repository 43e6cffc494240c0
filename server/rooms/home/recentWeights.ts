import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { meanOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { ClientRow } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { valuesByDay } from '../../engines/dayValues'
import type { Store } from '../../store'
import { metricEntries } from '../metrics/entries'

const weightsOfClients = cachedByOwner((store, clientIds, now) => {
  const from = shiftIsoDate(clientLocalDate('UTC', now), -36)
  const wanted = { client_id: clientIds, metric_key: 'sys-weight', recorded_date: { from } }
  const byClient = groupBy(store.list(metricEntries, wanted), (entry) => entry.client_id)
  return new Map(
    [...byClient].map(([id, own]) => [
      id,
      [...valuesByDay(own)].flatMap(([date, metrics]) => {
        const weight = metrics['sys-weight']
        return weight ? [{ date, kg: weight.value }] : []
      }),
    ]),
  )
})

export interface RecentWeights {
  /** Each ends a week after the one before. */
  averages: (number | null)[]
  /** The first day that they are made of. */
  since: IsoDay
}

/**
 * The average body weight of each of the last three weeks. One or two values say little about a week, so for who weighs in
 * once a week each average is that of the three weeks up to then. Nothing is told of a week without any.
 */
export function recentWeights(store: Store, clients: ClientRow[], now: Date) {
  const weights = weightsOfClients(
    store,
    clients.map((client) => client.id),
    now,
  )
  return (client: ClientRow): RecentWeights => {
    const own = weights(client.id) ?? []
    const day = clientLocalDate(client.timezone, now)
    const spans = [1, 3].map((weeks) => {
      const averages = [2, 1, 0].map((weeksBack) => {
        const to = shiftIsoDate(day, -7 * weeksBack)
        const from = shiftIsoDate(to, 1 - 7 * weeks)
        const weekBefore = shiftIsoDate(to, -7)
        const known = own.filter(({ date }) => date >= from && date <= to)
        const isWeighed = known.length >= 3 && known.some(({ date }) => date > weekBefore)
        return isWeighed ? meanOf(known.map(({ kg }) => kg)) : null
      })
      return { averages, since: shiftIsoDate(day, 1 - 7 * (weeks + 2)) }
    })
    return spans.find(({ averages }) => !averages.includes(null)) ?? spans[0]!
  }
}

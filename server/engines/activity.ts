import { clientLocalDate } from '@/lib/base/clientDates'
import type { ClientActivity } from '@/lib/client/records'
import type { ClientRow } from '../accounts'
import type { Collection, Row, Store, Where } from '../store'

/** How far back a client's habits are looked at. */
const WINDOW_DAYS = 90
/** With fewer active days than this nothing is usual yet. */
const ENOUGH_DAYS = 4
const QUIET_AFTER_DAYS = 7
const DAY_MS = 86_400_000

/**
 * How lately a client did something, and whether the silence since is longer than usual for them.
 * `activeDays` are calendar days ("yyyy-MM-dd") where the client lives, in any order.
 */
export function activityOf(activeDays: Iterable<string>, today: string): ClientActivity {
  const days = [...new Set(activeDays)].map(dayNumber).sort((a, b) => a - b)
  const last = days.at(-1)
  if (last === undefined) return {}
  const now = dayNumber(today)
  const silent = Math.max(0, now - last)
  const typical = usualGap(days.filter((day) => day > now - WINDOW_DAYS))
  return {
    days_since_activity: silent,
    is_quiet: typical === undefined ? silent >= QUIET_AFTER_DAYS : silent > 2 * typical && silent >= ENOUGH_DAYS,
    ...(typical !== undefined && { quiet_days_typical: typical }),
  }
}

/** The median number of days from one active day to the next. */
function usualGap(days: number[]): number | undefined {
  if (days.length < ENOUGH_DAYS) return undefined
  const gaps = days.slice(1).map((day, index) => day - days[index]!)
  gaps.sort((a, b) => a - b)
  const middle = gaps.length / 2
  return Math.round((gaps[Math.floor(middle)]! + gaps[Math.ceil(middle) - 1]!) / 2)
}

const dayNumber = (day: string) => Date.parse(`${day}T00:00:00Z`) / DAY_MS

const signsOfLife: Collection<Row>[] = []

/**
 * Says that records of this kind are something the client did: workouts, check-ins, own messages.
 * Their collection must name the client and the day or moment.
 */
export function countsAsActivity<T extends Row>(of: Collection<T>) {
  signsOfLife.push(of as unknown as Collection<Row>)
}

/** The activity of all the given clients of one organisation. Lists, dashboard and badges all ask here, so they agree. */
export function activityOfClients(
  store: Store,
  clients: Pick<ClientRow, 'id' | 'org_id' | 'timezone'>[],
  now: Date,
): Map<string, ClientActivity> {
  const moments = new Map<string, string[]>(clients.map((client) => [client.id, []]))
  for (const of of signsOfLife) {
    // One client is quicker found alone; for a list the whole organisation is read at once.
    const where = clients.length === 1 ? { [of.client!]: clients[0]!.id } : { [of.org!]: clients[0]?.org_id }
    for (const { client, day } of store.days(of, where as Where<Row>)) moments.get(client)?.push(day)
  }
  return new Map(
    clients.map((client) => {
      const own = moments.get(client.id)!.sort()
      const oldest = new Date(now.getTime() - (WINDOW_DAYS + 2) * DAY_MS).toISOString()
      // Older moments only matter when there is nothing newer.
      const recent = own.filter((moment) => moment >= oldest)
      const latest = own.at(-1)
      const localDay = (moment: string) =>
        moment.length === 10 ? moment : clientLocalDate(client.timezone, new Date(moment))
      const days = (recent.length > 0 ? recent : own.slice(-1)).map(localDay)
      const activity = activityOf(days, clientLocalDate(client.timezone, now))
      return [client.id, latest ? { ...activity, last_activity_at: latest } : activity]
    }),
  )
}

import { clientLocalDate, localDayFinder } from '@/lib/base/clientDates'
import { memoizeTexts } from '@/lib/base/memoize'
import { median } from '@/lib/base/numbers'
import type { ClientActivity } from '@/lib/client/records'
import type { ClientRow } from '../accounts'
import { pauses } from '../rooms/client/pauses'
import type { Collection, Row, Store } from '../store'

/** How far back a client's habits are looked at. */
const WINDOW_DAYS = 90
/** With fewer active days than this nothing is usual yet. */
const ENOUGH_DAYS = 4
const QUIET_AFTER_DAYS = 7
const DAY_MS = 86_400_000

/**
 * How lately a client did something, and whether the silence since is longer than usual for them.
 * All days are calendar days ("yyyy-MM-dd") where the client lives, the active ones in any order. `since` is the day on
 * which the coaching began, or went on after a pause: nobody has gone quiet before that.
 */
export function activityOf(activeDays: Iterable<string>, today: string, since?: string): ClientActivity {
  const days = [...new Set(activeDays)].map(dayNumber).sort((a, b) => a - b)
  const last = days.at(-1)
  if (last === undefined) return {}
  const now = dayNumber(today)
  const silent = Math.max(0, now - last)
  const missed = since === undefined ? silent : Math.min(silent, now - dayNumber(since))
  const typical = usualGap(days.filter((day) => day > now - WINDOW_DAYS))
  return {
    days_since_activity: silent,
    is_quiet: typical === undefined ? missed >= QUIET_AFTER_DAYS : missed > 2 * typical && missed >= ENOUGH_DAYS,
    ...(typical !== undefined && { quiet_days_typical: typical }),
  }
}

/** The median number of days from one active day to the next. */
function usualGap(days: number[]): number | undefined {
  if (days.length < ENOUGH_DAYS) return undefined
  return Math.round(median(days.slice(1).map((day, index) => day - days[index]!))!)
}

/** The same few months of days come up for every client, so their numbers are cached. */
const dayNumber = memoizeTexts((day) => Date.parse(`${day}T00:00:00Z`) / DAY_MS)

const signsOfLife: Collection<Row>[] = []

/**
 * Says that records of this kind are something the client did: workouts, check-ins, own messages, what they ate.
 * Their collection must name the client and the day or moment.
 */
export function countsAsActivity<T extends Row>(of: Collection<T>) {
  signsOfLife.push(of as unknown as Collection<Row>)
}

type Who = Pick<ClientRow, 'id' | 'org_id' | 'timezone' | 'created_at'>

/** What was worked out last, with the client's day that it is for. It holds until any client does something new. */
interface Known {
  changes: string
  clients: Map<string, { day: string; activity: ClientActivity }>
}
const known = new WeakMap<Store, Known>()

/** The activity of all the given clients of one organisation. Lists, dashboard and badges all ask here, so they agree. */
export function activityOfClients(store: Store, clients: Who[], now: Date): Map<string, ClientActivity> {
  const changes = [...signsOfLife, pauses].map((of) => store.changes.versionOf(of.name)).join()
  let cached = known.get(store)
  if (cached?.changes !== changes) {
    cached = { changes, clients: new Map() }
    known.set(store, cached)
  }
  const found = cached.clients
  const dayOf = ({ timezone }: Who) => `${timezone} ${clientLocalDate(timezone, now)}`
  const unknown = clients.filter((client) => found.get(client.id)?.day !== dayOf(client))
  if (unknown.length > 0) {
    const moments = momentsOf(store, unknown, now)
    const ofClients = store.list(pauses, { client_id: unknown.map((client) => client.id) }, { order: 'from' })
    const lastPause = new Map(ofClients.map((pause) => [pause.client_id, pause.until]))
    for (const client of unknown) {
      found.set(client.id, {
        day: dayOf(client),
        activity: activityFrom(moments.get(client.id)!, client, lastPause.get(client.id), now),
      })
    }
  }
  return new Map(clients.map(({ id }) => [id, found.get(id)!.activity]))
}

/** When each client did something: in the last months, or else the last time ever. */
function momentsOf(store: Store, clients: Who[], now: Date): Map<string, string[]> {
  const ids = clients.map((client) => client.id)
  const moments = new Map<string, string[]>(ids.map((id) => [id, []]))
  // A day more, since the oldest days begin earlier where some clients live.
  const from = new Date(now.getTime() - (WINDOW_DAYS + 2) * DAY_MS).toISOString().slice(0, 10)
  for (const of of signsOfLife) {
    for (const { client, days } of store.daysOfClients(of, ids, from)) moments.get(client)!.push(...days)
  }
  const silent = ids.filter((id) => moments.get(id)!.length === 0)
  for (const of of signsOfLife) {
    for (const { client, day } of store.latestDays(of, silent)) moments.get(client)!.push(day)
  }
  return moments
}

function activityFrom(
  moments: string[],
  { timezone, created_at }: Who,
  pausedUntil: string | null | undefined,
  now: Date,
): ClientActivity {
  const localDay = localDayFinder(timezone)
  const days = moments.map((moment) => (moment.length === 10 ? moment : localDay(moment)))
  const since = [created_at && localDay(created_at), pausedUntil].filter((day) => day != null).sort()
  const activity = activityOf(days, clientLocalDate(timezone, now), since.at(-1))
  const latest = moments.sort().at(-1)
  return latest ? { ...activity, last_activity_at: latest } : activity
}

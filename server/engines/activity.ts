import { clientLocalDate, localDayFinder } from '@/lib/base/clientDates'
import { memoizeTexts } from '@/lib/base/memoize'
import { median } from '@/lib/base/numbers'
import type { ClientActivity } from '@/lib/client/records'
import type { ClientRow } from '../accounts'
import { cachedByOwner } from '../cache'
import { pauses } from '../rooms/client/pauses'
import type { Collection, Row, Store, Where } from '../store'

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

interface SignOfLife {
  of: Collection<Row>
  where: Where<Row>
}
const signsOfLife: SignOfLife[] = []

/**
 * Says that records of this kind are something the client did, or those of them that fit: workouts, check-ins, own words,
 * what they logged. A workout or check-in counts whoever wrote it down; values that a coach enters or an import brings are
 * none. Their collection must name the client and the day or moment.
 */
export function countsAsActivity<T extends Row>(of: Collection<T>, where: Where<T> = {}) {
  signsOfLife.push({ of, where } as unknown as SignOfLife)
}

type Who = Pick<ClientRow, 'id' | 'org_id' | 'timezone' | 'created_at'>

interface Known {
  moments: string[]
  pausedUntil?: string | null
  /** What was last worked out from these, and for which day of the client. */
  told?: { day: string; activity: ClientActivity }
}

/** When each client did something: in the last months, or else the last time ever. */
const knownOf = cachedByOwner((store, ids, now) => {
  const known = new Map<string, Known>(ids.map((id) => [id, { moments: [] }]))
  // A day more, since the oldest days begin earlier where some clients live.
  const from = new Date(now.getTime() - (WINDOW_DAYS + 2) * DAY_MS).toISOString().slice(0, 10)
  for (const { of, where } of signsOfLife) {
    for (const { client, days } of store.daysOfClients(of, ids, from, where)) known.get(client)!.moments.push(...days)
  }
  // Where it is tomorrow already.
  const to = new Date(now.getTime() + DAY_MS).toISOString()
  const silent = ids.filter((id) => known.get(id)!.moments.every((moment) => moment > to))
  for (const { of, where } of signsOfLife) {
    const past = { ...where, [of.day!]: { to } }
    for (const { client, day } of store.latestDays(of, silent, past)) known.get(client)!.moments.push(day)
  }
  for (const { client_id, until } of store.list(pauses, { client_id: ids }, { order: 'from' })) {
    known.get(client_id)!.pausedUntil = until
  }
  return known
})

/** The activity of all the given clients of one organisation. Lists, dashboard and badges all ask here, so they agree. */
export function activityOfClients(store: Store, clients: Who[], now: Date): Map<string, ClientActivity> {
  const known = knownOf(
    store,
    clients.map(({ id }) => id),
    now,
  )
  return new Map(
    clients.map((client) => {
      const own = known(client.id)!
      const day = `${client.timezone} ${clientLocalDate(client.timezone, now)}`
      if (own.told?.day !== day) own.told = { day, activity: activityFrom(own, client, now) }
      return [client.id, own.told.activity]
    }),
  )
}

function activityFrom({ moments, pausedUntil }: Known, { timezone, created_at }: Who, now: Date): ClientActivity {
  const today = clientLocalDate(timezone, now)
  const localDay = localDayFinder(timezone)
  // What is dated ahead says nothing yet.
  const past = moments
    .map((moment) => ({ moment, day: moment.length === 10 ? moment : localDay(moment) }))
    .filter(({ day }) => day <= today)
  const since = [created_at && localDay(created_at), pausedUntil].filter((day) => day != null).sort()
  const activity = activityOf(
    past.map(({ day }) => day),
    today,
    since.at(-1),
  )
  // Nothing is asked of somebody who is away.
  if (pausedUntil === null && activity.is_quiet) activity.is_quiet = false
  const latest = past
    .map(({ moment }) => moment)
    .sort()
    .at(-1)
  return latest ? { ...activity, last_activity_at: latest } : activity
}

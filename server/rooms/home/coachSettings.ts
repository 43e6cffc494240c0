import { DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import { isTimeZone } from '@/lib/base/timeZones'
import type { WeekStart } from '@/lib/base/weekStart'
import { signedIn } from '../../access'
import { type ClientRow, clients, memberships, organizations } from '../../accounts'
import type { Call } from '../../app'
import { collection, type Row, type Store } from '../../store'

/** What the dashboard remembers of a coach, under their user id. */
interface CoachSettings extends Row {
  /** The zone that their browser was last in. */
  time_zone?: string
  /** Within how many hours they want to answer check-ins. */
  review_target_hours?: number
}

const coachSettings = collection<CoachSettings>('coach_settings', {})

const DEFAULT_REVIEW_TARGET_HOURS = 24

export function changeCoachSettings(store: Store, userId: string, changes: Partial<CoachSettings>) {
  return store.put(coachSettings, { ...store.get(coachSettings, userId), ...changes, id: userId })
}

export const reviewTargetOf = (store: Store, userId: string): number =>
  store.get(coachSettings, userId)?.review_target_hours ?? DEFAULT_REVIEW_TARGET_HOURS

const knownTimeZone = (store: Store, userId?: string | null) =>
  userId ? store.get(coachSettings, userId)?.time_zone : undefined

/** Where the coach was last. */
export const timeZoneOf = (store: Store, userId: string): string =>
  knownTimeZone(store, userId) ?? DEFAULT_CLIENT_TIME_ZONE

/** Where the coach is: as the request says, else as an earlier one said. Some widgets ask without naming a zone. */
export function coachTimeZone(call: Call): string {
  const userId = signedIn(call).id
  const known = knownTimeZone(call.store, userId)
  const named = call.query.tz
  if (!named || named === known || !isTimeZone(named)) return known ?? DEFAULT_CLIENT_TIME_ZONE
  // An operator who works as this coach is somewhere else.
  if (call.operator) return named
  changeCoachSettings(call.store, userId, { time_zone: named })
  if (!known) {
    const practices = call.store.list(memberships, { user_id: userId }).map(({ org_id }) => org_id)
    settleClients(call.store, call.store.list(clients, { org_id: practices }))
  }
  return named
}

/** Until a client says otherwise they live where the coach does who added them, or else the owner of the practice. */
export function timeZoneOfCoach(store: Store, client: Partial<ClientRow>): string | undefined {
  const owner = client.org_id && store.get(organizations, client.org_id)?.owner_user_id
  return knownTimeZone(store, client.created_by) ?? knownTimeZone(store, owner)
}

/** Gives a time zone to those of the clients who have none, as far as that of a coach is known by now. */
export function settleClients(store: Store, found: ClientRow[]) {
  for (const client of found) {
    const timezone = client.timezone ? undefined : timeZoneOfCoach(store, client)
    // Nobody has edited them: when they last changed stays as it was.
    if (timezone) store.put(clients, { ...client, timezone })
  }
}

/** The first day of the coach's weeks, as the request says; Monday otherwise. */
export function weekStartAsked({ query }: Call): WeekStart {
  const asked = Number(query.week_starts_on || 1)
  return Number.isInteger(asked) && asked >= 0 && asked <= 6 ? (asked as WeekStart) : 1
}

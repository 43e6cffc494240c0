import { DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import { isTimeZone } from '@/lib/base/timeZones'
import type { WeekStart } from '@/lib/base/weekStart'
import { signedIn } from '../../access'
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

/** Where the coach was last. */
export const timeZoneOf = (store: Store, userId: string): string =>
  store.get(coachSettings, userId)?.time_zone ?? DEFAULT_CLIENT_TIME_ZONE

/** Where the coach is: as the request says, else as an earlier one said. Some widgets ask without naming a zone. */
export function coachTimeZone(call: Call): string {
  const userId = signedIn(call).id
  const known = call.store.get(coachSettings, userId)?.time_zone
  const named = call.query.tz
  if (!named || named === known || !isTimeZone(named)) return known ?? DEFAULT_CLIENT_TIME_ZONE
  changeCoachSettings(call.store, userId, { time_zone: named })
  return named
}

/** The first day of the coach's weeks, as the request says; Monday otherwise. */
export function weekStartAsked({ query }: Call): WeekStart {
  const asked = Number(query.week_starts_on || 1)
  return Number.isInteger(asked) && asked >= 0 && asked <= 6 ? (asked as WeekStart) : 1
}

import { clientLocalNow, DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'

/** The hours at which a planned message can go out: 06:00 to 22:00. */
export const ACTIVITY_HOURS = Array.from({ length: 17 }, (_, at) => `${String(at + 6).padStart(2, '0')}:00`)

/** Whether an hour of a day is over where the client lives. The server sends messages by the same clock. */
export function messageTimePassed(timeZone: string | null | undefined, day: IsoDay, time: string, moment?: Date) {
  const now = clientLocalNow(timeZone || DEFAULT_CLIENT_TIME_ZONE, moment)
  return `${day} ${time}` <= `${now.date} ${now.time}`
}

import { format, formatDistanceToNow, isValid, parseISO } from 'date-fns'
import type { IsoDay } from '@/lib/base/dates'

/** "Mar 5" */
export const formatMonthDay = (day: IsoDay) => format(parseISO(day), 'MMM d')

/** "Mar 5, 2026" */
export const formatMonthDayYear = (day: IsoDay) => format(parseISO(day), 'MMM d, yyyy')

/** "5 Mar" */
export const formatDayMonth = (day: IsoDay) => format(parseISO(day), 'd MMM')

/** "5 Mar 2026" */
export const formatDayMonthYear = (day: IsoDay) => format(parseISO(day), 'd MMM yyyy')

const yearOf = (day: IsoDay) => day.slice(0, 4)

/** "5 Mar", with the year when it is not that of the other day. */
export const formatDateSmartYear = (day: IsoDay, other: IsoDay) =>
  yearOf(day) === yearOf(other) ? formatDayMonth(day) : formatDayMonthYear(day)

/** "Mar 5", and "Jan 10 2027" when that is not this year. */
export const formatMilestoneDate = (day: IsoDay, today: IsoDay) =>
  format(parseISO(day), yearOf(day) === yearOf(today) ? 'MMM d' : 'MMM d yyyy')

/** A moment of the server as the clock shows it here: "5 Mar 2026, 14:07". One without a zone is in UTC. */
export function formatHistoryTimestamp(timestamp: string): string {
  const text = timestamp.replace(' ', 'T')
  const moment = new Date(/(Z|[+-]\d{2}:?\d{2})$/.test(text) ? text : `${text}Z`)
  return isValid(moment) ? format(moment, 'd MMM yyyy, HH:mm') : timestamp
}

/** "3 days ago". The server's clock may be a little ahead. */
export const formatAgo = (moment: string) =>
  formatDistanceToNow(Math.min(Date.parse(moment), Date.now()), { addSuffix: true })

import { format, isValid } from 'date-fns'
import { fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'

/** A day that somebody chose is stored bare, or as midnight in Greenwich. */
const CHOSEN_DAY = /^(\d{4}-\d\d-\d\d)(?:T00:00:00(?:\.000)?Z)?$/

/**
 * The moment of a stored date. A chosen day begins at midnight here: read as a moment, it would still be the day before
 * anywhere west of Greenwich.
 */
export function momentOf(date: string): Date {
  const day = CHOSEN_DAY.exec(date)?.[1]
  return day ? fromIsoDate(day) : new Date(date)
}

/** For a date field, and for files. */
export const dayOf = (date: string): IsoDay => toIsoDate(momentOf(date))

export const storedDay = (day: IsoDay) => `${day}T00:00:00.000Z`

function formatted(date: string, pattern: string) {
  const moment = momentOf(date)
  return isValid(moment) ? format(moment, pattern) : '—'
}

/** "Mar 5, 2025" */
export const formatDay = (date: string) => formatted(date, 'MMM d, yyyy')

/** "Mar 5" */
export const formatShortDay = (date: string) => formatted(date, 'MMM d')

/** "March 5th, 2025 at 3:45 PM" */
export const formatMoment = (date: string) => formatted(date, "PPP 'at' p")

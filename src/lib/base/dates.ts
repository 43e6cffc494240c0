// The whole package takes a thread that reads a file a second to load.
import { subDays } from 'date-fns/subDays'
import { subMonths } from 'date-fns/subMonths'

/** A calendar day, "yyyy-MM-dd", without a time or a zone. */
export type IsoDay = string

/** Consecutive days, both ends included. */
export interface DayRange {
  from: IsoDay
  to: IsoDay
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** The day a moment falls on here. */
export function toIsoDate(date: Date): IsoDay {
  return `${String(date.getFullYear()).padStart(4, '0')}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/**
 * Midnight at the start of a day, here. `new Date("2026-03-29")` would be midnight in Greenwich, which west of it is
 * still the day before.
 */
export function fromIsoDate(day: IsoDay): Date {
  const [year, month, date = ''] = day.split('-')
  return new Date(Number(year), Number(month) - 1, Number.parseInt(date, 10))
}

/** The day so many days later, or earlier when negative. */
export function shiftIsoDate(day: IsoDay, days: number): IsoDay {
  const date = fromIsoDate(day)
  date.setDate(date.getDate() + days)
  return toIsoDate(date)
}

/** Calendar days from one day to another; negative when the second comes first. Clock changes don't count. */
export function daysBetween(from: IsoDay, to: IsoDay): number {
  return Math.round((fromIsoDate(to).getTime() - fromIsoDate(from).getTime()) / 86_400_000)
}

export const subtractMonths = (date: Date, months: number) => subMonths(date, months)
export const subtractWeeks = (date: Date, weeks: number) => subDays(date, 7 * weeks)

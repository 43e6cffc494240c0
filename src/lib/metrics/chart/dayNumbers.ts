import type { DayRange, IsoDay } from '@/lib/base/dates'
import { daysIntoWeek, type WeekStart } from '@/lib/base/weekStart'

/**
 * Charts count calendar days from 1970-01-01, in UTC: a day always has the same width, and no browser's zone or
 * language changes anything.
 */
export type DayNumber = number

/** Both days are included. */
export interface DayNumberRange {
  from: DayNumber
  to: DayNumber
}

export const MONTH_ABBREVIATIONS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']
export const WEEKDAY_ABBREVIATIONS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']

const DAY_MS = 86_400_000

export const isoToDayNumber = (date: IsoDay): DayNumber => Date.parse(`${date}T00:00:00Z`) / DAY_MS

const dateOf = (day: DayNumber) => new Date(day * DAY_MS)

export const dayNumberToIso = (day: DayNumber): IsoDay => dateOf(day).toISOString().slice(0, 10)

export const rangeToDayNumbers = ({ from, to }: DayRange): DayNumberRange => ({
  from: isoToDayNumber(from),
  to: isoToDayNumber(to),
})

/** From Sunday 0 to Saturday 6. The first day of all was a Thursday. */
export const weekdayOf = (day: DayNumber) => (((day + 4) % 7) + 7) % 7

export const weekStartOf = (day: DayNumber, weekStartsOn: WeekStart): DayNumber =>
  day - daysIntoWeek(weekdayOf(day), weekStartsOn)

/** From the first day of a range's first week to the last day of its last. */
export const wholeWeeks = ({ from, to }: DayNumberRange, weekStartsOn: WeekStart): DayNumberRange => ({
  from: weekStartOf(from, weekStartsOn),
  to: weekStartOf(to, weekStartsOn) + 6,
})

/** How many calendar weeks a range touches. */
export const weeksInRange = ({ from, to }: DayNumberRange, weekStartsOn: WeekStart) =>
  Math.floor((weekStartOf(to, weekStartsOn) - weekStartOf(from, weekStartsOn)) / 7) + 1

/** The first days of the weeks that a range touches. */
export function weekStartsOf({ from, to }: DayNumberRange, weekStartsOn: WeekStart): DayNumber[] {
  const first = weekStartOf(from, weekStartsOn)
  return Array.from({ length: Math.max(0, weeksInRange({ from, to }, weekStartsOn)) }, (_, week) => first + 7 * week)
}

export const monthAbbrevOf = (day: DayNumber) => MONTH_ABBREVIATIONS[dateOf(day).getUTCMonth()] ?? ''

/** "Mar 5" */
export const formatDayNumberShort = (day: DayNumber) => `${monthAbbrevOf(day)} ${dateOf(day).getUTCDate()}`

/** "Tue, Mar 5" */
export const formatDayWithWeekday = (day: DayNumber) =>
  `${WEEKDAY_ABBREVIATIONS[weekdayOf(day)]}, ${formatDayNumberShort(day)}`

/** "M", "T", "W"… */
export const weekdayInitials = (weekStartsOn: WeekStart) =>
  WEEKDAY_ABBREVIATIONS.map((_, index) => WEEKDAY_ABBREVIATIONS[(weekStartsOn + index) % 7]!.charAt(0))

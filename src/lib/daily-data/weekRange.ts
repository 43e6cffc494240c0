import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import { weekStartKey } from '@/lib/training-log/weeks'

interface RangeOptions {
  today: IsoDay
  weekStartsOn: WeekStart
  /** The week asked for; null for the current one. */
  weekStart: IsoDay | null
  firstWeekStart: IsoDay
  /** Back to the client's first data, and up to today. */
  all: boolean
  /** A day that must be among them, because its panel is open. */
  openDay?: IsoDay | null
}

/** The weeks before the shown one that its chart and comparisons need. */
const WEEKS_BEFORE = 12

/** The week that is shown, and the days that are loaded for it. */
export function weekRange({ today, weekStartsOn, weekStart, firstWeekStart, all, openDay }: RangeOptions) {
  const currentWeekStart = weekStartKey(today, weekStartsOn)
  const shownWeek = weekStart && weekStart < currentWeekStart ? weekStartKey(weekStart, weekStartsOn) : currentWeekStart
  const openWeek = openDay ? weekStartKey(openDay, weekStartsOn) : shownWeek

  const starts = [shiftIsoDate(shownWeek, -7 * WEEKS_BEFORE), openWeek]
  if (all) starts.push(firstWeekStart)
  const from = starts.sort()[0]!
  const lastWeek = all ? currentWeekStart : openWeek > shownWeek ? openWeek : shownWeek
  return { currentWeekStart, shownWeek, from, to: shiftIsoDate(lastWeek, 6) }
}

/** The starts of the weeks of a range, up to the current one. */
export function weeksOfRange(from: IsoDay, to: IsoDay, currentWeekStart: IsoDay): IsoDay[] {
  const last = to < currentWeekStart ? to : currentWeekStart
  const count = Math.floor(daysBetween(from, last) / 7) + 1
  return Array.from({ length: Math.max(0, count) }, (_, index) => shiftIsoDate(from, 7 * index))
}

export const daysOfRange = (from: IsoDay, to: IsoDay): IsoDay[] =>
  Array.from({ length: daysBetween(from, to) + 1 }, (_, index) => shiftIsoDate(from, index))

/** How many weeks one week lies before another. */
export const weeksBetween = (from: IsoDay, to: IsoDay) => Math.round(daysBetween(from, to) / 7)

/** The client's first week with data is week 1. */
export const weekNumber = (firstWeekStart: IsoDay, week: IsoDay) => weeksBetween(firstWeekStart, week) + 1

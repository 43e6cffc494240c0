import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysIntoWeek } from '@/lib/base/weekStart'
import type { DayOutcome } from '@/lib/nutrition/macroStatus'

const DAYS = 30

export interface ThirtyDayGrid {
  /** Empty cells before the first day and after the last, so that every column is one weekday. */
  leading: number
  dates: IsoDay[]
  trailing: number
}

export function thirtyDayGrid(end: IsoDay, weekStartsOn: number): ThirtyDayGrid {
  const dates = Array.from({ length: DAYS }, (_, at) => shiftIsoDate(end, at - DAYS + 1))
  const columnOf = (day: IsoDay) => daysIntoWeek(fromIsoDate(day).getDay(), weekStartsOn)
  return { leading: columnOf(dates[0]!), dates, trailing: 6 - columnOf(end) }
}

/** Days in a row on target up to the last one. Today breaks nothing while it is empty: it isn't over. */
export function hitStreak(days: { date: IsoDay; outcome: DayOutcome }[], today: IsoDay): number {
  const over = days.at(-1)?.date === today && days.at(-1)?.outcome === 'nodata' ? days.slice(0, -1) : days
  const broken = over.findLastIndex(({ outcome }) => outcome !== 'hit')
  return over.length - 1 - broken
}

import { endOfMonth, format, startOfMonth, startOfWeek } from 'date-fns'
import { fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import { programWeekNumber } from './planWeeks'

/** Days to clear the calendar on. */
export interface CalendarClearRange {
  id: string
  label: string
  from: IsoDay
  /** None for everything from that day on. */
  to: IsoDay | null
}

interface ShownMonth {
  month: Date
  planStartDate: IsoDay | null
  weekStartsOn: WeekStart
  /** The client's. */
  today: IsoDay
}

/** What can be cleared from a month's view: the month, each of its weeks, and all that is to come. Never the past. */
export function clearRanges({ month, planStartDate, weekStartsOn, today }: ShownMonth): CalendarClearRange[] {
  const later = (day: IsoDay) => (day > today ? day : today)
  const [first, last] = [toIsoDate(startOfMonth(month)), toIsoDate(endOfMonth(month))]
  const ranges: CalendarClearRange[] = []
  if (last >= today) {
    ranges.push({ id: 'month', label: `${format(month, 'MMMM')} (this month)`, from: later(first), to: last })
  }
  let start = toIsoDate(startOfWeek(startOfMonth(month), { weekStartsOn }))
  for (; start <= last; start = shiftIsoDate(start, 7)) {
    const end = shiftIsoDate(start, 6)
    if (end < today) continue
    const week = programWeekNumber(planStartDate, start, weekStartsOn)
    const label = week ? `Wk ${week}` : `Week of ${format(fromIsoDate(start), 'd MMM')}`
    ranges.push({ id: `week-${start}`, label, from: later(start), to: end })
  }
  ranges.push({ id: 'upcoming', label: 'Everything upcoming', from: today, to: null })
  return ranges
}

import { eachDayOfInterval, endOfMonth, endOfWeek, format, startOfMonth, startOfWeek } from 'date-fns'
import { type DayRange, type IsoDay, toIsoDate } from '@/lib/base/dates'
import type { OrgActivity } from '@/lib/client-training/activities/records'

export const ALL_FILTER = '__all__'
/** More activities than this are counted instead of shown. */
export const MAX_DAY_CHIPS = 3

export interface CalendarFilters {
  /** A client's name: two clients of the same name count as one. */
  client: string
  type: string
}

const MONDAY_FIRST = { weekStartsOn: 1 } as const

/** The days that a month's grid shows: whole weeks from Monday to Sunday. */
export function monthDays(month: Date): IsoDay[] {
  return eachDayOfInterval(wholeWeeksOf(month)).map(toIsoDate)
}

/** The first and the last of those days. */
export function monthSpan(month: Date): DayRange {
  const { start, end } = wholeWeeksOf(month)
  return { from: toIsoDate(start), to: toIsoDate(end) }
}

const wholeWeeksOf = (month: Date) => ({
  start: startOfWeek(startOfMonth(month), MONDAY_FIRST),
  end: endOfWeek(endOfMonth(month), MONDAY_FIRST),
})

export const monthOf = (date: Date) => format(date, 'yyyy-MM')

/** A chosen client without anything in this month comes first, so that the choice can be seen and undone. */
export function clientNames(activities: OrgActivity[], chosen = ALL_FILTER): string[] {
  const names = new Set(activities.flatMap((activity) => activity.client_name || []))
  const sorted = [...names].sort((a, b) => a.localeCompare(b))
  return chosen === ALL_FILTER || names.has(chosen) ? sorted : [chosen, ...sorted]
}

/** The activities that pass the filters, by day and in the order of each day. */
export function activitiesByDay(activities: OrgActivity[], { client, type }: CalendarFilters) {
  const days = new Map<IsoDay, OrgActivity[]>()
  for (const activity of activities) {
    if (client !== ALL_FILTER && activity.client_name !== client) continue
    if (type !== ALL_FILTER && activity.activity_type !== type) continue
    const day = days.get(activity.scheduled_date)
    if (day) day.push(activity)
    else days.set(activity.scheduled_date, [activity])
  }
  for (const day of days.values()) day.sort((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0))
  return days
}

/** The day that a phone's month opens with: today, else the first day with something to do, else the first. */
export function openingDay(month: string, today: IsoDay, days: ReadonlyMap<IsoDay, unknown>): IsoDay {
  if (today.startsWith(month)) return today
  const busy = [...days.keys()].filter((day) => day.startsWith(month)).sort()
  return busy[0] ?? `${month}-01`
}

import { format, parseISO, startOfWeek } from 'date-fns'
import { shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { pluralize } from '@/lib/base/text'
import type { WeekStart } from '@/lib/base/weekStart'
import type { WeekStats } from './statistics'

/** A moment, or a day "yyyy-MM-dd" of the reader's own calendar. */
type Day = string | Date

const toDate = (day: Day) => (typeof day === 'string' ? parseISO(day) : day)

/** The first day of a date's week, "yyyy-MM-dd". */
export function weekStartKey(day: Day, weekStartsOn: WeekStart): string {
  return format(startOfWeek(toDate(day), { weekStartsOn }), 'yyyy-MM-dd')
}

/** The days of the week that starts on this one. */
export const daysOfWeek = (weekStart: string) => Array.from({ length: 7 }, (_, index) => shiftIsoDate(weekStart, index))

export function logWeekKey(log: { logDate?: string | null; completedAt: string }, weekStartsOn: WeekStart): string {
  return weekStartKey(log.logDate || log.completedAt.slice(0, 10), weekStartsOn)
}

/** "Week of Mar 3" */
export function weekOfLabel(day: Day): string {
  return `Week of ${format(toDate(day), 'MMM d')}`
}

/** "this week · 3 of 7 days", "2 weeks ago" */
export function weeksAgoLabel(weeksBack: number, daysDone?: number | null): string {
  if (weeksBack <= 0) return daysDone == null ? 'this week' : `this week · ${daysDone} of 7 days`
  return `${pluralize(weeksBack, 'week')} ago`
}

/** "3 – 9 Mar", "28 Feb – 6 Mar" */
export function formatDateRange(first: Day, last: Day): string {
  const [from, to] = [toDate(first), toDate(last)]
  const sameMonth = format(from, 'yyyy-MM') === format(to, 'yyyy-MM')
  return `${format(from, sameMonth ? 'd' : 'd MMM')} – ${format(to, 'd MMM')}`
}

/** "Mon 3 Mar" */
export const formatShortDate = formatDayLabel

export type WeekFillState = 'empty' | 'none' | 'partial' | 'full'

/** How much of a week's planned workouts was done; "empty" when nothing was planned. */
export function weekFillState(done: number | null | undefined, planned: number | null | undefined): WeekFillState {
  if (!planned || planned <= 0) return 'empty'
  if ((done ?? 0) >= planned) return 'full'
  return (done ?? 0) > 0 ? 'partial' : 'none'
}

/** Older statistics carry the number under another name. */
export function plannedWorkouts(week: Pick<WeekStats, 'workouts_scheduled' | 'workouts_planned'>): number | null {
  return week.workouts_scheduled ?? week.workouts_planned ?? null
}

/** Those of a week that is over by which a share of the plan is told. */
export const dueWorkouts = (week: WeekStats): number => (plannedWorkouts(week) ?? 0) - (week.workouts_unfinished ?? 0)

/** How many values lie below the limit; days are compared as texts. */
export function countBefore<T extends number | string>(values: T[], limit: T): number {
  return values.filter((value) => value < limit).length
}

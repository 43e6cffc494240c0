import { addDays, differenceInCalendarDays, parseISO, startOfWeek } from 'date-fns'
import { toIsoDate } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'

/** A program's weeks follow the client's week: week 1 is the whole week that holds the start date. */

const toDate = (day: string | Date) => (typeof day === 'string' ? parseISO(day) : day)

/** The first day of a program week, counted from 1. */
export function programWeekStart(startDate: string, week: number, weekStartsOn: WeekStart): Date {
  return addDays(startOfWeek(parseISO(startDate), { weekStartsOn }), 7 * (week - 1))
}

/** The first and the last day of a program week. */
export function programWeekRange(startDate: string, week: number, weekStartsOn: WeekStart): [string, string] {
  const first = programWeekStart(startDate, week, weekStartsOn)
  return [toIsoDate(first), toIsoDate(addDays(first, 6))]
}

/** The program week of a date; none before week 1. */
export function programWeekNumber(
  startDate: string | null | undefined,
  date: string | Date,
  weekStartsOn: WeekStart,
): number | null {
  if (!startDate) return null
  const weekOfDate = startOfWeek(toDate(date), { weekStartsOn })
  const days = differenceInCalendarDays(weekOfDate, programWeekStart(startDate, 1, weekStartsOn))
  return days < 0 ? null : Math.floor(days / 7) + 1
}

/** The program week in which a client is; none before the start and after an end, and also one behind the last phase. */
export function runningWeek(
  { start_date, end_date }: { start_date: string | null; end_date?: string | null },
  today: string,
  weekStartsOn: WeekStart,
): number | null {
  const isRunning = start_date && start_date <= today && !(end_date && end_date < today)
  return isRunning ? programWeekNumber(start_date, today, weekStartsOn) : null
}

/** The phase in which a client is: the first one before the start, and the last after the end. */
export function phaseOfToday<P extends { firstWeek: number; lastWeek: number }>(
  phases: P[],
  plan: { start_date: string | null; end_date?: string | null },
  today: string,
  weekStartsOn: WeekStart,
): P | undefined {
  if (!plan.start_date || today < plan.start_date) return phases[0]
  const week = runningWeek(plan, today, weekStartsOn)
  return phases.find(({ lastWeek }) => week !== null && week <= lastWeek) ?? phases.at(-1)
}

/**
 * To how few weeks a phase can be shortened: the running one lasts to the end of this week, or the next would have begun
 * unnoticed. The last phase may simply end.
 */
export function fewestWeeks(
  phases: { id: string; firstWeek: number; lastWeek: number }[],
  phaseId: string,
  week: number | null,
): number {
  const isRunning = ({ firstWeek, lastWeek }: (typeof phases)[number]) =>
    week !== null && firstWeek <= week && week <= lastWeek
  const running = phases.slice(0, -1).find(isRunning)
  return running?.id === phaseId ? week! - running.firstWeek + 1 : 1
}

/** The last day of a program of so many weeks, unless it has an end date of its own. */
export function programEndDate(
  startDate: string | null | undefined,
  weeks: number,
  weekStartsOn: WeekStart,
  endDate?: string | null,
): string | null {
  if (endDate) return endDate
  return startDate && weeks >= 1 ? programWeekRange(startDate, weeks, weekStartsOn)[1] : null
}

/** The length of a phase in weeks, at least 1. */
export function durationInWeeks(unit: string | null | undefined, count: unknown): number {
  const length = Math.max(Number(count) || 1, 1)
  return unit === 'days' ? Math.ceil(length / 7) : length
}

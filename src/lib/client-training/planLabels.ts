/*
 * Turns a plan's start, end and length into the texts a coach reads: its dates, its progress, and
 * notes on what overlaps or resumes. The last day comes from programEndDate and week numbers from
 * programWeekNumber, both given the same first weekday, so that labels and notes agree. Days are
 * compared as strings, which works because ISO dates sort in time order.
 */
import { format } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import type { WeekStart } from '@/lib/base/weekStart'
import type { ClientPlanSummary } from './plans'
import { programEndDate, programWeekNumber } from './planWeeks'

/** "3 Mar 2026" */
export const planDay = (day: IsoDay) => format(fromIsoDate(day), 'd MMM yyyy')

type Dates = Pick<ClientPlanSummary, 'start_date' | 'end_date' | 'total_weeks'>

/** From when to when a plan runs. */
export function planDateLabel({ start_date, end_date, total_weeks }: Dates, weekStartsOn: WeekStart): string {
  // Without a start there are no dates to show, so the length stands alone.
  if (!start_date) return pluralize(total_weeks, 'week')
  if (end_date && end_date < start_date) return `Not started · ended ${planDay(end_date)}`
  const last = programEndDate(start_date, total_weeks, weekStartsOn, end_date)
  // A missing last day is dropped, which leaves the start by itself.
  return [start_date, last].flatMap((day) => (day ? planDay(day) : [])).join(' - ')
}

/** How far a plan is: "Week 2 of 4". */
export function planStatusLine(plan: Dates, weekStartsOn: WeekStart, today: IsoDay): string {
  const { start_date, end_date, total_weeks } = plan
  if (!start_date) return pluralize(total_weeks, 'week')
  const last = programEndDate(start_date, total_weeks, weekStartsOn, end_date)
  // Zero stands for no countable last week and is read as not started below.
  const endWeek = (last && programWeekNumber(start_date, last, weekStartsOn)) || 0
  // This comes before the check for a future start, so a plan that ended before it began never
  // reads as starting soon. One that reached its full length falls through to the week count.
  if (end_date && end_date < today) {
    if (end_date < start_date || endWeek === 0) return 'Not started'
    if (endWeek < total_weeks) return `Ended in week ${endWeek} of ${total_weeks}`
  }
  if (today < start_date) return 'Starts soon'
  // An end date can lie beyond the planned weeks: four weeks from 1 January 2024 that end on 10
  // February span six, so 29 January reads "Week 5 of 6".
  const span = Math.max(total_weeks, endWeek)
  const week = programWeekNumber(start_date, today, weekStartsOn) ?? 1
  return week > span ? `${pluralize(span, 'week')} (Completed)` : `Week ${week} of ${span}`
}

/** Dates, length and kind in one line. */
export const planDescription = (plan: Dates & Pick<ClientPlanSummary, 'is_cardio'>, weekStartsOn: WeekStart) =>
  [
    planDateLabel(plan, weekStartsOn),
    plan.start_date && pluralize(plan.total_weeks, 'week'),
    plan.is_cardio && 'cardio',
  ]
    .filter(Boolean)
    .join(' · ')

/** What goes on beside a program that starts on this day: nobody should find two workouts on a day by surprise. */
export function besideNote(plans: ClientPlanSummary[], start: IsoDay, weekStartsOn: WeekStart): string | null {
  const notes = plans.flatMap(({ name, start_date, end_date, total_weeks, is_cardio, run_mode }) => {
    const last = programEndDate(start_date, total_weeks, weekStartsOn, end_date)
    // A plan whose last day is the new start still overlaps by that day and is kept.
    if (is_cardio || !last || last < start) return []
    const both = run_mode === 'in_order' ? 'the client will have both' : 'both will be on the calendar'
    // The start is told only when it lies after the new program's, as otherwise the plan is
    // already running by then.
    const from = start_date && start_date > start ? `from ${planDay(start_date)} ` : ''
    return `${name} runs ${from}until ${planDay(last)}: ${both}.`
  })
  return notes.length > 0 ? notes.join(' ') : null
}

/** What becomes of a program that was ended before its last week was over, when it starts again. */
export function restartNote(plan: ClientPlanSummary, today: IsoDay, weekStartsOn: WeekStart): string | null {
  // Null in place of the plan's end date gives the end it would have had if never cut short.
  const planned = programEndDate(plan.start_date, plan.total_weeks, weekStartsOn, null)
  if (!plan.start_date || !planned || planned < today) return null
  return `From ${planDay(plan.start_date)}, run as before, it goes on as if it had never ended. From any other day it begins with week 1.`
}

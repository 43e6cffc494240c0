/*
 * Narrows the pipeline's leads, adds to their notes and sorts reminders into groups for display.
 * The functions take the current moment as `now` instead of reading the clock, and build new
 * arrays and texts, so the records they are given stay as they were.
 */
import { format } from 'date-fns'
import { matchesSearch } from '@/lib/base/search'
import { momentOf } from './dates'
import type { DemoLead, DemoReminder, LeadStatus } from './records'

export interface LeadFilters {
  status: LeadStatus | 'all'
  search: string
  overdueOnly: boolean
}

export const NO_LEAD_FILTERS: LeadFilters = { status: 'all', search: '', overdueOnly: false }

/** Overdue is a lead with an open reminder whose moment has passed, also today's. */
export function filterLeads(
  leads: readonly DemoLead[],
  reminders: readonly DemoReminder[],
  { status, search, overdueOnly }: LeadFilters,
  now: Date,
): DemoLead[] {
  // This compares moments, not days: a reminder for 08:00 is overdue here at 09:00, while
  // `groupReminders` keeps it under today until midnight.
  const isOverdue = ({ completed, dueDate }: DemoReminder) => !completed && momentOf(dueDate) < now
  const overdue = new Set(overdueOnly ? reminders.filter(isOverdue).map(({ leadId }) => leadId) : [])
  return leads.filter(
    (lead) =>
      (status === 'all' || lead.status === status) &&
      (!overdueOnly || overdue.has(lead.id)) &&
      matchesSearch(search, lead.name, lead.email, lead.phone),
  )
}

/** The notes with one more at their end, under its time. */
export function withQuickNote(notes: string, text: string, now: Date): string {
  const entry = `[${format(now, 'MMM d, HH:mm')}] ${text}`
  return notes ? `${notes}\n\n${entry}` : entry
}

export interface ReminderGroups {
  overdue: DemoReminder[]
  todayReminders: DemoReminder[]
  /** Everything later, also beyond this week. */
  thisWeek: DemoReminder[]
  completed: DemoReminder[]
}

export function groupReminders(reminders: readonly DemoReminder[], now: Date): ReminderGroups {
  const groups: ReminderGroups = { overdue: [], todayReminders: [], thisWeek: [], completed: [] }
  // `setHours` changes the date it is called on, so it works on a copy of `now`; it returns
  // milliseconds, hence the comparisons of plain numbers below.
  const today = new Date(now).setHours(0, 0, 0, 0)
  const tomorrow = new Date(today)
  // Moves the calendar day instead of adding 24 hours, because a day on which the clocks change is
  // shorter or longer.
  tomorrow.setDate(tomorrow.getDate() + 1)
  for (const reminder of reminders) {
    const due = momentOf(reminder.dueDate).getTime()
    // Completed comes first, so that a finished reminder with a past date doesn't count as
    // overdue.
    if (reminder.completed) groups.completed.push(reminder)
    else if (due < today) groups.overdue.push(reminder)
    else if (due < tomorrow.getTime()) groups.todayReminders.push(reminder)
    else groups.thisWeek.push(reminder)
  }
  return groups
}

import { daysBetween, type IsoDay } from '@/lib/base/dates'
import type { ActivityConfig, ScheduledActivity } from '@/lib/client-training/activities/records'
import { overdueCheckIn } from '@/lib/forms/overdue'
import type { FormAssignment } from '@/lib/forms/records'
import type { Client } from '../records'

/** What an activity is about; nothing where something else was stored. */
export const activityConfig = ({ config_json }: Pick<ScheduledActivity, 'config_json'>): ActivityConfig =>
  typeof config_json === 'object' && config_json !== null && !Array.isArray(config_json) ? config_json : {}

/** The check-ins on a client's calendar that belong to what the client has been given. */
export function matchCheckInActivities(activities: ScheduledActivity[], assignments: FormAssignment[]) {
  const assignmentIds = new Set(assignments.map(({ id }) => id))
  const formIds = new Set(assignments.map(({ form_id }) => form_id))
  const hasCheckIn = assignments.some(({ form }) => form?.category === 'check_in')
  return activities.filter((activity) => {
    if (!activity.scheduled_date) return false
    if (activity.source_assignment_id) return assignmentIds.has(activity.source_assignment_id)
    const { form_id, title } = activityConfig(activity)
    if (typeof form_id === 'string' && form_id) return formIds.has(form_id)
    return hasCheckIn && !title
  })
}

interface CheckInData {
  mode: Client['check_in_mode']
  activities: ScheduledActivity[]
  assignments: FormAssignment[]
  /** Where the client lives. */
  today: IsoDay
}

/** How many days a client's check-in is late: 0 when it is late without a day, null when it isn't. */
export function checkInDaysOverdue({ mode, activities, assignments, today }: CheckInData): number | null {
  if (mode === 'none') return null
  const matched = matchCheckInActivities(activities, assignments)
  const missed = overdueCheckIn(matched, today)
  if (missed) return daysBetween(missed.scheduled_date, today) - (missed.paused_days ?? 0)
  // Only a client without any day on the calendar is judged by the assignment itself.
  if (matched.length > 0) return null
  const [late] = assignments
    .filter(({ form }) => form?.category === 'check_in')
    .filter(({ status, due_date }) => status === 'overdue' || (status === 'pending' && due_date && due_date < today))
    .toSorted((a, b) => (a.due_date ?? '').localeCompare(b.due_date ?? ''))
  if (!late) return null
  return late.due_date ? daysBetween(late.due_date, today) : 0
}

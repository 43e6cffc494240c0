import { type ChangeSince, withoutEmpty } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type {
  ActivityFilters,
  CalendarCleared,
  CalendarClearOptions,
  CalendarClearPreview,
  NewScheduledActivity,
  OrgActivity,
  ScheduledActivity,
} from './records'

export async function fetchClientScheduledActivities(
  clientId: string,
  filters: ActivityFilters = {},
): Promise<ScheduledActivity[]> {
  return (await apiGet<ScheduledActivity[]>(path`/clients/${clientId}/scheduled-activities`, withoutEmpty(filters)))
    .data
}

/** What all clients have on their calendars, workouts included, each with the client's name. */
export async function fetchScheduledActivities(
  orgId: string,
  filters: ActivityFilters = {},
  signal?: AbortSignal,
): Promise<OrgActivity[]> {
  const query = { org_id: orgId, ...withoutEmpty(filters) }
  return (await apiGet<OrgActivity[]>('/scheduled-activities', query, { signal })).data
}

export async function createScheduledActivities(activity: NewScheduledActivity): Promise<ScheduledActivity>
export async function createScheduledActivities(activities: NewScheduledActivity[]): Promise<ScheduledActivity[]>
export async function createScheduledActivities(input: NewScheduledActivity | NewScheduledActivity[]) {
  const body = Array.isArray(input) ? { items: input } : input
  return (await apiPost<ScheduledActivity | ScheduledActivity[]>('/scheduled-activities', body)).data
}

/** Refused with "Already done: <reason>" when a done activity is to move. */
export async function updateScheduledActivity(
  activityId: string,
  changes: ChangeSince<ScheduledActivity>,
): Promise<void> {
  await apiPatch(path`/scheduled-activities/${activityId}`, changes)
}

export interface ActivityRemoval extends Pick<ScheduledActivity, 'id' | 'client_id' | 'status'> {
  /** Those that were uploaded for it go as well. */
  withPhotos?: boolean
}

/** Refused for a message that was still `pending` when it was seen, and has gone out since. */
export async function deleteScheduledActivity({ id, status, withPhotos }: ActivityRemoval): Promise<void> {
  const query = new URLSearchParams({
    ...(status === 'pending' && { waiting: '1' }),
    ...(withPhotos && { photos: '1' }),
  })
  await apiDelete(path`/scheduled-activities/${id}` + (query.size > 0 ? `?${query}` : ''))
}

/** Counts what clearing the calendar would remove, and removes nothing. */
export async function previewClearClientCalendar(
  clientId: string,
  options: CalendarClearOptions,
): Promise<CalendarClearPreview> {
  const body = { ...options, preview: true }
  return (await apiPost<CalendarClearPreview>(path`/clients/${clientId}/calendar/clear`, body)).data
}

export async function clearClientCalendar(clientId: string, options: CalendarClearOptions): Promise<CalendarCleared> {
  return (await apiPost<CalendarCleared>(path`/clients/${clientId}/calendar/clear`, options)).data
}

import { queryOptions } from '@tanstack/react-query'
import type { IsoDay } from '@/lib/base/dates'
import { queryClient } from '@/lib/core/cache'
import { fetchClientScheduledActivities, fetchScheduledActivities, previewClearClientCalendar } from './api'

/** What all clients have on their calendars from one day to another. */
export const orgActivitiesQuery = (orgId: string, from: IsoDay, to: IsoDay) =>
  queryOptions({
    queryKey: ['org-scheduled-activities', orgId, from, to],
    queryFn: ({ signal }) => fetchScheduledActivities(orgId, { from, to }, signal),
    enabled: Boolean(orgId),
  })

/** Every check-in day of one client, past and to come. */
export const clientCheckInDaysQuery = (clientId: string) =>
  queryOptions({
    queryKey: ['scheduled-activities', clientId, 'checkin-strip'],
    queryFn: () => fetchClientScheduledActivities(clientId, { activity_type: 'checkin' }),
    enabled: Boolean(clientId),
  })

/** What a client has on the calendar between two days, beside workouts. */
export const clientActivitiesQuery = (clientId: string, from: IsoDay, to: IsoDay) =>
  queryOptions({
    queryKey: ['scheduled-activities', clientId, from, to] as const,
    queryFn: () => fetchClientScheduledActivities(clientId, { from, to }),
    enabled: Boolean(clientId),
  })

/** What clearing a client's calendar would take off. */
export const calendarClearPreviewQuery = (clientId: string, from: IsoDay, to: IsoDay | null) =>
  queryOptions({
    queryKey: ['calendar-clear-preview', clientId, from, to] as const,
    queryFn: () => previewClearClientCalendar(clientId, { from, to }),
    staleTime: 0,
  })

/** The coach's own calendar shows all clients' workouts and activities. */
export const coachCalendarChanged = () => queryClient.invalidateQueries({ queryKey: ['org-scheduled-activities'] })

/** Activities came, went, moved or were done: every client's lists, and the organisation's. */
export const scheduledActivitiesChanged = () =>
  Promise.all([queryClient.invalidateQueries({ queryKey: ['scheduled-activities'] }), coachCalendarChanged()])

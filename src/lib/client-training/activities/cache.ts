import { queryOptions } from '@tanstack/react-query'
import type { IsoDay } from '@/lib/base/dates'
import { queryClient } from '@/lib/core/cache'
import { fetchClientScheduledActivities, fetchScheduledActivities } from './api'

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

/** Activities came, went, moved or were done: every client's lists, and the organisation's. */
export const scheduledActivitiesChanged = () =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: ['scheduled-activities'] }),
    queryClient.invalidateQueries({ queryKey: ['org-scheduled-activities'] }),
  ])

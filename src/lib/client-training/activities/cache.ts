import { queryOptions } from '@tanstack/react-query'
import type { IsoDay } from '@/lib/base/dates'
import { queryClient } from '@/lib/core/cache'
import { fetchScheduledActivities } from './api'

/** What all clients have on their calendars from one day to another. */
export const orgActivitiesQuery = (orgId: string, from: IsoDay, to: IsoDay) =>
  queryOptions({
    queryKey: ['org-scheduled-activities', orgId, from, to],
    queryFn: ({ signal }) => fetchScheduledActivities(orgId, { from, to }, signal),
    enabled: Boolean(orgId),
  })

/** Activities came, went, moved or were done: every client's lists, and the organisation's. */
export const scheduledActivitiesChanged = () =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: ['scheduled-activities'] }),
    queryClient.invalidateQueries({ queryKey: ['org-scheduled-activities'] }),
  ])

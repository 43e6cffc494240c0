import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import type { IsoDay } from '@/lib/base/dates'
import { deleteScheduledActivity, updateScheduledActivity } from '@/lib/client-training/activities/api'
import { clientActivitiesQuery, scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import type { ActivityStatus, ScheduledActivity } from '@/lib/client-training/activities/records'
import { updateClientSession } from '@/lib/client-training/api'
import { clientSessionsChanged } from '@/lib/client-training/cache'
import { failureReason } from '@/lib/core/failures'
import { fetchClientMediaEntries } from '@/lib/progress/api'
import { progressPhotosChanged } from '@/lib/progress/cache'

/** What one client has on the calendar between two days, beside workouts. */
export const useScheduledActivities = (clientId: string, from: IsoDay, to: IsoDay) =>
  useQuery(clientActivitiesQuery(clientId, from, to))

export const useSetActivityStatus = () =>
  useMutation({
    mutationFn: ({ id, status }: { id: string; status: ActivityStatus }) => updateScheduledActivity(id, { status }),
    meta: { title: 'Error', failed: 'Failed to update status' },
    onSuccess: scheduledActivitiesChanged,
  })

export const useDeleteActivity = () =>
  useMutation({
    mutationFn: deleteScheduledActivity,
    meta: { title: 'Error', failed: 'Failed to remove activity' },
    onSuccess: (_nothing, { id }) => toastDeleted('Activity removed', id),
    onSettled: (_nothing, _error, { client_id, withPhotos }) =>
      Promise.all([scheduledActivitiesChanged(), withPhotos && progressPhotosChanged(client_id)]),
  })

/** How many photos were uploaded for an entry of the calendar. */
export const useCountPhotos = () =>
  useMutation({
    mutationFn: async ({ id, client_id }: ScheduledActivity) =>
      (await fetchClientMediaEntries(client_id, { mediaType: 'photo' })).filter((photo) => photo.source_id === id)
        .length,
    meta: { title: 'Error', failed: 'Failed to remove activity' },
  })

/** `seen` is the day that it was moved from: where a colleague has moved it meanwhile, it stays. */
interface Move {
  id: string
  scheduledDate: IsoDay
  seen: IsoDay
}

const dayOf = ({ scheduledDate, seen }: Move) => ({ scheduled_date: scheduledDate, was: { scheduled_date: seen } })

const MOVED = { unreported: 'Worded by `tellRefusedMove`' }

export const useMoveActivity = () =>
  useMutation({
    mutationFn: (move: Move) => updateScheduledActivity(move.id, dayOf(move)),
    meta: MOVED,
    onSuccess: scheduledActivitiesChanged,
    onError: (error) => {
      tellRefusedMove(error)
      // Perhaps only the answer got lost: the calendar shows where it stands.
      void scheduledActivitiesChanged()
    },
  })

export const useMoveSession = (clientId: string) =>
  useMutation({
    mutationFn: (move: Move) => updateClientSession(move.id, dayOf(move)),
    meta: MOVED,
    onSuccess: () => clientSessionsChanged(clientId),
    onError: (error) => {
      tellRefusedMove(error)
      void clientSessionsChanged(clientId)
    },
  })

/** That something is done already is no error: the calendar only says why it stays. */
function tellRefusedMove(error: unknown) {
  const reason = failureReason(error) ?? 'The move was refused.'
  if (reason.startsWith('Already done')) {
    toast.info('Already done', { description: reason.replace(/^Already done:?\s*/, '') })
  } else toast.error('Cannot move', { description: reason })
}

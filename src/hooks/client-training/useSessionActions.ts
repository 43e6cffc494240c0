/*
 * Marks, copies and removes sessions on one client's calendar. Each action has its own React Query
 * mutation, which tells its success in a toast and then waits for the refresh of the client's
 * sessions. Only the `mutate` functions leave the hook, so callers see no pending or error state;
 * the words for a failure travel in `meta`.
 */
import { useMutation } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { formatDayLabel } from '@/lib/base/dayLabel'
import {
  createClientSession,
  deleteClientSession,
  skipClientSession,
  unskipClientSession,
  updateClientSession,
} from '@/lib/client-training/api'
import { clientSessionsChanged } from '@/lib/client-training/cache'
import type { CalendarSession } from '@/lib/client-training/calendarSessions'
import type { ClientSession } from '@/lib/client-training/records'

/** Says where a workout stands that doesn't come back to the day on which it was skipped. */
function movedAway(now: ClientSession | null, { scheduled_date }: CalendarSession) {
  if (!now) return 'Its week of the program has moved, and there is no day for it.'
  // Skipped on the 3rd and standing on the 3rd again gives undefined, so the toast has no
  // description; standing on the 10th, it is told with its new day.
  const isBack = now.scheduled_date === scheduled_date
  return isBack ? undefined : `Its week of the program has moved: it stands on ${formatDayLabel(now.scheduled_date)}.`
}

export type SessionMark = 'complete' | 'reopen' | 'skip' | 'unskip'

/**
 * The results are handed back because an unskip's answer says where the session stands now, which
 * `movedAway` needs.
 */
const markSession = (id: string, mark: SessionMark) => {
  switch (mark) {
    case 'complete':
      return updateClientSession(id, { status: 'completed' })
    case 'reopen':
      return updateClientSession(id, { status: 'scheduled' })
    case 'skip':
      return skipClientSession(id)
    case 'unskip':
      return unskipClientSession(id)
  }
}

/** It may have been logged for the wrong client. */
const LOG_STAYS = 'What was logged stays and counts. Remove its sets or figures under “Edit log” if it was wrong.'

const wordsFor = (failed: string) => ({ title: 'Error', failed })

/** What a coach does with a workout on a client's calendar. */
export function useSessionActions(clientId: string) {
  // The outer call only fixes the message; the toast and the refresh wait for the function it
  // returns.
  const changed = (message: string) => () => {
    toast.success(message)
    return clientSessionsChanged(clientId)
  }
  const mark = useMutation({
    meta: wordsFor('Failed to update status'),
    mutationFn: ({ session, mark: wanted }: { session: CalendarSession; mark: SessionMark }) =>
      markSession(session.id, wanted),
    onSuccess: (marked, { session, mark: wanted }) => {
      // `session` is the calendar's copy from before the call, so its date can be held against the
      // one in the answer.
      const description = wanted === 'unskip' ? movedAway(marked, session) : undefined
      toast.success('Status updated', { description })
      return clientSessionsChanged(clientId)
    },
  })
  const duplicate = useMutation({
    meta: wordsFor('Failed to duplicate the workout'),
    // The copy lands on the same day and starts as scheduled, even when the original is completed
    // or skipped. Nothing that was logged goes along.
    mutationFn: ({ id, client_plan_id, org_id, source_workout_session_id, scheduled_date }: CalendarSession) =>
      createClientSession({
        client_id: clientId,
        client_plan_id: client_plan_id ?? null,
        org_id,
        source_workout_session_id,
        scheduled_date,
        status: 'scheduled',
        metadata_json: { scheduled_by: 'coach', duplicated_from: id },
      }),
    onSuccess: changed('Workout duplicated'),
  })
  const remove = useMutation({
    meta: wordsFor('Failed to remove session'),
    mutationFn: ({ id }: CalendarSession) => deleteClientSession(id),
    onSuccess: (_nothing, { id, logged }) => {
      toastDeleted('Session removed', id, logged ? LOG_STAYS : undefined)
      return clientSessionsChanged(clientId)
    },
  })
  return { mark: mark.mutate, duplicate: duplicate.mutate, remove: remove.mutate }
}

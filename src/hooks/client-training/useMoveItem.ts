/*
 * Sends a session or an activity to another day, each through its own mutation. A move passes the
 * lock first, which refuses what is done and shows why.
 */
import { format } from 'date-fns'
import { toast } from '@/hooks/toast'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import type { CalendarSession } from '@/lib/client-training/calendarSessions'
import { useMoveActivity, useMoveSession } from './useActivities'

type Item = { type: 'session'; session: CalendarSession } | { type: 'activity'; activity: ScheduledActivity }

/** Moves what stands on a client's calendar. What is done stays on its day, and says so before anything is sent. */
export function useMoveItem(clientId: string) {
  const moveSession = useMoveSession(clientId)
  const moveActivity = useMoveActivity()

  // Not a silent check: when it returns true the toast is already up, so a caller needs no message
  // of its own. A session with something logged counts as done even if its status is not
  // completed.
  function isLocked(item: Item): boolean {
    const isSession = item.type === 'session'
    const isDone = isSession
      ? item.session.status === 'completed' || Boolean(item.session.logged)
      : item.activity.status === 'completed'
    if (!isDone) return false
    const day = format(fromIsoDate((isSession ? item.session : item.activity).scheduled_date), 'MMM d')
    toast.info('Already done', {
      description: isSession
        ? `This workout was done on ${day}, so it stays on that day.`
        : `Its values are recorded on ${day}, so it stays on that day.`,
    })
    return true
  }

  return {
    isLocked,
    move(item: Item, scheduledDate: IsoDay) {
      const { id, scheduled_date: seen } = item.type === 'session' ? item.session : item.activity
      // The lock is asked before the days are compared, so a done item dropped on its own day
      // still gets the message.
      if (isLocked(item) || seen === scheduledDate) return
      if (item.type === 'session') moveSession.mutate({ id, scheduledDate, seen })
      else moveActivity.mutate({ id, scheduledDate, seen })
    },
  }
}

import type { IsoDay } from '@/lib/base/dates'
import type { ClientSession } from './records'

/** A client's workout as the calendar shows it. */
export interface CalendarSession extends ClientSession {
  workout_name: string
  workout_type: string
  /** The program that it belongs to, when that is not the one on view. */
  other_program: string | null
}

/** Nothing for a day that no workout was ever put on. */
export function calendarSessionOf(session: ClientSession, planId: string | null): CalendarSession | null {
  if (!session.source_workout_session_id) return null
  const name = session.workout_name || 'Workout'
  const isOfOther = session.client_plan_id !== null && session.client_plan_id !== planId
  return {
    ...session,
    workout_name: session.workout_deleted ? `${name} (deleted)` : name,
    workout_type: session.workout_type || 'structured',
    other_program: isOfOther ? session.plan_name || 'Other program' : null,
  }
}

/** What there is to say about a workout on its day. */
export function sessionNote(session: CalendarSession, today: IsoDay): string | null {
  if (session.status === 'skipped') return session.skipped_by === 'client' ? 'Skipped by client' : 'Skipped by coach'
  if (session.unfinished) return 'Not finished'
  if (session.is_optional) return 'Optional'
  const isOpen = session.status === 'scheduled' || session.status === 'in_progress'
  if (isOpen && session.not_asked) return 'Not asked'
  if (isOpen && session.scheduled_date < today) return 'Missed'
  if (session.logged && session.logged_by === 'coach') return 'Logged by coach'
  return session.moved_by === 'client' ? 'Moved by client' : null
}

/** Whether the coach can log it for the client. `today` is the client's. */
export function canLogSession(session: CalendarSession, today: IsoDay): boolean {
  const { log_only, workout_deleted, status, logged, scheduled_date } = session
  if (log_only || workout_deleted || scheduled_date > today) return false
  return status === 'scheduled' || status === 'in_progress' || (status === 'completed' && !logged)
}

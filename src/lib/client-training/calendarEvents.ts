import type { SessionOverrides } from '@/lib/program/progressions/sessionOverrides'
import type { ScheduledActivity } from './activities/records'

/** A workout on a client's calendar, or one that a message speaks about. */
export interface WorkoutEvent {
  kind: 'workout'
  /** The client session's id, or "log:<workout log id>" for a workout logged outside any session. */
  sessionId: string
  /** "yyyy-MM-dd" */
  date: string
  name: string
  /** The stored workout behind it, if it still exists. */
  workoutSessionId: string | null
  logged: boolean
  cardio: boolean
  /** What is asked for otherwise on that day. */
  overrides?: SessionOverrides | null
}

export interface ActivityEvent {
  kind: 'activity'
  activity: ScheduledActivity
}

export type CalendarEvent = WorkoutEvent | ActivityEvent

/** The workout that a cardio activity asks for; nothing for a free note. */
export function plannedCardio({ id, scheduled_date, config_json }: ScheduledActivity): WorkoutEvent | null {
  const { session_id: workoutSessionId, session_name: name = 'Cardio' } = config_json ?? {}
  if (!workoutSessionId) return null
  return { kind: 'workout', sessionId: id, date: scheduled_date, name, workoutSessionId, logged: false, cardio: true }
}

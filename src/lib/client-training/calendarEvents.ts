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
}

export interface ActivityEvent {
  kind: 'activity'
  activity: ScheduledActivity
}

export type CalendarEvent = WorkoutEvent | ActivityEvent

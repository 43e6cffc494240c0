import type { ProgramActivityType } from './records'

/** Weekdays of the program's calendar, Monday first. Run settings count from Sunday instead. */
export const SHORT_DAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']
export const LONG_DAYS = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday']
/** "Mon, Thu" */
export const daysText = (days: number[]) => days.map((day) => SHORT_DAYS[day]).join(', ')
export const DAY_LETTERS = LONG_DAYS.map((day) => day.charAt(0))

/** What can be put on a program's calendar, in the order in which it is offered. */
export const PROGRAM_ACTIVITY_KINDS: readonly {
  id: 'workout' | ProgramActivityType
  label: string
  chipLabel: string
}[] = [
  { id: 'workout', label: 'Workout', chipLabel: 'Workout' },
  { id: 'cardio', label: 'Cardio', chipLabel: 'Cardio' },
  { id: 'body_stats', label: 'Body Stats', chipLabel: 'Body Stats' },
  { id: 'photos', label: 'Photos', chipLabel: 'Photos' },
  { id: 'auto_message', label: 'Message', chipLabel: 'Message' },
  { id: 'checkin', label: 'Check-in', chipLabel: 'Form' },
  { id: 'rest_day', label: 'Rest Day', chipLabel: 'Rest Day' },
]

/** What an activity without a title is called. */
export const activityLabel = (type: string) => PROGRAM_ACTIVITY_KINDS.find(({ id }) => id === type)?.chipLabel ?? type

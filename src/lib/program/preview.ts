import type { WorkoutSession } from '@/lib/workout/records'
import type { ProgramActivity } from './records'
import { activityLabel, SHORT_DAYS } from './vocabulary'

/** A workout's own weekday counts from Sunday, the program's calendar from Monday. */
const mondayFirst = ({ day_of_week }: Pick<WorkoutSession, 'day_of_week'>) =>
  day_of_week === null || day_of_week === undefined ? null : (day_of_week + 6) % 7

export function workoutDayLabel(workout: Pick<WorkoutSession, 'day_of_week'>): string | null {
  const day = mondayFirst(workout)
  return day === null ? null : SHORT_DAYS[day]!
}

/** Monday first, workouts without a day last. */
export const inWeekOrder = (workouts: WorkoutSession[]) =>
  workouts.toSorted(
    (a, b) => (mondayFirst(a) ?? 99) - (mondayFirst(b) ?? 99) || (a.order_index ?? 0) - (b.order_index ?? 0),
  )

/** The activities of a phase by program week, each as "Sun Weekly weigh-in". */
export function activityWeeks(activities: ProgramActivity[], phaseId: string) {
  const own = activities.filter((activity) => activity.phase_id === phaseId)
  const weeks = [...new Set(own.map(({ week_index }) => week_index))].sort((a, b) => a - b)
  return weeks.map((week) => ({
    week,
    items: own
      .filter(({ week_index }) => week_index === week)
      .sort((a, b) => a.day_index - b.day_index)
      .map(({ id, day_index, title, activity_type }) => ({
        id,
        text: `${SHORT_DAYS[day_index] ?? `D${day_index + 1}`} ${title || activityLabel(activity_type)}`,
      })),
  }))
}

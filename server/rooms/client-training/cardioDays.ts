import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysIntoWeek } from '@/lib/base/weekStart'
import { readCardioScheduling } from '@/lib/client-training/cardioScheduling'
import { programWeekNumber, programWeekRange } from '@/lib/client-training/planWeeks'
import { latest, programEnd, type Slot } from '../../engines/calendar'
import type { Store } from '../../store'
import { type WorkoutRow, workouts, workoutsIn } from '../workout/records'
import { applyToCalendar, calendarOf, type PlanCalendar, type Planner } from './calendar'
import { type ClientPlanRow, type ClientSessionRow, clientPlans, clientSessions } from './records'

/*
 * A cardio workout with a fixed day stands on that weekday until the program ends. It has no part in the rotation, so
 * what changes the rotation leaves it alone.
 */

const fixedDayOf = (workout: WorkoutRow): number | null => {
  const scheduling = workout.workout_type === 'cardio' ? readCardioScheduling(workout) : null
  return scheduling?.mode === 'day' ? scheduling.dayOfWeek : null
}

/** Brings a plan's cardio days in line with its dates. `changed` names a workout that got another day, or none. */
export function syncCardioDays(call: Planner, plan: ClientPlanRow, changed?: string) {
  const calendar = calendarOf(call, plan)
  for (const workout of workoutsIn(call.store, plan.org_id, plan.id)) {
    syncDaysOf(call, calendar, workout, workout.id === changed)
  }
}

function syncDaysOf(call: Planner, calendar: PlanCalendar, workout: WorkoutRow, isChanged: boolean) {
  const { plan, dates, today, isRestDay } = calendar
  const end = programEnd(calendar)
  const weekday = fixedDayOf(workout)
  const from = latest(today, dates?.start ?? today)
  const stands = (day: IsoDay) =>
    weekday !== null && !isChanged && day >= from && end !== null && day <= end && !isRestDay(day)

  const found = call.store.list(clientSessions, { client_plan_id: plan.id, source_workout_session_id: workout.id })
  const isOpen = (session: (typeof found)[number]) =>
    session.status === 'scheduled' &&
    session.scheduled_date >= today &&
    session.metadata_json?.scheduled_by === 'program'
  const remove = found.filter((session) => isOpen(session) && !stands(session.scheduled_date))

  const add: Slot[] = []
  if (dates && end && weekday !== null) {
    const weekOf = (day: IsoDay) => programWeekNumber(dates.start, day, dates.weekStartsOn)
    // Moved from Friday to Saturday, it is still that week's: Friday gets no other.
    const standing = found.filter((one) => !remove.includes(one)).map((one) => one.scheduled_date)
    const off = (plan.cardio_off ?? []).filter((one) => one.workout_id === workout.id).map((one) => one.date)
    const covered = new Set([...standing, ...off].map(weekOf))
    for (let week = weekOf(from) ?? 1; ; week++) {
      const [first] = programWeekRange(dates.start, week, dates.weekStartsOn)
      if (first > end) break
      const date = shiftIsoDate(first, daysIntoWeek(weekday, dates.weekStartsOn))
      const isFree = date >= from && date <= end && !isRestDay(date) && !covered.has(week)
      if (isFree) add.push({ date, workoutId: workout.id })
    }
  }
  applyToCalendar(call, plan, { remove, add })
}

/** The coach takes a cardio day off the calendar, or moves it, and a later change of the program leaves it at that. */
export function cardioDayLeft(store: Store, session: ClientSessionRow) {
  const plan = session.client_plan_id && store.get(clientPlans, session.client_plan_id)
  const workout = store.get(workouts, session.source_workout_session_id)
  if (!plan || workout?.client_plan_id !== plan.id || fixedDayOf(workout) === null) return
  const off = { workout_id: workout.id, date: session.scheduled_date }
  store.update(clientPlans, plan.id, { cardio_off: [...(plan.cardio_off ?? []), off] })
}

/** A workout was written. Only a cardio workout of a client's plan has a day of its own. */
export function cardioDayChanged(call: Planner, workout: WorkoutRow, before?: WorkoutRow) {
  if (workout.workout_type !== 'cardio' || !workout.client_plan_id || workout.program_phase_id) return
  if (before && fixedDayOf(before) === fixedDayOf(workout)) return
  const plan = call.store.get(clientPlans, workout.client_plan_id)
  if (!plan) return
  // Another day is a new beginning.
  const cardio_off = plan.cardio_off?.filter((one) => one.workout_id !== workout.id)
  syncCardioDays(call, call.store.update(clientPlans, plan.id, { cardio_off }), workout.id)
}

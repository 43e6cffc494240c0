import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { median } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import { type ClientRow, clients } from '../../accounts'
import {
  dayOfPlace,
  daysOfWeeks,
  isInWeekOf,
  type Place,
  type Program,
  placeInWeek,
  placeOn,
  type Weeks,
  weekOfPlace,
  weekOfValues,
  weeksLater,
} from '../../engines/calendar'
import type { Store } from '../../store'
import { weekStartOfClient } from '../goals/targets'
import { moveFatigueWeeks } from '../program/fatigue'
import { hasProgressions, moveProgressionWeeks } from '../program/progressions'
import { workoutHeadsIn } from '../workout/records'
import { calendarOf, type PlanCalendar, type Planner, placeToKeep, weekStartFor } from './calendar'
import { changeProgram } from './follow'
import {
  type ClientPlanRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  isByHand,
  isDone,
  placeOf,
  restDays,
  scheduledActivities,
} from './records'

/**
 * Makes a change after which weeks may begin on another weekday, as when a client's check-in moves. Every workout stays on
 * its day; stored places are counted in the new weeks, so that they go on naming the same days.
 */
export function keepingPlaces<T>(call: Pick<Planner, 'store' | 'now'>, who: ClientRow[], change: () => T): T {
  const weekStarts = who.map((client) => weekStartOfClient(call.store, client))
  const result = change()
  for (const [at, { id }] of who.entries()) {
    const client = call.store.get(clients, id)
    const weekStartsOn = weekStarts[at]!
    if (!client || weekStartOfClient(call.store, client) === weekStartsOn) continue
    for (const plan of call.store.list(clientPlans, { client_id: id })) {
      if (!plan.start_date) continue
      countInClientWeeks(call, plan, weekStartsOn)
      // What had no day in its old week may have one in the new one.
      if (plan.taken_off) changeProgram({ user: null, ...call }, plan.id, () => {})
    }
  }
  return result
}

/** On which a program's own weeks begin, also where the client's go from check-in to check-in. */
export const MONDAY: WeekStart = 1

/** Counts a program in the client's weeks that was counted in others so far. */
export function countInClientWeeks(call: Pick<Planner, 'store' | 'now'>, plan: ClientPlanRow, weekStartsOn: WeekStart) {
  const now = calendarOf(call, plan)
  if (!now.dates || now.dates.weekStartsOn === weekStartsOn) return
  const before = { ...now, dates: { ...now.dates, weekStartsOn } }
  const { after, valuesMoved } = countWeeksAnew(call, before, now)
  bringAlong(call.store, before, after, valuesMoved)
}

/** Does something with a program while it is counted in its own weeks, as when it was assigned. */
export function inOwnWeeks<T>(call: Planner, plan: ClientPlanRow, act: (call: Planner) => T): T {
  const { store, now, user } = call
  const own = { store, now, user, weekStartsOn: MONDAY }
  countInClientWeeks(own, plan, weekStartFor(call, store.must(clients, plan.client_id)))
  const result = act(own)
  countInClientWeeks(call, store.must(clientPlans, plan.id), MONDAY)
  return result
}

/**
 * The days of four weeks may lie in five when weeks begin on another weekday. The phases get the weeks in which their
 * workouts stand: none is left behind the program's end, and deloads and progressions stay with their days.
 */
function countWeeksAnew(call: Pick<Planner, 'store' | 'now'>, before: PlanCalendar, { dates }: PlanCalendar) {
  const { store } = call
  const { plan, phases } = before
  const movedBy = (day: IsoDay) => weeksLater(dates!, day) - weeksLater(before.dates!, day)
  const middleOfWeek = shiftIsoDate(daysOfWeeks(before.dates!, 1, 1).from, 3)
  /** By how many weeks most of these days lie later in the program. */
  const mostMovedBy = (days: IsoDay[]) => median([...days, ...days, middleOfWeek].map(movedBy))!

  const days = daysOfProgram(store, before)
    .filter((day) => placeOn(before, day)?.phase_id)
    .sort()
  const weeks = mostMovedBy(days)
  // A check-in on the day after makes no further week of training.
  const trained = before.sessions.filter((one) => !one.of_earlier_run).map((one) => one.scheduled_date)
  const lastWorkout = days.findLast((day) => trained.includes(day))
  let lastWeek = 0
  for (const phase of phases) {
    const isLast = phase === phases.at(-1)
    const end = phase.lastWeek + (isLast && lastWorkout ? movedBy(lastWorkout) : weeks)
    const duration_value = Math.max(1, end - lastWeek)
    lastWeek += duration_value
    if (duration_value !== weeksOf(phase))
      store.update(clientPlanPhases, phase.id, { duration_value, duration_type: 'weeks' })
  }
  const after = calendarOf(call, plan)
  const daysOf = groupBy(
    store.list(clientSessions, { client_plan_id: plan.id }),
    (one) => one.source_workout_session_id,
  )
  /** By how many weeks the progressions of a workout have moved. */
  const valuesMoved = new Map<string, number>()
  for (const workout of workoutHeadsIn(store, plan.org_id, [plan.id, ...phases.map((phase) => phase.id)])) {
    if (!hasProgressions(store, plan.id, 'week', [workout.id])) continue
    const own = (daysOf.get(workout.id) ?? []).map((one) => one.scheduled_date)
    valuesMoved.set(workout.id, mostMovedBy(own))
    moveProgressionWeeks(store, plan.id, [workout], mostMovedBy(own))
  }
  moveFatigueWeeks(store, plan.id, ({ number, off }) => ({
    number: number + weeks,
    off: off && placeNow(before, after, off),
  }))
  return { after, valuesMoved }
}

/** The days of all that a program brings along, also of what waits for a free one. */
function daysOfProgram(store: Store, program: PlanCalendar): IsoDay[] {
  const { id: client_plan_id, client_id, taken_off } = program.plan
  const waiting = [...(taken_off?.workouts ?? []), ...(taken_off?.activities ?? [])]
  return [
    ...program.sessions.flatMap((one) => (one.of_earlier_run ? [] : one.scheduled_date)),
    ...store.list(scheduledActivities, { client_id, client_plan_id }).map((one) => one.scheduled_date),
    ...store.list(restDays, { client_plan_id }).flatMap((one) => (one.from_program ? one.date : [])),
    ...waiting.flatMap((place) => dayOfPlace(program, place) ?? []),
  ]
}

const weeksOf = ({ firstWeek, lastWeek }: Weeks) => lastWeek - firstWeek + 1

function bringAlong(store: Store, before: PlanCalendar, after: PlanCalendar, valuesMoved: Map<string, number>) {
  const { plan } = after
  /** What was planned for a week has that week's progressions also where its day lies in another one now. */
  const withValues = (workoutId: string, old: Place, { values_later: _, ...place }: Place): Place => {
    const moved = valuesMoved.get(workoutId)
    const [then, now] = [weekOfValues(before, old), weekOfPlace(after, place)]
    const values_later = moved !== undefined && then && now ? then + moved - now : 0
    return values_later === 0 ? place : { ...place, values_later }
  }
  for (const session of store.list(clientSessions, { client_plan_id: plan.id })) {
    const { id, place, scheduled_date, source_workout_session_id: workoutId } = session
    const old = placeOf(before, session)!
    if (!place || isInWeekOf(before, place, scheduled_date)) {
      // The day it was to be on may lie in another week now, so it belongs where it stands.
      const ofDay = { ...placeOn(after, scheduled_date)!, ...(place && isByHand(session) && { by_hand: true }) }
      const kept = placeToKeep(after, withValues(workoutId, old, ofDay), scheduled_date)
      if (place || kept?.values_later) store.update(clientSessions, id, { place: kept })
    } else {
      const now = withValues(workoutId, old, placeNow(before, after, place))
      // Its workout stands elsewhere by now. Were that in the same new week, the two would count as one.
      const isHistory = !isDone(session) && isInWeekOf(after, now, scheduled_date)
      store.update(clientSessions, id, { place: now, ...(isHistory && { of_earlier_run: true }) })
    }
  }
  const items = { client_id: plan.client_id, client_plan_id: plan.id }
  for (const { id, place } of store.list(scheduledActivities, items))
    if (place) store.update(scheduledActivities, id, { place: placeNow(before, after, place) })
  for (const { id, place } of store.list(restDays, { client_plan_id: plan.id }))
    if (place) store.update(restDays, id, { place: placeNow(before, after, place) })
  if (!plan.taken_off) return
  const { workouts, activities } = plan.taken_off
  const moved = <T extends Place>(one: T): T => ({ ...one, ...placeNow(before, after, one) })
  store.update(clientPlans, plan.id, {
    taken_off: {
      workouts: workouts.map((one) => ({ ...withValues(one.workout_id, one, moved(one)), workout_id: one.workout_id })),
      activities: activities.map(moved),
    },
  })
}

/** The same day in the new weeks, also before the first. What its phase is too short for stays as far behind its end. */
function placeNow(before: Program, after: Program, place: Place): Place {
  const day = dayOfPlace(before, place)
  if (day) return { ...place, ...placeInWeek(after, weeksLater(after.dates!, day) + 1, place.weekday) }
  const lengthIn = ({ phases }: Program) => {
    const phase = phases.find((one) => one.id === place.phase_id)
    return phase ? weeksOf(phase) : 0
  }
  return { ...place, week: place.week + lengthIn(after) - lengthIn(before) }
}

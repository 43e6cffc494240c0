import { type ClientRow, clients } from '../../accounts'
import {
  dayOfPlace,
  isInWeekOf,
  type Place,
  type Program,
  placeInWeek,
  placeOn,
  weeksLater,
} from '../../engines/calendar'
import type { Store } from '../../store'
import { weekStartOfClient } from '../goals/targets'
import { calendarOf, type PlanCalendar, type Planner, placeToKeep } from './calendar'
import { changeProgram } from './follow'
import { clientPlans, clientSessions, isByHand, isDone, restDays, scheduledActivities } from './records'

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
      const after = calendarOf(call, plan)
      if (!after.dates) continue
      bringAlong(call.store, { ...after, dates: { ...after.dates, weekStartsOn } }, after)
      // What had no day in its old week may have one in the new one.
      if (plan.taken_off) changeProgram({ user: null, ...call }, plan.id, () => {})
    }
  }
  return result
}

function bringAlong(store: Store, before: PlanCalendar, after: PlanCalendar) {
  const { plan } = after
  for (const session of store.list(clientSessions, { client_plan_id: plan.id })) {
    const { id, place, scheduled_date } = session
    if (!place) continue
    const now = placeNow(before, after, place)
    if (isInWeekOf(before, place, scheduled_date)) {
      // The day it was to be on may lie in another week now, so it belongs where it stands.
      const ofDay = { ...placeOn(after, scheduled_date)!, ...(isByHand(session) && { by_hand: true }) }
      store.update(clientSessions, id, { place: placeToKeep(after, ofDay, scheduled_date) })
    } else {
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
    taken_off: { workouts: workouts.map(moved), activities: activities.map(moved) },
  })
}

/** The same day in the new weeks, also before the first. What the program has no day for keeps its number. */
function placeNow(before: Program, after: Program, place: Place): Place {
  const day = dayOfPlace(before, place)
  return day ? { ...place, ...placeInWeek(after, weeksLater(after.dates!, day) + 1, place.weekday) } : place
}

import { groupBy } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { dayOfPlace, placeOn, type Slot } from '../../engines/calendar'
import { type CalendarChange, layProgram, ofRun, type PlanCalendar } from './calendar'
import { type ClientSessionRow, isByHand } from './records'

/*
 * A program that hasn't begun gets, with another start, the days that it would have got with that start. Assigned on a
 * Tuesday for Mondays, Wednesdays and Fridays, it had no first Monday that could move along.
 */

/** As the program is laid in turns on an empty calendar, whatever its end. */
function laidInTurns(calendar: PlanCalendar): Slot[] {
  const { plan, dates, sessions } = calendar
  const endless = { plan: { ...plan, end_date: null }, dates: dates && { ...dates, end: null } }
  const others = sessions.filter((session) => session.of_earlier_run)
  return layProgram({ ...calendar, ...endless, sessions: others }, [], { weekdays: plan.training_days! }).add
}

/**
 * Whether a program stands as it was laid in turns: nothing of it is over, begun, skipped, moved or removed by hand. Where
 * the coach has set days of rest it can only seem so, and workouts that gave way to them would be lost.
 */
export function isAsLaid(calendar: PlanCalendar): boolean {
  const { plan, today } = calendar
  const sessions = ofRun(calendar)
  const isTouched = (session: ClientSessionRow) =>
    session.status !== 'scheduled' || session.scheduled_date < today || isByHand(session)
  if (!plan.training_days || calendar.hasOwnRestDays || sessions.some(isTouched)) return false
  const endless = { ...calendar, dates: calendar.dates && { ...calendar.dates, end: null } }
  const off = plan.taken_off?.workouts ?? []
  const held = [
    ...sessions.map((one) => ({ date: one.scheduled_date, workoutId: one.source_workout_session_id })),
    ...off.map(({ workout_id, ...place }) => ({ date: dayOfPlace(endless, place) ?? '', workoutId: workout_id })),
  ].sort((a, b) => a.date.localeCompare(b.date))
  return isSameValue(held, laidInTurns(calendar))
}

/** Lays its workouts from the new start on. As always, those for which it is too late or too early an end wait for another one. */
export function layFromStart(calendar: PlanCalendar): CalendarChange {
  const { plan, today } = calendar
  const standing = groupBy(ofRun(calendar), (session) => session.source_workout_session_id)
  const change: Required<Pick<CalendarChange, 'move' | 'add' | 'off'>> = { move: [], add: [], off: [] }
  for (const slot of laidInTurns(calendar)) {
    const { date, workoutId } = slot
    const isOpen = date >= today && (!plan.end_date || date <= plan.end_date)
    const session = isOpen && standing.get(workoutId)?.shift()
    if (!isOpen) change.off.push({ workout_id: workoutId, ...placeOn(calendar, date)! })
    else if (session) change.move.push({ id: session.id, scheduled_date: date, place: null })
    else change.add.push(slot)
  }
  return { ...change, remove: [...standing.values()].flat() }
}

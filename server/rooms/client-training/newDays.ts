import type { IsoDay } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { programWeekRange } from '@/lib/client-training/planWeeks'
import { dayOfPlace, type Place, trainingDays, weekdayOf, weekOfPlace } from '../../engines/calendar'
import { type CalendarChange, type PlanCalendar, upcoming } from './calendar'
import { type ClientSessionRow, fillsPlace, isDone, placeOf, type TakenOff } from './records'

/*
 * The coach gives days of a program to other workouts, or clears them. What stood there is gone for good: it must not come
 * back beside the new ones when the program moves.
 */

/**
 * Makes room for other workouts on these days: takes off what is to come there, and lets nothing come back to them later.
 * Without a date, a place is in a week that was cut from the program.
 */
export function makeRoom(
  calendar: PlanCalendar,
  isCovered: (day: IsoDay | null) => boolean,
): Required<Pick<CalendarChange, 'remove' | 'move' | 'off'>> {
  const remove = upcoming(calendar).filter((session) => isCovered(session.scheduled_date))
  const mayComeThere = (place: Place) => {
    const day = dayOfPlace(calendar, place)
    // Or to the next free day of that week.
    return isCovered(day) || (day !== null && isCovered(programWeekRange(day, 1, calendar.dates!.weekStartsOn)[1]))
  }
  // Missed or skipped in a week that has moved away from them.
  const left = calendar.sessions.filter(
    (session) =>
      !session.of_earlier_run &&
      !remove.includes(session) &&
      !fillsPlace(calendar, session) &&
      mayComeThere(placeOf(calendar, session)!),
  )
  return {
    remove,
    move: left.map(({ id }) => ({ id, of_earlier_run: true })),
    off: (calendar.plan.taken_off?.workouts ?? []).filter((place) => !mayComeThere(place)),
  }
}

/**
 * The program trains on other weekdays from a day on. What was missed before belongs on these as well, should its week come
 * again: the first workout of a week on the first of them, and so on, without those that are too many.
 */
export function missedOnNewDays(
  calendar: PlanCalendar,
  { weekdays, from, off }: { weekdays: number[]; from: IsoDay; off: TakenOff['workouts'] },
): Required<Pick<CalendarChange, 'move' | 'off'>> {
  const isMissed = (session: ClientSessionRow) => !isDone(session) && session.scheduled_date < calendar.today
  const before = calendar.sessions.filter(
    (session) => !session.of_earlier_run && session.scheduled_date < from && fillsPlace(calendar, session),
  )
  const staying = before.filter((session) => !isMissed(session))
  const daysOfStaying = staying.map((session) => dayOfPlace(calendar, placeOf(calendar, session)!) ?? '')
  const missed = [
    ...before.filter(isMissed).map(({ id, ...session }) => ({ id, place: placeOf(calendar, session)! })),
    ...off.map(({ workout_id, ...place }) => ({ workout_id, place })),
  ].map((one) => ({ ...one, day: dayOfPlace(calendar, one.place) ?? '' }))
  const change: ReturnType<typeof missedOnNewDays> = { move: [], off: [] }
  for (const ofWeek of groupBy(missed, ({ place }) => weekOfPlace(calendar, place)).values()) {
    const [first, last] = programWeekRange(ofWeek[0]!.day, 1, calendar.dates!.weekStartsOn)
    const days = trainingDays(first, last, weekdays).filter((day) => day < from)
    const taken = daysOfStaying.filter((day) => first <= day && day <= last)
    const open = days.filter((day) => !taken.includes(day))
    const free = open.slice(open.length - Math.max(0, days.length - taken.length))
    for (const [turn, one] of ofWeek.toSorted((a, b) => a.day.localeCompare(b.day)).entries()) {
      const place = free[turn] && { ...one.place, weekday: weekdayOf(free[turn]) }
      if ('id' in one) change.move.push({ id: one.id, ...(place ? { place } : { of_earlier_run: true }) })
      // This week it may still find a day, and everything before the change stays as it is.
      else if (last >= calendar.today) change.off.push({ workout_id: one.workout_id, ...one.place })
      else if (place) change.off.push({ workout_id: one.workout_id, ...place })
    }
  }
  return change
}

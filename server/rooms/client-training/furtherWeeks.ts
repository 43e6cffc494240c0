import { groupBy } from '@/lib/base/objects'
import { daysIntoWeek } from '@/lib/base/weekStart'
import { programWeekRange } from '@/lib/client-training/planWeeks'
import { daysOfWeeks, latest, placeOn, trainingDays, type Weeks, weekdayOf } from '../../engines/calendar'
import { layOut, ofRun, type PlanCalendar, type PlanPhase, rotationSlots, sharingDays } from './calendar'
import { isByHand } from './records'
import { MONDAY } from './weekStart'

/* A program was made longer: its further weeks go on like those before. */

/** The order of a program's days, also where the client's weeks begin on another. */
const fromMonday = (weekday: number) => daysIntoWeek(weekday, MONDAY)

/**
 * The workouts of each training day in a usual week, in order. None where they take turns: then a weekday has another one
 * each week.
 */
function usualWeek(calendar: PlanCalendar, rotation: string[]): string[][] {
  const all = ofRun(calendar).filter((session) => rotation.includes(session.source_workout_session_id))
  const laid = new Set(all.flatMap((session) => (isByHand(session) ? [] : session.source_workout_session_id)))
  // Moved by hand once, a workout still belongs on its own day.
  const own = all.filter((session) => !isByHand(session) || !laid.has(session.source_workout_session_id))
  const week = new Map<number, string[]>()
  for (const [date, sessions] of groupBy(own, (session) => session.scheduled_date)) {
    const weekday = sessions[0]!.place?.weekday ?? weekdayOf(date)
    const ids = rotation.filter((id) => sessions.some((session) => session.source_workout_session_id === id))
    const [fewer, more] = [ids, week.get(weekday) ?? []].sort((a, b) => a.length - b.length) as [string[], string[]]
    if (!fewer.every((id) => more.includes(id))) return []
    week.set(weekday, more)
  }
  const placed = new Set(own.map((session) => session.source_workout_session_id))
  // A, B and A in the only week so far: the next one begins with B.
  const takesTurns = own.length === week.size && placed.size < week.size
  if (takesTurns || placed.size < rotation.length) return []
  return [...week].sort(([a], [b]) => fromMonday(a) - fromMonday(b)).map(([, ids]) => ids)
}

/**
 * Of a client whose weeks go from Thursday to Wednesday, a program that ended on a Friday has had no Monday of its last week:
 * that is the first day to be filled.
 */
function daysToFill(calendar: PlanCalendar, phase: PlanPhase, { firstWeek, lastWeek }: Weeks) {
  const { from, to } = daysOfWeeks(calendar.dates!, firstWeek, lastWeek)
  const [monday] = programWeekRange(from, 1, MONDAY)
  const isBegun = calendar.sessions.some(({ scheduled_date: day }) => monday <= day && day < from)
  return isBegun || firstWeek === phase.firstWeek ? { from, to } : { from: monday, to }
}

/**
 * Lays workouts in weeks that have none, like those before: the first ones on the first of the days, and so on. After a week
 * that ended with a race in place of the long run, that run would otherwise come next, on a Tuesday.
 */
export function layFurtherWeeks(calendar: PlanCalendar, phase: PlanPhase, weekdays: number[], weeks: Weeks) {
  const { today } = calendar
  const rotation = sharingDays(calendar, phase.rotation)
  const { from, to } = daysToFill(calendar, phase, weeks)
  const usual = usualWeek(calendar, rotation)
  if (usual.length === 0) {
    const range = { firstWeek: phase.firstWeek, lastWeek: weeks.lastWeek }
    const slots = rotationSlots(calendar, { ...phase, rotation }, weekdays, { weeks: range, from: latest(today, from) })
    return { add: slots, off: [] }
  }
  const inWeek = weekdays.toSorted((a, b) => fromMonday(a) - fromMonday(b))
  const wanted = trainingDays(latest(from, calendar.dates!.start), to, weekdays).flatMap((date, turn) => {
    const at = inWeek.length === usual.length ? inWeek.indexOf(weekdayOf(date)) : turn % usual.length
    const place = placeOn(calendar, date)!
    return usual[at]!.map((workoutId) => ({ workoutId, place, day: date < today ? null : date }))
  })
  return layOut(calendar, wanted)
}

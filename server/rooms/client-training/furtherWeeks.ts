import type { IsoDay } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { daysIntoWeek } from '@/lib/base/weekStart'
import { programWeekRange } from '@/lib/client-training/planWeeks'
import { daysOfWeeks, latest, type Slot, type Weeks, weekdayOf } from '../../engines/calendar'
import { ofRun, type PlanCalendar, type PlanPhase, rotationSlots, sharingDays } from './calendar'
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
function withMonday(calendar: PlanCalendar, phase: PlanPhase, weeks: Weeks): { weeks: Weeks; from: IsoDay } {
  const { from } = daysOfWeeks(calendar.dates!, weeks.firstWeek, weeks.lastWeek)
  const [monday] = programWeekRange(from, 1, MONDAY)
  const isBegun = calendar.sessions.some(({ scheduled_date: day }) => monday <= day && day < from)
  if (isBegun || weeks.firstWeek === phase.firstWeek) return { weeks, from: calendar.today }
  return { weeks: { ...weeks, firstWeek: weeks.firstWeek - 1 }, from: latest(calendar.today, monday) }
}

/**
 * Workouts for weeks that have none, like those before: the first ones on the first of the days, and so on. After a week that
 * ended with a race in place of the long run, that run would otherwise come next, on a Tuesday.
 */
export function slotsOfWeeks(calendar: PlanCalendar, phase: PlanPhase, weekdays: number[], weeks: Weeks): Slot[] {
  const rotation = sharingDays(calendar, phase.rotation)
  const slots = rotationSlots(calendar, { ...phase, rotation }, weekdays, withMonday(calendar, phase, weeks))
  const usual = usualWeek(calendar, rotation)
  if (usual.length === 0) return slots
  const days = weekdays.toSorted((a, b) => fromMonday(a) - fromMonday(b))
  return slots.flatMap(({ date }, turn) => {
    const at = days.length === usual.length ? days.indexOf(weekdayOf(date)) : turn % usual.length
    return usual[at]!.map((workoutId) => ({ date, workoutId }))
  })
}

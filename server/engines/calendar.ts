import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysIntoWeek, type WeekStart } from '@/lib/base/weekStart'
import { durationInWeeks, programWeekRange } from '@/lib/client-training/planWeeks'
import { daysFrom } from './days'

/*
 * Lays a program's workouts on dates. Weekdays run from Sunday 0 to Saturday 6, program weeks from 1; week 1 is the
 * client's week that holds the start date.
 */

export interface ProgramDates {
  start: IsoDay
  weekStartsOn: WeekStart
}

/** A phase with the program weeks that it covers. */
export interface PhaseSpan {
  id: string
  name: string
  firstWeek: number
  lastWeek: number
}

/** One workout on one day. */
export interface Slot {
  date: IsoDay
  workoutId: string
}

/** Phases follow one another in their order. */
export function phaseSpans(
  phases: { id: string; name: string; duration_type?: string | null; duration_value?: unknown }[],
): PhaseSpan[] {
  let lastWeek = 0
  return phases.map(({ id, name, duration_type, duration_value }) => {
    const firstWeek = lastWeek + 1
    lastWeek += durationInWeeks(duration_type, duration_value)
    return { id, name, firstWeek, lastWeek }
  })
}

export const latest = (...days: IsoDay[]): IsoDay => days.sort().at(-1)!
export const earliest = (...days: IsoDay[]): IsoDay => days.sort()[0]!

export const weekdayOf = (day: IsoDay) => fromIsoDate(day).getDay()

/** The first and the last day of several program weeks. */
export function daysOfWeeks({ start, weekStartsOn }: ProgramDates, firstWeek: number, lastWeek: number) {
  return {
    from: programWeekRange(start, firstWeek, weekStartsOn)[0],
    to: programWeekRange(start, lastWeek, weekStartsOn)[1],
  }
}

/** The days from one to another that fall on the given weekdays. */
export const trainingDays = (from: IsoDay, to: IsoDay, weekdays: number[]): IsoDay[] =>
  daysFrom(from, to).filter((day) => weekdays.includes(weekdayOf(day)))

/** Gives the days to the workouts in turns, going on after the one that was done or planned last. */
export function rotateWorkouts(days: IsoDay[], workoutIds: string[], last?: string): Slot[] {
  if (workoutIds.length === 0) return []
  const first = last === undefined ? 0 : workoutIds.indexOf(last) + 1
  return days.map((date, turn) => ({ date, workoutId: workoutIds[(first + turn) % workoutIds.length]! }))
}

/** A workout at its place in the program: week and weekday. */
export interface Placement {
  workoutId: string
  week: number
  weekday: number
  /** The last week of the workout's phase. */
  lastWeek: number
}

/**
 * The days of workouts at their week and weekday. In week 1 some may lie before the start, others may meet a day that
 * is taken: they move forward to the next free day; what no longer fits before the end of the phase is dropped.
 */
export function placementSlots(
  dates: ProgramDates,
  placements: Placement[],
  isTaken: (day: IsoDay) => boolean,
): Slot[] {
  const dayOf = ({ week, weekday }: Placement) => {
    const [first] = programWeekRange(dates.start, week, dates.weekStartsOn)
    return shiftIsoDate(first, daysIntoWeek(weekday, dates.weekStartsOn))
  }
  const isOnTime = (day: IsoDay) => day >= dates.start && !isTaken(day)
  const planned = placements.map((placement) => ({ placement, day: dayOf(placement) }))
  const slots: Slot[] = planned
    .filter(({ day }) => isOnTime(day))
    .map(({ placement, day }) => ({ date: day, workoutId: placement.workoutId }))

  const busy = new Set(slots.map((slot) => slot.date))
  const late = planned.filter(({ day }) => !isOnTime(day)).sort((a, b) => a.day.localeCompare(b.day))
  for (const { placement, day } of late) {
    const { to } = daysOfWeeks(dates, placement.lastWeek, placement.lastWeek)
    const free = nextFreeDay(day, to, (one) => busy.has(one) || !isOnTime(one))
    if (!free) continue
    busy.add(free)
    slots.push({ date: free, workoutId: placement.workoutId })
  }
  return slots.sort((a, b) => a.date.localeCompare(b.date))
}

export function nextFreeDay(from: IsoDay, to: IsoDay, isTaken: (day: IsoDay) => boolean): IsoDay | undefined {
  let day = from
  while (day <= to && isTaken(day)) day = shiftIsoDate(day, 1)
  return day <= to ? day : undefined
}

/**
 * The weekdays on which a program trains, read off its days: those that occur at least half as often as the busiest.
 * A workout moved to another day once doesn't count.
 */
export function usualWeekdays(days: IsoDay[]): number[] {
  const counts = Array.from({ length: 7 }, () => 0)
  for (const day of days) counts[weekdayOf(day)]! += 1
  const busiest = Math.max(...counts)
  return counts.flatMap((count, weekday) => (count > 0 && count * 2 >= busiest ? weekday : []))
}

import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysIntoWeek, type WeekStart } from '@/lib/base/weekStart'
import { durationInWeeks, programEndDate, programWeekNumber, programWeekRange } from '@/lib/client-training/planWeeks'
import { daysFrom } from './days'

/*
 * Lays a program's workouts on dates. Weekdays run from Sunday 0 to Saturday 6, program weeks from 1; week 1 is the
 * client's week that holds the start date.
 */

export interface ProgramDates {
  start: IsoDay
  /** The last day, of a program that ends before its phases do. */
  end?: IsoDay | null
  weekStartsOn: WeekStart
}

/** Program weeks from one to another. */
export interface Weeks {
  firstWeek: number
  lastWeek: number
}

/** A phase with the program weeks that it covers. */
export interface PhaseSpan extends Weeks {
  id: string
  name: string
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

/** By how many weeks a program begins later with another start; fewer than 0 for earlier. */
export function weeksLater({ start, weekStartsOn }: ProgramDates, newStart: IsoDay): number {
  const firstDay = (day: IsoDay) => programWeekRange(day, 1, weekStartsOn)[0]
  return daysBetween(firstDay(start), firstDay(newStart)) / 7
}

/** The days from one to another that fall on the given weekdays. */
export const trainingDays = (from: IsoDay, to: IsoDay, weekdays: number[]): IsoDay[] =>
  daysFrom(from, to).filter((day) => weekdays.includes(weekdayOf(day)))

/** Which workout comes at which turn, going on after the one that was done or planned last. */
export function inTurn(workoutIds: string[], last?: string): (turn: number) => string {
  const first = last === undefined ? 0 : workoutIds.indexOf(last) + 1
  return (turn) => workoutIds[(first + turn) % workoutIds.length]!
}

/** Gives the days to the workouts in turns. */
export function rotateWorkouts(days: IsoDay[], workoutIds: string[], last?: string): Slot[] {
  const workoutAt = inTurn(workoutIds, last)
  return workoutIds.length === 0 ? [] : days.map((date, turn) => ({ date, workoutId: workoutAt(turn) }))
}

/** Phases, on dates when the program has a start. */
export interface Program {
  dates?: ProgramDates | null
  phases: PhaseSpan[]
}

/** A program's last day: its end, or that of its last phase. */
export const programEnd = ({ dates, phases }: Program): IsoDay | null =>
  dates ? programEndDate(dates.start, phases.at(-1)?.lastWeek ?? 0, dates.weekStartsOn, dates.end) : null

/** Where a workout belongs in a program. Program weeks and dates follow from it. */
export interface Place {
  /** None behind the last phase. */
  phase_id: string | null
  /** Counted from 1 within the phase. */
  week: number
  weekday: number
  /** Where it stood instead, as long as that is to come: on Tuesday, when Monday was a day of rest. */
  stood_on?: IsoDay
  /** The coach or the client put it there, so it says little about the program's usual days. */
  by_hand?: boolean
  /** By how many weeks its progressions are later ones: in the program it was planned in another week than the client's. */
  values_later?: number
}

/** The program weeks of a place's phase; behind the last phase there is always one more. */
function weeksAround({ phases }: Program, { phase_id, week }: Place): Weeks | undefined {
  if (phase_id !== null) return phases.find((phase) => phase.id === phase_id)
  const end = phases.at(-1)?.lastWeek ?? 0
  return { firstWeek: end + 1, lastWeek: end + week }
}

/** The program week of a place, also of one that its phase has become too short for; none when the phase is gone. */
export function weekOfPlace(program: Program, place: Place): number | null {
  const weeks = weeksAround(program, place)
  return weeks ? weeks.firstWeek + place.week - 1 : null
}

/**
 * The program week whose progressions count at a place. It can be 0: of a program that starts on a Saturday, the workouts of
 * the first weekend and of the week after may lie in the same client's week.
 */
export function weekOfValues(program: Program, place: Place): number | null {
  const week = weekOfPlace(program, place)
  return week === null ? null : week + (place.values_later ?? 0)
}

/** Whether the program still has this place. */
export function hasPlace(program: Program, place: Place): boolean {
  const weeks = weeksAround(program, place)
  return weeks !== undefined && weeks.firstWeek + place.week - 1 <= weeks.lastWeek
}

export function placeInWeek({ phases }: Program, week: number, weekday: number): Place {
  const phase = phases.find((one) => week <= one.lastWeek)
  const weeksBefore = phase ? phase.firstWeek - 1 : (phases.at(-1)?.lastWeek ?? 0)
  return { phase_id: phase?.id ?? null, week: week - weeksBefore, weekday }
}

/** The place that a day is in. What the coach pulled ahead of the first week belongs to the day of the start. */
export function placeOn(program: Program, day: IsoDay): Place | null {
  const { dates } = program
  if (!dates) return null
  const week = programWeekNumber(dates.start, day, dates.weekStartsOn)
  return week ? placeInWeek(program, week, weekdayOf(day)) : placeInWeek(program, 1, weekdayOf(dates.start))
}

/** Whether a day lies in the very week of a place, and the program still runs then. */
export function isInWeekOf(program: Program, place: Place, day: IsoDay): boolean {
  const { dates } = program
  if (!dates || !hasPlace(program, place) || (dates.end && day > dates.end)) return false
  return programWeekNumber(dates.start, day, dates.weekStartsOn) === weekOfPlace(program, place)
}

/** The day of a place; none when the program no longer has it. */
export function dayOfPlace(program: Program, place: Place): IsoDay | null {
  const { dates } = program
  if (!dates || !hasPlace(program, place)) return null
  const [first] = programWeekRange(dates.start, weekOfPlace(program, place)!, dates.weekStartsOn)
  return shiftIsoDate(first, daysIntoWeek(place.weekday, dates.weekStartsOn))
}

/** A workout to be laid on a day. */
export interface Wanted {
  workoutId: string
  place: Place
  /** The day it belongs on; none when the program no longer has it, or it is over. */
  day: IsoDay | null
  /** Left over from a phase that is gone: it takes no day from those that belong there. */
  isStray?: boolean
}

/**
 * Lays workouts on days: each on the day it belongs on, or else on the next free one of that week. What finds none is
 * left out, so that no week gets the workouts of a holiday on top. `isOpen` says on which days the program may train,
 * `taken` what stands there already. Only workouts of the same place share a day.
 */
export function layOnDays<T extends Wanted>(
  program: Program,
  wanted: T[],
  { isOpen, taken }: { isOpen: (day: IsoDay) => boolean; taken: { day: IsoDay; place: Place | null }[] },
): Map<T, IsoDay> {
  const held = new Map<IsoDay, Set<string | null>>()
  const hold = (day: IsoDay, place: Place | null) =>
    held.set(day, (held.get(day) ?? new Set()).add(place && placeKey(place)))
  for (const { day, place } of taken) hold(day, place)
  const laid = new Map<T, IsoDay>()
  const lay = (one: T, day: IsoDay) => {
    laid.set(one, day)
    hold(day, one.place)
  }

  const inTime = wanted
    .flatMap((one) => (one.day ? { one, day: one.day, ownDay: dayOfPlace(program, one.place) ?? '' } : []))
    .sort((a, b) => a.ownDay.localeCompare(b.ownDay) || a.one.workoutId.localeCompare(b.one.workoutId))
  for (const { one, day, ownDay } of inTime) {
    const isShared = [...(held.get(day) ?? [])].every((key) => key === placeKey(one.place))
    if (ownDay === day && isShared && isOpen(day) && !one.isStray) lay(one, day)
  }
  for (const { one, day } of inTime.filter(({ one }) => !laid.has(one))) {
    const { start, weekStartsOn } = program.dates!
    const [, endOfWeek] = programWeekRange(day, 1, weekStartsOn)
    // What lies before the start has until Sunday, also where the client's week goes on: there the next one has begun.
    const until = day < start ? earliest(endOfWeek, programWeekRange(start, 1, 1)[1]) : endOfWeek
    const free = daysFrom(day, until).find((next) => !held.has(next) && isOpen(next))
    if (free) lay(one, free)
  }
  return laid
}

export const placeKey = ({ phase_id, week, weekday }: Place) => `${phase_id}:${week}:${weekday}`

/**
 * The weekdays that occur at least half as often as the busiest. What the coach put on a day by hand counts half: with
 * two weeks of Mon, Tue, Thu and Fri, a Thursday moved to Wednesday once doesn't make a fifth day.
 */
export function usualWeekdays(workouts: { weekday: number; isByHand?: boolean }[]): number[] {
  const counts = Array.from({ length: 7 }, () => 0)
  for (const { weekday, isByHand } of workouts) counts[weekday]! += isByHand ? 0.5 : 1
  const busiest = Math.max(...counts)
  return counts.flatMap((count, weekday) => (count > 0 && count * 2 >= busiest ? weekday : []))
}

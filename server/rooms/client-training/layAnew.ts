import type { IsoDay } from '@/lib/base/dates'
import { programWeekRange } from '@/lib/client-training/planWeeks'
import { dayOfPlace, isInWeekOf, latest, type Place, placeOn, weekOfPlace } from '../../engines/calendar'
import { daysFrom } from '../../engines/days'
import {
  applyToCalendar,
  type CalendarChange,
  calendarOf,
  isOpenDay,
  layOut,
  ofRun,
  type PlanCalendar,
  type Planner,
  phaseOfWorkout,
  placeToKeep,
  type ToLay,
  type Turn,
  turnKey,
  turnOf,
  turnsOff,
  upcoming,
} from './calendar'
import { type ClientSessionRow, clientPlans, fillsPlace, isDone, isSkipped } from './records'

/**
 * The program's start, end, phases or days of rest have changed. What is over stays on its day and keeps its place; all
 * that is still to come is laid on its days anew.
 *
 * What was missed or skipped stays as well, and comes again with its week. Say a client was ill on Monday 3 March, and the
 * start moves a week later: the 3rd goes on saying "Missed", and the workout also stands on the 10th. With the old start
 * again, it leaves the 10th.
 */
export function layAnew(before: PlanCalendar, after: PlanCalendar): CalendarChange {
  if (!before.dates || !after.dates) return {}
  const isDoneLate = doneLate(before, after)
  const coming = new Set(upcoming(after).filter((session) => !isSkipped(session)))
  const fixed = after.sessions.filter((session) => !coming.has(session))
  const { staying, keeping, missing, back } = stayOnDays(before, after, fixed)

  const needless = [...coming].filter((session) => isDoneLate(turnOf(before, session)))
  for (const session of needless) coming.delete(session)
  const skippedBefore = new Set(before.sessions.filter(isSkipped).map((session) => session.id))
  const moving: ToLay[] = []
  for (const session of coming) {
    const toLay = comingToLay(before, after, session, skippedBefore.has(session.id))
    if (toLay) moving.push(toLay)
    else staying.push(session)
  }
  const withoutDay = [...turnsOff(after.plan), ...missing].filter(
    (turn) => !isDoneLate(turn) && phaseOfWorkout(after, turn.workoutId) && weekOfPlace(after, turn.place) !== null,
  )
  const instead = giveWay([...moving, ...withoutDay.map((turn) => turnToLay(after, turn))], back)
  const laid = layOut(after, instead.wanted, staying)
  return {
    ...laid,
    remove: [...needless, ...instead.remove, ...laid.remove],
    move: [...keeping, ...instead.move, ...laid.move],
  }
}

const turnsDone = (calendar: PlanCalendar, sessions: ClientSessionRow[]) =>
  new Set(sessions.filter(isDone).map((session) => turnKey(turnOf(calendar, session))))

/** Tells what was missed on a day that its week has left, and done there after all: that is not asked for again. */
function doneLate(before: PlanCalendar, after: PlanCalendar): (turn: Turn) => boolean {
  const doneBefore = turnsDone(before, before.sessions)
  const done = turnsDone(before, ofRun(after))
  const left = ofRun(before).filter((session) => !fillsPlace(before, session))
  const keys = new Set(left.map((session) => turnKey(turnOf(before, session))))
  return (turn) => {
    const key = turnKey(turn)
    return keys.has(key) && done.has(key) && !doneBefore.has(key)
  }
}

type Moves = NonNullable<CalendarChange['move']>
type BackInPlace = Turn & { session: ClientSessionRow }

interface OnTheirDays {
  staying: ClientSessionRow[]
  /** What is stored with them, as their day no longer says it. */
  keeping: Moves
  /** Missed or skipped in a week that has moved away from them. */
  missing: Turn[]
  /** Missed or skipped in a week that has moved back to them. */
  back: BackInPlace[]
}

/** What is over, done or skipped stays on its day and keeps its place. */
function stayOnDays(before: PlanCalendar, after: PlanCalendar, fixed: ClientSessionRow[]): OnTheirDays {
  const rowsBefore = new Map(before.sessions.map((session) => [session.id, session]))
  const done = turnsDone(before, ofRun(after))
  const { run_mode, in_order_since } = before.plan
  // Until the day on which it changes to that, the program has days.
  const isInOrder = run_mode === 'in_order' && (in_order_since ?? '') <= before.today
  const found: OnTheirDays = { staying: [], keeping: [], missing: [], back: [] }
  for (const session of fixed) {
    const { id, scheduled_date, of_earlier_run } = session
    const turn = turnOf(before, session)
    const place = of_earlier_run ? null : (session.place ?? placeToKeep(after, turn.place, scheduled_date))
    const stays = { ...session, place }
    found.staying.push(stays)
    if (place && !session.place) found.keeping.push({ id, scheduled_date, place })
    if (of_earlier_run || done.has(turnKey(turn)) || isInOrder) continue
    const wasInWeek = fillsPlace(before, rowsBefore.get(id) ?? session)
    const isInWeek = fillsPlace(after, stays)
    if (wasInWeek && !isInWeek) found.missing.push(turn)
    if (!wasInWeek && isInWeek) found.back.push({ ...turn, session })
    const isToCome = isSkipped(session) && scheduled_date >= after.today
    if (isToCome && isInWeek === Boolean(session.left_behind))
      found.keeping.push({ id, scheduled_date, left_behind: !isInWeek })
  }
  return found
}

/** A workout that is still to come, on the day it belongs on now. Null where the change leaves its week alone: then it stays. */
function comingToLay(
  before: PlanCalendar,
  after: PlanCalendar,
  session: ClientSessionRow,
  wasSkipped: boolean,
): ToLay | null {
  const { scheduled_date } = session
  const turn = turnOf(before, session)
  const isStray = weekOfPlace(after, turn.place) === null
  const place = isStray ? placeOn(after, scheduled_date)! : turn.place
  // Its day may have become one of rest while it was skipped, or lie behind the end.
  const hasItsDay = !wasSkipped || isOpenDay(after, scheduled_date)
  if (hasItsDay && fillsPlace(before, session) && isSameWeek(before, after, place, scheduled_date)) return null
  // It may come back to this day when its own is over.
  const [, endOfWeek] = programWeekRange(after.today, 1, after.dates!.weekStartsOn)
  const isElsewhere = scheduled_date <= endOfWeek && dayOfPlace(before, place) !== scheduled_date
  const stood_on = isElsewhere ? scheduled_date : place.stood_on
  return { ...turnToLay(after, { ...turn, place: { ...place, stood_on } }), session, isStray }
}

/** What is back in its place needs no other day, and takes the one that stood there instead off the calendar. */
function giveWay(all: ToLay[], back: BackInPlace[]): { wanted: ToLay[]; remove: ClientSessionRow[]; move: Moves } {
  const wanted = [...all]
  const remove: ClientSessionRow[] = []
  const move: Moves = []
  for (const { session, ...turn } of back) {
    const at = wanted.findIndex((one) => turnKey(one) === turnKey(turn))
    const [instead] = at < 0 ? [] : wanted.splice(at, 1)
    if (!instead?.session) continue
    remove.push(instead.session)
    const { id, scheduled_date } = session
    move.push({ id, scheduled_date, place: { ...turn.place, stood_on: instead.session.scheduled_date } })
  }
  return { wanted, remove, move }
}

/**
 * Whether the change leaves this week of the program alone. Then its workouts stay where they are. One that the coach moved
 * ahead of the start stays until the start itself moves.
 */
function isSameWeek(before: PlanCalendar, after: PlanCalendar, place: Place, standsOn: IsoDay): boolean {
  const day = dayOfPlace(after, place)
  if (!day || day !== dayOfPlace(before, place)) return false
  const { start, weekStartsOn } = after.dates!
  const days = standsOn < start ? [standsOn, start] : daysFrom(...programWeekRange(day, 1, weekStartsOn))
  return days.every(
    (one) => isOpenDay(before, one) === isOpenDay(after, one) && before.isRestDay(one) === after.isRestDay(one),
  )
}

/** A workout that a day of rest moved from Monday to Thursday belongs there when Monday is over. */
function turnToLay(calendar: PlanCalendar, { workoutId, place: { stood_on, ...place } }: Turn): ToLay {
  const { today, dates } = calendar
  const day = dayOfPlace(calendar, place)
  const isOver = day && latest(day, dates!.start) < today
  const instead = stood_on && stood_on >= today ? stood_on : undefined
  const later = instead && isInWeekOf(calendar, place, instead) ? instead : null
  return { workoutId, place: { ...place, ...(instead && { stood_on }) }, day: isOver ? later : day }
}

/**
 * A workout was done, or is no longer. If its week had moved away from it, it also stands elsewhere: from there it goes
 * then, or comes back.
 */
export function doneOrReopened(call: Planner, before: ClientSessionRow, session: ClientSessionRow) {
  const plan = session.place && session.client_plan_id && call.store.get(clientPlans, session.client_plan_id)
  if (!plan || isDone(before) === isDone(session)) return
  const after = calendarOf(call, plan)
  const sessions = after.sessions.map((one) => (one.id === before.id ? before : one))
  applyToCalendar(call, plan, layAnew({ ...after, sessions }, after))
}

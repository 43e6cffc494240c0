import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { programWeekNumber } from '@/lib/client-training/planWeeks'
import { clients } from '../../accounts'
import type { Call } from '../../app'
import {
  daysOfWeeks,
  earliest,
  latest,
  nextFreeDay,
  type PhaseSpan,
  type Placement,
  type ProgramDates,
  phaseSpans,
  placementSlots,
  rotateWorkouts,
  type Slot,
  trainingDays,
  weekdayOf,
} from '../../engines/calendar'
import { invalid } from '../../errors'
import { weekStartOfClient } from '../goals/targets'
import { type WorkoutRow, workoutsIn } from '../workout/records'
import {
  type ClientPlanRow,
  type ClientSessionRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  isOfRun,
  programWeekOf,
  restDays,
  type TakenOff,
} from './records'

/** Who changes a calendar, and when. The demonstration practice does it without a request. */
export type Planner = Pick<Call, 'store' | 'now' | 'user'>

/** A client's plan on the calendar: what it holds, and what lies on which day. */
export interface PlanCalendar {
  plan: ClientPlanRow
  /** The client's today. */
  today: IsoDay
  /** None for a plan without a start. */
  dates: ProgramDates | null
  phases: PlanPhase[]
  /** The days of the plan's own workouts, in time. Others that the coach placed by hand are no part of the program. */
  sessions: ClientSessionRow[]
  isRestDay: (day: IsoDay) => boolean
}

export interface PlanPhase extends PhaseSpan {
  workouts: WorkoutRow[]
  /** The workouts in turn; optional ones take no part. */
  rotation: string[]
}

export function calendarOf(call: Planner, plan: ClientPlanRow): PlanCalendar {
  const { store } = call
  const client = store.must(clients, plan.client_id)
  const stored = store.list(clientPlanPhases, { client_plan_id: plan.id }, { order: 'order_index' })
  const all = workoutsIn(
    store,
    plan.org_id,
    stored.map((phase) => phase.id),
  )
  const phases = phaseSpans(stored).map((span): PlanPhase => {
    const workouts = all.filter((workout) => workout.kept_in === span.id)
    return { ...span, workouts, rotation: workouts.filter((one) => !one.is_optional).map((one) => one.id) }
  })
  const own = new Set(phases.flatMap((phase) => phase.workouts.map((workout) => workout.id)))
  const resting = new Set(store.list(restDays, { client_plan_id: plan.id }).map((day) => day.date))
  return {
    plan,
    today: clientLocalDate(client.timezone, call.now),
    dates: plan.start_date ? { start: plan.start_date, weekStartsOn: weekStartOfClient(store, client) } : null,
    phases,
    sessions: store
      .list(clientSessions, { client_plan_id: plan.id }, { order: 'scheduled_date' })
      .filter((session) => own.has(session.source_workout_session_id)),
    isRestDay: (day) => resting.has(day),
  }
}

/** What a change does to the calendar. Worked out first, so that a preview and the change itself can't disagree. */
export interface CalendarChange {
  remove?: ClientSessionRow[]
  move?: (Pick<ClientSessionRow, 'id'> & Partial<ClientSessionRow>)[]
  add?: Slot[]
}

/** Each phase has a longest duration, but a program may have any number of phases, and of workouts on a day. */
const MAX_NEW_SLOTS = 10_000

export function applyToCalendar({ store }: Planner, plan: ClientPlanRow, { remove, move, add }: CalendarChange) {
  if (add && add.length > MAX_NEW_SLOTS) throw invalid('phases', 'This program is too long to be put on a calendar.')
  for (const { id } of remove ?? []) store.remove(clientSessions, id)
  for (const { id, ...changes } of move ?? []) store.update(clientSessions, id, changes)
  for (const { date, workoutId } of add ?? []) {
    store.insert(clientSessions, {
      client_id: plan.client_id,
      client_plan_id: plan.id,
      org_id: plan.org_id,
      source_workout_session_id: workoutId,
      scheduled_date: date,
      status: 'scheduled',
      metadata_json: { scheduled_by: 'program' },
    })
  }
}

/** Days that are still to come and not begun. Everything done, logged or past stays as it is, whatever changes. */
export const upcoming = ({ sessions, today }: PlanCalendar, from = today): ClientSessionRow[] =>
  sessions.filter((session) => session.status === 'scheduled' && session.scheduled_date >= from)

export const phaseOfWorkout = ({ phases }: PlanCalendar, workoutId: string) =>
  phases.find((phase) => phase.workouts.some((workout) => workout.id === workoutId))

const ofPhase = (phase: PlanPhase) => (session: ClientSessionRow) =>
  phase.workouts.some((workout) => workout.id === session.source_workout_session_id)

export interface Weeks {
  firstWeek: number
  lastWeek: number
}

/**
 * The workouts of a phase on weekdays in turns, over the given program weeks or the whole phase. Goes on after
 * the workout that came last; days that are taken, or of rest, are left alone.
 */
export function rotationSlots(
  { plan, dates, sessions, isRestDay }: PlanCalendar,
  phase: PlanPhase,
  weekdays: number[],
  {
    from = '',
    weeks = phase,
    leaving = [],
    done = [],
  }: {
    from?: IsoDay
    weeks?: Weeks
    leaving?: ClientSessionRow[]
    /** What was done without a place on the calendar. */
    done?: Slot[]
  } = {},
): Slot[] {
  if (!dates) return []
  const range = daysOfWeeks(dates, weeks.firstWeek, weeks.lastWeek)
  const first = latest(range.from, dates.start, from)
  const last = plan.end_date ? earliest(range.to, plan.end_date) : range.to
  const staying = sessions
    .filter((session) => ofPhase(phase)(session) && !leaving.includes(session))
    .map((session) => ({ date: session.scheduled_date, workoutId: session.source_workout_session_id }))
  const turns = [...done.filter(({ workoutId }) => phase.rotation.includes(workoutId)), ...staying]
  const taken = new Set(turns.map((turn) => turn.date))
  const days = trainingDays(first, last, weekdays).filter((day) => !taken.has(day) && !isRestDay(day))
  const before = turns.filter((turn) => turn.date < (days[0] ?? '')).sort((a, b) => a.date.localeCompare(b.date))
  return rotateWorkouts(days, phase.rotation, before.at(-1)?.workoutId)
}

/**
 * The week and weekday of every workout of the plan, to be laid out again from another start: of those on the calendar,
 * and of those that left it when the plan was ended early.
 */
export function placementsOf(calendar: PlanCalendar): Placement[] {
  const { plan, dates, sessions } = calendar
  if (!dates) return []
  const ofRun = sessions.filter((session) => isOfRun(plan, session))
  const standing = ofRun.flatMap((session) => {
    const week = programWeekOf(dates, session)
    const phase = phaseOfWorkout(calendar, session.source_workout_session_id)
    if (!week || !phase) return []
    const weekday = weekdayOf(session.scheduled_date)
    return { workoutId: session.source_workout_session_id, week, weekday, lastWeek: Math.max(week, phase.lastWeek) }
  })
  const left = (plan.taken_off?.workouts ?? []).flatMap(({ workout_id, week: weekInPhase, weekday }) => {
    const phase = phaseOfWorkout(calendar, workout_id)
    const week = phase ? phase.firstWeek + weekInPhase - 1 : 0
    return phase && week <= phase.lastWeek ? { workoutId: workout_id, week, weekday, lastWeek: phase.lastWeek } : []
  })
  return [...standing, ...left]
}

/** The places of workouts that are about to leave the calendar, as a plan keeps them. */
export function placesToKeep(calendar: PlanCalendar, leaving: ClientSessionRow[]): TakenOff['workouts'] {
  const { dates } = calendar
  return leaving.flatMap(({ source_workout_session_id: workout_id, scheduled_date }) => {
    const phase = phaseOfWorkout(calendar, workout_id)
    const week = dates && programWeekNumber(dates.start, scheduled_date, dates.weekStartsOn)
    if (!phase || !week) return []
    return { workout_id, week: week - phase.firstWeek + 1, weekday: weekdayOf(scheduled_date) }
  })
}

export const DEFAULT_TRAINING_DAYS = [1, 3, 5]

/**
 * The days of a whole program: at the places it had, else on weekdays in turns; a program run in order has no days.
 * Nothing comes on a day of rest, or on one on which the plan's workout is done already.
 */
export function programSlots(
  calendar: PlanCalendar,
  placements: Placement[],
  { weekdays = [], from = '' }: { weekdays?: number[]; from?: IsoDay } = {},
): Slot[] {
  const { plan, dates, phases, sessions, isRestDay } = calendar
  if (!dates || plan.run_mode === 'in_order') return []
  if (weekdays.length === 0 && placements.length > 0) {
    const done = new Set(sessions.filter((one) => one.status !== 'scheduled').map((one) => one.scheduled_date))
    const isInTime = ({ date }: Slot) => date >= from && (!plan.end_date || date <= plan.end_date)
    return placementSlots(dates, placements, (day) => isRestDay(day) || done.has(day)).filter(isInTime)
  }
  const days = weekdays.length > 0 ? weekdays : DEFAULT_TRAINING_DAYS
  return phases.flatMap((phase) => rotationSlots(calendar, phase, days, { from }))
}

/** Reassigns the coming days of a phase to these workouts in turns. */
export function reassignDays(calendar: PlanCalendar, phase: PlanPhase, rotation: string[]): CalendarChange['move'] {
  const days = upcoming(calendar).filter(
    (session) => ofPhase(phase)(session) && !isOptionalIn(phase, session.source_workout_session_id),
  )
  const before = calendar.sessions
    .filter((session) => ofPhase(phase)(session) && session.scheduled_date < (days[0]?.scheduled_date ?? ''))
    .at(-1)
  return rotateWorkouts(
    days.map((session) => session.scheduled_date),
    rotation,
    before?.source_workout_session_id,
  ).map(({ workoutId }, index) => ({ id: days[index]!.id, source_workout_session_id: workoutId }))
}

const isOptionalIn = (phase: PlanPhase, workoutId: string) => !phase.rotation.includes(workoutId)

/**
 * A workout of a client's plan is being deleted. On the calendar its coming days go to the other workouts of the
 * phase; without such, and for all other workouts, they leave. Library workouts stay on the days they were put on.
 */
export function workoutLeavesCalendar(call: Planner, workout: WorkoutRow) {
  if (!workout.client_id) return
  const phaseOfPlan = workout.program_phase_id && call.store.get(clientPlanPhases, workout.program_phase_id)
  const planId = phaseOfPlan ? phaseOfPlan.client_plan_id : workout.client_plan_id
  const plan = planId && call.store.get(clientPlans, planId)
  if (!plan) return
  const calendar = calendarOf(call, plan)
  const phase = phaseOfWorkout(calendar, workout.id)
  const others = phase?.rotation.filter((id) => id !== workout.id) ?? []
  if (phase?.rotation.includes(workout.id) && others.length > 0 && plan.run_mode !== 'in_order') {
    applyToCalendar(call, plan, { move: reassignDays(calendar, phase, others) })
    return
  }
  const days = call.store.list(clientSessions, { client_plan_id: plan.id, source_workout_session_id: workout.id })
  applyToCalendar(call, plan, { remove: upcoming({ ...calendar, sessions: days }) })
}

/** Phases became longer, shorter, fewer: what lay in a phase stays in its week there, and what no longer fits leaves. */
export function followPhases(before: PlanCalendar, after: PlanCalendar): CalendarChange {
  const { dates } = before
  const change = { remove: [] as ClientSessionRow[], move: [] as NonNullable<CalendarChange['move']> }
  for (const session of upcoming(before)) {
    const phase = phaseOfWorkout(before, session.source_workout_session_id)
    const week = dates && programWeekNumber(dates.start, session.scheduled_date, dates.weekStartsOn)
    if (!phase || !week) continue
    const newWeek = weekAfter(phase, after.phases, week)
    const scheduled_date = newWeek && inNewWeek(before, after, session.scheduled_date, newWeek - week)
    if (!scheduled_date || scheduled_date < after.today) change.remove.push(session)
    else if (scheduled_date !== session.scheduled_date) change.move.push({ id: session.id, scheduled_date })
  }
  return change
}

/**
 * The plan's weeks have moved, and what is over stays on its day. It was done in its program week all the same, which a
 * copy or another run repeats.
 */
export function keptWeeks(before: PlanCalendar, after: PlanCalendar, weekNow = (week: number): number | null => week) {
  const coming = upcoming(before)
  const over = before.sessions.filter((session) => isOfRun(before.plan, session) && !coming.includes(session))
  return over.flatMap((session) => {
    const week = before.dates && programWeekOf(before.dates, session)
    const program_week = week && weekNow(week)
    const isSame = !after.dates || programWeekOf(after.dates, session) === program_week
    return program_week && !isSame ? { id: session.id, program_week } : []
  })
}

/** A day whose program week has become an earlier or later one, in a plan whose start may have moved as well. */
export function inNewWeek(before: PlanCalendar, after: PlanCalendar, day: IsoDay, weeks: number) {
  const firstDay = ({ dates }: PlanCalendar) => (dates ? daysOfWeeks(dates, 1, 1).from : day)
  return shiftIsoDate(day, 7 * weeks + daysBetween(firstDay(before), firstDay(after)))
}

/** Where a week of a phase lies after the phases have changed; null when the phase no longer has it. */
export function weekAfter(phase: PhaseSpan, phases: PhaseSpan[], week: number): number | null {
  const moved = phases.find((one) => one.id === phase.id)
  if (!moved) return null
  const newWeek = week + moved.firstWeek - phase.firstWeek
  const wasInside = week <= phase.lastWeek
  return wasInside && newWeek > moved.lastWeek ? null : newWeek
}

/**
 * The plan starts on another day, and its coming workouts stay in their program week, on their weekday. None lands before
 * the start or on a day of rest: those move forward as on assignment. Those whose day has passed leave.
 */
export function followStart(before: PlanCalendar, after: PlanCalendar, weeks: number) {
  const { dates, today, phases, isRestDay } = after
  const change = { remove: [] as ClientSessionRow[], move: [] as { id: string; scheduled_date: IsoDay }[] }
  if (!dates) return change
  const coming = upcoming(before)
  const planned = coming.map((session) => ({ session, day: shiftIsoDate(session.scheduled_date, 7 * weeks) }))
  const isOnTime = (day: IsoDay) => day >= dates.start && !isRestDay(day)
  const busy = new Set([
    ...before.sessions.filter((session) => !coming.includes(session)).map((session) => session.scheduled_date),
    ...planned.filter(({ day }) => day >= today && isOnTime(day)).map(({ day }) => day),
  ])
  for (const { session, day } of planned) {
    let scheduled_date: IsoDay | undefined = day
    if (day < today && dates.start <= today) scheduled_date = undefined
    else if (!isOnTime(day)) {
      const phase = phaseOfWorkout(after, session.source_workout_session_id)
      const { to } = daysOfWeeks(dates, phase?.lastWeek ?? phases.length, phase?.lastWeek ?? phases.length)
      scheduled_date = nextFreeDay(latest(day, dates.start), to, (one) => busy.has(one) || !isOnTime(one))
    }
    if (!scheduled_date) change.remove.push(session)
    else if (scheduled_date !== session.scheduled_date) change.move.push({ id: session.id, scheduled_date })
    if (scheduled_date) busy.add(scheduled_date)
  }
  return change
}

import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { isSameValue } from '@/lib/base/sameValue'
import { clients } from '../../accounts'
import type { Call } from '../../app'
import {
  dayOfPlace,
  daysOfWeeks,
  hasPlace,
  inTurn,
  latest,
  layOnDays,
  type PhaseSpan,
  type Place,
  type Program,
  type ProgramDates,
  phaseSpans,
  placeInWeek,
  placeKey,
  placeOn,
  rotateWorkouts,
  type Slot,
  trainingDays,
  type Wanted,
  type Weeks,
  weekOfPlace,
} from '../../engines/calendar'
import { invalid } from '../../errors'
import { weekStartOfClient } from '../goals/targets'
import { type WorkoutRow, workouts, workoutsIn } from '../workout/records'
import {
  type ClientPlanRow,
  type ClientSessionRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  placeOf,
  restDays,
  type TakenOff,
} from './records'

/** Who changes a calendar, and when. The demonstration practice does it without a request. */
export type Planner = Pick<Call, 'store' | 'now' | 'user'>

/** A client's plan on the calendar: what it holds, and what lies on which day. */
export interface PlanCalendar extends Program {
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
    const ofPhase = all.filter((workout) => workout.kept_in === span.id)
    return { ...span, workouts: ofPhase, rotation: ofPhase.filter((one) => !one.is_optional).map((one) => one.id) }
  })
  const sessions = store.list(clientSessions, { client_plan_id: plan.id }, { order: 'scheduled_date' })
  // Also of workouts that have left the program since: their days were trained.
  const ids = [...new Set(sessions.map((session) => session.source_workout_session_id))]
  const known = store.pick(workouts, { id: ids }, ['id', 'program_phase_id', 'client_id'])
  const own = new Set(known.flatMap((one) => (one.program_phase_id && one.client_id ? one.id : [])))
  const resting = new Set(store.list(restDays, { client_plan_id: plan.id }).map((day) => day.date))
  return {
    plan,
    today: clientLocalDate(client.timezone, call.now),
    dates: plan.start_date ? { start: plan.start_date, weekStartsOn: weekStartOfClient(store, client) } : null,
    phases,
    sessions: sessions.filter((session) => own.has(session.source_workout_session_id)),
    isRestDay: (day) => resting.has(day),
  }
}

/** What a change does to the calendar. Worked out first, so that a preview and the change itself can't disagree. */
export interface CalendarChange {
  remove?: ClientSessionRow[]
  move?: (Pick<ClientSessionRow, 'id'> & Partial<ClientSessionRow>)[]
  add?: (Slot & Pick<ClientSessionRow, 'place'>)[]
  /** All workouts that the program holds and has no day for. */
  off?: TakenOff['workouts']
}

/** Each phase has a longest duration, but a program may have any number of phases, and of workouts on a day. */
const MAX_NEW_SLOTS = 10_000

export function applyToCalendar({ store }: Planner, plan: ClientPlanRow, { remove, move, add, off }: CalendarChange) {
  if (add && add.length > MAX_NEW_SLOTS) throw invalid('phases', 'This program is too long to be put on a calendar.')
  for (const { id } of remove ?? []) store.remove(clientSessions, id)
  for (const { id, ...changes } of move ?? []) store.update(clientSessions, id, changes)
  for (const { date, workoutId, place } of add ?? []) {
    store.insert(clientSessions, {
      client_id: plan.client_id,
      client_plan_id: plan.id,
      org_id: plan.org_id,
      source_workout_session_id: workoutId,
      scheduled_date: date,
      status: 'scheduled',
      metadata_json: { scheduled_by: 'program' },
      ...(place && { place }),
    })
  }
  const before = store.must(clientPlans, plan.id).taken_off
  if (off && !isSameValue(off, before?.workouts ?? [])) {
    store.update(clientPlans, plan.id, { taken_off: { activities: before?.activities ?? [], workouts: off } })
  }
}

/** Days that are still to come and not begun. Everything done, logged or past stays as it is, whatever changes. */
export const upcoming = ({ sessions, today }: PlanCalendar, from = today): ClientSessionRow[] =>
  sessions.filter((session) => session.status === 'scheduled' && session.scheduled_date >= from)

export const phaseOfWorkout = ({ phases }: PlanCalendar, workoutId: string) =>
  phases.find((phase) => phase.workouts.some((workout) => workout.id === workoutId))

const ofPhase = (phase: PlanPhase) => (session: ClientSessionRow) =>
  phase.workouts.some((workout) => workout.id === session.source_workout_session_id)

/** Whether the program may have a workout on a day: never before its start, behind its end or on a day of rest. */
export const isOpenDay = ({ plan, dates, isRestDay }: PlanCalendar, day: IsoDay) =>
  dates !== null && day >= dates.start && (!plan.end_date || day <= plan.end_date) && !isRestDay(day)

/**
 * The workouts of a phase on weekdays in turns, over the given program weeks or the whole phase. Goes on after
 * the workout that came last, and takes only days that are free.
 */
export function rotationSlots(
  calendar: PlanCalendar,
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
  const { dates, sessions } = calendar
  if (!dates) return []
  const range = daysOfWeeks(dates, weeks.firstWeek, weeks.lastWeek)
  const staying = sessions.filter((session) => !leaving.includes(session))
  const turns = [
    ...done.filter(({ workoutId }) => phase.rotation.includes(workoutId)),
    ...staying
      .filter((session) => ofPhase(phase)(session) && !session.of_earlier_run)
      .map((session) => ({ date: session.scheduled_date, workoutId: session.source_workout_session_id })),
  ]
  const taken = new Set([...turns.map((turn) => turn.date), ...staying.map((session) => session.scheduled_date)])
  const days = trainingDays(latest(range.from, dates.start, from), range.to, weekdays).filter(
    (day) => !taken.has(day) && isOpenDay(calendar, day),
  )
  const before = turns.filter((turn) => turn.date < (days[0] ?? '')).sort((a, b) => a.date.localeCompare(b.date))
  return rotateWorkouts(days, phase.rotation, before.at(-1)?.workoutId)
}

/** A workout in a week of the whole program, to be laid on another calendar. */
export interface Placement {
  workoutId: string
  week: number
  weekday: number
}

/** The places of all workouts of the plan's present run, also of those without a day, as another run repeats them. */
export function placementsOf(calendar: PlanCalendar): Placement[] {
  const { plan, sessions } = calendar
  const standing = sessions.flatMap((session) => {
    const place = session.of_earlier_run ? null : placeOf(calendar, session)
    return place ? { workoutId: session.source_workout_session_id, place, date: session.scheduled_date } : []
  })
  const off = (plan.taken_off?.workouts ?? []).map(({ workout_id, ...place }) => ({
    workoutId: workout_id,
    place,
    date: LATER,
  }))
  const all = [...standing, ...off].filter(({ workoutId }) => phaseOfWorkout(calendar, workoutId))
  // A week that is trained again after a pause counts once, as it is the last time.
  const lastTime = new Map(all.map(({ place, date }) => [placeKey(place), date]))
  return all
    .filter(({ place, date }) => hasPlace(calendar, place) && daysBetween(date, lastTime.get(placeKey(place))!) < 7)
    .map(({ workoutId, place }) => ({ workoutId, week: weekOfPlace(calendar, place)!, weekday: place.weekday }))
}

/** Behind all days. */
const LATER = '9999-12-31'

export const DEFAULT_TRAINING_DAYS = [1, 3, 5]

/** The days of a whole program: at the places it had, else on weekdays in turns; a program run in order has no days. */
export function programSlots(
  calendar: PlanCalendar,
  placements: Placement[],
  { weekdays = [], from = '' }: { weekdays?: number[]; from?: IsoDay } = {},
): NonNullable<CalendarChange['add']> {
  const { plan, dates, phases } = calendar
  if (!dates || plan.run_mode === 'in_order') return []
  if (weekdays.length > 0 || placements.length === 0) {
    const days = weekdays.length > 0 ? weekdays : DEFAULT_TRAINING_DAYS
    return phases.flatMap((phase) => rotationSlots(calendar, phase, days, { from }))
  }
  const wanted = placements.flatMap(({ workoutId, week, weekday }): Wanted | never[] => {
    const place = placeInWeek(calendar, week, weekday)
    const day = dayOfPlace(calendar, place)
    return day && latest(day, dates.start) >= from ? { workoutId, place, day } : []
  })
  return layOut(calendar, wanted).flatMap(({ workoutId, date, kept: place }) =>
    date ? { workoutId, date, place } : [],
  )
}

/** The workouts with the free days of a calendar that they get, if any, and with the place that such a day keeps. */
function layOut<T extends Wanted>(calendar: PlanCalendar, wanted: T[], staying = calendar.sessions) {
  const days = layOnDays(calendar, wanted, {
    isOpen: (day) => isOpenDay(calendar, day),
    taken: staying.map((session) => ({
      day: session.scheduled_date,
      place: session.of_earlier_run ? null : placeOf(calendar, session),
    })),
  })
  return wanted.map((one) => {
    const date = days.get(one)
    return { ...one, date, kept: date ? placeToKeep(calendar, one.place, date) : null }
  })
}

/** Only a place that isn't that of the day itself. */
export const placeToKeep = (program: Program, place: Place, date: IsoDay): Place | null =>
  isSameValue(placeOn(program, date), place) ? null : place

/**
 * The program's start, end, phases or days of rest have changed. What is over stays on its day and keeps its place; all
 * that is still to come is laid on its days anew.
 */
export function layAnew(before: PlanCalendar, after: PlanCalendar): CalendarChange {
  if (!before.dates || !after.dates) return {}
  const change = { remove: [], move: [], add: [], off: [] } as Required<CalendarChange>
  const coming = new Set(upcoming(before))
  const staying: ClientSessionRow[] = []
  const wanted: (Wanted & { session?: ClientSessionRow })[] = []
  const takeOff = ({ workoutId, place, session }: Pick<(typeof wanted)[number], 'workoutId' | 'place' | 'session'>) => {
    if (session) change.remove.push(session)
    change.off.push({ workout_id: workoutId, ...place })
  }
  const moveTo = (session: ClientSessionRow, scheduled_date: IsoDay, place: Place | null) => {
    const isSame = scheduled_date === session.scheduled_date && isSameValue(place, session.place ?? null)
    if (!isSame) change.move.push({ id: session.id, scheduled_date, place })
  }

  for (const session of before.sessions) {
    const { source_workout_session_id: workoutId, scheduled_date } = session
    const had = session.of_earlier_run ? null : placeOf(before, session)
    const place = had && weekOfPlace(after, had) ? had : placeOn(after, scheduled_date)
    if (coming.has(session) && !phaseOfWorkout(after, workoutId)) {
      change.remove.push(session)
    } else if (!coming.has(session) || !place) {
      staying.push({ ...session, place: had })
      if (had) moveTo(session, scheduled_date, session.place ?? placeToKeep(after, had, scheduled_date))
    } else {
      // One that moved out of the way waits for the later day, also when its own is over.
      const isWaiting = hasPlace(after, place) && !comingDay(before, place)
      const day = comingDay(after, place) ?? (isWaiting ? scheduled_date : null)
      if (day) wanted.push({ workoutId, place, day, session })
      else takeOff({ workoutId, place, session })
    }
  }
  for (const { workout_id: workoutId, ...place } of before.plan.taken_off?.workouts ?? []) {
    if (!phaseOfWorkout(after, workoutId) || !weekOfPlace(after, place)) continue
    const day = comingDay(after, place)
    if (day) wanted.push({ workoutId, place, day })
    else takeOff({ workoutId, place })
  }

  for (const { date, ...one } of layOut(after, wanted, staying)) {
    if (!date) takeOff(one)
    else if (one.session) moveTo(one.session, date, one.kept)
    else change.add.push({ workoutId: one.workoutId, date, place: one.kept })
  }
  return change
}

/** The day of a place, unless it is over. */
function comingDay(calendar: PlanCalendar, place: Place): IsoDay | null {
  const day = dayOfPlace(calendar, place)
  return day && latest(day, calendar.dates!.start) >= calendar.today ? day : null
}

/**
 * Gives what is to come of a phase to these workouts in turns, also what has no day for now. Only the days that change
 * are named.
 */
export function reassignDays(calendar: PlanCalendar, phase: PlanPhase, rotation: string[]) {
  const isDealt = (workoutId: string) => phase.rotation.includes(workoutId)
  const days = upcoming(calendar).filter((session) => isDealt(session.source_workout_session_id))
  const from = days[0]?.scheduled_date ?? calendar.today
  const before = calendar.sessions.filter((one) => !one.of_earlier_run && one.scheduled_date < from)
  const workoutAt = inTurn(rotation, before.findLast(ofPhase(phase))?.source_workout_session_id)
  const move = days
    .map(({ id }, turn) => ({ id, source_workout_session_id: workoutAt(turn) }))
    .filter((next, turn) => next.source_workout_session_id !== days[turn]!.source_workout_session_id)
  let turn = days.length
  const off = (calendar.plan.taken_off?.workouts ?? []).map((one) =>
    isDealt(one.workout_id) ? { ...one, workout_id: workoutAt(turn++) } : one,
  )
  return { move, off }
}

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
    applyToCalendar(call, plan, reassignDays(calendar, phase, others))
    return
  }
  const days = call.store.list(clientSessions, { client_plan_id: plan.id, source_workout_session_id: workout.id })
  applyToCalendar(call, plan, { remove: upcoming({ ...calendar, sessions: days }) })
}

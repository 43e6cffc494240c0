import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import type { WeekStart } from '@/lib/base/weekStart'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import {
  dayOfPlace,
  daysOfWeeks,
  hasPlace,
  inTurn,
  isInWeekOf,
  latest,
  layOnDays,
  type PhaseSpan,
  type Place,
  type Program,
  type ProgramDates,
  phaseSpans,
  placeInWeek,
  placeKey,
  rotateWorkouts,
  type Slot,
  trainingDays,
  type Wanted,
  type Weeks,
  weekdayOf,
  weekOfPlace,
} from '../../engines/calendar'
import { invalid } from '../../errors'
import { weekStartOfClient } from '../goals/targets'
import { type WorkoutHead, workoutHeadsIn, workouts } from '../workout/records'
import {
  type ClientPlanRow,
  type ClientSessionRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  fillsPlace,
  isByHand,
  isDone,
  isSkipped,
  placeOf,
  restDays,
  type TakenOff,
} from './records'

/** Who changes a calendar, and when. The demonstration practice does it without a request. */
export type Planner = Pick<Call, 'store' | 'now' | 'user'> & {
  /** Counts program weeks from this weekday on, in place of the client's. */
  weekStartsOn?: WeekStart
}

export const weekStartFor = ({ store, weekStartsOn }: Pick<Planner, 'store' | 'weekStartsOn'>, client: ClientRow) =>
  weekStartsOn ?? weekStartOfClient(store, client)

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
  /** The coach has set days of rest beside those that the program brought. */
  hasOwnRestDays: boolean
}

export interface PlanPhase extends PhaseSpan {
  workouts: WorkoutHead[]
  /** The workouts in turn; optional ones take no part. */
  rotation: string[]
}

export function calendarOf(call: Pick<Planner, 'store' | 'now' | 'weekStartsOn'>, plan: ClientPlanRow): PlanCalendar {
  const { store } = call
  const client = store.must(clients, plan.client_id)
  const stored = store.list(clientPlanPhases, { client_plan_id: plan.id }, { order: 'order_index' })
  const all = workoutHeadsIn(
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
  const resting = store.list(restDays, { client_plan_id: plan.id })
  const isResting = new Set(resting.map((day) => day.date))
  return {
    plan,
    today: clientLocalDate(client.timezone, call.now),
    dates: plan.start_date
      ? { start: plan.start_date, end: plan.end_date, weekStartsOn: weekStartFor(call, client) }
      : null,
    phases,
    sessions: sessions.filter((session) => own.has(session.source_workout_session_id)),
    isRestDay: (day) => isResting.has(day),
    hasOwnRestDays: resting.some((day) => !day.from_program),
  }
}

/** What a change does to the calendar. Worked out first, so that a preview and the change itself can't disagree. */
export interface CalendarChange {
  remove?: ClientSessionRow[]
  move?: (Pick<ClientSessionRow, 'id'> & Partial<ClientSessionRow>)[]
  add?: (Slot & Pick<ClientSessionRow, 'place'>)[]
  /** All workouts that the program holds and has no day for. */
  off?: TakenOff['workouts']
  /** Of a program that was laid in turns. */
  training_days?: number[] | null
}

/** Each phase has a longest duration, but a program may have any number of phases, and of workouts on a day. */
const MAX_NEW_SLOTS = 10_000

export function applyToCalendar({ store, now }: Planner, plan: ClientPlanRow, change: CalendarChange) {
  const { remove, move, add, off, training_days } = change
  if (add && add.length > MAX_NEW_SLOTS) throw invalid('phases', 'This program is too long to be put on a calendar.')
  for (const { id } of remove ?? []) store.remove(clientSessions, id)
  const removedOn = groupBy(remove ?? [], (session) => session.scheduled_date)
  const today = clientLocalDate(store.must(clients, plan.client_id).timezone, now)
  for (const { id, ...changes } of move ?? []) store.update(clientSessions, id, changes)
  for (const { date, workoutId, place } of add ?? []) {
    const replaced = removedOn.get(date)
    store.insert(clientSessions, {
      client_id: plan.client_id,
      client_plan_id: plan.id,
      org_id: plan.org_id,
      source_workout_session_id: workoutId,
      scheduled_date: date,
      status: 'scheduled',
      metadata_json: { scheduled_by: 'program' },
      // Who travels on Thursday does so whatever is planned for it.
      ...(replaced?.every(isSkipped) && { status: 'skipped', skipped_by: replaced[0]!.skipped_by }),
      ...(place && { place }),
      ...(date < today && { laid_on: today }),
    })
  }
  if (training_days !== undefined) store.update(clientPlans, plan.id, { training_days })
  const before = store.must(clientPlans, plan.id).taken_off
  if (off && !isSameValue(off, before?.workouts ?? [])) {
    store.update(clientPlans, plan.id, { taken_off: { activities: before?.activities ?? [], workouts: off } })
  }
}

/**
 * Days that are still to come and not begun, also those that were skipped. Everything done, logged or past stays as it is,
 * whatever changes.
 */
export const upcoming = ({ sessions, today }: PlanCalendar): ClientSessionRow[] =>
  sessions.filter((session) => !isDone(session) && session.scheduled_date >= today)

/** Without the days of an earlier run, which are history. */
export const ofRun = ({ sessions }: PlanCalendar) => sessions.filter((session) => !session.of_earlier_run)

export const phaseOfWorkout = ({ phases }: PlanCalendar, workoutId: string) =>
  phases.find((phase) => phase.workouts.some((workout) => workout.id === workoutId))

export const ofPhase = (phase: PlanPhase) => (session: ClientSessionRow) =>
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
      .filter((session) => ofPhase(phase)(session) && !session.of_earlier_run && fillsPlace(calendar, session))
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
export interface Placement extends Pick<Place, 'values_later'> {
  workoutId: string
  week: number
  weekday: number
}

/** The program weeks that the client has trained, or that have workouts on the calendar. */
export function filledWeeks(calendar: PlanCalendar): Set<number | null> {
  const filling = calendar.sessions.filter((session) => !session.of_earlier_run && fillsPlace(calendar, session))
  // The third week of a phase that is said to have lasted one is no week of the phase behind it.
  const places = filling.map((session) => placeOf(calendar, session)!).filter((place) => hasPlace(calendar, place))
  return new Set(places.map((place) => weekOfPlace(calendar, place)))
}

/** The places of all workouts of the plan's present run, also of those without a day, as another run repeats them. */
export function placementsOf(calendar: PlanCalendar): Placement[] {
  const filled = filledWeeks(calendar)
  const standing = calendar.sessions
    .filter((session) => !session.of_earlier_run)
    .filter(
      (session) => fillsPlace(calendar, session) || !filled.has(weekOfPlace(calendar, placeOf(calendar, session)!)),
    )
    .map((session) => ({ ...turnOf(calendar, session), date: session.scheduled_date }))
  const isStanding = new Set(standing.map(turnKey))
  const off = turnsOff(calendar.plan).flatMap((turn) => {
    const date = dayOfPlace(calendar, turn.place)
    return date && !isStanding.has(turnKey(turn)) ? { ...turn, date } : []
  })
  const all = [...standing, ...off]
    .filter(({ workoutId, place }) => phaseOfWorkout(calendar, workoutId) && hasPlace(calendar, place))
    .sort((a, b) => a.date.localeCompare(b.date))
  // Trained from 3 March and, after a pause, from the 17th again, a week counts once: as it was the last time.
  const lastTime = new Map(all.map(({ place, date }) => [placeKey(place), date]))
  // So does a workout that was done twice, because its week came again.
  const once = new Map(all.map((turn) => [turnKey(turn), turn]))
  return [...once.values()]
    .filter(({ place, date }) => daysBetween(date, lastTime.get(placeKey(place))!) < 7)
    .map(({ workoutId, place }) => {
      const { weekday, values_later } = place
      return { workoutId, week: weekOfPlace(calendar, place)!, weekday, ...(values_later && { values_later }) }
    })
}

export const DEFAULT_TRAINING_DAYS = [1, 3, 5]

/** Lays a whole program: at the places it had, else on weekdays in turns. One that is run in order has no days. */
export function layProgram(
  calendar: PlanCalendar,
  placements: Placement[],
  { weekdays = [], from = '' }: { weekdays?: number[]; from?: IsoDay } = {},
): CalendarChange & { add: Slot[] } {
  const { plan, dates, phases } = calendar
  if (!dates || plan.run_mode === 'in_order') return { add: [], training_days: null }
  if (weekdays.length > 0 || placements.length === 0) {
    const training_days = weekdays.length > 0 ? weekdays : DEFAULT_TRAINING_DAYS
    return { add: phases.flatMap((phase) => rotationSlots(calendar, phase, training_days, { from })), training_days }
  }
  const wanted = placements.map(({ workoutId, week, weekday, ...values }) => {
    const place = { ...placeInWeek(calendar, week, weekday), ...values }
    const day = dayOfPlace(calendar, place)
    return { workoutId, place, day: day && latest(day, dates.start) >= from ? day : null }
  })
  const { add, off } = layOut(calendar, wanted)
  return { add, off: [...(plan.taken_off?.workouts ?? []), ...off], training_days: null }
}

/** What a program was laid without, as no day was left for it: a workout in one of its weeks, or one that never had its turn. */
export function leftWithoutDay({ plan, dates, phases }: PlanCalendar, { add, off }: ReturnType<typeof layProgram>) {
  if (!dates || plan.run_mode === 'in_order') return {}
  const laid = new Set(add.map(({ workoutId }) => workoutId))
  const missing =
    off?.map((one) => one.workout_id) ?? phases.flatMap((phase) => phase.rotation.filter((id) => !laid.has(id)))
  const names = phases.flatMap(({ workouts }) =>
    workouts.filter(({ id }) => missing.includes(id)).map(({ name }) => name),
  )
  return names.length > 0 ? { without_day: names } : {}
}

/** A workout of the program, with the day that it has on the calendar so far. */
export type ToLay = Wanted & { session?: ClientSessionRow }

type Laid = Required<Omit<CalendarChange, 'training_days'>>

/** Gives workouts the free days of a calendar, and takes off what finds none. */
export function layOut(calendar: PlanCalendar, wanted: ToLay[], staying = calendar.sessions): Laid {
  const days = layOnDays(calendar, wanted, {
    isOpen: (day) => isOpenDay(calendar, day),
    taken: staying
      // A workout that was skipped keeps no other off its day once its week has moved away.
      .filter((session) => !isSkipped(session) || (!session.of_earlier_run && fillsPlace(calendar, session)))
      .map((session) => ({
        day: session.scheduled_date,
        place: session.of_earlier_run ? null : placeOf(calendar, session),
      })),
  })
  const change: Laid = { remove: [], move: [], add: [], off: [] }
  for (const one of wanted) {
    const { workoutId, place, session } = one
    const date = days.get(one)
    if (date) {
      const kept = one.isStray ? null : placeToKeep(calendar, place, date)
      if (!session) change.add.push({ workoutId, date, place: kept })
      else if (date !== session.scheduled_date || !isSameValue(kept, session.place ?? null))
        change.move.push({ id: session.id, scheduled_date: date, place: kept })
    } else {
      if (!one.isStray) change.off.push({ workout_id: workoutId, ...place })
      if (session) change.remove.push(session)
    }
  }
  return change
}

/** Only a place that says more than the day itself. */
export function placeToKeep(program: Program, place: Place, date: IsoDay): Place | null {
  const isOfDay = isInWeekOf(program, place, date) && weekdayOf(date) === place.weekday
  return isOfDay && !place.stood_on && !place.by_hand && !place.values_later ? null : place
}

/** A workout at one place of the program. */
export type Turn = Pick<Wanted, 'workoutId' | 'place'>

export const turnKey = ({ workoutId, place }: Turn) => `${workoutId} ${placeKey(place)}`

export const turnOf = (calendar: PlanCalendar, session: ClientSessionRow): Turn => ({
  workoutId: session.source_workout_session_id,
  place: { ...placeOf(calendar, session)!, ...(isByHand(session) && { by_hand: true }) },
})

/** What the program holds and has no day for. */
export const turnsOff = ({ taken_off }: ClientPlanRow): Turn[] =>
  (taken_off?.workouts ?? []).map(({ workout_id: workoutId, ...place }) => ({ workoutId, place }))

/**
 * Where a workout that was skipped stands by now, because its week has moved: it has come again, perhaps without a day.
 * Nothing for one that hasn't.
 */
export function comeAgain(calendar: PlanCalendar, session: ClientSessionRow): { session?: ClientSessionRow } | null {
  if (fillsPlace(calendar, session)) return null
  const key = turnKey(turnOf(calendar, session))
  const isSame = (turn: Turn) => turnKey(turn) === key
  const others = calendar.sessions.filter((one) => one.id !== session.id && !one.of_earlier_run)
  const again = others.findLast((one) => isSame(turnOf(calendar, one)))
  return again ? { session: again } : turnsOff(calendar.plan).some(isSame) ? {} : null
}

/**
 * Those of a phase's workouts that share its days on the calendar. What the program's own calendar leaves out takes no turn
 * beside the others.
 */
export function sharingDays(calendar: PlanCalendar, workoutIds: string[]): string[] {
  const placed = ofRun(calendar).map((session) => session.source_workout_session_id)
  const sharing = workoutIds.filter((id) => placed.includes(id) || !calendar.plan.left_out?.includes(id))
  return sharing.length > 0 ? sharing : workoutIds
}

/**
 * Deals the coming days of a phase out anew among these workouts. With A done on Monday and days on Wed, Fri and Mon, a
 * rotation of A, B and C gives them B, C and A. Workouts that have no day for now take the turns after that. Returns only
 * the days that get another workout.
 */
export function reassignDays(calendar: PlanCalendar, phase: PlanPhase, rotation: string[]) {
  const isDealt = (workoutId: string) => phase.rotation.includes(workoutId)
  const days = upcoming(calendar).filter(
    (session) => isDealt(session.source_workout_session_id) && fillsPlace(calendar, session),
  )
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
export function workoutLeavesCalendar(call: Planner, workout: WorkoutHead) {
  if (!workout.client_id) return
  const phaseOfPlan = workout.program_phase_id && call.store.get(clientPlanPhases, workout.program_phase_id)
  const planId = phaseOfPlan ? phaseOfPlan.client_plan_id : workout.client_plan_id
  const plan = planId && call.store.get(clientPlans, planId)
  if (!plan) return
  const calendar = calendarOf(call, plan)
  const phase = phaseOfWorkout(calendar, workout.id)
  const others = sharingDays(calendar, phase?.rotation.filter((id) => id !== workout.id) ?? [])
  const own = { client_plan_id: plan.id, source_workout_session_id: workout.id }
  const comingDays = () => upcoming({ ...calendar, sessions: call.store.list(clientSessions, own) })
  const hasDays = comingDays().length > 0 || turnsOff(plan).some(({ workoutId }) => workoutId === workout.id)
  if (hasDays && phase?.rotation.includes(workout.id) && others.length > 0 && plan.run_mode !== 'in_order') {
    applyToCalendar(call, plan, reassignDays(calendar, phase, others))
  }
  applyToCalendar(call, plan, { remove: comingDays() })
}

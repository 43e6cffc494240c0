import { z } from 'zod'
import type { IsoDay } from '@/lib/base/dates'
import type { ClientPlanRunInfo } from '@/lib/client-training/records'
import { reachable } from '../../access'
import { route } from '../../app'
import {
  dayOfPlace,
  daysOfWeeks,
  earliest,
  phaseSpans,
  rotateWorkouts,
  type Slot,
  trainingDays,
  weeksLater,
} from '../../engines/calendar'
import { DEFAULT_PER_WEEK } from '../../engines/cycles'
import { invalid, Refusal } from '../../errors'
import { idList, isoDay, programWeek } from '../../fields'
import type { Store } from '../../store'
import { activitiesIn } from '../program/activities'
import { hasFatigue } from '../program/fatigue'
import { hasProgressions, unusedProgressions } from '../program/progressions'
import { type ProgramPhaseRow, type ProgramRow, programPhases, programs } from '../program/records'
import { isFinished, workoutLogs } from '../training-log/records'
import {
  applyToCalendar,
  type CalendarChange,
  calendarOf,
  isOpenDay,
  layProgram,
  leftWithoutDay,
  ofPhase,
  ofRun,
  type Placement,
  type PlanCalendar,
  type Planner,
  placementsOf,
  rotationSlots,
  upcoming,
} from './calendar'
import { syncCardioDays } from './cardioDays'
import { copyCardioWorkouts, copyPhases } from './copying'
import { changeProgram } from './follow'
import { refuseInOrder, usualDays, weekdays } from './gaps'
import { otherwiseFrom, ranInOrderUntil } from './inOrder'
import { electMainPlan } from './mainPlan'
import { makeRoom, missedOnNewDays } from './newDays'
import { isAsLaid } from './notBegun'
import { activityPlacements, addPhaseActivities, addPlanActivities, forgetComingActivities } from './planActivities'
import { endPlan, planAsked, planChange, sessionsPerWeek } from './plans'
import {
  type ActivityPlacement,
  type ClientPlanRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  fillsPlace,
  isDone,
  isSkipped,
  placeOf,
} from './records'
import { inOwnWeeks } from './weekStart'

route('GET', '/client-plans/:id/run-info', (call): ClientPlanRunInfo => {
  const plan = reachable(call, clientPlans, call.params.id!)
  const calendar = calendarOf(call, plan)
  const basis = plan.progression_basis ?? 'week'
  return {
    client_today: calendar.today,
    run_mode: plan.run_mode ?? 'calendar',
    sessions_per_week: plan.sessions_per_week ?? null,
    days_guess: usualDays(calendar),
    calendar_workouts: placementsOf(calendar).length,
    progression_basis: basis,
    basis_values: hasProgressions(call.store, plan.id, basis) || hasFatigue(call.store, plan.id, basis),
  }
})

export const runSettings = z.object({
  run_mode: z.enum(['calendar', 'in_order']).optional(),
  days: weekdays.optional(),
  sessions_per_week: sessionsPerWeek.nullish(),
})

/** The weekly target belongs to programs run in order. */
const weeklyTarget = (run_mode: string, ...wishes: (number | null | undefined)[]) =>
  run_mode === 'in_order' ? (wishes.find(Boolean) ?? DEFAULT_PER_WEEK) : null

route('POST', '/client-plans/:id/run-mode', 'can_edit_training', (call) => {
  const plan = planAsked(call)
  const body = runSettings.required({ run_mode: true }).extend({
    from_date: isoDay,
    preview: z.boolean().default(false),
  })
  const { run_mode, days = [], from_date, preview, ...sent } = body.parse(call.body)
  const calendar = calendarOf(call, plan)
  if (from_date < calendar.today) throw invalid('from_date', 'The past cannot be changed.')
  if (run_mode === 'calendar' && days.length === 0) throw invalid('days', 'Pick at least one day.')

  const change = () => {
    const sessions_per_week = weeklyTarget(run_mode, sent.sessions_per_week, plan.sessions_per_week)
    const isSame = run_mode === 'in_order' && plan.run_mode === run_mode && plan.sessions_per_week === sessions_per_week
    const from = otherwiseFrom(call.store, plan, from_date)
    const in_order_since = run_mode === 'in_order' ? from : null
    call.store.update(clientPlans, plan.id, {
      run_mode,
      sessions_per_week,
      ...(!isSame && { in_order_since, ran_in_order: ranInOrderUntil(plan, calendar, from) }),
    })
    const { remove, add, ...others } =
      run_mode === 'in_order' ? withoutDays(calendar, from_date) : onNewDays(call, calendar, days, from_date)
    // In a past program, what has no day waits for its next run.
    const isPast = plan.end_date !== null && plan.end_date < calendar.today
    if (!isPast) applyToCalendar(call, plan, { remove, add, ...others })
    return { created: add.length, removed: remove.length }
  }
  return preview ? tryOut(call.store, change) : change()
})

type Relaid = CalendarChange & Required<Pick<CalendarChange, 'remove' | 'add'>>

/** What was skipped stays on its day, for the coach who goes back to days. */
const withoutDays = (calendar: PlanCalendar, from: IsoDay): Relaid => ({
  remove: upcoming(calendar).filter((session) => session.scheduled_date >= from && !isSkipped(session)),
  add: [],
  off: [],
})

function onNewDays(call: Planner, calendar: PlanCalendar, weekdays: number[], from: IsoDay): Relaid {
  const { remove, move, off } = makeRoom(calendar, (day) => !day || day >= from)
  const missed = missedOnNewDays(calendar, { weekdays, from, off })
  const options = { from, leaving: remove, done: doneInTurn(call, calendar) }
  const add = calendar.phases.flatMap((phase) => rotationSlots(calendar, phase, weekdays, options))
  return { remove, add, move: [...move, ...missed.move], off: missed.off, training_days: weekdays }
}

/** What the client did of a program run in order: its workouts have no days. */
function doneInTurn({ store }: Planner, { plan, phases }: PlanCalendar): Slot[] {
  const place = { client_id: plan.client_id, source_workout_session_id: phases.flatMap((phase) => phase.rotation) }
  return store
    .pick(workoutLogs, place, ['log_date', 'status', 'plan_id', 'client_session_id', 'source_workout_session_id'])
    .filter((log) => log.plan_id === plan.id && !log.client_session_id && isFinished(log))
    .map((log) => ({ date: log.log_date!, workoutId: log.source_workout_session_id! }))
}

route('POST', '/client-plans/:id/change-start', 'can_edit_training', (call) => {
  const plan = planAsked(call)
  const { start_date, preview } = z.object({ start_date: isoDay, preview: z.boolean().default(false) }).parse(call.body)
  const before = calendarOf(call, plan)
  const { dates, sessions } = before
  // One that stands as it was assigned is laid anew as it would be assigned.
  const isUntouched = tryOut(call.store, () =>
    inOwnWeeks(call, plan, (own) => isAsLaid(calendarOf(own, call.store.must(clientPlans, plan.id)))),
  )
  const dayBefore = new Map(sessions.map((session) => [session.id, session.scheduled_date]))
  const change = () => {
    const store = () => call.store.update(clientPlans, plan.id, { start_date })
    const moveStart = (planner: Planner) => changeProgram(planner, plan.id, store)
    const { change: changed, isLaidAnew } = isUntouched ? inOwnWeeks(call, plan, moveStart) : moveStart(call)
    const { move = [], remove = [], add = [] } = changed
    return {
      slots_to_move: move.filter(({ id, scheduled_date }) => scheduled_date !== dayBefore.get(id)).length,
      slots_to_leave: remove.length,
      slots_to_return: add.length,
      slots_done: doneInWeeksToCome(before, calendarOf(call, call.store.must(clientPlans, plan.id))).length,
      weeks: dates ? weeksLater(dates, start_date) : 0,
      ...(isLaidAnew && { slots_laid: move.length + add.length }),
    }
  }
  return preview ? tryOut(call.store, change) : change()
})

/** What was done counts for its week of the program, also when that week comes again after a later start. */
const doneInWeeksToCome = (before: PlanCalendar, after: PlanCalendar) =>
  ofRun(before).filter((session) => {
    const place = isDone(session) && placeOf(before, session)
    const [was, is] = place ? [dayOfPlace(before, place), dayOfPlace(after, place)] : []
    return was && is && is > was && is >= after.today
  })

class TakenBack extends Error {}

/** What a change answers, without the change. */
function tryOut<T>(store: Store, change: () => T): T {
  let answer: { value: T } | undefined
  try {
    store.transaction(() => {
      answer = { value: change() }
      throw new TakenBack()
    })
  } catch (error) {
    if (!(error instanceof TakenBack)) throw error
  }
  return answer!.value
}

interface ProgramLayout {
  workouts: Placement[]
  activities: ActivityPlacement[]
}

/**
 * Starts a plan: sets how it runs and lays what its program holds, at the places it had before. Workouts go on the given
 * days instead, if there are any.
 */
export function startPlan(
  call: Planner,
  plan: ClientPlanRow,
  start_date: string,
  settings: z.infer<typeof runSettings>,
  { workouts, activities }: ProgramLayout,
): { slots_created: number; without_day?: string[] } {
  const run_mode = settings.run_mode ?? plan.run_mode ?? 'calendar'
  const started = call.store.update(clientPlans, plan.id, {
    start_date,
    end_date: null,
    run_mode,
    sessions_per_week: weeklyTarget(run_mode, settings.sessions_per_week, plan.sessions_per_week),
    taken_off: null,
    cardio_off: null,
    in_order_since: null,
    ran_in_order: ranInOrderUntil(plan, calendarOf(call, plan), start_date),
  })
  addPlanActivities(call, started, activities)
  const calendar = calendarOf(call, started)
  const change = layProgram(calendar, workouts, { weekdays: settings.days })
  applyToCalendar(call, started, change)
  syncCardioDays(call, started)
  electMainPlan(call.store, plan.client_id, call.now)
  return { slots_created: change.add.length, ...leftWithoutDay(calendar, change) }
}

/**
 * What a program's own calendar leaves out is meant to have no day: nobody is told that it is missing on the client's. A phase
 * without any workout there has no calendar yet.
 */
export function noteLeftOut(call: Planner, plan: ClientPlanRow, placements: Placement[]) {
  const placed = new Set(placements.map(({ workoutId }) => workoutId))
  const left_out = calendarOf(call, plan).phases.flatMap(({ workouts }) => {
    const others = workouts.filter(({ id }) => !placed.has(id))
    return others.length < workouts.length ? others.map(({ id }) => id) : []
  })
  if (left_out.length === 0) return
  call.store.update(clientPlans, plan.id, { left_out: [...(plan.left_out ?? []), ...left_out] })
}

const startBody = runSettings.extend({ start_date: isoDay })

planChange('/client-plans/:id/duplicate', (call) => {
  const source = planAsked(call)
  const { start_date, ...settings } = startBody.parse(call.body)
  const { id, created_at: _, updated_at: __, taken_off: ___, ran_in_order: ____, left_out = [], ...content } = source
  const copy = call.store.insert(clientPlans, { ...content, start_date, end_date: null, is_main: false })
  const phases = call.store.list(clientPlanPhases, { client_plan_id: id }, { order: 'order_index' })
  const workouts = copyPhases(call.store, copy, { ownerId: id, phases })
  call.store.update(clientPlans, copy.id, { left_out: left_out.flatMap((one) => workouts.get(one) ?? []) })
  copyCardioWorkouts(call.store, source, copy)
  const calendar = calendarOf(call, source)
  const laid = startPlan(call, copy, start_date, settings, {
    workouts: placementsOf(calendar).map((placement) => ({
      ...placement,
      workoutId: workouts.get(placement.workoutId)!,
    })),
    activities: activityPlacements(call, calendar),
  })
  return { client_plan_id: copy.id, ...laid }
})

const isRunAs = (plan: ClientPlanRow, { run_mode = 'calendar', days = [], ...settings }: z.infer<typeof runSettings>) =>
  run_mode === (plan.run_mode ?? 'calendar') &&
  days.length === 0 &&
  weeklyTarget(run_mode, settings.sessions_per_week, plan.sessions_per_week) === (plan.sessions_per_week ?? null)

/** From its own first day it goes on as if nobody had ended it: what was done there isn't asked for again. */
function runOn(call: Planner, plan: ClientPlanRow) {
  endPlan(call, plan, null)
  // All its days, as after any other start.
  return { slots_created: ofRun(calendarOf(call, plan)).length }
}

/** The plan becomes a running one again; the days of its earlier run stay as history. */
planChange('/client-plans/:id/reactivate', (call) => {
  const plan = planAsked(call)
  const { start_date, ...settings } = startBody.parse(call.body)
  if (start_date === plan.start_date && isRunAs(plan, settings)) return runOn(call, plan)
  const before = calendarOf(call, plan)
  const layout = { workouts: placementsOf(before), activities: activityPlacements(call, before) }
  // Days since a start in the past are laid anew as well, and so is what was skipped there.
  const from = earliest(before.today, start_date)
  applyToCalendar(call, plan, {
    remove: before.sessions.filter((session) => session.scheduled_date >= from && !isDone(session)),
  })
  for (const session of call.store.list(clientSessions, { client_plan_id: plan.id })) {
    const { id, status, scheduled_date } = session
    if (status !== 'scheduled' || scheduled_date < before.today) {
      // What was asked for on its day was so, whatever the weeks of the next run are.
      call.store.update(clientSessions, id, {
        of_earlier_run: true,
        ...(fillsPlace(before, session) && { place: null }),
      })
    }
  }
  forgetComingActivities(call, plan)
  return startPlan(call, plan, start_date, settings, layout)
})

planChange('/client-plans/:id/import-phase', (call) => {
  const plan = planAsked(call)
  const body = z.object({ program_id: z.string(), phase_id: z.string(), days: weekdays.default([]) })
  const { program_id, phase_id, days } = body.parse(call.body)
  const program = reachable(call, programs, program_id, undefined, true)
  const phase = reachable(call, programPhases, phase_id, undefined, true)
  if (phase.program_id !== program.id) throw invalid('phase_id', 'This phase does not exist any more.')
  const add = (planner: Planner) => addPhase(planner, call.store.must(clientPlans, plan.id), { program, phase, days })
  return plan.run_mode === 'in_order' ? add(call) : inOwnWeeks(call, plan, add)
})

interface PhaseToAdd {
  program: ProgramRow
  phase: ProgramPhaseRow
  days: number[]
}

/** A copy of the phase behind the plan's last one, on the days of its program or on the given ones. */
function addPhase(call: Planner, plan: ClientPlanRow, { program, phase, days }: PhaseToAdd) {
  const entries = (program.schedule_json ?? []).filter((entry) => entry.phase_id === phase.id)
  const spans = phaseSpans(call.store.list(programPhases, { program_id: program.id }, { order: 'order_index' }))
  const only = spans.find(({ id }) => id === phase.id)!
  const week_shift = (calendarOf(call, plan).phases.at(-1)?.lastWeek ?? 0) + 1 - only.firstWeek
  const workouts = copyPhases(call.store, plan, { ownerId: program.id, phases: [phase] }, { only, week_shift })
  addPhaseActivities(
    call,
    calendarOf(call, plan),
    activitiesIn(call, [only], program.id).map((one) => ({ ...one, week: one.week + week_shift })),
  )

  const calendar = calendarOf(call, plan)
  const added = calendar.phases.at(-1)!
  const isOnCalendar = calendar.dates && plan.run_mode !== 'in_order'
  if (isOnCalendar && added.rotation.length > 0 && entries.length === 0 && days.length === 0) {
    const message = 'This phase has no calendar in its program. On which days do its workouts go?'
    throw new Refusal(422, message, { extra: { code: 'days_needed' } })
  }
  const placements = entries.flatMap(({ workout_id, week_index, day_index }): Placement[] => {
    const workoutId = workouts.get(workout_id)
    const week = week_index + week_shift
    const isInside = added.firstWeek <= week && week <= added.lastWeek
    return workoutId && isInside ? [{ workoutId, week, weekday: (day_index + 1) % 7 }] : []
  })
  if (days.length === 0) noteLeftOut(call, plan, placements)
  const ofAdded = { ...calendar, phases: [added] }
  const change = layProgram(ofAdded, placements, { weekdays: days, from: calendar.today })
  applyToCalendar(call, plan, change)
  syncCardioDays(call, plan)
  return {
    workouts_copied: workouts.size,
    slots_created: change.add.length,
    ...leftWithoutDay(ofAdded, change),
    ...unusedProgressions(call.store, plan, added),
  }
}

const rotation = z.object({
  phase_id: z.string(),
  workout_ids: idList.min(1, 'Pick at least one workout.'),
  days: weekdays.min(1, 'Pick at least one day.'),
  from_week: programWeek,
  to_week: programWeek,
  replace: z.boolean().default(true),
})

/**
 * Places workouts in turns. Days that are over take their turn as well, as the preview shows it: with A and B on Mon and
 * Wed, a Wednesday has B.
 */
planChange('/client-plans/:id/rotate', (call) => {
  const plan = planAsked(call)
  const { phase_id, workout_ids, days, from_week, to_week, replace } = rotation.parse(call.body)
  const calendar = calendarOf(call, plan)
  const { dates, today, sessions } = calendar
  const phase = calendar.phases.find((one) => one.id === phase_id)
  const isKnown = phase && workout_ids.every((id) => phase.workouts.some((workout) => workout.id === id))
  if (!isKnown) throw invalid('workout_ids', 'A workout of this phase does not exist any more.')
  if (!dates) throw invalid('start_date', 'The program has no start date yet.')
  refuseInOrder(plan)
  if (from_week < phase.firstWeek || to_week > phase.lastWeek || from_week > to_week) {
    throw invalid('from_week', `${phase.name} has the weeks ${phase.firstWeek} to ${phase.lastWeek}.`)
  }

  const range = daysOfWeeks(dates, from_week, to_week)
  const inRange = (day: string) => day >= range.from && day <= range.to
  const own = sessions.filter(ofPhase(phase))
  const { remove, move, off } = makeRoom(
    { ...calendar, sessions: own },
    (day) => replace && day !== null && inRange(day),
  )
  if (replace) {
    const inWeeks = own.filter((session) => inRange(session.scheduled_date))
    move.push(...missedOnNewDays({ ...calendar, sessions: inWeeks }, { weekdays: days, from: today, off: [] }).move)
  }
  const taken = new Set(sessions.filter((one) => !remove.includes(one)).map((one) => one.scheduled_date))
  const add = rotateWorkouts(trainingDays(range.from, range.to, days), workout_ids).filter(
    ({ date }) => date >= today && !taken.has(date) && isOpenDay(calendar, date),
  )
  applyToCalendar(call, plan, { remove, move, add, off })
  return { slots_created: add.length }
})

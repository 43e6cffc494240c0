import { z } from 'zod'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { durationInWeeks, fewestWeeks, runningWeek } from '@/lib/client-training/planWeeks'
import type { ClientPlan, ClientPlanPhase } from '@/lib/client-training/records'
import { reachable } from '../../access'
import { type Call, Reply, route } from '../../app'
import {
  daysOfWeeks,
  earliest,
  hasPlace,
  latest,
  type PhaseSpan,
  phaseSpans,
  placeInWeek,
  weekOfPlace,
  weeksLater,
} from '../../engines/calendar'
import { invalid, notFound } from '../../errors'
import { isoDay, typedNumber } from '../../fields'
import { createRecord, type Resource, resource, updateRecord } from '../../resource'
import type { Store } from '../../store'
import { doneAnew } from '../../undo'
import { forgetFatigue, moveFatigueWeeks } from '../program/fatigue'
import { forgetProgressions, moveProgressionWeeks } from '../program/progressions'
import { removeWorkout, workoutHeadsIn } from '../workout/records'
import { applyToCalendar, calendarOf, comeAgain, ofPhase, type PlanCalendar, type Planner, upcoming } from './calendar'
import { changeProgram } from './follow'
import { electMainPlan, lastDayOf, makeMain } from './mainPlan'
import { removePlanActivities } from './planActivities'
import {
  type ClientPlanPhaseRow,
  type ClientPlanRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  isSkipped,
  orderOfNextPhase,
  restDays,
} from './records'

export const sessionsPerWeek = z.number().int().min(1, 'At least 1 workout a week.').max(14, 'At most 14 a week.')

/** These change the calendar as well, so each has a request of its own. */
const SET_ELSEWHERE = ['start_date', 'run_mode', 'sessions_per_week', 'is_main', 'client_id'] as const

const plans: Resource<ClientPlanRow> = {
  path: '/client-plans',
  of: clientPlans,
  fields: z.object({
    client_id: z.string().max(200),
    mode: z.string().max(40).default('copy'),
    template_name: z.string().max(300).nullish(),
    template_description: z.string().max(20_000).nullish(),
    source_program_template_id: z.string().max(200).nullish(),
    is_main: z.boolean().optional(),
    start_date: isoDay.nullable().default(null),
    end_date: isoDay.nullable().default(null),
    run_mode: z.enum(['calendar', 'in_order']).default('calendar'),
    sessions_per_week: sessionsPerWeek.nullable().default(null),
    progression_basis: z.enum(['week', 'cycle']).default('week'),
    is_cardio: z.boolean().default(false),
  }),
  notStored: ['phases'],
  filters: ['client_id'],
  order: ['-start_date', '-created_at'],
  only: ['list', 'create', 'remove'],
  write: 'can_edit_training',
  present: (found, call) => presentPlans(call.store, found),
  beforeWrite: (changes, _call, before) => {
    if (!before) return { ...changes, is_main: false }
    for (const field of SET_ELSEWHERE) {
      const isSame = changes[field] === undefined || changes[field] === before[field]
      if (!isSame) throw invalid(field, 'This cannot be changed here.')
    }
    return changes
  },
  afterWrite: (plan, call) => electMainPlan(call.store, plan.client_id, call.now),
  beforeRemove: removePlan,
}
resource(plans)

/** With all that it brought, but for what was done or is past. */
export function removePlan(plan: ClientPlanRow, call: Call) {
  const { store } = call
  applyToCalendar(call, plan, { remove: upcoming(wholeCalendar(call, plan)) })
  removePlanActivities(call, plan)
  const phases = store.list(clientPlanPhases, { client_plan_id: plan.id })
  for (const workout of workoutHeadsIn(store, plan.org_id, [plan.id, ...phases.map((phase) => phase.id)]))
    removeWorkout(store, workout)
  store.removeWhere(clientPlanPhases, { client_plan_id: plan.id })
  store.removeWhere(restDays, { client_plan_id: plan.id })
  forgetProgressions(store, plan.id)
  forgetFatigue(store, plan.id)
  store.remove(clientPlans, plan.id)
  electMainPlan(store, plan.client_id, call.now)
}

function presentPlans(store: Store, found: ClientPlanRow[]): ClientPlan[] {
  const ids = found.map((plan) => plan.id)
  const phases = store.list(clientPlanPhases, { client_plan_id: ids }, { order: 'order_index' })
  return found.map(({ taken_off: _, cardio_off: __, in_order_since: ___, ran_in_order: ____, ...plan }) => ({
    ...plan,
    phases: phases.filter((phase) => phase.client_plan_id === plan.id),
  }))
}

/** All days of a plan, also those that the coach placed by hand. */
const wholeCalendar = (call: Planner, plan: ClientPlanRow): PlanCalendar => ({
  ...calendarOf(call, plan),
  sessions: call.store.list(clientSessions, { client_plan_id: plan.id }, { order: 'scheduled_date' }),
})

route('PATCH', `${plans.path}/:id`, 'can_edit_training', (call) => {
  const plan = changeEnd(call, planAsked(call).id, () => updateRecord(plans, call))
  return presentPlans(call.store, [plan])[0]
})

/** The plan's last day; what lay on the calendar after it is taken off. */
export const endPlan = (call: Planner, { id }: ClientPlanRow, end_date: string | null) =>
  changeEnd(call, id, () => call.store.update(clientPlans, id, { end_date }))

/** Another program takes the place of this one, which ends the day before, unless it was over earlier. */
export function endBefore(call: Planner, plan: ClientPlanRow, start: IsoDay) {
  const dayBefore = shiftIsoDate(start, -1)
  const end = earliest(lastDayOf(call.store, plan) ?? dayBefore, dayBefore)
  if (plan.end_date !== end) endPlan(call, plan, end)
}

/** A plan that ends earlier takes its later days off the calendar. The program remembers its own for coming back. */
function changeEnd(call: Planner, planId: string, store: () => ClientPlanRow): ClientPlanRow {
  const { stored } = changeProgram(call, planId, store)
  const end = stored.end_date
  if (end) {
    const later = upcoming(wholeCalendar(call, stored)).filter(
      (session) => session.scheduled_date > end && !isSkipped(session),
    )
    applyToCalendar(call, stored, { remove: later })
  }
  return stored
}

export const planAsked = (call: Call): ClientPlanRow => reachable(call, clientPlans, call.params.id!)

/** A change that adds to a plan, or begins from what is there: a second try with other settings must not build on the first. */
export function planChange(path: string, handler: (call: Call) => unknown) {
  route('POST', path, 'can_edit_training', (call) => doneAnew(call, planAsked(call), () => handler(call)))
}

route('POST', '/client-plans/:id/set-main', 'can_edit_training', (call) => {
  const plan = planAsked(call)
  makeMain(call.store, plan)
  return presentPlans(call.store, [{ ...plan, is_main: true }])[0]
})

const weekNow = ({ plan, dates, today }: PlanCalendar) => dates && runningWeek(plan, today, dates.weekStartsOn)

/**
 * Changed phases never move the week in which the client is. Say she is in the first week of Build, after two weeks of
 * Learn: with four weeks of Learn, the program began two weeks earlier. Without Build, the next phase begins next week.
 */
function startAfterChange(before: PlanCalendar, phases: PhaseSpan[]): IsoDay | null {
  const { dates, today, phases: old } = before
  const week = weekNow(before)
  if (!dates || !week) return dates?.start ?? null
  const spanOf = ({ id }: PhaseSpan) => phases.find((phase) => phase.id === id)
  const firstDay = (programWeek: number) => daysOfWeeks(dates, programWeek, programWeek).from
  const running = old.find((phase) => week <= phase.lastWeek) ?? old.at(-1)
  const next = old.find((phase) => phase.firstWeek >= (running?.firstWeek ?? 0) && spanOf(phase))
  if (!running || !next) return dates.start
  const weekAfterRunning = latest(firstDay(week), dates.start) < today ? week + 1 : week
  const weeks = (next === running ? running.firstWeek : weekAfterRunning) - spanOf(next)!.firstWeek
  if (weeks === 0) return dates.start
  return phases[0]!.id === old[0]!.id ? shiftIsoDate(dates.start, 7 * weeks) : firstDay(1 + weeks)
}

/**
 * Later phases move with the length of those before them, and so do their days, progressions and fatigue weeks. Says how
 * many skipped workouts, which are still to come, have been planned again because their week has moved.
 */
function changePhases<T>(call: Call, planId: string, change: () => T): { changed: T; skipped_again: number } {
  const { store } = call
  const skippedAgain = () => {
    const calendar = calendarOf(call, store.must(clientPlans, planId))
    return upcoming(calendar).filter((session) => isSkipped(session) && comeAgain(calendar, session)).length
  }
  const skippedBefore = skippedAgain()
  const { stored } = changeProgram(call, planId, (before) => {
    const changed = change()
    const after = {
      phases: phaseSpans(store.list(clientPlanPhases, { client_plan_id: planId }, { order: 'order_index' })),
    }
    const start_date = startAfterChange(before, after.phases)
    const plan = store.update(clientPlans, planId, { start_date })
    return { changed, before, after, start_date, plan }
  })
  const { changed, before, after, start_date, plan } = stored
  for (const phase of before.phases) {
    const moved = after.phases.find((one) => one.id === phase.id)
    if (moved) moveProgressionWeeks(store, planId, phase.workouts, moved.firstWeek - phase.firstWeek)
  }
  // Cardio has no phase, and a week that is over has been trained: both stay on their dates.
  const later = before.dates && start_date ? weeksLater(before.dates, start_date) : 0
  moveProgressionWeeks(store, planId, workoutHeadsIn(store, plan.org_id, planId), -later)
  const week = weekNow(before) ?? 0
  moveFatigueWeeks(store, planId, ({ number, off }) => {
    if (!off && number < week) return { number: number - later }
    const place = off ?? placeInWeek(before, number, 0)
    const next = weekOfPlace(after, place)
    if (next === null) return null
    // The deload of a week that was cut doesn't come back to one that has been trained in full since.
    const hasWeek = hasPlace(after, place) && next >= week - later
    return { number: next, off: hasWeek ? null : place }
  })
  return { changed, skipped_again: Math.max(0, skippedAgain() - skippedBefore) }
}

const phases: Resource<ClientPlanPhaseRow> = {
  path: '/client-plans/:client_plan_id/phases',
  of: clientPlanPhases,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the phase a name.').max(300),
    duration_value: z.number().int().min(1).max(366).default(4),
    duration_type: z.enum(['weeks', 'days']).default('weeks'),
    order_index: typedNumber.optional(),
    notes: z.string().max(20_000).nullable().default(null),
  }),
  write: 'can_edit_training',
  notStored: ['client_id'],
  defaults: ({ store, params }) => ({ client_id: store.must(clientPlans, params.client_plan_id!).client_id }),
  beforeWrite: (changes, call, before) => {
    const plan = call.store.must(clientPlans, call.params.client_plan_id!)
    const owner = { client_id: plan.client_id, org_id: plan.org_id }
    if (!before) return { ...changes, ...owner, order_index: orderOfNextPhase(call.store, plan.id) }
    return { ...changes, ...owner, ...lengthOfRunning(calendarOf(call, plan), { ...before, ...changes }) }
  },
}

function lengthOfRunning(calendar: PlanCalendar, phase: ClientPlanPhaseRow): Partial<ClientPlanPhaseRow> {
  const fewest = fewestWeeks(calendar.phases, phase.id, weekNow(calendar))
  const isTooShort = durationInWeeks(phase.duration_type, phase.duration_value) < fewest
  return isTooShort ? { duration_type: 'weeks', duration_value: fewest } : {}
}

const planOfPhase = (call: Call) => reachable(call, clientPlans, call.params.client_plan_id!)

function phaseAsked(call: Call): ClientPlanPhaseRow {
  const phase = reachable(call, clientPlanPhases, call.params.id!)
  if (phase.client_plan_id !== planOfPhase(call).id) throw notFound('Phase')
  return phase
}

route('POST', phases.path, 'can_edit_training', (call) => {
  const plan = planOfPhase(call)
  return doneAnew(call, plan, () => changePhases(call, plan.id, () => createRecord(phases, call)).changed)
})

route('PATCH', `${phases.path}/:id`, 'can_edit_training', (call): ClientPlanPhase => {
  const { client_plan_id } = phaseAsked(call)
  const { changed, skipped_again } = changePhases(call, client_plan_id, () => updateRecord(phases, call))
  return { ...changed, skipped_again }
})

route('DELETE', `${phases.path}/:id`, 'can_edit_training', (call) => {
  const { id, org_id, client_plan_id } = phaseAsked(call)
  const calendar = calendarOf(call, planOfPhase(call))
  if (calendar.phases.length === 1) throw invalid('phase', 'Program must have at least one phase.')
  // Also what was skipped.
  const leaving = upcoming(calendar).filter(ofPhase(calendar.phases.find((phase) => phase.id === id)!))
  applyToCalendar(call, calendar.plan, { remove: leaving })
  const { skipped_again } = changePhases(call, client_plan_id, () => call.store.remove(clientPlanPhases, id))
  forgetFatigue(call.store, client_plan_id, id)
  for (const workout of workoutHeadsIn(call.store, org_id, id)) removeWorkout(call.store, workout)
  return new Reply(null, { skipped_again })
})

import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { hasChanges } from '@/lib/goals/phaseChanges'
import { type CoachingPhase, phaseEndDate, plannedChangesOf } from '@/lib/goals/phases'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { job } from '../../jobs'
import { collection, type Stored } from '../../store'
import { isWorkInUse, keepWork, madeByWork, takeBackWork } from '../../undo'
import { moveStrategyEnds } from '../client-nutrition/strategyPast'
import { makeMain } from '../client-training/mainPlan'
import { removePlan } from '../client-training/plans'
import { clientPlans } from '../client-training/records'
import { type Lacking, switchMaterial, switchWhatIsThere } from './phaseStart'
import { callOffTargets, followTargets, moveTargets, scheduleTargets } from './phaseTargets'
import type { Planner } from './targets'

/*
 * The course of a client's phases: each begins on its day, ends for the next one, can get another first day, and can be
 * called off. Its targets go by the history of targets alone, so they move with it. What it does to the client's plan and
 * program is kept for a day, and so can be taken back on the day on which the coach started it.
 */

export interface CoachingPhaseRow extends Stored<CoachingPhase> {
  client_id: string
  /** It has not begun: what it changes still has to follow, on the day it starts. */
  is_due?: boolean
  /** The client's day on which a coach started it, whatever first day it was given. */
  started_on?: IsoDay | null
  /** The phase for which it ended, the one for which it had ended until then, and the end that was planned. */
  ended_for?: string | null
  ended_before_for?: string | null
  planned_end?: IsoDay | null
  /** The phase for which it became a plan again. */
  called_off_for?: string | null
  /** Once the client has what it changes: under this id it is kept what they had before. */
  switch_id?: string | null
  /** What it was to bring, and was no longer there on its day. */
  lacks?: Lacking[]
}

export const coachingPhases = collection<CoachingPhaseRow>('coaching_phases', {
  org: 'org_id',
  client: 'client_id',
  day: 'start_date',
  label: 'Phase',
})

export const todayOf = (client: ClientRow, now: Date) => clientLocalDate(client.timezone, now)

const startedPhases = ({ store }: Planner, client_id: string) =>
  store.list(coachingPhases, { client_id }, { order: 'start_date' }).filter(({ status }) => status !== 'projected')

/** Ends the phase that ran until then, and has the client change with the new one. */
export function startPhase(call: Call, client: ClientRow, { id }: CoachingPhaseRow) {
  const start = { status: 'active', started_on: todayOf(client, call.now), called_off_for: null } as const
  const phase = call.store.update(coachingPhases, id, start)
  makeWay(call, client, phase)
  scheduleTargets(call, client, phase)
  follow(call, client, phase)
}

/** A phase has got another first day: all that it changes moves with it, as far as that can still be taken back. */
export function movePhase(call: Call, client: ClientRow, phase: CoachingPhaseRow, from: IsoDay) {
  runOn(call, client, phase)
  if (phase.status === 'active') makeWay(call, client, phase)
  moveTargets(call, client, phase, from)
  const { id, switch_id } = phase
  const today = todayOf(client, call.now)
  if (phase.started_on === today && switch_id) {
    // A program on which somebody has worked since is not thrown away for a new first day.
    if (!isWorkInUse(call, switch_id)) takeBackMaterial(call, phase)
    else if (phase.start_date > today) call.store.update(coachingPhases, id, { started_on: null })
  }
  follow(call, client, call.store.must(coachingPhases, id))
}

/** Whether calling it off takes back all that it has brought. */
export const canTakeBack = ({ now }: Planner, client: ClientRow, phase: CoachingPhaseRow) =>
  phase.start_date > todayOf(client, now) || phase.started_on === todayOf(client, now)

/** It is a plan again and brings nothing, and the phase before it goes on. */
export function callOff(call: Call, client: ClientRow, phase: CoachingPhaseRow, called_off_for: string | null = null) {
  const { store } = call
  runOn(call, client, phase, true)
  callOffTargets(call, client, phase)
  // Another one that has brought a plan or program since has the last word on them.
  const next = phase.ended_for ? store.get(coachingPhases, phase.ended_for) : undefined
  if (phase.started_on === todayOf(client, call.now) && !next?.switch_id) takeBackMaterial(call, phase)
  store.update(coachingPhases, phase.id, { status: 'projected', is_due: false, ended_for: null, called_off_for })
  followTargets(call, client.id, phase)
}

/** The phases that were called off for one that has just been started come all the same, once that one is taken back. */
export function comeAfterAll(call: Call, client: ClientRow, id: string) {
  const calledOff = call.store.list(
    coachingPhases,
    { client_id: client.id, called_off_for: id },
    { order: 'start_date' },
  )
  for (const phase of calledOff) startPhase(call, client, phase)
}

/** What the phase changes comes to the client: at once, or on its first day. */
function follow(call: Planner, client: ClientRow, phase: CoachingPhaseRow, material = switchMaterial) {
  const { id, org_id, start_date } = phase
  const has = hasChanges(plannedChangesOf(phase))
  const isDue = start_date > todayOf(client, call.now)
  call.store.update(coachingPhases, id, { is_due: isDue && has })
  if (isDue || phase.switch_id || !has) return followTargets(call, client.id, phase)
  const switch_id = keepWork(call, { org_id, client_id: client.id }, () => {
    followTargets(call, client.id, phase, true)
    material(call, client, phase)
  })
  call.store.update(coachingPhases, id, { switch_id })
}

function takeBackMaterial(call: Call, { id, client_id, switch_id }: CoachingPhaseRow) {
  if (!switch_id) return
  const { store } = call
  const mainPlan = () => store.list(clientPlans, { client_id, is_main: true })
  for (const plan of madeByWork(call, switch_id, clientPlans)) removePlan(plan, call)
  const [elected] = mainPlan()
  takeBackWork(call, switch_id)
  const former = mainPlan().find((plan) => plan.id !== elected?.id)
  if (former) makeMain(store, former)
  store.update(coachingPhases, id, { switch_id: null })
}

/** What repeats until the end of the phase moves along. */
export const followEnd = (call: Planner, before: CoachingPhaseRow, after: CoachingPhaseRow) =>
  moveStrategyEnds(call, after.client_id, phaseEndDate(before), phaseEndDate(after))

/** At most one phase is active: those to come after it are called off, and the one that runs ends the day before it. */
function makeWay(call: Call, client: ClientRow, phase: CoachingPhaseRow) {
  const { store, now } = call
  const today = todayOf(client, now)
  const others = () => startedPhases(call, client.id).filter(({ id }) => id !== phase.id)
  for (const other of others().reverse()) {
    if (other.start_date > today && other.start_date >= phase.start_date) callOff(call, client, other, phase.id)
  }
  const dayBefore = shiftIsoDate(phase.start_date, -1)
  const isInTheWay = ({ status, start_date, end_date }: CoachingPhaseRow) =>
    status === 'active' || (start_date <= dayBefore && end_date! > dayBefore)
  for (const other of others().filter(isInTheWay)) {
    const { start_date } = other
    const planned_end = other.ended_for ? other.planned_end : other.end_date
    const ended = store.update(coachingPhases, other.id, {
      status: 'completed',
      end_date: endFor(dayBefore, start_date, planned_end),
      planned_end,
      ended_for: phase.id,
      ended_before_for: other.ended_for ?? null,
    })
    followEnd(call, other, ended)
  }
}

/** An end that was set earlier stays, and no phase ends before it has begun. */
function endFor(dayBefore: IsoDay, start: IsoDay, planned: IsoDay | null | undefined) {
  const end = start <= dayBefore ? dayBefore : start
  return planned && planned < end ? planned : end
}

/** What ended for a phase that is called off, or begins on another day, goes on until the next one. */
function runOn(call: Planner, client: ClientRow, phase: CoachingPhaseRow, isCalledOff = false) {
  const phases = startedPhases(call, client.id).filter(({ id }) => !isCalledOff || id !== phase.id)
  for (const former of phases.filter(({ ended_for }) => ended_for === phase.id)) {
    const planned = former.planned_end ?? null
    const nextId = isCalledOff ? (former.ended_before_for ?? phase.ended_for) : phase.id
    const next = phases.find(({ id }) => id === nextId)
    const isOver = planned && planned < todayOf(client, call.now)
    const running = call.store.update(coachingPhases, former.id, {
      status: next || isOver ? 'completed' : 'active',
      end_date: next ? endFor(shiftIsoDate(next.start_date, -1), former.start_date, planned) : planned,
      ended_for: next?.id ?? null,
      ended_before_for: null,
    })
    followEnd(call, former, running)
  }
}

/** Follows the client's own calendar: phases that began since, and phases that are over. */
export function bringUpToDate(planner: Planner, client: ClientRow) {
  const { store, now } = planner
  const today = todayOf(client, now)
  // One that is to begin may have got its end already, from the phase after it.
  const phases = store.list(coachingPhases, { client_id: client.id }, { order: 'start_date' })
  for (const phase of phases.filter(({ status, is_due }) => status === 'active' || is_due)) {
    const begins = phase.is_due && phase.start_date <= today
    const isOver = phase.end_date && phase.end_date < today
    if (!begins && !isOver) continue
    store.transaction(() => {
      let lacks: Lacking[] = []
      const switchMaterial = (...about: Parameters<typeof switchWhatIsThere>) => {
        lacks = switchWhatIsThere(...about)
      }
      if (begins) follow(planner, client, phase, switchMaterial)
      if (lacks.length > 0) store.update(coachingPhases, phase.id, { lacks })
      if (isOver) store.update(coachingPhases, phase.id, { status: 'completed' })
    })
  }
}

/** Exported for tests. */
export const followPhases = job({
  name: 'Phases of clients',
  everySeconds: 600,
  due: ({ store }) => store.list(coachingPhases, { status: 'active' }),
  each: ({ store, now }, phase) => {
    bringUpToDate({ store, now, user: null }, store.must(clients, phase.client_id))
    return null
  },
})

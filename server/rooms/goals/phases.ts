import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { hasChanges } from '@/lib/goals/phaseChanges'
import { type CoachingPhase, phaseEndDate, plannedChangesOf } from '@/lib/goals/phases'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { job } from '../../jobs'
import { collection, type Stored } from '../../store'
import { isWorkInUse, keepWork, madeByWork, takeBackWork } from '../../undo'
import { type ClientNutritionPlanRow, clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { moveStrategyEnds } from '../client-nutrition/strategyPast'
import { makeMain } from '../client-training/mainPlan'
import { removePlan } from '../client-training/plans'
import { clientPlans } from '../client-training/records'
import { type Lacking, switchMaterial, switchWhatIsThere } from './phaseStart'
import { callOffTargets, followTargets, moveTargets, scheduleTargets } from './phaseTargets'
import type { Planner } from './targets'

/*
 * The course of a client's phases. The coach says when each one begins, and may set its end. When it does end, and which
 * one is active, follows from the phases that were started after it: `layOut` works that out whenever one is started,
 * moved, ended or taken back, so a correction leaves the others as if it had been right from the beginning.
 *
 * Its targets are versions in the client's history (`phaseTargets.ts`). What it does to their plan and program is kept for
 * a day (`keepWork`), and so can be taken back on the day on which the coach started it.
 */

export interface CoachingPhaseRow extends Stored<Omit<CoachingPhase, 'stays' | 'goes'>> {
  client_id: string
  /** It has not begun: what it changes still has to follow, on the day it starts. */
  is_due?: boolean
  /** The client's day on which a coach started it, whatever first day it was given. */
  started_on?: IsoDay | null
  /** Counts the client's phases in the order in which they were started. */
  turn?: number
  /** The end that the coach has set. It may end earlier, for another one. */
  set_end?: IsoDay | null
  /** The coach ended it on its last day or afterwards, and so knows of it. */
  ended_by_hand?: boolean
  /** The day on which it became a plan again, for another one. Until that is over it can still come after all. */
  called_off_on?: IsoDay | null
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

/** Before phases were counted, the active one was the last to be started. */
const placeOf = ({ turn, status }: CoachingPhaseRow) => turn ?? (status === 'active' ? 0 : -1)

/** In the order in which they were started. */
const startedPhases = ({ store }: Planner, client_id: string) =>
  store
    .list(coachingPhases, { client_id, status: ['active', 'completed'] }, { order: ['start_date', 'created_at'] })
    .sort((a, b) => placeOf(a) - placeOf(b))

/** Works out which phases come, when each one ends, and which one at most is active. */
export function layOut(call: Call, client: ClientRow) {
  layOutComing(call, client)
  const today = todayOf(client, call.now)
  const phases = startedPhases(call, client.id)
  for (const [index, phase] of phases.entries()) {
    const { start_date, set_end = phase.end_date } = phase
    // One that was entered for days before this one doesn't touch it.
    const since = phases.slice(index + 1).filter((one) => !one.set_end || one.set_end >= start_date)
    const end_date = endFor(phase, set_end, since)
    const isEndedToday = end_date === today && phase.end_date === today && phase.status === 'completed'
    const isOver = since.length > 0 || isEndedToday || (end_date && end_date < today)
    const status = isOver ? 'completed' : 'active'
    if (end_date === phase.end_date && status === phase.status) continue
    followEnd(call, phase, call.store.update(coachingPhases, phase.id, { status, end_date, set_end }))
  }
}

/**
 * One that is to come is called off by another that was started since and begins before it. When that one is taken back or
 * moved on the same day, it comes after all.
 */
function layOutComing(call: Call, client: ClientRow) {
  const { store, now } = call
  const today = todayOf(client, now)
  const calledOff = store.list(coachingPhases, { client_id: client.id, called_off_on: today })
  const phases = [...startedPhases(call, client.id), ...calledOff].sort((a, b) => placeOf(a) - placeOf(b))
  const since: CoachingPhaseRow[] = []
  for (const phase of phases.reverse()) {
    const { id, start_date, status } = phase
    const comes = start_date <= today || since.every((one) => one.start_date > start_date)
    if (comes) since.push(phase)
    if (comes && status === 'projected') {
      bring(call, client, store.update(coachingPhases, id, { status: 'active', called_off_on: null }))
    }
    if (!comes && status !== 'projected') callOff(call, client, phase, today)
  }
}

/** The day before the next one. An earlier end that was set stays, and no phase ends before it has begun. */
function endFor({ start_date }: CoachingPhaseRow, set_end: IsoDay | null, since: CoachingPhaseRow[]): IsoDay | null {
  const ends = since.flatMap((one) => (one.start_date > start_date ? shiftIsoDate(one.start_date, -1) : []))
  const [next] = since
  const wasRunning = !set_end || set_end > (next?.started_on ?? set_end)
  if (next && next.start_date <= start_date && wasRunning) ends.push(start_date)
  if (set_end) ends.push(set_end)
  return ends.sort()[0] ?? null
}

/** What repeats until the end of the phase moves along. */
export const followEnd = (call: Planner, before: CoachingPhaseRow, after: CoachingPhaseRow) =>
  moveStrategyEnds(call, after.client_id, phaseEndDate(before), phaseEndDate(after))

/** From its first day on the client has what it changes. */
export function startPhase(call: Call, client: ClientRow, { id, end_date }: CoachingPhaseRow) {
  const others = startedPhases(call, client.id).filter((one) => one.id !== id)
  const phase = call.store.update(coachingPhases, id, {
    status: 'active',
    started_on: todayOf(client, call.now),
    turn: (others.at(-1)?.turn ?? 0) + 1,
    set_end: end_date,
    called_off_on: null,
  })
  layOut(call, client)
  bring(call, client, phase)
}

function bring(call: Call, client: ClientRow, phase: CoachingPhaseRow) {
  scheduleTargets(call, client, phase)
  follow(call, client, phase)
}

/** A phase has got another first day: all that it changes moves with it, as far as that can still be taken back. */
export function movePhase(call: Call, client: ClientRow, phase: CoachingPhaseRow, from: IsoDay) {
  const { id, switch_id } = phase
  const today = todayOf(client, call.now)
  layOut(call, client)
  moveTargets(call, client, phase, from)
  let since: string[] = []
  if (phase.started_on === today && switch_id) {
    // A program on which somebody has worked since is not thrown away for a new first day.
    if (!isWorkInUse(call, switch_id)) since = takeBackMaterial(call, client, phase)
    else if (phase.start_date > today) call.store.update(coachingPhases, id, { started_on: null })
  }
  for (const one of [id, ...since]) follow(call, client, call.store.must(coachingPhases, one))
}

/** Whether calling it off takes back all that it has brought. */
export const canTakeBack = ({ now }: Planner, client: ClientRow, phase: CoachingPhaseRow) =>
  phase.start_date > todayOf(client, now) || phase.started_on === todayOf(client, now)

/** It is a plan again and brings nothing. */
export function callOff(call: Call, client: ClientRow, phase: CoachingPhaseRow, called_off_on: IsoDay | null = null) {
  const { id, end_date, set_end = end_date } = phase
  callOffTargets(call, client, phase)
  const since = phase.started_on === todayOf(client, call.now) ? takeBackMaterial(call, client, phase) : []
  call.store.update(coachingPhases, id, { status: 'projected', is_due: false, end_date: set_end, called_off_on })
  for (const one of since) follow(call, client, call.store.must(coachingPhases, one))
  followTargets(call, client.id, phase)
}

/** A phase that has run is deleted: what was over by then keeps its end. */
export function keepEnds(call: Call, client: ClientRow) {
  const today = todayOf(client, call.now)
  for (const { id, end_date } of startedPhases(call, client.id)) {
    if (end_date && end_date < today) call.store.update(coachingPhases, id, { set_end: end_date })
  }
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

/**
 * Takes back what the phase did to the client's plan and program. Those that were started since are taken back before it:
 * returns their ids, for the caller to have them `follow` anew.
 */
function takeBackMaterial(call: Call, client: ClientRow, phase: CoachingPhaseRow): string[] {
  const { id, switch_id } = phase
  if (!switch_id) return []
  const { store } = call
  const phases = startedPhases(call, client.id)
  const since = phases.slice(phases.findIndex((one) => one.id === id) + 1).filter((one) => one.switch_id)
  // The program of a later one, on which somebody has worked, has the last word.
  if (since.some((one) => isWorkInUse(call, one.switch_id!))) return []
  for (const one of since.toReversed()) takeBackMaterial(call, client, one)
  const mainPlan = () => store.list(clientPlans, { client_id: client.id, is_main: true })
  for (const plan of madeByWork(call, switch_id, clientPlans)) removePlan(plan, call)
  const [elected] = mainPlan()
  const [followed] = store.list(clientNutritionPlans, { client_id: client.id, is_main: true })
  takeBackWork(call, switch_id)
  const former = mainPlan().find((plan) => plan.id !== elected?.id)
  if (former) makeMain(store, former)
  if (followed) keepOneNutritionPlan(call, phase, followed)
  store.update(coachingPhases, id, { switch_id: null })
  return since.map((one) => one.id)
}

/** The former plan is back. One that the coach has chosen since the phase began stays the main one. */
function keepOneNutritionPlan({ store }: Call, phase: CoachingPhaseRow, followed: ClientNutritionPlanRow) {
  const plans = store.list(clientNutritionPlans, { client_id: phase.client_id, is_main: true })
  if (plans.length < 2) return
  const isOfPhase = followed.id === plannedChangesOf(phase).nutrition_plan_id
  makeMainPlan(store, plans.find(({ id }) => (id === followed.id) !== isOfPhase)!)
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
  due: ({ store }) => [
    ...new Set(store.pick(coachingPhases, { status: 'active' }, ['client_id']).map((phase) => phase.client_id)),
  ],
  each: ({ store, now }, clientId) => bringUpToDate({ store, now, user: null }, store.must(clients, clientId)),
})

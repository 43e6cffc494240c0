import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { HELD_WITHIN } from '@/lib/goals/overviewGoals'
import { byStart, phaseEndDate, phaseLabel, phaseOn, plannedChangesOf } from '@/lib/goals/phases'
import type { PlanRow } from '@/lib/home/plansRenewal'
import type { ClientRow } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { strategiesOfWeeks } from '../../engines/days'
import { comparableValue } from '../../engines/dayValues'
import type { Store } from '../../store'
import { daysPaused } from '../client/pauses'
import { clientNutritionPlans } from '../client-nutrition/records'
import { strategyDaysOf } from '../client-nutrition/strategyDays'
import { clientPlans } from '../client-training/records'
import { overviewGoals } from '../goals'
import { type CoachingPhaseRow, coachingPhases } from '../goals/phases'
import type { ClientFacts, WeightAim } from './needsYouRules'
import type { RecentWeights } from './recentWeights'

const AIMS: Record<string, WeightAim> = {
  fat_loss: 'down',
  contest_prep: 'down',
  gaining: 'up',
  maintenance: 'steady',
}

const phasesOfClients = cachedByOwner((store, clientIds) =>
  groupBy(store.list(coachingPhases, { client_id: clientIds }), (phase) => phase.client_id),
)

/** The lowest weight that each client wants to come down to, in kilograms. */
const goalWeights = cachedByOwner((store, clientIds) => {
  const found = store.list(overviewGoals, { client_id: clientIds, metric_key: 'sys-weight' })
  const goals = found.flatMap(({ client_id, start_value, target_value, unit }) => {
    if (!target_value || (start_value ?? target_value) < target_value) return []
    return { client_id, kg: comparableValue('sys-weight', target_value, { unit }) ?? 0 }
  })
  return new Map(
    [...groupBy(goals, (goal) => goal.client_id)].map(([id, own]) => [id, Math.min(...own.map(({ kg }) => kg))]),
  )
})

/** What the phases of clients say of their weight and plans, and what they want of the coach now. */
export function recentPhases(store: Store, clients: ClientRow[], now: Date) {
  const ids = clients.map((client) => client.id)
  const phasesOf = phasesOfClients(store, ids, now)
  const goalOf = goalWeights(store, ids, now)
  const pausedSince = daysPaused(store, ids)

  return (client: ClientRow, weights: RecentWeights, endedPlans: PlanRow[]): WhatPhasesTell => {
    const day = clientLocalDate(client.timezone, now)
    const phases = (phasesOf(client.id) ?? []).toSorted(byStart)
    const last = phases.findLast(({ status }) => status !== 'projected')
    const end = last ? phaseEndDate(last) : day
    const course: Course = {
      client,
      day,
      running: phaseOn(phases, day, day),
      expected: phases.filter(({ called_off_on, start_date }) => !called_off_on || (end && start_date > end)),
      isRecent: (date, days = 7) => date <= day && daysBetween(date, day) - pausedSince(client.id, date, day) < days,
    }
    const wasPaused = pausedSince(client.id, weights.since, day) > 0
    return {
      phase: wasPaused ? undefined : phaseToJudge(store, course, weights, goalOf(client.id)),
      lacking: lacking(store, course),
      waiting: waiting(course),
      over: over(course),
      endedPlans: withoutNext(store, course, endedPlans),
    }
  }
}

type WhatPhasesTell = Pick<ClientFacts, 'phase' | 'lacking' | 'waiting' | 'over' | 'endedPlans'>

interface Course {
  client: ClientRow
  day: IsoDay
  running: CoachingPhaseRow | undefined
  /** In their order. One that was called off for another comes only when that one is over by then. */
  expected: CoachingPhaseRow[]
  /** Whether a day was one of the last seven, or of so many. Those of a pause don't count: nobody was told then. */
  isRecent: (date: IsoDay, days?: number) => boolean
}

/**
 * The running phase, where it says something about body weight and has run since the first of these weights without a diet
 * break.
 */
function phaseToJudge(
  store: Store,
  { client, day, running }: Course,
  { averages, since }: RecentWeights,
  goal = 0,
): ClientFacts['phase'] {
  const aim = running && AIMS[running.phase_type]
  const weight = averages.at(-1)
  if (!aim || !weight || running.start_date > since) return undefined
  const weeks = [
    { week_start: since, week_end: shiftIsoDate(since, 6) },
    { week_start: shiftIsoDate(since, 7), week_end: shiftIsoDate(day, -7) },
    { week_start: shiftIsoDate(day, -6), week_end: day },
  ]
  const strategies = strategiesOfWeeks({ versions: [], strategyDays: strategyDaysOf(store, client.id) }, weeks)
  if (strategies.flat().some(({ type }) => type === 'diet_break')) return undefined
  const label = phaseLabel(running)
  if (aim !== 'down') return { label, aim }
  if (weight <= goal * (1 + HELD_WITHIN)) return { label, aim, held: 'at the goal weight' }
  // Each week with its refeed is like the others.
  const [before, , lately] = strategies.map((week) => week.flatMap(({ dates }) => dates).length)
  return lately! > before! ? { label, aim, held: 'after a refeed or off-plan day' } : { label, aim }
}

/** What the phase that has begun in the last seven days was to bring, and the client has not been given since either. */
function lacking(store: Store, { client, day, running, isRecent }: Course): ClientFacts['lacking'] {
  if (!running?.lacks || !isRecent(running.start_date)) return undefined
  const since = { client_id: client.id, created_at: { from: running.start_date } }
  const given = {
    program: () => store.count(clientPlans, since),
    'nutrition plan': () => store.count(clientNutritionPlans, since),
  }
  const what = running.lacks.filter((one) => given[one]() === 0)
  const daysAgo = daysBetween(running.start_date, day)
  return what.length > 0 ? { label: phaseLabel(running), what: what.join(' and '), daysAgo } : undefined
}

/** A phase that was to have begun, and waits until somebody sets it as active or begins another. */
function waiting({ day, running, expected }: Course): ClientFacts['waiting'] {
  const planned = expected.findLast(
    ({ status, start_date }) =>
      status === 'projected' && start_date <= day && !(running && running.start_date >= start_date),
  )
  return planned && { label: phaseLabel(planned), daysAgo: daysBetween(planned.start_date, day) }
}

/** A phase that goes on past its planned weeks, or has ended in the last seven days, with none after it. */
function over({ day, expected, isRecent }: Course): ClientFacts['over'] {
  const last = expected.at(-1)
  const end = last && last.status !== 'projected' ? phaseEndDate(last) : null
  if (!last || !end || end >= day || last.ended_by_hand) return undefined
  const goesOn = last.status === 'active'
  if (!goesOn && !isRecent(shiftIsoDate(end, 1))) return undefined
  return { label: phaseLabel(last), goesOn, daysAgo: daysBetween(end, day) }
}

/** Who did without a plan for this long does so on purpose. */
const MISSED_FOR_DAYS = 28

/** Those of the plans that ended lately without the coach's doing, and that no phase is to replace. */
function withoutNext(store: Store, course: Course, ended: PlanRow[]): ClientFacts['endedPlans'] {
  const { client, day, expected, isRecent } = course
  const coming = expected
    .filter(({ start_date }) => start_date > day || isRecent(start_date))
    .map((phase) => plannedChangesOf(phase))
  const isReplaced = {
    training: coming.some((changes) => changes.program_template_id || changes.client_plan_id),
    nutrition: coming.some((changes) => changes.nutrition_plan_id),
  }
  /** The coach has ended it, or put it among the past ones when it was over. */
  const isPutAside = ({ id, plan_type }: PlanRow) => {
    const { end_date, updated_at } = (plan_type === 'training' && store.get(clientPlans, id)) || {}
    return end_date && end_date < day && end_date < clientLocalDate(client.timezone, new Date(updated_at!))
  }
  return ended
    .filter((plan) => isRecent(shiftIsoDate(day, 1 - plan.days_ago!), MISSED_FOR_DAYS) && !isReplaced[plan.plan_type])
    .filter((plan) => !isPutAside(plan))
    .map(({ name, plan_type, is_calendar, days_ago }) => {
      return { name, what: is_calendar ? 'calendar' : plan_type, daysAgo: days_ago! }
    })
}

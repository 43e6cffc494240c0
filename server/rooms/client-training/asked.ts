import type { DayRange, IsoDay } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { programWeekNumber } from '@/lib/client-training/planWeeks'
import { earliest, latest } from '../../engines/calendar'
import type { PlannedWorkout } from '../../engines/consistency'
import { daysFrom, weeksFrom } from '../../engines/days'
import type { Store } from '../../store'
import { pausedDays } from '../client/pauses'
import { planAsOwner, type TrainingOwner } from '../program/owner'
import { isFinished, isUnfinished, workoutLogs } from '../training-log/records'
import { optionalOn } from '../workout/earlier'
import { workouts } from '../workout/records'
import { hasRunInOrder, inOrderRuns } from './inOrder'
import { notAsked } from './notAsked'
import { type ClientPlanRow, type ClientSessionRow, clientPlans, clientSessions, isSkipped } from './records'

/*
 * What clients are asked to train: workouts on days, and of a program run in order the next ones of its turn. Every screen
 * that counts workouts reads it here, so that a week has the same numbers everywhere.
 */

const SESSION_FIELDS = [
  'id',
  'client_id',
  'client_plan_id',
  'scheduled_date',
  'status',
  'place',
  'source_workout_session_id',
  'left_behind',
  'skipped_by',
  'laid_on',
] as const
type AskedSession = Pick<ClientSessionRow, (typeof SESSION_FIELDS)[number]>

export interface AskedWorkout {
  client_id: string
  plan_id: string | null
  workout_id: string
  /** The day that it has. In order: on which it was done, or by which it is due. */
  date: IsoDay
  isDone: boolean
  /** Sets are typed in and not saved as a workout: not missed, and left out of shares until it is. */
  isUnfinished: boolean
  /** Nobody counts these, but their sets are planned too. */
  isOptional: boolean
  /** The calendar's own day; a program run in order has none. */
  session?: AskedSession
  turn?: Turn
}

interface Turn {
  /** The week or cycle whose progressions count for it. */
  column: number
  /** How many its week asks for. */
  perWeek: number
  /** The log that did it. */
  log_id?: string
  /** Missed on its day earlier in the week, before the program ran in order. */
  makesUpFor?: AskedWorkout
}

/**
 * What each client is asked to train on these days, which begin with a whole week: see `notAsked` for what isn't, and for
 * what `today` does.
 */
export function askedWorkouts(
  store: Store,
  clientIds: string[],
  days: DayRange,
  today?: IsoDay,
): Map<string, AskedWorkout[]> {
  const isInPause = pausedDays(store, clientIds)
  const isNotAsked = notAsked(store, clientIds, today)
  const isPaused: IsPaused = (clientId, day) => !(today && day >= today) && isInPause(clientId, day)
  const found = store
    .pick(clientSessions, { client_id: clientIds, scheduled_date: days }, [...SESSION_FIELDS])
    .filter((session) => !(isSkipped(session) && session.left_behind))
  const begun = found.filter((session) => session.status === 'in_progress').map((session) => session.id)
  const unfinished = new Set(
    store
      .list(workoutLogs, { client_session_id: begun })
      .flatMap((log) => (isUnfinished(log) ? log.client_session_id : [])),
  )
  // Whoever trains on a day on which nobody asked for it has a workout to finish.
  const sessions = found.filter((session) => unfinished.has(session.id) || !isNotAsked(session))
  const ids = [...new Set(sessions.map((session) => session.source_workout_session_id))]
  const isOptional = optionalOn(store, ids)
  const onDays = sessions
    .map(
      (session): AskedWorkout => ({
        client_id: session.client_id,
        plan_id: session.client_plan_id,
        workout_id: session.source_workout_session_id,
        date: session.scheduled_date,
        isDone: session.status === 'completed',
        isUnfinished: unfinished.has(session.id),
        isOptional: isOptional(session.source_workout_session_id, session.scheduled_date),
        session,
      }),
    )
    .sort(byDate)
  const inOrder = workoutsInOrder(store, clientIds, days, { onDays, isPaused })
  const madeUpFor = new Set(inOrder.map((one) => one.turn?.makesUpFor))
  return groupBy([...onDays.filter((one) => !madeUpFor.has(one)), ...inOrder], (one) => one.client_id)
}

const LOG_FIELDS = [
  'id',
  'plan_id',
  'log_date',
  'status',
  'is_optional',
  'client_session_id',
  'source_workout_session_id',
] as const

type IsPaused = ReturnType<typeof pausedDays>

interface OnDays {
  onDays: AskedWorkout[]
  isPaused: IsPaused
}

function workoutsInOrder(
  store: Store,
  clientIds: string[],
  days: DayRange,
  { onDays, isPaused }: OnDays,
): AskedWorkout[] {
  const plans = store.list(clientPlans, { client_id: clientIds }).filter(hasRunInOrder)
  if (plans.length === 0) return []
  const ofPlans = onDays.filter((one) => !one.isOptional && plans.some((plan) => plan.id === one.plan_id))
  const withPlans = [...new Set(plans.map((plan) => plan.client_id))]
  const found = store
    .pick(workoutLogs, { client_id: withPlans, log_date: days }, [...LOG_FIELDS])
    .filter((log) => !log.is_optional && !log.client_session_id)
  const begun = found.flatMap((log) => (isFinished(log) ? [] : log.id))
  const unfinished = store.list(workoutLogs, { id: begun }).filter(isUnfinished)
  const logs = found
    .filter(isFinished)
    .map((log) => ({ ...log, workout_id: log.source_workout_session_id, date: log.log_date! }))
    .sort(byDate)
  // Cardio stands beside the program's phases. A workout that has left them since was part of them then.
  const ids = new Set([...ofPlans, ...logs].flatMap((one) => one.workout_id || []))
  const phaseOf = store.fieldOf(workouts, [...ids], 'program_phase_id')
  const laid = ofPlans.filter((one) => phaseOf.get(one.workout_id))
  const done = logs.filter((log) => !log.workout_id || phaseOf.get(log.workout_id))
  return plans.flatMap((plan) =>
    turnsOfPlan(plan, planAsOwner(store, plan), days, {
      laid: laid.filter((one) => one.plan_id === plan.id),
      done: done.filter((log) => log.plan_id === plan.id),
      unfinished: unfinished.flatMap((log) => (log.plan_id === plan.id ? log.log_date! : [])),
      isPaused,
    }),
  )
}

/** What adherence is worked out from. */
export const toPlanned = ({ date, isDone, isUnfinished, plan_id, turn }: AskedWorkout): PlannedWorkout => ({
  date,
  isDone,
  isUnfinished,
  ...(turn && { inOrder: { plan: plan_id!, perWeek: turn.perWeek } }),
})

const byDate = (a: { date: IsoDay }, b: { date: IsoDay }) => a.date.localeCompare(b.date)

interface Trained {
  laid: AskedWorkout[]
  done: { id: string; date: IsoDay }[]
  unfinished: IsoDay[]
  isPaused: IsPaused
}

function turnsOfPlan(
  plan: ClientPlanRow,
  { basis, dates, phases }: TrainingOwner,
  days: DayRange,
  { laid, done, unfinished, isPaused }: Trained,
): AskedWorkout[] {
  const runs = inOrderRuns(plan, { dates, phases })
  if (!dates || runs.length === 0) return []
  const weeks = weeksFrom(latest(days.from, runs[0]!.from), earliest(days.to, runs.at(-1)!.to), dates.weekStartsOn)
  return weeks.flatMap(({ week_start, week_end }) => {
    const isInWeek = ({ date }: { date: IsoDay }) => week_start <= date && date <= week_end
    const running = daysFrom(week_start, week_end).filter((day) =>
      runs.some(({ from, to }) => from <= day && day <= to),
    )
    const run = runs.findLast(({ from, to }) => from <= week_end && to >= week_start)
    const week = run && programWeekNumber(run.start, week_start, dates.weekStartsOn)
    // The phase may have become shorter since.
    const phase = week && (phases.find(({ lastWeek }) => week <= lastWeek) ?? phases.at(-1))
    if (!phase || phase.rotation.length === 0) return []

    const onDays = laid.filter(isInWeek)
    const asked = running.filter((day) => !isPaused(plan.client_id, day))
    const { count, logs } = countInOrder(run.per_week, { running, asked: asked.length }, { laid: onDays, done })
    const begun = unfinished.filter((day) => running.includes(day)).length
    const before = (week - phase.firstWeek) * run.per_week + onDays.length
    return Array.from({ length: count }, (_, index): AskedWorkout => {
      const { log, makesUpFor } = logs[index] ?? {}
      const turn = before + index
      return {
        client_id: plan.client_id,
        plan_id: plan.id,
        workout_id: phase.rotation[turn % phase.rotation.length]!,
        // Nobody says on which day, so nothing is missed before the last one is over.
        date: log?.date ?? asked.at(-1)!,
        isDone: log !== undefined,
        isUnfinished: index >= logs.length && index < logs.length + begun,
        isOptional: false,
        turn: {
          column: basis === 'week' ? week : Math.floor(turn / phase.rotation.length) + 1,
          perWeek: run.per_week,
          log_id: log?.id,
          makesUpFor,
        },
      }
    })
  })
}

interface InOrder {
  running: IsoDay[]
  /** How many of these days were in no pause. */
  asked: number
}

/** How many workouts a week asks for on the days on which it runs in order, beside those laid on days, and what was done. */
function countInOrder(perWeek: number, { running, asked }: InOrder, { laid, done }: Pick<Trained, 'laid' | 'done'>) {
  const earlier = laid.filter(({ date }) => date < running[0]!)
  const missed = earlier.filter(({ isDone }) => !isDone)
  const free = Math.max(0, perWeek - earlier.length)
  const logs = done
    .filter(({ date }) => running.includes(date))
    .slice(0, free + missed.length)
    .map((log, index) => ({ log, makesUpFor: missed[index - free] }))
  // When it ran in order for some days only, or the client was paused, a part is due; whoever did more was asked for that.
  const share = Math.round((perWeek * asked) / 7)
  return { logs, count: Math.max(logs.length, Math.min(share, perWeek - laid.length)) }
}

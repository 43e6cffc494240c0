import { groupBy } from '@/lib/base/objects'
import { programWeekNumber } from '@/lib/client-training/planWeeks'
import { type SessionOverrides, sessionOverrides } from '@/lib/program/progressions/sessionOverrides'
import type { PlannedVolume } from '@/lib/training-log/statistics'
import { workoutStats } from '@/lib/workout/counts'
import { normalizeSections } from '@/lib/workout/sections'
import type { ClientRow } from '../../accounts'
import { weekOfPlace } from '../../engines/calendar'
import type { TrainingPhase } from '../../engines/cycles'
import type { Week } from '../../engines/days'
import type { Store } from '../../store'
import { addWeekStatsSource } from '../goals/weekStats'
import { fatigueOn } from '../program/fatigue'
import { askedFor, planAsOwner, type TrainingOwner } from '../program/owner'
import { hasProgressions, progressionValues } from '../program/progressions'
import { type LoggedDay, loggedDays } from '../training-log/loggedWork'
import { type WorkoutRow, workouts } from '../workout/records'
import { inOrderIn } from './inOrder'
import { type ClientPlanRow, type ClientSessionRow, clientPlans, clientSessions } from './records'

/*
 * What a client's programs ask for in a week: workouts on days, or for a program run in order the next ones of its
 * turn. Week statistics and planned volume both read it here.
 */

interface RunningPlan {
  plan: ClientPlanRow
  owner: TrainingOwner
  fatigue: ReturnType<typeof fatigueOn>
}

/** The program week of a calendar week; null when the plan doesn't run then. */
function weekOfPlan(
  { plan, owner }: Pick<RunningPlan, 'plan' | 'owner'>,
  { week_start, week_end }: Week,
): number | null {
  const { dates, phases } = owner
  if (!dates || dates.start > week_end || (plan.end_date && plan.end_date < week_start)) return null
  const week = programWeekNumber(dates.start, week_start, dates.weekStartsOn)
  return week && week <= (phases.at(-1)?.lastWeek ?? 0) ? week : null
}

const phaseIn = (owner: TrainingOwner, week: number): TrainingPhase | undefined =>
  owner.phases.find((phase) => phase.firstWeek <= week && week <= phase.lastWeek)

/** The programs of a client that these weeks touch, the main one first, then the newest. Each takes long to read. */
const runningPlans = (store: Store, client: ClientRow, weeks: Week[]): RunningPlan[] =>
  store
    .list(clientPlans, { client_id: client.id }, { order: '-start_date' })
    .filter(
      (plan) =>
        ((!plan.start_date || plan.start_date <= weeks.at(-1)!.week_end) &&
          (!plan.end_date || plan.end_date >= weeks[0]!.week_start)) ||
        weeks.some((week) => inOrderIn(plan, week)),
    )
    .sort((a, b) => Number(b.is_main) - Number(a.is_main))
    .map((plan) => {
      const owner = planAsOwner(store, plan)
      return { plan, owner, fatigue: fatigueOn(store, owner) }
    })

interface Planned extends PlannedVolume {
  /** The calendar's own day; a program run in order has none. */
  session?: ClientSessionRow
}

/** The planned workouts of each week, with the numbers of sets that progressions change. */
export function plannedInWeeks(
  store: Store,
  client: ClientRow,
  weeks: Week[],
  plans = runningPlans(store, client, weeks),
) {
  const days = { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end }
  const sessions = askedFor(
    store,
    store.list(clientSessions, { client_id: client.id, scheduled_date: days }, { order: 'scheduled_date' }),
  )
  const changed = changedSets(store)
  return weeks.map((week): Planned[] => {
    const onDays = sessions
      .filter((session) => session.scheduled_date >= week.week_start && session.scheduled_date <= week.week_end)
      .map((session): Planned => {
        const running = plans.find(({ plan }) => plan.id === session.client_plan_id)
        const workout_session_id = session.source_workout_session_id
        const index = running && columnOf(running, week, session)
        return {
          workout_session_id,
          overrides: index ? changed(running.owner, workout_session_id, index) : {},
          session,
        }
      })
    return [...onDays, ...plans.flatMap((running) => inTurn(running, week, changed, onDays))]
  })
}

/** The week or cycle whose progressions count for a workout on a day of the plan. */
function columnOf(running: Pick<RunningPlan, 'plan' | 'owner'>, week: Week, session: ClientSessionRow): number | null {
  const programWeek = session.place ? weekOfPlace(running.owner, session.place) : weekOfPlan(running, week)
  if (running.owner.basis === 'week' || !programWeek) return programWeek
  return running.owner.turnOfSession?.get(session.id) ?? null
}

/** What progressions change of the workouts on these days, as each day's session carries it. */
export function overridesOfSessions(store: Store, sessions: ClientSessionRow[]): Map<string, SessionOverrides> {
  const overrides = new Map<string, SessionOverrides>()
  for (const [planId, own] of groupBy(sessions, (session) => session.client_plan_id)) {
    const plan = planId && store.get(clientPlans, planId)
    if (!plan || !hasProgressions(store, plan.id, plan.progression_basis ?? 'week')) continue
    const owner = planAsOwner(store, plan)
    const ids = [...new Set(own.map((session) => session.source_workout_session_id))]
    const known = new Map(store.list(workouts, { id: ids }).map((workout) => [workout.id, workout]))
    const values = new Map(ids.map((id) => [id, progressionValues(store, owner.id, id, owner.basis)]))
    for (const session of own) {
      const { id, scheduled_date: day, source_workout_session_id: workoutId } = session
      const column = columnOf({ plan, owner }, { week_start: day, week_end: day }, session)
      const changed =
        column && sessionOverrides(known.get(workoutId)?.content_json?.sections, values.get(workoutId)![column])
      if (changed) overrides.set(id, changed)
    }
  }
  return overrides
}

type ChangedSets = ReturnType<typeof changedSets>

function inTurn(running: RunningPlan, week: Week, changed: ChangedSets, onDays: Planned[]): Planned[] {
  const { owner, plan } = running
  const run = inOrderIn(plan, week)
  const atThatTime = run &&
    owner.dates && {
      plan: { ...plan, end_date: run.to },
      owner: { ...owner, dates: { ...owner.dates, start: run.start } },
    }
  const programWeek = atThatTime ? weekOfPlan(atThatTime, week) : null
  const phase = programWeek && phaseIn(owner, programWeek)
  if (!run || !programWeek || !phase || phase.rotation.length === 0) return []
  // In the week in which it changed, some had days.
  const laid = onDays.filter(
    ({ session, workout_session_id }) =>
      session?.client_plan_id === plan.id && phase.rotation.includes(workout_session_id),
  ).length
  const done = (programWeek - phase.firstWeek) * run.per_week + laid
  return Array.from({ length: Math.max(0, run.per_week - laid) }, (_, index) => {
    const turn = done + index
    const workout_session_id = phase.rotation[turn % phase.rotation.length]!
    const column = owner.basis === 'week' ? programWeek : Math.floor(turn / phase.rotation.length) + 1
    return { workout_session_id, overrides: changed(owner, workout_session_id, column) }
  })
}

/** Reads the progressions of each workout once. */
function changedSets(store: Store) {
  const read = new Map<string, ReturnType<typeof progressionValues>>()
  return (owner: TrainingOwner, workoutId: string, column: number): PlannedVolume['overrides'] => {
    const key = `${owner.id}:${workoutId}`
    const values = read.get(key) ?? progressionValues(store, owner.id, workoutId, owner.basis)
    read.set(key, values)
    return Object.fromEntries(
      Object.entries(values[column] ?? {}).flatMap(([row, { sets }]) => (sets ? [[row, { sets: Number(sets) }]] : [])),
    )
  }
}

function setsOf(workout: WorkoutRow | undefined, overrides: PlannedVolume['overrides']): number {
  const sections = normalizeSections(workout?.content_json?.sections).map((section) => ({
    ...section,
    groups: section.groups.map((group) => ({
      ...group,
      exercises: group.exercises.map((row) => ({
        ...row,
        setsCount: Number(overrides[row.id]?.sets ?? row.setsCount),
      })),
    })),
  }))
  return workoutStats(sections).totalSets
}

interface WeekOfWorkouts {
  /** What the programs and the calendar ask for, without optional workouts. */
  asked: (Planned & { workout?: Pick<WorkoutRow, 'name' | 'is_optional'> })[]
  /** Done for a program that runs in order, whose workouts have no days. */
  inTurns: LoggedDay[]
  /** Done beside all of these. */
  extra: LoggedDay[]
}

const idsOf = (planned: Planned[]) => [...new Set(planned.map((one) => one.workout_session_id))]

/** What was asked of a client in each week, and what they trained without a place in the calendar. */
export function workoutsInWeeks(
  store: Store,
  client: ClientRow,
  weeks: Week[],
  plans = runningPlans(store, client, weeks),
): WeekOfWorkouts[] {
  const planned = plannedInWeeks(store, client, weeks, plans)
  const ids = idsOf(planned.flat())
  const known = new Map(
    store.pick(workouts, { id: ids }, ['id', 'name', 'is_optional']).map((workout) => [workout.id, workout]),
  )
  const days = { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end }
  const logs = loggedDays(store, client.id, days)

  return weeks.map((week, index) => {
    const inOrder = new Set(plans.flatMap(({ plan }) => (inOrderIn(plan, week) ? plan.id : [])))
    const free = logs.filter(
      (log) => !log.client_session_id && log.log_date >= week.week_start && log.log_date <= week.week_end,
    )
    const inTurns = free.filter((log) => log.plan_id && inOrder.has(log.plan_id) && !log.is_optional)
    return {
      asked: planned[index]!.map((one) => ({ ...one, workout: known.get(one.workout_session_id) })).filter(
        (one) => !one.workout?.is_optional,
      ),
      inTurns,
      extra: free.filter((log) => !inTurns.includes(log)),
    }
  })
}

addWeekStatsSource((store, client, weeks) => {
  const plans = runningPlans(store, client, weeks)
  const told = workoutsInWeeks(store, client, weeks, plans)
  const ids = idsOf(told.flatMap(({ asked }) => asked))
  const known = new Map(store.list(workouts, { id: ids }).map((workout) => [workout.id, workout]))
  return told.map(({ asked, inTurns, extra }, index) => ({
    workouts_planned: asked.length,
    workouts_scheduled: asked.length,
    workouts_done: asked.filter((one) => one.session?.status === 'completed').length + inTurns.length,
    workouts_extra: extra.length,
    sets_planned: asked.reduce((sum, one) => sum + setsOf(known.get(one.workout_session_id), one.overrides), 0),
    ...programIn(plans, weeks[index]!),
  }))
})

/** The weeks in which a client's program asks for less. */
export function recoveryWeeks(store: Store, client: ClientRow, weeks: Week[]): Week[] {
  const plans = runningPlans(store, client, weeks)
  return weeks.filter((week) => programIn(plans, week).fatigue_type)
}

/** Where in the program a week lies. */
function programIn(plans: RunningPlan[], week: Week) {
  const running = plans.find((one) => weekOfPlan(one, week))
  if (!running) return {}
  const { owner } = running
  const program_week = weekOfPlan(running, week)!
  const phase = phaseIn(owner, program_week)
  const fatigue = running.fatigue.ofWeek(program_week)
  return {
    plan_id: owner.id,
    program_week,
    block_id: phase?.id ?? null,
    block_name: phase?.name ?? null,
    block_week: phase ? program_week - phase.firstWeek + 1 : null,
    fatigue_type: fatigue?.type ?? null,
    fatigue_notes: fatigue?.notes ?? null,
  }
}

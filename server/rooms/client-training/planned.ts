/*
 * Works out, for a list of calendar weeks, which workouts a client was asked to do, how many sets
 * progressions give them, what was trained beside them and where the program stands. The asked
 * workouts are gathered first together with the plans behind them, then joined with names, cardio
 * notes and free logs, and at last counted by the source that is registered for week statistics
 * when the module loads. Results come as one entry per week in the order given, and later steps
 * pair them by index. Single sessions take a shorter path to their progressions, but the same rule
 * picks the column for both.
 */
import type { IsoDay } from '@/lib/base/dates'
import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { programWeekNumber } from '@/lib/client-training/planWeeks'
import { type SessionOverrides, sessionOverrides } from '@/lib/program/progressions/sessionOverrides'
import type { PlannedVolume, WeekStats } from '@/lib/training-log/statistics'
import { workoutStats } from '@/lib/workout/counts'
import { normalizeSections } from '@/lib/workout/sections'
import { asksForSets } from '@/lib/workout/volume'
import type { ClientRow } from '../../accounts'
import { weekOfPlace, weekOfValues } from '../../engines/calendar'
import type { TrainingPhase } from '../../engines/cycles'
import type { Week } from '../../engines/days'
import type { Store } from '../../store'
import { addWeekStatsSource } from '../goals/weekStats'
import { fatigueOn } from '../program/fatigue'
import { planAsOwner, type TrainingOwner } from '../program/owner'
import { hasProgressions, progressionValues } from '../program/progressions'
import { type LoggedDay, type LoggedWork, loggedDays, workOnVolume } from '../training-log/loggedWork'
import { workoutLogs } from '../training-log/records'
import { type EarlierRow, earlierContentFinder } from '../workout/earlier'
import { type WorkoutRow, workouts } from '../workout/records'
import { type AskedWorkout, askedWorkouts } from './asked'
import {
  type ActivityRow,
  type ClientPlanRow,
  type ClientSessionRow,
  clientPlans,
  scheduledActivities,
} from './records'

/* A week's planned workouts with their sets, and where in the program it lies. */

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
  // An overlap is enough: a plan that starts on a Wednesday already runs in the week that began on
  // the Monday before.
  if (!dates || dates.start > week_end || (plan.end_date && plan.end_date < week_start)) return null
  const week = programWeekNumber(dates.start, week_start, dates.weekStartsOn)
  // Weeks behind the last phase give null even if the plan has no end date: with phases up to week
  // 8, week 9 is outside. A plan without phases has no weeks at all.
  return week && week <= (phases.at(-1)?.lastWeek ?? 0) ? week : null
}

const phaseIn = (owner: TrainingOwner, week: number): TrainingPhase | undefined =>
  owner.phases.find((phase) => phase.firstWeek <= week && week <= phase.lastWeek)

/** The programs that run in these weeks or ask for something, the main one first, then the newest. Each takes long to read. */
const runningPlans = (store: Store, client: ClientRow, weeks: Week[], asked: AskedWorkout[]): RunningPlan[] =>
  store
    .list(clientPlans, { client_id: client.id }, { order: '-start_date' })
    .filter(
      (plan) =>
        ((!plan.start_date || plan.start_date <= weeks.at(-1)!.week_end) &&
          (!plan.end_date || plan.end_date >= weeks[0]!.week_start)) ||
        asked.some((one) => one.plan_id === plan.id),
    )
    .sort((a, b) => Number(b.is_main) - Number(a.is_main))
    .map((plan) => {
      // Comes after the filter so that only plans that matter are read. The sort before it is
      // stable and keeps the newest first among plans with the same is_main.
      const owner = planAsOwner(store, plan)
      return { plan, owner, fatigue: fatigueOn(store, owner) }
    })

/**
 * The overrides are keyed by exercise row and hold numbers of sets only; they are empty where no
 * progression counts.
 */
type Planned = AskedWorkout &
  Pick<PlannedVolume, 'overrides'> & {
    /** What the workout held then, where it has been changed since. */
    earlier?: EarlierRow
  }

/**
 * Needs at least one week, in ascending order, as the first start and the last end bound what is
 * read from the store.
 */
const daysOf = (weeks: Week[]) => ({ from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end })

const isIn = ({ week_start, week_end }: Week, day: IsoDay) => week_start <= day && day <= week_end

/** The planned workouts of each week, with the numbers of sets that progressions change. */
export function plannedInWeeks(store: Store, client: ClientRow, weeks: Week[], today: IsoDay) {
  const asked = askedWorkouts(store, [client.id], daysOf(weeks), today).get(client.id) ?? []
  // The asked workouts are passed along because they may belong to a plan whose dates lie outside
  // these weeks; without that plan their progressions couldn't be looked up below.
  const plans = runningPlans(store, client, weeks, asked)
  const changed = changedSets(store)
  const earlier = earlierContentOf(store, client, asked)
  const planned = weeks.map((week) =>
    asked
      .filter(({ date }) => isIn(week, date))
      .map((one): Planned => {
        const running = plans.find(({ plan }) => plan.id === one.plan_id)
        // A turn brings its own column, and otherwise the session decides. The next line tests for
        // a number rather than for truth, so that a column 0 would count too.
        const column = one.turn?.column ?? (running && one.session && columnOf(running, week, one.session))
        const overrides = running && typeof column === 'number' ? changed(running.owner, one.workout_id, column) : {}
        return { ...one, overrides, earlier: earlier(one) }
      }),
  )
  // The plans are handed back as well, so that the statistics can place each week in its program
  // without reading them again.
  return { planned, plans }
}

/** Finds what a workout asked for on its day. */
function earlierContentOf(store: Store, client: ClientRow, asked: AskedWorkout[]) {
  const ids = asked.map((one) => one.workout_id)
  const contentThen = earlierContentFinder(store, ids, client.timezone)
  return ({ workout_id, date, isDone, session, turn }: AskedWorkout) =>
    contentThen(workout_id, date, () => {
      // A workout that isn't done has no moment of its own to offer. For one that is done, the
      // time of its log says which content counted.
      if (!isDone) return undefined
      const log = turn?.log_id
        ? store.get(workoutLogs, turn.log_id)
        : store.first(workoutLogs, { client_session_id: session?.id ?? '' })
      return log && (log.completed_at ?? log.created_at)
    })
}

/** The week or cycle whose progressions count for a workout on a day of the plan. */
function columnOf(
  running: Pick<RunningPlan, 'plan' | 'owner'>,
  week: Week,
  session: Pick<ClientSessionRow, 'id' | 'place'>,
): number | null {
  const { owner } = running
  // The session's place in the program goes before its date, so a session that was moved to
  // another calendar week keeps the progressions of its own week.
  const programWeek = session.place ? weekOfPlace(owner, session.place) : weekOfPlan(running, week)
  if (!programWeek) return null
  // Reached only by sessions that lie in the program. In a program that counts by cycles the
  // number of the week is no column, so the session's turn is looked up, and one without a turn
  // gets null.
  if (owner.basis === 'cycle') return owner.turnOfSession?.get(session.id) ?? null
  return session.place ? weekOfValues(owner, session.place) : programWeek
}

/** What progressions change of the workouts on these days, as each day's session carries it. */
export function overridesOfSessions(store: Store, sessions: ClientSessionRow[]): Map<string, SessionOverrides> {
  const overrides = new Map<string, SessionOverrides>()
  for (const [planId, own] of groupBy(sessions, (session) => session.client_plan_id)) {
    const plan = planId && store.get(clientPlans, planId)
    // Sessions without a plan form a group of their own and are left out. Progressions are checked
    // before the owner is read, so plans without them cost little; a plan that names no basis
    // counts by weeks.
    if (!plan || !hasProgressions(store, plan.id, plan.progression_basis ?? 'week')) continue
    const owner = planAsOwner(store, plan)
    // Several sessions often share one workout: three Mondays of the same workout need its content
    // and its values only once.
    const ids = [...new Set(own.map((session) => session.source_workout_session_id))]
    const known = new Map(store.list(workouts, { id: ids }).map((workout) => [workout.id, workout]))
    const values = new Map(ids.map((id) => [id, progressionValues(store, owner.id, id, owner.basis)]))
    for (const session of own) {
      const { id, scheduled_date: day, source_workout_session_id: workoutId } = session
      // The week is narrowed to the single day. For a plan that starts on Wednesday, a session
      // without a place on the Tuesday before gets null, where the whole week would have counted.
      const column = columnOf({ plan, owner }, { week_start: day, week_end: day }, session)
      const changed =
        column !== null &&
        sessionOverrides(known.get(workoutId)?.content_json?.sections, values.get(workoutId)![column])
      // Sessions that nothing changes have no entry, so a missing key means the workout as it is
      // written.
      if (changed) overrides.set(id, changed)
    }
  }
  return overrides
}

/** Reads the progressions of each workout once. */
function changedSets(store: Store) {
  const read = new Map<string, ReturnType<typeof progressionValues>>()
  return (owner: TrainingOwner, workoutId: string, column: number): PlannedVolume['overrides'] => {
    // The owner is part of the key because the same workout can progress differently in two
    // programs.
    const key = `${owner.id}:${workoutId}`
    const values = read.get(key) ?? progressionValues(store, owner.id, workoutId, owner.basis)
    read.set(key, values)
    // Rows whose progression changes no sets are dropped, and setsOf then takes the row's own
    // count. A column with 4 sets for one row and only other values for a second gives an entry
    // for the first alone.
    return Object.fromEntries(
      Object.entries(values[column] ?? {}).flatMap(([row, { sets }]) => (sets ? [[row, { sets: Number(sets) }]] : [])),
    )
  }
}

/** Without rows that ask for no working sets, such as runs, and warm-ups: what is done of them doesn't count either. */
function setsOf(
  workout: Pick<WorkoutRow, 'content_json'> | undefined,
  type: WorkoutRow['workout_type'] | undefined,
  overrides: PlannedVolume['overrides'],
): number {
  // Builds copies, since the workout itself is shared by other days with other overrides. A row
  // written with 3 sets and overridden with 5 counts as 5.
  const sections = normalizeSections(workout?.content_json?.sections).map((section) => ({
    ...section,
    groups: section.groups.map((group) => ({
      ...group,
      exercises: group.exercises
        .filter((row) => asksForSets(section, type, row))
        .map((row) => ({ ...row, setsCount: Number(overrides[row.id]?.sets ?? row.setsCount) })),
    })),
  }))
  return workoutStats(sections).totalSets
}

interface WeekOfWorkouts {
  /** What the programs and the calendar ask for, without optional workouts. */
  asked: (Planned & { name: string | null })[]
  /** Notes of cardio on the calendar: no workouts to count, but no days of rest, and whoever follows them does nothing extra. */
  cardio: { date: IsoDay; status: ActivityRow['status'] }[]
  /** Done beside all of these. */
  extra: LoggedDay[]
}

const idsOf = (planned: Planned[]) => [...new Set(planned.map((one) => one.workout_id))]

/** What was asked of a client in each week, and what they trained beside it. */
export const workoutsInWeeks = (store: Store, client: ClientRow, weeks: Week[], today: IsoDay): WeekOfWorkouts[] =>
  trainedInWeeks(store, client, weeks, plannedInWeeks(store, client, weeks, today).planned)

/**
 * The planned lists must stand in the same order as the weeks, as they are matched by index.
 */
function trainedInWeeks(store: Store, client: ClientRow, weeks: Week[], planned: Planned[][]): WeekOfWorkouts[] {
  const names = store.fieldOf(workouts, idsOf(planned.flat()), 'name')
  // Optional workouts are included here, so the log of an optional turn isn't taken for extra
  // training although the turn is missing from what was asked.
  const inTurn = new Set(planned.flat().map((one) => one.turn?.log_id))
  const free = loggedDays(store, client.id, daysOf(weeks)).filter(
    (log) => !log.client_session_id && !inTurn.has(log.id),
  )
  // Each log answers one cardio note at most. With two notes and one cardio log on a day, the
  // first note becomes completed, the second keeps its status, and the log no longer counts as
  // extra. The notes must therefore be matched before the extra logs are filtered below.
  const followed = new Set<string>()
  const cardio = store
    .list(scheduledActivities, { client_id: client.id, scheduled_date: daysOf(weeks) })
    .filter((one) => one.activity_type === 'cardio' && one.status !== 'skipped')
    .map(({ scheduled_date: date, status }) => {
      const log = free.find((one) => one.isCardio && one.log_date === date && !followed.has(one.id))
      if (log) followed.add(log.id)
      // Only the result says completed; the stored note isn't changed.
      return { date, status: log ? ('completed' as const) : status }
    })
  return weeks.map((week, index) => ({
    asked: planned[index]!.filter((one) => !one.isOptional).map((one) => ({
      ...one,
      name: names.get(one.workout_id) ?? null,
    })),
    cardio: cardio.filter((one) => isIn(week, one.date)),
    extra: free.filter((log) => isIn(week, log.log_date) && !followed.has(log.id)),
  }))
}

addWeekStatsSource((store, client, weeks, today) => {
  const { planned, plans } = plannedInWeeks(store, client, weeks, today)
  const told = trainedInWeeks(store, client, weeks, planned)
  const ids = idsOf(told.flatMap(({ asked }) => asked))
  const known = new Map(store.list(workouts, { id: ids }).map((workout) => [workout.id, workout]))
  // Covers optional workouts too, unlike the workouts read above, because a finished optional
  // cardio workout also makes has_cardio true.
  const typeOf = store.fieldOf(workouts, idsOf(planned.flat()), 'workout_type')
  const beside = workBeside(store, client, weeks, told)
  const setsIn = (planned: Planned[]) =>
    sumOf(
      planned.map(({ earlier, workout_id, overrides }) => {
        // The type is that of the workout today even where the earlier content is counted.
        const workout = known.get(workout_id)
        return setsOf(earlier ?? workout, workout?.workout_type, overrides)
      }),
    )
  return told.map(({ asked, cardio, extra }, index) => ({
    has_cardio:
      cardio.some(({ status }) => status === 'completed') ||
      planned[index]!.some((one) => one.isDone && typeOf.get(one.workout_id) === 'cardio') ||
      extra.some((log) => log.isCardio),
    workouts_planned: asked.length,
    workouts_scheduled: asked.length,
    workouts_done: asked.filter(({ isDone }) => isDone).length,
    workouts_unfinished: asked.filter(({ isUnfinished }) => isUnfinished).length,
    workouts_extra: extra.length,
    sets_planned: setsIn(asked),
    sets_unfinished: setsIn(asked.filter(({ isUnfinished }) => isUnfinished)),
    sets_extra: beside
      .filter((log) => isIn(weeks[index]!, log.log_date))
      .reduce((sum, { done }) => sum + done.reduce((own, { sets }) => own + sets, 0), 0),
    sets_progressed: progressedSets(asked),
    ...programIn(plans, weeks[index]!),
  }))
})

const progressedSets = (asked: Planned[]): WeekStats['sets_progressed'] =>
  Object.fromEntries(
    asked.flatMap(({ workout_id, overrides }) => {
      // Workouts without overrides are left out, so each key stands for a workout whose sets a
      // progression has set.
      const rows = Object.entries(overrides).map(([row, { sets }]) => [row, Number(sets)])
      return rows.length > 0 ? [[workout_id, Object.fromEntries(rows)]] : []
    }),
  )

/** All logs but those that did what was asked, perhaps a few days late. */
function workBeside(store: Store, client: ClientRow, weeks: Week[], told: WeekOfWorkouts[]): LoggedWork[] {
  // Optional workouts aren't among these, so their sets count as extra although the workouts
  // themselves don't. The sessions and turns of all weeks are pooled: work asked for in the first
  // week and logged in the second isn't extra in either.
  const asked = told.flatMap((week) => week.asked)
  const sessions = new Set(asked.map(({ session }) => session?.id))
  const turns = new Set(asked.map(({ turn }) => turn?.log_id))
  // The set of sessions also holds undefined, from asked workouts without one, so a log must have
  // a session id before it is looked up.
  return workOnVolume(store, client.id, daysOf(weeks)).filter(
    (log) => !turns.has(log.id) && !(log.client_session_id && sessions.has(log.client_session_id)),
  )
}

/** The weeks in which a client's program asks for less. */
export function recoveryWeeks(store: Store, client: ClientRow, weeks: Week[]): Week[] {
  // With no asked workouts passed, only plans whose dates touch these weeks are considered.
  const plans = runningPlans(store, client, weeks, [])
  return weeks.filter((week) => programIn(plans, week).fatigue_type)
}

/** Where in the program a week lies. */
function programIn(plans: RunningPlan[], week: Week) {
  // The first plan that runs in the week speaks for it: the main one, or else the newest. Others
  // in the same week aren't mentioned.
  const running = plans.find((one) => weekOfPlan(one, week))
  if (!running) return {}
  const { owner } = running
  const program_week = weekOfPlan(running, week)!
  const phase = phaseIn(owner, program_week)
  const fatigue = running.fatigue.ofWeek(program_week)
  // Weeks of a block count from 1: in a phase that begins in program week 5, program week 6 is
  // block week 2.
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

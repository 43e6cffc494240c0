import { clientLocalDate } from '@/lib/base/clientDates'
import { type DayRange, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import type { ClientRow } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { daysOfWeeks, earliest, latest } from '../../engines/calendar'
import {
  type Adherence,
  loggingSpan,
  nutritionAdherence,
  type PlannedWorkout,
  STOPPED_LOGGING_DAYS,
  weeklyWorkoutAdherence,
  workoutAdherence,
} from '../../engines/consistency'
import { targetDays } from '../../engines/days'
import { FOOD_METRICS, valuesByDay } from '../../engines/dayValues'
import type { Store } from '../../store'
import { inOrderRuns } from '../client-training/inOrder'
import { clientPlans, clientSessions, type InOrderRun } from '../client-training/records'
import { targetsOf } from '../goals/targets'
import { metricEntries } from '../metrics/entries'
import { foodLogs } from '../nutrition-center'
import { askedFor, planAsOwner, type TrainingOwner } from '../program/owner'
import { settingsOf } from '../settings/orgSettings'
import { isFinished, workoutLogs } from '../training-log/records'
import { workouts } from '../workout/records'

/** Enough for the longest spans that are asked for, and the days before them. */
const READ_DAYS = 100

interface ClientAdherence {
  training: Adherence[]
  /** Nothing is due from clients who don't log their food. */
  nutrition: Adherence[]
}

/**
 * What each client did of what was due, for each of the client's spans. Reads the whole practice at once: a list of
 * clients costs hardly more than one of them.
 */
export function adherenceInSpans(
  store: Store,
  clients: ClientRow[],
  spansOf: (client: ClientRow, today: IsoDay) => DayRange[],
  now: Date,
): Map<string, ClientAdherence> {
  if (clients.length === 0) return new Map()
  const people = clients.map((client) => {
    const today = clientLocalDate(client.timezone, now)
    return { client, today, spans: spansOf(client, today) }
  })
  const days = people.flatMap(({ spans }) => spans.flatMap(({ from, to }) => [from, to])).sort()
  const range = { from: shiftIsoDate(days[0]!, -STOPPED_LOGGING_DAYS), to: days.at(-1)! }
  if (range.from < readFrom(now)) throw new Error(`Only ${READ_DAYS} days are adherence in memory`)
  const ids = clients.map((client) => client.id)
  const planned = plannedWorkouts(store, ids, now)
  const weekly = weeklyPrograms(store, ids, now)
  const calories = caloriesByDay(store, ids, now)
  const tolerance = settingsOf(store, clients[0]!.org_id).nutritionDeviationThreshold

  return new Map(
    people.map(({ client, today, spans }) => {
      const eaten = calories(client.id)!
      const goals = targetDays(targetsOf(store, client), range.from, range.to)
      const logged = goals.map(({ date, nutrition }) => ({ date, calories: eaten.get(date), goal: nutrition }))
      const training = spans.map((span) => {
        const onDays = workoutAdherence(planned(client.id) ?? [], span, today)
        const inTurns = (weekly(client.id) ?? []).map((program) => weeklyWorkoutAdherence(program, span, today))
        return [onDays, ...inTurns].reduce(added)
      })
      const loggedOn = logged.flatMap((day) => (day.calories ? day.date : []))
      const nutrition = spans.map((span) => {
        const logging = loggingSpan(loggedOn, span)
        return logging ? nutritionAdherence(logged, logging, today, tolerance) : { due: 0, done: 0 }
      })
      return [client.id, { training, nutrition }]
    }),
  )
}

const added = (a: Adherence, b: Adherence): Adherence => ({ due: a.due + b.due, done: a.done + b.done })

const readFrom = (now: Date) => shiftIsoDate(toIsoDate(now), -READ_DAYS)

/** The workouts on days of the calendar; nobody is asked for optional ones. */
export const plannedWorkouts = cachedByOwner((store, clientIds, now) => {
  const sessions = askedFor(
    store,
    store.pick(clientSessions, { client_id: clientIds, scheduled_date: { from: readFrom(now) } }, [
      'client_id',
      'client_plan_id',
      'scheduled_date',
      'status',
      'place',
      'source_workout_session_id',
    ]),
  )
  // Only those left undone could be unfairly counted.
  const undone = sessions.filter(({ status }) => status !== 'completed')
  const ids = [...new Set(undone.map((session) => session.source_workout_session_id))]
  const isOptional = store.fieldOf(workouts, ids, 'is_optional')
  const asked = sessions.filter(
    ({ status, source_workout_session_id }) => status === 'completed' || !isOptional.get(source_workout_session_id),
  )
  return mapValues(
    groupBy(asked, (session) => session.client_id),
    (own) =>
      own.map((session): PlannedWorkout => ({ date: session.scheduled_date, isDone: session.status === 'completed' })),
  )
})

/** Programs that run in order ask for a number of workouts a week. */
export const weeklyPrograms = cachedByOwner((store, clientIds, now) => {
  const plans = store.list(clientPlans, { client_id: clientIds }).filter((plan) => inOrderRuns(plan).length > 0)
  const withPlans = [...new Set(plans.map((plan) => plan.client_id))]
  const logs = store
    .pick(workoutLogs, { client_id: withPlans, log_date: { from: readFrom(now) } }, [
      'plan_id',
      'log_date',
      'status',
      'is_optional',
    ])
    .filter((log) => isFinished(log) && !log.is_optional)
  return mapValues(
    groupBy(plans, (plan) => plan.client_id),
    (own) =>
      own.flatMap((plan) => {
        const doneOn = logs.filter((log) => log.plan_id === plan.id).map((log) => log.log_date!)
        const owner = planAsOwner(store, plan)
        return inOrderRuns(plan).map((run) => ({ perWeek: run.per_week, doneOn, runs: daysOf(owner, run) }))
      }),
  )
})

/** The days on which a program ran in order, without the phases that have no workouts. */
function daysOf({ dates, phases }: TrainingOwner, { start, ...run }: InOrderRun): DayRange[] {
  if (!dates) return []
  return phases
    .filter(({ rotation }) => rotation.length > 0)
    .map(({ firstWeek, lastWeek }) => daysOfWeeks({ ...dates, start }, firstWeek, lastWeek))
    .map(({ from, to }) => ({ from: latest(from, run.from), to: earliest(to, run.to ?? to) }))
}

const CALORIES = `nutrients_snapshot_json.${FOOD_METRICS['sys-calories']}` as const

/** The calories that count for each day. */
const caloriesByDay = cachedByOwner((store, clientIds, now) => {
  const from = readFrom(now)
  const eaten = groupBy(store.dailySums(foodLogs, clientIds, from, CALORIES), (sum) => sum.client)
  const recorded = groupBy(
    store.list(metricEntries, { client_id: clientIds, metric_key: 'sys-calories', recorded_date: { from } }),
    (entry) => entry.client_id,
  )
  return new Map(
    clientIds.map((id) => {
      const logged = (eaten.get(id) ?? []).map(({ day, sum }) => ({
        metric_key: 'sys-calories',
        recorded_date: day,
        value: sum,
        source_type: 'food_log',
      }))
      const values = valuesByDay(recorded.get(id) ?? [], logged)
      return [id, new Map([...values].map(([day, metrics]) => [day, metrics['sys-calories']?.value ?? 0]))]
    }),
  )
})

const mapValues = <From, To>(map: Map<string, From>, change: (value: From) => To) =>
  new Map([...map].map(([key, value]) => [key, change(value)]))

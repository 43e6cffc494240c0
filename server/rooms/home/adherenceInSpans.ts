import { clientLocalDate } from '@/lib/base/clientDates'
import { type DayRange, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import type { ClientRow } from '../../accounts'
import { cachedByOwner } from '../../cache'
import {
  type Adherence,
  loggingSpan,
  nutritionAdherence,
  STOPPED_LOGGING_DAYS,
  workoutAdherence,
} from '../../engines/consistency'
import { targetDays } from '../../engines/days'
import { FOOD_METRICS, valuesByDay } from '../../engines/dayValues'
import type { Store } from '../../store'
import { pausedDays } from '../client/pauses'
import { askedWorkouts, toPlanned } from '../client-training/asked'
import { targetsOf, weekStartUnder } from '../goals/targets'
import { metricEntries } from '../metrics/entries'
import { foodLogs } from '../nutrition-center'
import { settingsOf } from '../settings/orgSettings'

/** Enough for the longest spans that are asked for, and the days before them. */
const READ_DAYS = 100

interface ClientAdherence {
  training: Adherence[]
  /** Nothing is due from clients who don't log their food. */
  nutrition: Adherence[]
}

/**
 * What each client did of what was due, for each of the client's spans, which follow from their day and the first day of
 * their weeks. Reads the whole practice at once: a list of clients costs hardly more than one of them.
 */
export function adherenceInSpans(
  store: Store,
  clients: ClientRow[],
  spansOf: (today: IsoDay, weekStartsOn: WeekStart) => DayRange[],
  now: Date,
): Map<string, ClientAdherence> {
  if (clients.length === 0) return new Map()
  const settings = settingsOf(store, clients[0]!.org_id)
  const found = new Map<string, DayRange[]>()
  const people = clients.map((client) => {
    const today = clientLocalDate(client.timezone, now)
    const weekStartsOn = weekStartUnder(settings, client)
    const key = `${today} ${weekStartsOn}`
    const spans = found.get(key) ?? spansOf(today, weekStartsOn)
    found.set(key, spans)
    return { client, today, spans }
  })
  const days = [...found.values()].flatMap((spans) => spans.flatMap(({ from, to }) => [from, to])).sort()
  const range = { from: shiftIsoDate(days[0]!, -STOPPED_LOGGING_DAYS), to: days.at(-1)! }
  if (range.from < readFrom(now)) throw new Error(`Only ${READ_DAYS} days are adherence in memory`)
  const ids = clients.map((client) => client.id)
  const planned = trainingOf(store, ids, now)
  const calories = caloriesByDay(store, ids, now)
  const isPaused = pausedDays(store, ids)

  return new Map(
    people.map(({ client, today, spans }) => {
      const training = spans.map((span) => workoutAdherence(planned(client.id) ?? [], span, today))
      const eaten = calories(client.id) ?? new Map<IsoDay, number>()
      // Of whoever logs no food nothing is due, and goals take longest.
      if (![...eaten].some(([day, sum]) => sum && day >= range.from && day <= range.to))
        return [client.id, { training, nutrition: spans.map(() => ({ due: 0, done: 0 })) }]
      const goals = targetDays(targetsOf(store, client), range.from, range.to)
      const logged = goals.map(({ date, nutrition }) => ({
        date,
        calories: eaten.get(date),
        goal: nutrition,
        isPaused: isPaused(client.id, date),
      }))
      const loggedOn = logged.flatMap((day) => (day.calories ? day.date : []))
      const nutrition = spans.map((span) => {
        const logging = loggingSpan(loggedOn, span)
        return logging
          ? nutritionAdherence(logged, logging, today, settings.nutritionDeviationThreshold)
          : { due: 0, done: 0 }
      })
      return [client.id, { training, nutrition }]
    }),
  )
}

const readFrom = (now: Date) => shiftIsoDate(toIsoDate(now), -READ_DAYS)

/** All that was asked of each client; nobody is asked for optional workouts. It is kept as long as nothing changes. */
const trainingOf = cachedByOwner((store, clientIds, now) => {
  const asked = askedWorkouts(store, clientIds, { from: readFrom(now), to: shiftIsoDate(toIsoDate(now), 366) })
  return mapValues(asked, (own) => own.filter((one) => !one.isOptional).map(toPlanned))
})

const CALORIES = `nutrients_snapshot_json.${FOOD_METRICS['sys-calories']}` as const

/** The calories that count for each day, of those who have any. */
const caloriesByDay = cachedByOwner((store, clientIds, now) => {
  const from = readFrom(now)
  const eaten = groupBy(store.dailySums(foodLogs, clientIds, from, CALORIES), (sum) => sum.client)
  const recorded = groupBy(
    store.list(metricEntries, { client_id: clientIds, metric_key: 'sys-calories', recorded_date: { from } }),
    (entry) => entry.client_id,
  )
  return new Map(
    [...new Set([...eaten.keys(), ...recorded.keys()])].map((id) => {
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

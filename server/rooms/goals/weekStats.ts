import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { average, roundTo, sumOf } from '@/lib/base/numbers'
import { boundsOf, targetFromMinMax, weekTargetOf } from '@/lib/daily-data/targets'
import type { WeekStats } from '@/lib/training-log/statistics'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, cachedRoute } from '../../app'
import { cachedByOwner } from '../../cache'
import { earliest } from '../../engines/calendar'
import { daysFrom, strategiesOfWeeks, targetChanges, targetDays, type Week, weeksFrom } from '../../engines/days'
import type { DayValues } from '../../engines/dayValues'
import type { Store } from '../../store'
import { clientValues, EVER } from '../metrics/values'
import { weekAnswerSummaries } from '../metrics/weekAnswers'
import { settingsOf } from '../settings/orgSettings'
import { rangeAsked, targetsOf, weekStartOfClient } from './targets'

/** What a room has to tell about each of these weeks, in their order. */
type Source = (store: Store, client: ClientRow, weeks: Week[], today: IsoDay) => Partial<WeekStats>[]
const sources: Source[] = []

/** Adds a room's figures to the weeks of a client: workouts, blocks, phases, check-ins. */
export function addWeekStatsSource(source: Source) {
  sources.push(source)
}

/** One row for each week that the days from one to another touch. */
export function weekStatsOf(
  { store, now }: Pick<Call, 'store' | 'now'>,
  client: ClientRow,
  from: IsoDay,
  to: IsoDay,
): WeekStats[] {
  const today = clientLocalDate(client.timezone, now)
  const weeks = weeksFrom(from, to, weekStartOfClient(store, client))
  const told = sources.map((source) => source(store, client, weeks, today))
  return weeks.map((week, index) => Object.assign({ ...week }, ...told.map((rows) => rows[index])))
}

cachedRoute('/clients/:id/week-stats', (call) => {
  const client = clientOf(call, call.params.id!)
  const { from, to } = rangeAsked(call)
  return weekStatsOf(call, client, from, to)
})

/** A week's targets are those of an average day, so a refeed on its last day isn't taken for the whole week. */
addWeekStatsSource((store, client, weeks) => {
  const targets = targetsOf(store, client)
  const usualTolerance = settingsOf(store, client.org_id).nutritionDeviationThreshold
  const days = targetDays(targets, weeks[0]!.week_start, weeks.at(-1)!.week_end)
  const strategies = strategiesOfWeeks(targets, weeks)
  return weeks.map((week, index) => {
    const ofWeek = days.slice(7 * index, 7 * index + 7)
    const { nutrition } = ofWeek.at(-1)!
    const steps = boundsOf(weekTargetOf(ofWeek.flatMap((day) => targetFromMinMax(day.steps) ?? [])))
    const cardio = roundedMean(ofWeek.flatMap((day) => day.cardio?.minutes_per_week ?? []))
    const mean = (macro: 'calories' | 'protein' | 'carbs' | 'fats') =>
      roundedMean(ofWeek.flatMap((day) => day.nutrition?.[macro] ?? []))
    return {
      kcal_target: mean('calories'),
      protein_target: mean('protein'),
      carbs_target: mean('carbs'),
      // What the carbohydrate of these days is without: a day whose goal has no fibre lacks none.
      fiber_target: roundedMean(
        ofWeek.flatMap(({ nutrition: goal }) => (goal?.carbs == null ? [] : (goal.fiber ?? 0))),
      ),
      fat_target: mean('fats'),
      nutrition_tolerance_pct: nutrition?.tolerance_pct ?? usualTolerance,
      steps_target_min: steps.min,
      steps_target_max: steps.max,
      cardio_target_minutes: cardio === null ? null : Math.round(cardio),
      diet_strategies: strategies[index]!,
      target_changes: targetChanges(targets.versions, week.week_start, week.week_end),
    }
  })
})

const WEEK_METRICS = [
  'sys-weight',
  'sys-calories',
  'sys-protein',
  'sys-carbs',
  'sys-fiber',
  'sys-fats',
  'sys-steps',
  'sys-cardio-duration',
] as const
type DayFigures = Partial<Record<(typeof WEEK_METRICS)[number], number>>

/** The figures of each day that weeks are worked out from, by client. Years of logged food would take long to read again. */
const recordedDays = cachedByOwner((store, clientIds) => {
  const figuresOf = (values: DayValues): DayFigures => ({
    ...Object.fromEntries(
      WEEK_METRICS.flatMap((key) => {
        const value = values[key]?.value
        return value == null ? [] : [[key, value]]
      }),
    ),
    // Carbohydrate that somebody typed holds its fibre already, so that day adds none.
    ...(values['sys-carbs'] && {
      'sys-fiber': values['sys-carbs'].source === 'food_log' ? (values['sys-carbs'].fiber ?? 0) : 0,
    }),
  })
  const daysOf = (id: string) =>
    new Map([...clientValues(store, { id }, EVER, [...WEEK_METRICS])].map(([day, values]) => [day, figuresOf(values)]))
  return new Map(clientIds.map((id) => [id, daysOf(id)]))
})

const recordedIn = (days: Map<IsoDay, DayFigures> | undefined, week: Week, metric: keyof DayFigures) =>
  daysFrom(week.week_start, week.week_end).flatMap((day) => days?.get(day)?.[metric] ?? [])

/** The average weight of each week, in kilograms. A change over weeks is told from these, so that all texts agree. */
export function weeklyWeights(store: Store, client: ClientRow, weeks: Week[]): (number | null)[] {
  const days = recordedDays(store, [client.id])(client.id)
  return weeks.map((week) => roundedMean(recordedIn(days, week, 'sys-weight')))
}

addWeekStatsSource((store, client, weeks, today) => {
  // The first week's change of weight is measured against the week before.
  const { week_start } = weeks[0]!
  const before = { week_start: shiftIsoDate(week_start, -7), week_end: shiftIsoDate(week_start, -1) }
  const days = recordedDays(store, [client.id])(client.id)
  // Today has only begun: what adds up over a day is averaged without it.
  const yesterday = shiftIsoDate(today, -1)
  const averageOf = ({ week_start, week_end }: Week, metric: keyof DayFigures) =>
    roundedMean(recordedIn(days, { week_start, week_end: earliest(week_end, yesterday) }, metric))
  const weights = weeklyWeights(store, client, [before, ...weeks])

  const answered = weekAnswerSummaries(store, client, weeks)

  return weeks.map((week, index) => {
    // What was answered for a whole week counts where none of its days has a value, as in Daily Data.
    const answers = answered(week)
    const [earlier, weight] = [weights[index]!, weights[index + 1]!]
    const change = weight !== null && earlier ? weight - earlier : null
    const cardio = recordedIn(days, week, 'sys-cardio-duration')
    return {
      kcal: averageOf(week, 'sys-calories'),
      protein: averageOf(week, 'sys-protein'),
      carbs: averageOf(week, 'sys-carbs'),
      fiber: averageOf(week, 'sys-fiber'),
      fat: averageOf(week, 'sys-fats'),
      weight_avg: weight,
      weight_change_kg: rounded(change),
      weight_change_pct: rounded(change === null ? null : (change / earlier!) * 100),
      steps_avg: averageOf(week, 'sys-steps') ?? answers['sys-steps']?.avg ?? null,
      cardio_minutes: cardio.length ? sumOf(cardio) : (answers['sys-cardio-duration']?.sum ?? null),
    }
  })
})

const rounded = (value: number | null) => (value === null ? null : roundTo(value, 2))
const roundedMean = (values: number[]) => rounded(average(values))

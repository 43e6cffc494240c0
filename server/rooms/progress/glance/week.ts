/*
 * Puts together the glance at one week of a client, next to their usual weeks before it.
 * weekGlanceOf first settles the week and the span of days to read, then gathers values, targets,
 * pauses and answers for that span into a single GlanceDays. The figures of each part are worked
 * out with that shared object, and only afterwards is it decided which parts are shown. The small
 * functions below it find such things as the client's first day, a shortfall and the toughest day.
 */
import { format } from 'date-fns'
import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { buildDailyDataColumns, columnsOfField, directionOf } from '@/lib/daily-data/columns'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { targetForColumn } from '@/lib/daily-data/targets'
import { effectiveForDisplay } from '@/lib/nutrition/shownCarbs'
import { GLANCE_PARTS, type GlancePart, type GlanceSettings } from '@/lib/progress/glance/settings'
import type { GlanceQuestion, WeekGlance } from '@/lib/progress/glance/week'
import type { TargetDay } from '@/lib/training-log/statistics'
import { countBefore, daysOfWeek, weekStartKey, weeksAgoLabel } from '@/lib/training-log/weeks'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { targetDays } from '../../../engines/days'
import type { Store } from '../../../store'
import { pausedDays } from '../../client/pauses'
import { workoutsInWeeks } from '../../client-training/planned'
import { clientPlans } from '../../client-training/records'
import { dailyLogConfigs, metricsOf } from '../../daily-data/records'
import { targetsOf, weekStartOfClient } from '../../goals/targets'
import { metricEntries } from '../../metrics/entries'
import { clientValues } from '../../metrics/values'
import { weekAnswerSummaries } from '../../metrics/weekAnswers'
import { foodLogs } from '../../nutrition-center'
import { unitsOf } from '../../settings/clientUnits'
import { settingsOf } from '../../settings/orgSettings'
import { workoutLogs } from '../../training-log/records'
import { chartFigures } from './chart'
import type { GlanceDays } from './days'
import { nutritionFigures } from './nutrition'
import { type ScaleQuestion, scaleQuestions } from './questions'
import { rangeFigures } from './ranges'
import { clockValues, sleepAnswers, sleepColumns } from './sleep'
import { wellnessFigures } from './wellness'
import { workoutFigures } from './workouts'

const USUAL_WEEKS = 8

/**
 * Read whatever the coach has switched on, since the figures of hidden parts are worked out too.
 */
const WEEK_METRICS = ['sys-calories', 'sys-protein', 'sys-carbs', 'sys-fats', 'sys-steps', 'sys-sleep']

/** Why a part can't be shown. */
const REASONS: Record<GlancePart, string | null> = {
  wellness: 'This client is asked no scale questions.',
  workouts: 'This client has no program.',
  nutrition: 'This client has no calorie goal.',
  steps: 'This client has no steps target.',
  sleep: 'This client has no sleep target.',
  chart: null,
}

interface Asked {
  settings: GlanceSettings
  /** A day of the wanted week; this week when left out. */
  week?: IsoDay
  /**
   * Decides which scale questions are counted, and also which reason is given when there are none.
   */
  seesCheckIns: boolean
}

export function weekGlanceOf(
  { store, now }: Pick<Call, 'store' | 'now'>,
  client: ClientRow,
  { settings, week, seesCheckIns }: Asked,
): WeekGlance {
  const today = clientLocalDate(client.timezone, now)
  const weekStartsOn = weekStartOfClient(store, client)
  const last = weekStartKey(today, weekStartsOn)
  // Never later than last, as firstDayOf gives today at the latest. The middle of the three sorted
  // days below is therefore the wanted week held within both ends: with a wanted week before
  // first, the order is wanted, first, last, and first is taken.
  const first = weekStartKey(firstDayOf(store, client, today), weekStartsOn)
  const wanted = week ? weekStartKey(week, weekStartsOn) : last
  // Weeks beyond both ends give way to the nearest one.
  const start = [first, wanted, last].sort()[1]!
  const end = shiftIsoDate(start, 6)

  /** The weeks up to the shown one, so many of them, the oldest first. */
  const weeksTo = (count: number) =>
    Array.from({ length: count }, (_, index) => daysOfWeek(shiftIsoDate(start, 7 * (index + 1 - count))))
  // Nine weeks up to the shown one, less the shown one itself, leave eight to compare with. Those
  // that begin before the client's first week are dropped, so a new client may have none.
  const usual = weeksTo(USUAL_WEEKS + 1)
    .slice(0, -1)
    .filter(([monday]) => monday! >= first)
  const charted = weeksTo(settings.chart_range + 1)
  // ISO days sort as text in order of time, so this is the earlier of the chart's first day and
  // the first usual one. With a chart_range of 4 the chart goes back 28 days and eight usual weeks
  // go back 56, so the span begins with the latter.
  const from = [charted[0]![0]!, usual[0]?.[0] ?? start].sort()[0]!
  const span = { from, to: end }

  const log = store.get(dailyLogConfigs, client.id)
  const columns = buildDailyDataColumns({ fields: log?.fields_json, habits: null })
  const nightColumns = sleepColumns(columns)
  const metrics = metricsOf(store, client.org_id)
  // Gets the whole span, not just the shown week, because answers given in forms are compared with
  // the usual weeks too.
  const questions = scaleQuestions(
    { store, client, columns, metrics, isLogActive: log?.is_active !== false, days: span, seesCheckIns },
    settings.questions,
  )
  const org = settingsOf(store, client.org_id)
  // The chart's metric may be one of the fixed ones or a question's, so the set keeps a key from
  // being asked for twice.
  const recorded = clientValues(store, client, span, [
    ...new Set([...WEEK_METRICS, settings.chart_metric, ...[...questions, ...nightColumns].map(({ key }) => key)]),
  ])
  const shownDays = [...recorded].map(([date, values]) => ({ date, values }))
  const values = new Map(
    effectiveForDisplay({ days: shownDays, weeks: [] }, org.carbDisplayBasis).days.map((day) => [day.date, day.values]),
  )
  // Merged key by key, so a day keeps its other values, and a clock time replaces what was read
  // under the same key. A day without other values gets its entry here.
  for (const [day, clocks] of clockValues(store, client.id, nightColumns, [from, end])) {
    values.set(day, { ...values.get(day), ...clocks })
  }
  const targetVersions = targetsOf(store, client)
  const targets = new Map(targetDays(targetVersions, from, end).map((day) => [day.date, day]))
  const answered = weekAnswerSummaries(store, client, [{ week_start: from, week_end: end }])
  const answeredFor = (week_start: IsoDay, metric: string) =>
    answered({ week_start, week_end: shiftIsoDate(week_start, 6) })[metric]?.avg ?? null
  const paused = pausedDays(store, [client.id])
  const isPaused = (day: IsoDay) => paused(client.id, day)
  const days: GlanceDays = { week: daysOfWeek(start), usual, today, values, targets, isPaused, answeredFor }

  const wellness = wellnessFigures(days, questions)
  const workouts = workoutFigures(
    days,
    workoutsInWeeks(
      store,
      client,
      [...usual, days.week].map((dates) => ({ week_start: dates[0]!, week_end: dates[6]! })),
      today,
    ),
  )
  const nutrition = nutritionFigures(days, org)
  const [stepsColumn, sleepColumn] = [columnOf(columns, 'sys-steps'), columnOf(columns, 'sys-sleep')]
  // Steps add up in the course of a day, so their average goes by fullDays; sleep takes the days
  // of the week as they are.
  const steps = rangeFigures(days, stepsColumn, { growsByDay: true })
  const sleep = rangeFigures(days, sleepColumn, { growsByDay: false })
  // The metric's own record says which direction is better; the column is asked only where there
  // is no such record.
  const nights = nightColumns.map((column) =>
    sleepAnswers(days, column, directionOf(metrics.get(column.key) ?? column)),
  )
  const chart = chartFigures(days, charted, {
    key: settings.chart_metric,
    metric: metrics.get(settings.chart_metric),
    recorded: store.list(metricEntries, {
      client_id: client.id,
      metric_key: settings.chart_metric,
      recorded_date: span,
    }),
    unitSystem: unitsOf(store, client),
  })

  // What a client has now can be switched on and off from any week, also from one in which there was none of it.
  const [current] = targetDays(targetVersions, today, today)
  // A goal of 0 calories counts as none, like a missing one.
  const hasGoal = (day: TargetDay | undefined) => (day?.nutrition?.calories ?? 0) > 0
  // A target in the week, an average of it or a usual average will each do: without a target there
  // can still be figures to show.
  const hasRange = ({ week: { bound, avg }, usual: { usual_avg } }: typeof steps) =>
    bound !== null || avg !== null || usual_avg !== null
  const hasTarget = (column: DailyDataColumn) => targetForColumn(column, current, null) !== null
  const hasNights = nights.some(({ question }) => question.answered > 0)
  const { planned, done, extra } = workouts.week
  // What can be shown for this week. isAvailable below asks for less: a steps target that holds
  // only now makes the part available in an old week with no steps in or before it, though there
  // is nothing to show there.
  const hasContent: Record<GlancePart, boolean> = {
    wellness: questions.some((question) => question.selected),
    workouts: planned + done + extra > 0,
    nutrition: days.week.some((date) => hasGoal(targets.get(date))),
    steps: hasRange(steps),
    sleep: hasRange(sleep) || hasNights,
    chart: true,
  }
  const isAvailable: Record<GlancePart, boolean> = {
    chart: true,
    wellness: questions.length > 0,
    workouts: hasContent.workouts || workouts.isPlanned || hasProgram(store, client, today),
    nutrition: hasContent.nutrition || hasGoal(current),
    steps: hasContent.steps || hasTarget(stepsColumn),
    sleep: hasContent.sleep || hasTarget(sleepColumn),
  }
  const reasons = seesCheckIns ? REASONS : { ...REASONS, wellness: 'No scale question is shared with you.' }
  const isShown = (part: GlancePart) => settings.show[part] && hasContent[part]
  const ifShown = <Figures>(part: GlancePart, figures: Figures) => (isShown(part) ? figures : null)

  const missed = { wellness, workouts, nutrition, steps, sleep }
  // A part that is hidden or empty has no say in the tough day, so switching one off can change
  // which day that is.
  const missedParts = Object.entries(missed).flatMap(([part, one]) => (isShown(part as GlancePart) ? one.missed : []))

  // Only the figures of the week pass through ifShown and may become null; the usual ones go out
  // for hidden parts as well.
  return {
    week: { start, end, label: weeksAgo(start, last, today), days: days.week },
    bounds: { first, last },
    today,
    parts: Object.fromEntries(
      GLANCE_PARTS.map((part) => [
        part,
        { shown: isShown(part), available: isAvailable[part], reason: isAvailable[part] ? null : reasons[part] },
      ]),
    ) as WeekGlance['parts'],
    wellness: ifShown('wellness', wellness.week),
    workouts: ifShown('workouts', workouts.week),
    nutrition: ifShown('nutrition', nutrition.week),
    steps: ifShown('steps', {
      ...steps.week,
      to_go: missing(steps.week),
      days_reached: steps.counted.filter((day) => day.reached).length,
      days_with_goal: steps.counted.length,
    }),
    sleep: ifShown('sleep', {
      ...sleep.week,
      nights_logged: sleep.week.days.filter(({ value }) => value !== null).length,
      nights_on_target: sleep.week.days.filter((day) => day.reached).length,
      questions: nights.map(({ question }) => question),
    }),
    chart: ifShown('chart', chart.week),
    nothing_to_show: !GLANCE_PARTS.some(isShown),
    tough_day_v2: toughDay(missedParts),
    usual: {
      wellness: wellness.usual,
      workouts: workouts.usual,
      nutrition: nutrition.usual,
      steps: steps.usual,
      sleep: sleep.usual,
      sleep_questions: Object.fromEntries(nights.map((night) => [night.question.key, night.usual])),
      metric: chart.usual,
    },
    usual_week: usual.length
      ? {
          weeks: usual.length,
          days: days.week.map((date, index) => ({
            weekday: format(fromIsoDate(date), 'EEEE'),
            wellness: wellness.weekdays[index],
            workouts: workouts.weekdays[index],
            nutrition: nutrition.weekdays[index],
            steps: steps.weekdays[index],
            sleep: sleep.weekdays[index],
            sleep_questions: Object.fromEntries(
              nights.flatMap(({ question, weekdays }) => {
                // Empty on a weekday without answers; the question is then left out of that day's
                // record rather than sent as null.
                const weekday = weekdays[index]
                return weekday ? [[question.key, weekday]] : []
              }),
            ),
            metric: chart.weekdays[index],
          })),
        }
      : null,
    questions: questions.map(asSent),
  }
}

/** The first day on which anything is known of a client; what they bring along may be older than their record. */
function firstDayOf(store: Store, client: ClientRow, today: IsoDay): IsoDay {
  const mine = { client_id: client.id }
  const days = [
    client.created_at && clientLocalDate(client.timezone, new Date(client.created_at)),
    store.list(metricEntries, mine, { order: 'recorded_date', limit: 1 })[0]?.recorded_date,
    store.list(workoutLogs, mine, { order: 'log_date', limit: 1 })[0]?.log_date,
    store.list(foodLogs, mine, { order: 'logged_date', limit: 1 })[0]?.logged_date,
  ]
  // Starts from today, so a client without any record gets today, and an entry dated ahead can't
  // move the first day past it. Missing days are skipped.
  return days.reduce<IsoDay>((first, day) => (day && day < first ? day : first), today)
}

/** One that runs, or is about to. */
const hasProgram = (store: Store, { id }: ClientRow, today: IsoDay) =>
  store.list(clientPlans, { client_id: id }).some(({ end_date }) => !end_date || end_date >= today)

/** As the client is asked, else as the catalogue has it. */
const columnOf = (columns: DailyDataColumn[], key: string): DailyDataColumn =>
  columns.find((column) => column.key === key) ?? columnsOfField(metricFieldFromCatalog(key, 0)!)[0]!

function weeksAgo(start: IsoDay, last: IsoDay, today: IsoDay): string {
  const weeks = Math.round(daysBetween(start, last) / 7)
  return weeksAgoLabel(weeks, countBefore(daysOfWeek(last), today))
}

/**
 * An average of 7400 against a bound of 10000 leaves 2600. Null means no average, no bound or a
 * bound already reached, while an average less than half a unit short gives 0.
 */
const missing = ({ avg, bound }: { avg: number | null; bound: number | null }) =>
  avg !== null && bound !== null && avg < bound ? Math.round(bound - avg) : null

const LEAST_MISSES = 2

/** The day on which the most parts were missed; of several the last one. */
function toughDay(missed: IsoDay[]): IsoDay | null {
  const counts = new Map<IsoDay, number>()
  // Sorting first puts the map's keys in order of days, which findLast relies on to give the
  // latest: with two misses each on Monday and Wednesday, Wednesday is taken.
  for (const day of missed.toSorted()) counts.set(day, (counts.get(day) ?? 0) + 1)
  const most = Math.max(0, ...counts.values())
  // Once most is at least LEAST_MISSES it is one of the counts, so findLast is sure to find a day.
  return most < LEAST_MISSES ? null : [...counts].findLast(([, count]) => count === most)![0]
}

/**
 * Takes off what ScaleQuestion adds to GlanceQuestion, so the answers by day stay here.
 */
const asSent = ({ answers: _, isUnlinked: __, direction: ___, ...question }: ScaleQuestion): GlanceQuestion => question

/*
 * Turns daily food logs, weigh-ins and goals into weekly rows, and draws from these rows an
 * estimate of maintenance calories and a comparison of training days with rest days. The weekly
 * rows have to be built first: the estimate and the split both take them and reuse the logged days
 * they carry. Missing goals and weights are left out of the means instead of counting as 0, and a
 * result without a basis is null. Nothing is fetched here; the caller passes in lookups for goals,
 * weights and feelings.
 */
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { average } from '@/lib/base/numbers'
import { isPositiveNumber, type MacroStatus, macroStatus, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { dailyMean, type GoalFor, loggedDays, type NutritionDay, weekWindow } from './days'
import { goalMacroGrams } from './weekRows'

/** One week of a period. Its means are over the days on which food was logged. */
export interface NutritionWeek {
  start: IsoDay
  end: IsoDay
  dates: IsoDay[]
  /**
   * Logs, goals, weights and feelings are read for these dates only, not for all of `dates`.
   */
  soFar: IsoDay[]
  isCurrent: boolean
  days: NutritionDay[]
  calories: number | null
  protein: number | null
  carbs: number | null
  fat: number | null
  /**
   * Mean of the positive calorie goals of the days so far, whether or not food was logged on them.
   */
  goal: number | null
  tolerance: number
  tone: MacroStatus | null
  /** Kilograms. */
  weight: number | null
  /**
   * Counts the days for which `weightOf` has a value, even when `weight` is the average from
   * `weekWeight`. A week can thus have a weight and no weigh-ins.
   */
  weighIns: number
  /** Against the latest earlier week with a weight. */
  weightChange: number | null
  hunger: number | null
  satiety: number | null
}

export interface WeekSeriesInput {
  today: IsoDay
  weekStartsOn: number
  count: number
  dailyData: NutritionDay[]
  goalFor: GoalFor
  accountDefault?: number | null
  weightOf: (day: IsoDay) => number | null
  /**
   * Wins over the mean of the single weigh-ins; null or undefined falls back to that mean.
   */
  weekWeight: (weekStart: IsoDay) => number | null | undefined
  feelings: (dates: IsoDay[]) => { hunger: number | null; satiety: number | null }
}

/**
 * Keeps a missing goal or tolerance from pulling a mean down, and gives `summarizeDaysVsGoal` a
 * goal that it can divide by.
 */
const positives = (values: (number | null | undefined)[]) =>
  values.flatMap((value) => (isPositiveNumber(value) ? [Number(value)] : []))

/** The oldest week first, the current one last. */
export function buildWeekSeries(input: WeekSeriesInput): NutritionWeek[] {
  const { today, weekStartsOn, count, dailyData, goalFor, accountDefault, weightOf, weekWeight, feelings } = input
  // If a date occurs twice among the logged days, the later entry wins.
  const byDate = new Map(loggedDays(dailyData).map((day) => [day.date, day]))
  // Carried from one week to the next in the callback below, which therefore has to run from the
  // oldest week to the newest.
  let lastWeight: number | null = null
  return Array.from({ length: count }, (_, at) => {
    // The last argument counts weeks back from today: with a count of 8 it runs from 7 down to 0,
    // the current week.
    const week = weekWindow(fromIsoDate(today), weekStartsOn, count - 1 - at)
    const days = week.soFar.flatMap((date) => byDate.get(date) ?? [])
    const goals = week.soFar.flatMap((date) => goalFor(date) ?? [])
    const goal = average(positives(goals.map(({ calories }) => calories)))
    // Null when no day's goal has a tolerance of its own; the account's default is passed along
    // for that case.
    const ownTolerance = average(positives(goals.map(({ tolerance_pct }) => tolerance_pct)))
    const tolerance = resolveTolerancePct(
      { tolerance_pct: ownTolerance === null ? null : Math.round(ownTolerance) },
      accountDefault,
    )
    const calories = dailyMean(days, 'calories')
    const weights = week.soFar.flatMap((date) => weightOf(date) ?? [])
    const weight = weekWeight(week.start) ?? average(weights)
    // Must be worked out before `lastWeight` moves on, or each week would be compared with itself.
    // A week without a weight leaves `lastWeight` alone: 81, null, 80.2 gives a change of -0.8 in
    // the third week.
    const weightChange = weight === null || lastWeight === null ? null : weight - lastWeight
    lastWeight = weight ?? lastWeight
    return {
      ...week,
      days,
      calories,
      protein: dailyMean(days, 'protein'),
      carbs: dailyMean(days, 'carbs'),
      fat: dailyMean(days, 'fat'),
      goal,
      tolerance,
      tone: calories === null ? null : macroStatus(calories, goal, tolerance),
      weight,
      weighIns: weights.length,
      weightChange,
      ...feelings(week.soFar),
    }
  })
}

export const KCAL_PER_KG = 7700
export const MAINTENANCE_MIN_LOGGED_DAYS = 4
/**
 * Used twice: as the least for each week and as the least number of points for a slope.
 */
export const MAINTENANCE_MIN_WEIGH_INS = 3
const WEEKS_FOR_ESTIMATE = 4

export interface MaintenanceEstimate {
  last4: NutritionWeek[]
  /** Each of the four weeks has enough days and weigh-ins. */
  ok: boolean
  intake: number | null
  intakeDays: number
  /**
   * Kilograms a week, negative for a loss. It may be given although `ok` is false, as may
   * `intake`.
   */
  slopePerWeek: number | null
  weighIns: number
  /** Calories a day. */
  maintenance: number | null
}

/** Whether a week says enough about intake and weight for an estimate. */
export const isFullyLogged = ({ days, weighIns }: NutritionWeek) =>
  days.length >= MAINTENANCE_MIN_LOGGED_DAYS && weighIns >= MAINTENANCE_MIN_WEIGH_INS

/** What keeps the weight: the intake, less what the change of the weight is worth. */
export function estimateMaintenance(
  weeks: NutritionWeek[],
  weightOf: (day: IsoDay) => number | null,
): MaintenanceEstimate {
  // The current week is left out, since its days are not all there yet.
  const last4 = weeks.filter(({ isCurrent }) => !isCurrent).slice(-WEEKS_FOR_ESTIMATE)
  // The length is checked as well because `every` is true for an empty list and would pass a
  // period that is too short.
  const ok = last4.length === WEEKS_FOR_ESTIMATE && last4.every(isFullyLogged)
  const days = last4.flatMap((week) => week.days)
  // One mean over all logged days together, so a week with seven logs weighs more than one with
  // four.
  const intake = dailyMean(days, 'calories')
  // The position in the joined list of dates serves as the day number, 0 to 27 for four weeks.
  // Dates are numbered before those without a weight drop out, so gaps between weigh-ins keep
  // their true length. This needs weeks that follow each other without a break.
  const points = last4
    .flatMap(({ dates }) => dates)
    .flatMap((date, at): [number, number][] => {
      const weight = weightOf(date)
      return weight ? [[at, weight]] : []
    })
  const slope = points.length >= MAINTENANCE_MIN_WEIGH_INS ? leastSquaresSlope(points) : null
  // The slope is in kilograms a day, so times KCAL_PER_KG it is calories a day. Losing 1/14 kg a
  // day on 2,000 kcal gives 2000 + 550 = 2550.
  return {
    last4,
    ok,
    intake,
    intakeDays: days.length,
    slopePerWeek: slope === null ? null : slope * 7,
    weighIns: points.length,
    maintenance: ok && intake !== null && slope !== null ? intake - slope * KCAL_PER_KG : null,
  }
}

/** How much y grows with x; nothing when every x is the same. */
export function leastSquaresSlope(points: [x: number, y: number][]): number | null {
  const meanX = average(points.map(([x]) => x))
  const meanY = average(points.map(([, y]) => y))
  if (meanX === null || meanY === null) return null
  // A single point, or several on one day, has no spread and would lead to a division by 0. For x
  // of 0, 7 and 14 the spread is 49 + 0 + 49 = 98; with y of 80, 79.8 and 79.6 the slope is -2.8 /
  // 98, about -0.0286.
  const spread = points.reduce((sum, [x]) => sum + (x - meanX) ** 2, 0)
  return spread === 0 ? null : points.reduce((sum, [x, y]) => sum + (x - meanX) * (y - meanY), 0) / spread
}

interface SummaryCell {
  avg: number | null
  goal: number | null
  deviationPct: number | null
  tone: MacroStatus | null
}

export interface DaysSummary {
  n: number
  calories: SummaryCell
  protein: SummaryCell
  carbs: SummaryCell
  fat: SummaryCell
}

/** The means of some days against those of the goals that they had. */
export function summarizeDaysVsGoal(
  days: NutritionDay[],
  goalFor: GoalFor,
  accountDefault: number | null | undefined,
  basis: CarbDisplayBasis,
): DaysSummary {
  // A day without a goal still counts in the means of what was eaten, but adds nothing to those of
  // the goals.
  const goals = days.flatMap(({ date }) => goalFor(date) ?? [])
  const tolerance = resolveTolerancePct(
    { tolerance_pct: average(positives(goals.map(({ tolerance_pct }) => tolerance_pct))) },
    accountDefault,
  )
  // Calories and macros are all judged by the same tolerance. The deviation is signed: 1800
  // against 2000 is -10.
  const cell = (avg: number | null, goal: number | null): SummaryCell => ({
    avg,
    goal,
    deviationPct: avg === null || goal === null ? null : ((avg - goal) / goal) * 100,
    tone: avg === null ? null : macroStatus(avg, goal, tolerance),
  })
  // The basis changes the goal's grams only; the eaten grams are taken as they are in the days.
  const macro = (name: 'protein' | 'carbs' | 'fat') =>
    cell(dailyMean(days, name), average(positives(goals.map((goal) => goalMacroGrams(goal, name, basis)))))
  return {
    n: days.length,
    calories: cell(dailyMean(days, 'calories'), average(positives(goals.map(({ calories }) => calories)))),
    protein: macro('protein'),
    carbs: macro('carbs'),
    fat: macro('fat'),
  }
}

/** The logged days of a period, by whether a workout was logged on them. */
export function splitTrainingRestDays(
  weeks: NutritionWeek[],
  isTrainingDay: (day: IsoDay) => boolean,
  ...against: [goalFor: GoalFor, accountDefault: number | null | undefined, basis: CarbDisplayBasis]
) {
  // The weeks hold logged days only, so a training day without food logs is in neither half.
  const days = weeks.flatMap((week) => week.days)
  return {
    training: summarizeDaysVsGoal(
      days.filter(({ date }) => isTrainingDay(date)),
      ...against,
    ),
    rest: summarizeDaysVsGoal(
      days.filter(({ date }) => !isTrainingDay(date)),
      ...against,
    ),
  }
}

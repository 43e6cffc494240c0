/*
 * Turns the days of a week into the rows shown for it: the mean goal, the days on target, and one
 * row each for a macro and for water. Two kinds of judgement run side by side. An average is held
 * against the mean goal of the week, while the counts of days judge each day by the goal it had
 * itself. weekGoalSummary comes first, since macroWeekRow takes its result for the average. Null
 * stands for what can't be judged and is kept apart from a miss throughout.
 */
import type { IsoDay } from '@/lib/base/dates'
import { average, shownDifference } from '@/lib/base/numbers'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import {
  allMacrosOnTarget,
  dayGoalOutcome,
  type GoalValues,
  isPositiveNumber,
  type MacroStatus,
  macroStatus,
  positiveOrNull,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { dailyMean, type GoalFor, loggedDays, type Macro, type NutritionDay, type WaterTarget } from './days'

/** The goal's amount of a macro, as it is compared with what was logged. */
export function goalMacroGrams(goal: GoalValues | null, macro: Macro, basis: CarbDisplayBasis): number | null {
  if (!goal) return null
  // Goals call it fats while logged days call it fat, so it is renamed here to match the macro's
  // key.
  const { carbs, fiber, fats: fat, protein } = goal
  // Carbs are converted to the basis in which they are shown; without a positive amount there is
  // nothing to convert.
  const shown = isPositiveNumber(carbs) ? carbsForDisplay(carbs, fiber, basis) : null
  const grams = { protein, carbs: shown, fat, fiber }[macro]
  return positiveOrNull(grams)
}

export interface WeekGoalSummary {
  goal: GoalValues | null
  /** Those of the days that have one. */
  goals: GoalValues[]
  /**
   * In percent, resolved from the mean goal and the default.
   */
  tolerance: number
  /** The days had different goals. */
  changed: boolean
}

/**
 * Fields that make two goals differ. The tolerance is added separately where the goals are
 * compared.
 */
const GOAL_FIELDS = ['calories', 'protein', 'carbs', 'fats', 'fiber'] as const

export function weekGoalSummary(dates: IsoDay[], goalFor: GoalFor, defaultTolerance?: number | null): WeekGoalSummary {
  const byDay = dates.map(goalFor)
  const goals = byDay.filter((goal) => goal !== null)
  // Writes each day's goal as one text to compare. A day without a goal becomes an empty text, so
  // a week in which only some days have one counts as changed.
  const texts = byDay.map((goal) =>
    goal ? [...GOAL_FIELDS.map((field) => goal[field]), goal.tolerance_pct].join('|') : '',
  )
  // Comparing with the first is enough: if none differs from it, all are equal.
  const changed = texts.some((text) => text !== texts[0])
  // Each field is averaged over the days that set it, so a missing protein goal doesn't count as
  // 0. Calories of 2000, 2000, 2400 and 2400 give 2200.
  const meanOf = (field: keyof GoalValues) =>
    average(goals.flatMap((goal) => (isPositiveNumber(goal[field]) ? [Number(goal[field])] : [])))
  const tolerance_pct = meanOf('tolerance_pct')
  // The tolerance is rounded to a whole percent, and its key is left out when no day sets one.
  const goal: GoalValues | null =
    goals.length === 0
      ? null
      : {
          calories: meanOf('calories'),
          protein: meanOf('protein'),
          carbs: meanOf('carbs'),
          fats: meanOf('fats'),
          fiber: meanOf('fiber'),
          ...(tolerance_pct !== null && { tolerance_pct: Math.round(tolerance_pct) }),
        }
  return { goal, goals, tolerance: resolveTolerancePct(goal, defaultTolerance), changed }
}

/** Each day against the goal that it had. */
export function countDaysOnTarget(
  days: NutritionDay[],
  goalFor: GoalFor,
  defaultTolerance: number | null | undefined,
  basis: CarbDisplayBasis,
) {
  // Three separate tallies, because a day can be judged on its calories while its macros are
  // unknown.
  const counts = { hit: 0, judged: 0, caloriesHit: 0, caloriesJudged: 0, macrosHit: 0, macrosJudged: 0 }
  for (const day of loggedDays(days)) {
    const goal = goalFor(day.date)
    const tolerance = resolveTolerancePct(goal, defaultTolerance)
    const outcome = dayGoalOutcome(day, goal, tolerance)
    // Only a missing goal keeps a day from being judged here; any other outcome that isn't a hit
    // counts against it.
    if (outcome !== 'nogoal') counts.judged += 1
    if (outcome === 'hit') counts.hit += 1
    const calories = macroStatus(day.calories, goal?.calories, tolerance)
    if (calories) counts.caloriesJudged += 1
    if (calories === 'on') counts.caloriesHit += 1
    const macros = allMacrosOnTarget(day, goal, tolerance, basis)
    // Null means that the macros can't be judged, false that they missed. Testing for truth here
    // would drop the misses from the count.
    if (macros !== null) counts.macrosJudged += 1
    if (macros) counts.macrosHit += 1
  }
  return counts
}

export interface MacroWeekRow {
  avg: number | null
  goal: number | null
  deviationPct: number | null
  tone: MacroStatus | null
  within: number
  judged: number
  /**
   * Against the average of the week before; null when either week has none.
   */
  diffVsPrev: number | null
  /** The average holds a day that is still open, and nothing else does. */
  withoutToday?: boolean
}

interface Judging {
  summary: WeekGoalSummary
  goalFor: GoalFor
  defaultTolerance?: number | null
  basis: CarbDisplayBasis
}

const less = (value: number | null, other: number | null, decimals?: 1) =>
  value === null || other === null ? null : shownDifference(value, other, decimals)

export function macroWeekRow(
  week: NutritionDay[],
  before: NutritionDay[],
  macro: Macro,
  { summary, goalFor, defaultTolerance, basis }: Judging,
): MacroWeekRow {
  const logged = loggedDays(week)
  const avg = dailyMean(logged, macro)
  // Each day's goal is converted before averaging, so carbs are combined with the fiber of the
  // same day.
  const goal = average(summary.goals.flatMap((one) => goalMacroGrams(one, macro, basis) ?? []))
  // One status for each logged day that can be judged. The others vanish through the empty array,
  // so judged can be smaller than the number of logged days.
  const tones = logged.flatMap((day) => {
    const own = goalFor(day.date)
    return macroStatus(day[macro], goalMacroGrams(own, macro, basis), resolveTolerancePct(own, defaultTolerance)) ?? []
  })
  return {
    avg,
    goal,
    deviationPct: avg === null || goal === null ? null : ((avg - goal) / goal) * 100,
    tone: avg === null ? null : macroStatus(avg, goal, summary.tolerance),
    within: tones.filter((tone) => tone === 'on').length,
    judged: tones.length,
    diffVsPrev: less(avg, dailyMean(loggedDays(before), macro)),
  }
}

export interface WaterWeekRow {
  avg: number
  /**
   * Days with water, whether or not any food was logged on them.
   */
  logged: number
  /**
   * The mean of the daily targets, used for the average only; inRange goes by each day's own.
   */
  range: WaterTarget | null
  deviationPct: number | null
  tone: MacroStatus | null
  inRange: number
  judged: number
  diffVsPrev: number | null
}

const WATER_NEAR_PCT = 10

/**
 * Both null and 0 count as not logged, so such days don't lower the average.
 */
const waterOf = (days: NutritionDay[]) => days.flatMap(({ date, water }) => (water ? [{ date, water }] : []))

/** Nothing for a week without water. */
export function waterWeekRow(
  week: NutritionDay[],
  before: NutritionDay[],
  soFar: IsoDay[],
  waterFor: (day: IsoDay) => WaterTarget | null,
): WaterWeekRow | null {
  const days = waterOf(week)
  const avg = average(days.map(({ water }) => water))
  if (avg === null) return null
  // Taken from all days so far, including those without water.
  const targets = soFar.flatMap((date) => waterFor(date) ?? [])
  const range =
    targets.length > 0
      ? { low: average(targets.map(({ low }) => low))!, high: average(targets.map(({ high }) => high))! }
      : null
  const judged = days.flatMap(({ date, water }) => {
    const own = waterFor(date)
    // Both bounds belong to the range.
    return own ? [own.low <= water && water <= own.high] : []
  })
  // The nearest point of the range: the average itself when it lies inside, else the bound it
  // missed. For 2 to 3, an average of 1.5 is measured against 2 and gives -25, which is 'off'; 1.9
  // gives -5, which is 'near'.
  const bound = range && Math.min(Math.max(avg, range.low), range.high)
  const deviationPct = bound === null ? null : bound === avg ? 0 : ((avg - bound) / bound) * 100
  return {
    avg,
    logged: days.length,
    range,
    deviationPct,
    tone:
      deviationPct === null
        ? null
        : deviationPct === 0
          ? 'on'
          : Math.abs(deviationPct) <= WATER_NEAR_PCT
            ? 'near'
            : 'off',
    inRange: judged.filter(Boolean).length,
    judged: judged.length,
    diffVsPrev: less(avg, average(waterOf(before).map(({ water }) => water)), 1),
  }
}

/**
 * Two of two is still 'few'. From three judged days on, only a full score is 'ok', and even none
 * of five is 'mid'.
 */
export const daysOnTargetTone = (hit: number, judged: number): 'few' | 'ok' | 'mid' =>
  judged < 3 ? 'few' : hit === judged ? 'ok' : 'mid'

import type { IsoDay } from '@/lib/base/dates'
import { shownDifference } from '@/lib/base/numbers'
import { isPositiveNumber, type MacroStatus, macroStatus, positiveOrNull } from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { dailyMean, type GoalFor, loggedDays, type NutritionDay, type WaterTarget, type WeekWindow } from './days'
import { countDaysOnTarget, macroWeekRow, waterWeekRow, weekGoalSummary } from './weekRows'

/** What a week is judged by. */
export interface WeekJudging {
  dailyData: NutritionDay[]
  goalFor: GoalFor
  waterFor: (day: IsoDay) => WaterTarget | null
  today: IsoDay
  accountDefault: number | null | undefined
  basis: CarbDisplayBasis
}

export interface DayMiss {
  date: IsoDay
  /** Calories over the goal of that day; negative when under it. */
  difference: number
}

/** Nearer to the goal than this, the worst day of a week isn't worth a word. */
export const MISS_WORTH_TELLING_KCAL = 200

/** The logged day furthest from its goal, the earliest of equals. What is still to be eaten today is no miss. */
export function biggestMiss(days: NutritionDay[], goalFor: GoalFor, today: IsoDay): DayMiss | null {
  let worst: DayMiss | null = null
  for (const { date, calories } of loggedDays(days)) {
    const goal = goalFor(date)?.calories
    if (!isPositiveNumber(goal)) continue
    const difference = shownDifference(calories, Number(goal))
    if (date === today && difference < 0) continue
    if (!worst || Math.abs(difference) > Math.abs(worst.difference)) worst = { date, difference }
  }
  return worst
}

export type WeekFigures = ReturnType<typeof weekFiguresOf>

/** Everything that is said about one week, the same on the progress board and in the Nutrition Center. */
export function weekFiguresOf(week: WeekWindow, before: WeekWindow, judging: WeekJudging) {
  const { dailyData, goalFor, waterFor, today, accountDefault, basis } = judging
  const within = ({ start, end }: WeekWindow) => dailyData.filter(({ date }) => start <= date && date <= end)
  const [days, daysBefore] = [within(week), within(before)]
  const logged = loggedDays(days)
  const summary = weekGoalSummary(week.soFar, goalFor, accountDefault)
  const row = (macro: 'protein' | 'carbs' | 'fat' | 'fiber') =>
    macroWeekRow(days, daysBefore, macro, { summary, goalFor, defaultTolerance: accountDefault, basis })
  return {
    days,
    logged,
    summary,
    onTarget: countDaysOnTarget(days, goalFor, accountDefault, basis),
    calories: caloriesOf(logged, summary),
    caloriesBefore: dailyMean(loggedDays(daysBefore), 'calories'),
    protein: row('protein'),
    carbs: row('carbs'),
    fat: row('fat'),
    fiber: row('fiber'),
    water: waterWeekRow(days, daysBefore, week.soFar, waterFor),
    miss: biggestMiss(days, goalFor, today),
  }
}

interface AgainstGoal {
  avg: number | null
  goal: number | null
  deviationPct: number | null
  tone: MacroStatus | null
}

function caloriesOf(logged: NutritionDay[], { goal, tolerance }: ReturnType<typeof weekGoalSummary>): AgainstGoal {
  const avg = dailyMean(logged, 'calories')
  const target = positiveOrNull(goal?.calories)
  if (avg === null || target === null) return { avg, goal: target, deviationPct: null, tone: null }
  return {
    avg,
    goal: target,
    deviationPct: ((avg - target) / target) * 100,
    tone: macroStatus(avg, target, tolerance),
  }
}

/** The goal to draw across a week: that of its latest day up to today which has one. */
export function referenceGoal(dates: IsoDay[], today: IsoDay, goalFor: GoalFor): number | null {
  const goals = dates.filter((date) => date <= today).map((date) => goalFor(date)?.calories)
  const latest = goals.findLast(isPositiveNumber)
  return latest ? Number(latest) : null
}

/** What a full column stands for: room above every goal, and for the fullest day. */
export function calorieScale(dates: IsoDay[], byDate: ReadonlyMap<IsoDay, NutritionDay>, goalFor: GoalFor): number {
  const goals = dates.map((date) => goalFor(date)?.calories).filter(isPositiveNumber)
  return Math.max(
    1,
    ...goals.map((goal) => 1.25 * Number(goal)),
    ...dates.map((date) => byDate.get(date)?.calories ?? 0),
  )
}

import type { IsoDay } from '@/lib/base/dates'
import { shownDifference } from '@/lib/base/numbers'
import {
  isOpenDay,
  isPositiveNumber,
  type MacroStatus,
  macroStatus,
  positiveOrNull,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { dailyMean, type GoalFor, loggedDays, type NutritionDay, type WaterTarget, type WeekWindow } from './days'
import { countDaysOnTarget, macroWeekRow, type WaterWeekRow, waterWeekRow, weekGoalSummary } from './weekRows'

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

/**
 * Everything that is said about one week, the same on the progress board and in the Nutrition Center. The averages hold
 * all that was logged; what is said of them leaves out today as long as it may still come to its goal.
 */
export function weekFiguresOf(week: WeekWindow, before: WeekWindow, judging: WeekJudging) {
  const { dailyData, goalFor, waterFor, today, accountDefault, basis } = judging
  const within = ({ start, end }: WeekWindow) => dailyData.filter(({ date }) => start <= date && date <= end)
  const [days, daysBefore] = [within(week), within(before)]
  const logged = loggedDays(days)
  const summary = weekGoalSummary(week.soFar, goalFor, accountDefault)
  const decided = days.filter((day) => {
    const goal = goalFor(day.date)
    return !isOpenDay(day, goal, resolveTolerancePct(goal, accountDefault), today)
  })
  const decidedLogs = loggedDays(decided)
  const withoutToday = decidedLogs.length < logged.length
  const decidedDates = week.soFar.filter((date) => !withoutToday || date !== today)
  const decidedGoal = weekGoalSummary(decidedDates, goalFor, accountDefault)
  const row = (macro: 'protein' | 'carbs' | 'fat' | 'fiber') => {
    const judging = { summary, goalFor, defaultTolerance: accountDefault, basis }
    const { avg, goal } = macroWeekRow(days, daysBefore, macro, judging)
    const judged = macroWeekRow(decided, daysBefore, macro, { ...judging, summary: decidedGoal })
    return { ...judged, avg, goal, withoutToday }
  }
  const decidedWater = days.filter(({ date, water }) => date !== today || (water ?? 0) >= (waterFor(date)?.low ?? 0))
  const water = (all: NutritionDay[]) => waterWeekRow(all, daysBefore, week.soFar, waterFor)
  return {
    days,
    logged,
    summary,
    onTarget: countDaysOnTarget(decided, goalFor, accountDefault, basis),
    calories: {
      ...caloriesOf(decidedLogs, decidedGoal),
      avg: dailyMean(logged, 'calories'),
      goal: positiveOrNull(summary.goal?.calories),
      withoutToday,
    },
    /** Without a day that is still open: what can be held against other weeks. */
    decidedCalories: dailyMean(decidedLogs, 'calories'),
    caloriesBefore: dailyMean(loggedDays(daysBefore), 'calories'),
    protein: row('protein'),
    carbs: row('carbs'),
    fat: row('fat'),
    fiber: row('fiber'),
    water: waterSoFar(water(days), water(decidedWater)),
    miss: biggestMiss(days, goalFor, today),
  }
}

/** All that was drunk, judged by the days on which that is decided. */
const waterSoFar = (all: WaterWeekRow | null, decided: WaterWeekRow | null): WaterWeekRow | null =>
  all && {
    ...all,
    ...(decided ?? { deviationPct: null, tone: null, inRange: 0, judged: 0, diffVsPrev: null }),
    avg: all.avg,
    logged: all.logged,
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

import { endOfMonth, endOfWeek, endOfYear, format } from 'date-fns'
import { type DayRange, daysBetween, fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { average } from '@/lib/base/numbers'
import type { WeekStart } from '@/lib/base/weekStart'
import { listPeriods, type MetricGranularity, periodKey } from '@/lib/metrics/periodRows'
import { isPositiveNumber } from '@/lib/nutrition/macroStatus'
import type { TargetDay } from '@/lib/training-log/statistics'
import { dailyMean, loggedDays, type NutritionDay } from './days'

/** A stretch of days with the same nutrition goal. Carbohydrate is without fibre. */
export interface NutritionGoalPeriod {
  id: string
  clientId: string
  effective_from: IsoDay
  /** Null when it reaches the last day that was read. */
  effective_to: IsoDay | null
  goal_calories: number
  goal_protein_g: number | null
  goal_carbs_g: number | null
  goal_fat_g: number | null
  goal_fiber_g: number | null
}

export function goalPeriodsFromTargets(days: TargetDay[], clientId: string): NutritionGoalPeriod[] {
  const periods: NutritionGoalPeriod[] = []
  /** The goal of the day before, as text. */
  let before = ''
  for (const { date, nutrition } of days) {
    const { calories, protein = null, carbs = null, fats = null, fiber = null } = nutrition ?? {}
    const goal = calories ? JSON.stringify([calories, protein, carbs, fats, fiber]) : ''
    if (calories && goal !== before) {
      periods.push({
        id: `target-${date}`,
        clientId,
        effective_from: date,
        effective_to: date,
        goal_calories: calories,
        goal_protein_g: protein,
        goal_carbs_g: carbs,
        goal_fat_g: fats,
        goal_fiber_g: fiber,
      })
    } else if (goal) periods.at(-1)!.effective_to = date
    before = goal
  }
  if (before) periods.at(-1)!.effective_to = null
  return periods
}

export const goalOnDate = (periods: NutritionGoalPeriod[], date: IsoDay) =>
  periods.find((one) => one.effective_from <= date && (one.effective_to === null || date <= one.effective_to))

export const goalsInRange = (periods: NutritionGoalPeriod[], first: IsoDay, last: IsoDay) =>
  periods.filter((one) => one.effective_from <= last && (one.effective_to === null || one.effective_to >= first))

/** What was eaten on a usual day of a period, beside the goal of its days. */
export interface ConsumedPeriodRow {
  periodKey: string
  periodLabel: string
  /** Null without a day on which food was logged. */
  calories: number | null
  protein_g: number | null
  carbs_g: number | null
  fat_g: number | null
  fiber_g: number | null
  goalCalories: number | null
  goalProtein: number | null
  /** Without fibre. */
  goalCarbs: number | null
  goalFat: number | null
  goalFiber: number | null
}

function lastDayOf(start: Date, granularity: MetricGranularity, weekStartsOn: WeekStart): Date {
  switch (granularity) {
    case 'daily':
      return start
    case 'weekly':
      return endOfWeek(start, { weekStartsOn })
    case 'monthly':
      return endOfMonth(start)
    case 'yearly':
      return endOfYear(start)
  }
}

const LABEL_FORMATS = { daily: 'MMM d, yyyy', monthly: 'MMMM yyyy', yearly: 'yyyy' }

/** A row for every day, week, month or year that the range touches, the oldest first. */
export function consumedPeriods(
  days: NutritionDay[],
  granularity: MetricGranularity,
  span: DayRange,
  goalPeriods: NutritionGoalPeriod[],
  weekStartsOn: WeekStart = 1,
): ConsumedPeriodRow[] {
  const dayOf = new Map(loggedDays(days).map((day) => [day.date, day]))
  return listPeriods(span, granularity, weekStartsOn).map((start) => {
    const last = lastDayOf(start, granularity, weekStartsOn)
    const [from, to] = [toIsoDate(start), toIsoDate(last)]
    const dates = Array.from({ length: daysBetween(from, to) + 1 }, (_, at) => shiftIsoDate(from, at))
    const eaten = dates.flatMap((date) => dayOf.get(date) ?? [])
    const goals = goalsInRange(goalPeriods, from, to).length
      ? dates.flatMap((date) => goalOnDate(goalPeriods, date) ?? [])
      : []
    const goalOf = (field: Extract<keyof NutritionGoalPeriod, `goal_${string}`>) =>
      average(goals.flatMap((goal) => (isPositiveNumber(goal[field]) ? [Number(goal[field])] : [])))
    return {
      periodKey: periodKey(start, granularity, weekStartsOn),
      periodLabel:
        granularity === 'weekly'
          ? `${format(start, 'd MMM')} - ${format(last, 'd MMM yyyy')}`
          : format(start, LABEL_FORMATS[granularity]),
      calories: dailyMean(eaten, 'calories'),
      protein_g: dailyMean(eaten, 'protein'),
      carbs_g: dailyMean(eaten, 'carbs'),
      fat_g: dailyMean(eaten, 'fat'),
      fiber_g: dailyMean(eaten, 'fiber'),
      goalCalories: goalOf('goal_calories'),
      goalProtein: goalOf('goal_protein_g'),
      goalCarbs: goalOf('goal_carbs_g'),
      goalFat: goalOf('goal_fat_g'),
      goalFiber: goalOf('goal_fiber_g'),
    }
  })
}

const MOST_GOAL_DAYS = 1095

/** The days whose goals are read: those of the range, three years back at most. */
export function goalDays({ from, to }: DayRange): DayRange {
  const earliest = shiftIsoDate(to, -MOST_GOAL_DAYS)
  return { from: from > earliest ? from : earliest, to }
}

/** How far an amount was from its goal, in fixed steps of 5 and 15 percent. */
export function deviationTone(value: number | null, goal: number | null): 'on' | 'near' | 'off' | null {
  if (value === null || !goal) return null
  const missed = Math.abs(value - goal) * 100
  return missed <= 5 * goal ? 'on' : missed <= 15 * goal ? 'near' : 'off'
}

export const formatGoalDay = (day: IsoDay) => format(fromIsoDate(day), 'MMM d, yyyy')

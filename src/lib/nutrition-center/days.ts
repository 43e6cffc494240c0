import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { average } from '@/lib/base/numbers'
import { daysIntoWeek } from '@/lib/base/weekStart'
import { netCarbsFromTotal } from '@/lib/foods/carbDisplay'
import type { EffectiveMetricDay } from '@/lib/metrics/effectiveMetrics'
import type { GoalValues } from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

/** What was logged on one day. Macros are null when only the calories are known. */
export interface NutritionDay {
  date: IsoDay
  calories: number
  protein: number | null
  carbs: number | null
  fat: number | null
  fiber: number | null
  /** Litres; null when none was logged. */
  water: number | null
}

export const NUTRITION_METRIC_KEYS = [
  'sys-calories',
  'sys-protein',
  'sys-carbs',
  'sys-fats',
  'sys-fiber',
  'sys-water',
  'sys-hunger',
  'sys-satiety',
] as const

export type Macro = 'protein' | 'carbs' | 'fat' | 'fiber'

/** The goal that was in force on a day. */
export type GoalFor = (day: IsoDay) => GoalValues | null

/** Litres. */
export interface WaterTarget {
  low: number
  high: number
}

const FIELDS: Record<string, 'calories' | Macro> = {
  'sys-calories': 'calories',
  'sys-protein': 'protein',
  'sys-carbs': 'carbs',
  'sys-fats': 'fat',
  'sys-fiber': 'fiber',
}

interface DayEntry {
  metric_key: string
  recorded_date: IsoDay
  value: number | null
}

export const nutritionEntries = (days: EffectiveMetricDay[], today: IsoDay): DayEntry[] =>
  days
    .filter(({ date }) => date <= today)
    .flatMap(({ date: recorded_date, values }) =>
      Object.entries(values).map(([metric_key, { value }]) => ({ metric_key, recorded_date, value })),
    )

export function sumNutritionDays(entries: DayEntry[]): NutritionDay[] {
  const days = new Map<IsoDay, NutritionDay>()
  for (const { metric_key, recorded_date: date, value } of entries) {
    const day = days.get(date) ?? { date, calories: 0, protein: null, carbs: null, fat: null, fiber: null, water: null }
    days.set(date, day)
    const field = metric_key === 'sys-water' ? 'water' : FIELDS[metric_key]
    if (field && value !== null) day[field] = (day[field] ?? 0) + value
  }
  return [...days.values()].sort((a, b) => (a.date < b.date ? -1 : 1))
}

/** A day with only water is none of eating. */
export const loggedDays = (days: NutritionDay[]) => days.filter(({ calories }) => calories > 0)

/** The mean over the days on which it is known. */
export const dailyMean = (days: NutritionDay[], field: 'calories' | Macro) =>
  average(days.flatMap((day) => day[field] ?? []))

export interface WeekWindow {
  start: IsoDay
  end: IsoDay
  dates: IsoDay[]
  /** Those that are not in the future. */
  soFar: IsoDay[]
  isCurrent: boolean
}

/** The week of a day, or one before it. `weekStartsOn` counts from Sunday, 0. */
export function weekWindow(reference: Date, weekStartsOn: number, weeksBack = 0): WeekWindow {
  const today = toIsoDate(reference)
  const passed = daysIntoWeek(fromIsoDate(today).getDay(), weekStartsOn)
  const start = shiftIsoDate(today, -passed - 7 * weeksBack)
  const dates = Array.from({ length: 7 }, (_, at) => shiftIsoDate(start, at))
  const end = dates[6]!
  return { start, end, dates, soFar: dates.filter((date) => date <= today), isCurrent: start <= today && today <= end }
}

/** Weeks from the one with this day to that of today; negative for a day to come. */
export function weeksBackTo(day: IsoDay, today: IsoDay, weekStartsOn: number): number {
  const startOf = (date: IsoDay) => weekWindow(fromIsoDate(date), weekStartsOn).start
  return Math.round(daysBetween(startOf(day), startOf(today)) / 7)
}

/** Where a day's energy came from, as shares of one. */
export function macroEnergySplit({ protein, carbs, fiber, fat }: NutritionDay, basis: CarbDisplayBasis) {
  const netCarbs = netCarbsFromTotal(carbs ?? 0, fiber ?? 0, basis)
  const parts = { protein: (protein ?? 0) * 4, carbs: netCarbs * 4, fat: (fat ?? 0) * 9 }
  const sum = parts.protein + parts.carbs + parts.fat
  const share = (part: number) => (sum === 0 ? 0 : part / sum)
  return { protein: share(parts.protein), carbs: share(parts.carbs), fat: share(parts.fat) }
}

export const daysLoggedText = (logged: number, { soFar, isCurrent }: Pick<WeekWindow, 'soFar' | 'isCurrent'>) =>
  `${logged} of ${soFar.length} days logged${isCurrent && soFar.length < 7 ? ' so far' : ''}`

import type { IsoDay } from '@/lib/base/dates'
import { comparedUnit } from '@/lib/daily-data/units'
import { countsBefore, isNoWeight, type Measured, type MetricEntry, recordedIn } from '@/lib/metrics/entries'
import type { FoodLogEntry } from '@/lib/nutrition-center/foodLog'

/** A value that somebody recorded, or that follows from what the client logged elsewhere. */
export type DayEntry = Pick<MetricEntry, 'metric_key' | 'recorded_date' | 'value' | 'source_type'> &
  Partial<Pick<MetricEntry, 'unit' | 'keeps_unit' | 'updated_at'>> &
  LoggedFibre

/** The food log holds carbohydrate without its fibre, which therefore stands beside it. */
interface LoggedFibre {
  fiber?: number
}

interface DayValue extends LoggedFibre {
  value: number
  source: string
  /** What the client corrected. */
  auto_value?: number
  auto_source?: string
}

export type DayValues = Record<string, DayValue>

/**
 * The value in force of each metric on each day. What people recorded comes first: the coach's value, then the daily
 * log, a check-in, an import, the client's correction; what follows from logged food and workouts fills the rest.
 */
export function valuesByDay(recorded: DayEntry[], automatic: DayEntry[] = []): Map<IsoDay, DayValues> {
  const days = new Map<IsoDay, DayValues>()
  const chosen = new Map<string, DayEntry>()
  const valuesOf = (day: IsoDay) => days.get(day) ?? days.set(day, {}).get(day)!
  for (const entry of automatic) {
    if (entry.value !== null) {
      valuesOf(entry.recorded_date)[entry.metric_key] = {
        value: entry.value,
        source: entry.source_type,
        ...fibreOf(entry),
      }
    }
  }
  for (const entry of recorded) {
    if (entry.value === null || isNoWeight(entry.metric_key, entry.value)) continue
    if (comparableValue(entry.metric_key, entry.value, entry) === null) continue
    const place = `${entry.recorded_date} ${entry.metric_key}`
    const other = chosen.get(place)
    if (other && !countsBefore(entry, other)) continue
    chosen.set(place, entry)
  }
  for (const entry of chosen.values()) {
    const values = valuesOf(entry.recorded_date)
    const replaced = entry.source_type === 'client_correction' ? values[entry.metric_key] : undefined
    values[entry.metric_key] = {
      value: comparableValue(entry.metric_key, entry.value!, entry)!,
      source: entry.source_type,
      ...(replaced && { auto_value: replaced.value, auto_source: replaced.source, ...fibreOf(replaced) }),
    }
  }
  return days
}

const fibreOf = ({ fiber }: LoggedFibre) => (fiber === undefined ? {} : { fiber })

/**
 * Weights are compared in kilograms, and girths in centimetres, whatever a client's scales or a form ask for. Null where
 * nobody can say how much of what is compared 12 glasses are.
 */
export const comparableValue = (metric: string, value: number, measured: Measured): number | null =>
  recordedIn(value, measured, null, comparedUnit(metric, measured.unit))

export const FOOD_METRICS = {
  'sys-calories': 'kcal',
  'sys-protein': 'protein',
  'sys-carbs': 'carbs',
  'sys-fats': 'fat',
  'sys-fiber': 'fiber',
} as const

/**
 * What a client's logged food comes to on each day. A day of bare calorie numbers says nothing about macros, and one of
 * black coffee nothing about eating.
 */
export function foodValues(food: Pick<FoodLogEntry, 'logged_date' | 'nutrients_snapshot_json'>[]): DayEntry[] {
  const days = new Map<IsoDay, Record<string, number>>()
  for (const { logged_date, nutrients_snapshot_json: nutrients } of food) {
    const totals = days.get(logged_date) ?? {}
    days.set(logged_date, totals)
    for (const metric_key in FOOD_METRICS) {
      const amount = Number(nutrients?.[FOOD_METRICS[metric_key as keyof typeof FOOD_METRICS]]) || 0
      totals[metric_key] = (totals[metric_key] ?? 0) + amount
    }
  }
  return [...days].flatMap(([recorded_date, totals]) => {
    const hasMacros = ['sys-protein', 'sys-carbs', 'sys-fats'].some((key) => totals[key]! > 0)
    return Object.entries(totals)
      .filter(([metric_key, value]) => hasMacros || (metric_key === 'sys-calories' && value > 0))
      .map(([metric_key, value]) => ({
        metric_key,
        recorded_date,
        value,
        source_type: 'food_log',
        ...(metric_key === 'sys-carbs' && { fiber: totals['sys-fiber'] }),
      }))
  })
}

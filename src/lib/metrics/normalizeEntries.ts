import type { IsoDay } from '@/lib/base/dates'
import { roundTo } from '@/lib/base/numbers'
import { bySides, countsBefore, isNoWeight, type MetricEntry, recordedIn } from './entries'

/** The one value of a day that counts, in the unit in which it is read. */
export interface MetricChartEntry {
  id: string
  clientId: string
  metricKey: string
  date: IsoDay
  value?: number
  unit: string
  leftValue?: number
  rightValue?: number
  textValue?: string
  /** In place of a value that can't be told in the unit that is shown: it is in `unit`. */
  ownValue?: number
}

export interface NormalizeOptions {
  isBilateral?: boolean
  /** The metric's own unit, for entries that name none. */
  storedUnit?: string
  displayUnit?: string
  /** For numbers that were converted: 176.4 lb, stored as 80.01 kg, are not 176.39. */
  decimals?: number | null
  /** Answers without a number count too. */
  includeText?: boolean
}

/** One entry a day, the oldest first: of several sources the best one that says something. */
export function normalizeMetricEntries(entries: MetricEntry[], options: NormalizeOptions = {}): MetricChartEntry[] {
  const { isBilateral = false, includeText = false, storedUnit, displayUnit, decimals } = options

  const saysSomething = (entry: MetricEntry) =>
    isBilateral
      ? entry.left_value !== null || entry.right_value !== null
      : entry.value !== null || (includeText && Boolean(entry.text_value))

  const byDay = new Map<IsoDay, MetricEntry>()
  for (const recorded of entries) {
    const entry = bySides(recorded, isBilateral)
    if (!saysSomething(entry) || isNoWeight(entry.metric_key, entry.value)) continue
    const kept = byDay.get(entry.recorded_date)
    if (!kept || countsBefore(entry, kept)) byDay.set(entry.recorded_date, entry)
  }

  return [...byDay.values()]
    .sort((a, b) => (a.recorded_date < b.recorded_date ? -1 : 1))
    .map((entry) => {
      const converted = (value: number | null) => {
        if (value === null) return undefined
        const shown = displayUnit ? (recordedIn(value, entry, storedUnit, displayUnit) ?? undefined) : value
        return shown === undefined || shown === value || decimals == null ? shown : roundTo(shown, decimals)
      }
      const own = bySides(entry, false).value
      const keepsUnit = own !== null && displayUnit && recordedIn(own, entry, storedUnit, displayUnit) === null
      return {
        ...(keepsUnit && { ownValue: own }),
        id: entry.id,
        clientId: entry.client_id,
        metricKey: entry.metric_key,
        date: entry.recorded_date,
        value: converted(entry.value),
        unit: (!keepsUnit && displayUnit) || entry.unit || '',
        leftValue: converted(entry.left_value),
        rightValue: converted(entry.right_value),
        textValue: includeText ? (entry.text_value ?? undefined) : undefined,
      }
    })
}

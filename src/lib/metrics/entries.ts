import { average } from '@/lib/base/numbers'
import { inUnit } from '@/lib/daily-data/units'

/** One value of one metric on one day of a client. */
export interface MetricEntry {
  id: string
  client_id: string
  org_id: string
  metric_key: string
  /** "yyyy-MM-dd" */
  recorded_date: string
  value: number | null
  /** Metrics measured left and right have these instead of `value`. */
  left_value: number | null
  right_value: number | null
  text_value: string | null
  unit: string | null
  /** Its metric was measured in this unit then, and is in another one now that it can't be told in. */
  keeps_unit?: boolean
  source_type: MetricSource
  created_at?: string
  updated_at?: string
}

/** Who or what recorded a value; several may do so for one day. */
export type MetricSource = 'manual' | 'daily_log' | 'form_submission' | 'import' | (string & {})

/** Which of several values of one day counts: the lowest number wins, then the latest change. */
export const METRIC_SOURCE_PRIORITY: Record<string, number> = { manual: 0, daily_log: 1, form_submission: 2, import: 3 }

const sourcePriority = (source: string | null | undefined) => METRIC_SOURCE_PRIORITY[source ?? ''] ?? 9

type EntryAge = Pick<MetricEntry, 'source_type' | 'updated_at'>

/** Whether an entry counts before another one of the same metric and day. */
export function countsBefore(entry: EntryAge, other: EntryAge): boolean {
  const difference = sourcePriority(entry.source_type) - sourcePriority(other.source_type)
  return difference ? difference < 0 : (entry.updated_at ?? '') > (other.updated_at ?? '')
}

/** Nobody weighs nothing: a field that had to be filled in got a 0. */
export const isNoWeight = (metric: string, value: number | null) =>
  metric === 'sys-weight' && value !== null && value <= 0

/** What a recorded number is a number of. */
export type Measured = Partial<Pick<MetricEntry, 'unit' | 'keeps_unit'>>

/** A recorded number in the unit that is shown, not rounded; null when only its own unit says what it means. */
export const recordedIn = (
  value: number,
  { unit, keeps_unit }: Measured,
  storedUnit: string | null | undefined,
  shownUnit: string | null | undefined,
): number | null => inUnit(value, unit || storedUnit, shownUnit) ?? (keeps_unit ? null : value)

type Sides = Pick<MetricEntry, 'value' | 'left_value' | 'right_value'>

/**
 * A measurement as its metric is measured now. One number counts for both sides once these are told apart, and those of
 * both sides by their average when they no longer are.
 */
export function bySides<Entry extends Sides>(entry: Entry, isBilateral: boolean): Entry {
  const { value, left_value, right_value } = entry
  const sides = [left_value, right_value].filter((side) => side !== null && side !== undefined)
  if (isBilateral && value !== null && sides.length === 0) return { ...entry, left_value: value, right_value: value }
  if (!isBilateral && value === null && sides.length > 0) return { ...entry, value: average(sides) }
  return entry
}

/** The server may send numbers as text. Nothing stays nothing, and is no 0. */
export function toMetricNumber(value: unknown): number | null {
  return value === null || value === undefined || value === '' ? null : Number(value)
}

export const normalizeMetricEntry = (entry: MetricEntry): MetricEntry => ({
  ...entry,
  value: toMetricNumber(entry.value),
  left_value: toMetricNumber(entry.left_value),
  right_value: toMetricNumber(entry.right_value),
})

/** What a caller gives to have a value recorded; a missing day means the client's today. */
export type MetricEntryToSave = Pick<MetricEntry, 'metric_key'> &
  Partial<Omit<MetricEntry, 'id' | 'client_id' | 'created_at' | 'updated_at'>>

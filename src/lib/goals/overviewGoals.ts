import { roundTo } from '@/lib/base/numbers'
import { recordedIn } from '@/lib/metrics/entries'

/** What a client wants to reach beside the coaching phases: a line to tick off, or a metric's value. */
export interface ClientOverviewGoal {
  id: string
  org_id: string
  client_id: string
  goal_type: 'text' | 'metric'
  /** A text goal as typed, or the metric's name. */
  title: string
  created_by: string
  /** "yyyy-MM-dd" */
  deadline?: string | null
  metric_key?: string | null
  metric_name?: string | null
  unit?: string | null
  start_value?: number | null
  target_value?: number | null
  is_completed?: boolean
  updated_at: string
}

export type NewClientOverviewGoal = Pick<ClientOverviewGoal, 'org_id' | 'goal_type' | 'title'> &
  Partial<Omit<ClientOverviewGoal, 'id' | 'client_id' | 'updated_at'>>

/**
 * How far a value has come from the start to the target, from 0 to 100; null while one of the three is missing. Falling
 * targets count the same way.
 */
export function goalProgressPercent(
  start: number | null | undefined,
  target: number | null | undefined,
  current: number | null | undefined,
): number | null {
  if (start == null || target == null || current == null) return null
  const span = target - start
  if (span === 0) return 100
  return Math.min(100, Math.max(0, ((current - start) / span) * 100))
}

/** A newest recorded value and its unit. */
interface RecordedValue {
  metric_key: string
  recorded_date: string
  value: number | null
  unit: string | null
  keeps_unit?: boolean
}

const byLatestDay = (entries: RecordedValue[]) =>
  entries
    .filter((entry) => entry.value !== null)
    .toSorted((a, b) => (b.recorded_date ?? '').localeCompare(a.recorded_date ?? ''))

function valueIn(unit: string | null | undefined, entry: RecordedValue | undefined): number | null {
  if (!entry) return null
  // 203.5 lb are stored as 92.31 kg, and would come back as 203.51.
  const decimals = unit === 'lb' || unit === 'in' ? 1 : 2
  const value = recordedIn(entry.value as number, entry, unit, unit)
  return value === null ? null : roundTo(value, decimals)
}

/** The value recorded last, in the unit of the goal: pounds aren't measured against kilograms. */
export const latestValueIn = (unit: string | null | undefined, entries: RecordedValue[]): number | null =>
  valueIn(unit, byLatestDay(entries)[0])

/** A weight goes up and down by so much while it is held. */
export const HELD_WITHIN = 0.01

/** Where a metric's goal stands. One that was set before anything was recorded starts from the first value since. */
export function measureGoal(
  { goal_type, unit, start_value, target_value }: Omit<NewClientOverviewGoal, 'org_id' | 'title'>,
  entries: RecordedValue[],
): { current: number | null; progress: number | null } {
  if (goal_type !== 'metric') return { current: null, progress: null }
  const recorded = byLatestDay(entries)
  const current = valueIn(unit, recorded[0])
  const start = start_value ?? valueIn(unit, recorded.at(-1))
  // Where nothing is to change, the goal is reached as long as it is held.
  const isLost =
    start === target_value && current !== null && Math.abs(current - start!) > Math.abs(start!) * HELD_WITHIN
  return { current, progress: isLost ? 0 : goalProgressPercent(start, target_value, current) }
}

/** "72.5 kg" */
export const formatValueWithUnit = (value: number, unit?: string | null) =>
  [value.toLocaleString('en-US', { maximumFractionDigits: 2 }), unit].filter(Boolean).join(' ')

export const formatValueOrDash = (value: number | null | undefined, unit?: string | null) =>
  value == null ? '-' : formatValueWithUnit(value, unit)

import { type MetricSlot, metricTypeOfSlot, SHOWN_METRIC_TYPES } from '@/lib/workout/metrics'
import type { WorkoutSection } from '@/lib/workout/records'
import type { ProgressionValues } from '../records'

const PLAIN_FIELDS = ['sets', 'rest', 'tempo', 'progression']
const METRIC_SLOTS: MetricSlot[] = [1, 2, 3]

/** What a client's session changes of its workout, by exercise row: "sets", "metric1", "rest". */
export type SessionOverrides = Record<string, Record<string, string>>

/**
 * The values of one week or cycle as a session carries them. The value of a metric counts only while its slot still
 * holds that metric.
 */
export function sessionOverrides(
  sections: WorkoutSection[] | null | undefined,
  values: ProgressionValues[string] | undefined,
): SessionOverrides | null {
  const overrides: SessionOverrides = {}
  const rows = values
    ? (sections ?? []).flatMap(({ groups }) => (groups ?? []).flatMap((group) => group.exercises ?? []))
    : []
  for (const row of rows) {
    const cell = values?.[row.id]
    if (!cell) continue
    const own: Record<string, string> = {}
    for (const key of PLAIN_FIELDS) if (cell[key]) own[key] = cell[key]
    for (const slot of METRIC_SLOTS) {
      const type = metricTypeOfSlot(row, slot) || SHOWN_METRIC_TYPES[slot]
      const value = cell[`metric${slot}:${type}`] ?? cell[`metric${slot}`] ?? (slot === 1 ? cell.reps_text : undefined)
      if (value) own[`metric${slot}`] = value
    }
    if (Object.keys(own).length > 0) overrides[row.id] = own
  }
  return Object.keys(overrides).length > 0 ? overrides : null
}

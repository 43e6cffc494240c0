import { parseIntegerInput } from '@/lib/base/numbers'
import { isProgressionMetric, type MetricSlot, metricTypeOfSlot, SHOWN_METRIC_TYPES } from '@/lib/workout/metrics'
import type { ExerciseRow, WorkoutSection } from '@/lib/workout/records'
import type { CellOverrides, ProgressionValues } from '../records'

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
    const own = overridesOfRow(row, values?.[row.id])
    if (own) overrides[row.id] = own
  }
  return Object.keys(overrides).length > 0 ? overrides : null
}

function overridesOfRow(row: ExerciseRow, cell: CellOverrides | undefined): SessionOverrides[string] | null {
  if (!cell) return null
  const own: Record<string, string> = {}
  for (const key of PLAIN_FIELDS) if (cell[key]) own[key] = cell[key]
  for (const slot of METRIC_SLOTS) {
    const type = metricTypeOfSlot(row, slot) || SHOWN_METRIC_TYPES[slot]
    const value = cell[`metric${slot}:${type}`] ?? cell[`metric${slot}`] ?? (slot === 1 ? cell.reps_text : undefined)
    if (value) own[`metric${slot}`] = value
  }
  return Object.keys(own).length > 0 ? own : null
}

/** The columns, weeks or cycles, whose values a change to the exercise doesn't reach. */
export const columnsWithOwnValues = (row: ExerciseRow, values: ProgressionValues): number[] =>
  Object.keys(values)
    .map(Number)
    .filter((column) => overridesOfRow(row, values[column]?.[row.id]))

/** The sections as they are asked for on a session's day. */
export function withSessionOverrides(
  sections: WorkoutSection[],
  overrides: SessionOverrides | null | undefined,
): WorkoutSection[] {
  if (!overrides) return sections
  return sections.map((section) => ({
    ...section,
    groups: (section.groups ?? []).map((group) => ({
      ...group,
      exercises: (group.exercises ?? []).map((row) => withOverride(row, overrides[row.id])),
    })),
  }))
}

function withOverride(row: ExerciseRow, own: SessionOverrides[string] | undefined): ExerciseRow {
  if (!own) return row
  const changed = { ...row, setsCount: parseIntegerInput(own.sets ?? '') ?? row.setsCount }
  for (const slot of METRIC_SLOTS) if (own[`metric${slot}`]) changed[`metric${slot}Value`] = own[`metric${slot}`]!
  const rule = ([2, 3] as const).find((slot) => isProgressionMetric(metricTypeOfSlot(row, slot)))
  // The client reads these also where the workout hides its own.
  if (own.progression && rule)
    Object.assign(changed, { [`metric${rule}Value`]: own.progression, [`hiddenMetric${rule}`]: false })
  if (own.rest) Object.assign(changed, { restTime: own.rest, hiddenRest: false })
  return { ...changed, tempo: own.tempo ?? row.tempo }
}

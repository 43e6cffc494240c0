import type { ExerciseRow } from './records'

/** What a metric slot of an exercise row can hold. */
export const SET_METRIC_TYPES = [
  { value: 'reps', label: 'Reps' },
  { value: 'rir', label: 'RIR' },
  { value: 'rpe', label: 'RPE' },
  { value: 'percent_1rm', label: '%1RM' },
  { value: 'load', label: 'Load' },
  { value: 'bar_speed_zone', label: 'Bar Speed Zone' },
  { value: 'time', label: 'Time' },
  { value: 'speed', label: 'Speed' },
  { value: 'distance', label: 'Distance' },
  { value: 'calories', label: 'Calories' },
  { value: 'heart_rate', label: 'Heart Rate' },
  { value: 'other', label: 'Other' },
  { value: 'progression', label: 'Progress' },
] as const

export type MetricSlot = 1 | 2 | 3
export type SetMetricOption = (typeof SET_METRIC_TYPES)[number]

export const SET_METRIC_LABELS: Record<string, string> = Object.fromEntries(
  SET_METRIC_TYPES.map(({ value, label }) => [value, label]),
)

export const isProgressionMetric = (type: string | null | undefined) => type === 'progression'

export const SECONDARY_SET_METRICS: readonly SetMetricOption[] = SET_METRIC_TYPES.filter(
  ({ value }) => !isProgressionMetric(value),
)

export const metricTypeOfSlot = (row: ExerciseRow, slot: MetricSlot) => row[`metric${slot}Type`]
export const metricValueOfSlot = (row: ExerciseRow, slot: MetricSlot) => row[`metric${slot}Value`]

/** What a slot shows while it has no type of its own. */
export const SHOWN_METRIC_TYPES: Record<MetricSlot, string> = { 1: 'reps', 2: 'rir', 3: 'rpe' }

export function shownMetricLabel(type: string | undefined, slot: MetricSlot): string {
  const shown = type || SHOWN_METRIC_TYPES[slot]
  return SET_METRIC_LABELS[shown] ?? shown
}

/** Another metric empties the value of slots 1 and 2; slot 3 keeps it. */
export function withMetricType(row: ExerciseRow, slot: MetricSlot, type: string): Partial<ExerciseRow> {
  const isSame = type === (metricTypeOfSlot(row, slot) || SHOWN_METRIC_TYPES[slot])
  return { [`metric${slot}Type`]: type, ...(slot === 3 || isSame ? {} : { [`metric${slot}Value`]: '' }) }
}

/** Shows slot 2 again with another metric, or gives the row a third one. */
export const withAddedMetric = (row: ExerciseRow, slot: 2 | 3, type: string): Partial<ExerciseRow> =>
  slot === 2
    ? { hiddenMetric2: false, metric2Type: type }
    : { hiddenMetric3: false, metric3Type: type, metric3Value: row.metric3Type ? row.metric3Value : '' }

/** The choices of a slot. At most one of the slots 2 and 3 holds the progression rule, and slot 1 never does. */
export function setMetricTypeOptions(
  slot: MetricSlot,
  {
    sampleMode,
    currentType,
    otherSlotType,
  }: { sampleMode?: boolean; currentType?: string | null; otherSlotType?: string | null } = {},
): readonly SetMetricOption[] {
  if (slot === 1 || sampleMode) return SECONDARY_SET_METRICS
  const mayProgress = isProgressionMetric(currentType) || !isProgressionMetric(otherSlotType)
  return mayProgress ? SET_METRIC_TYPES : SECONDARY_SET_METRICS
}

export function setMetricOptions(row: ExerciseRow, slot: 2 | 3, sampleMode = false) {
  return setMetricTypeOptions(slot, {
    sampleMode,
    currentType: metricTypeOfSlot(row, slot),
    otherSlotType: metricTypeOfSlot(row, slot === 2 ? 3 : 2),
  })
}

export interface SetMetricPart {
  label: string | null
  value: string
}

/** One metric as previews write it; nothing for an empty one and for the progression rule. */
export function toSetMetricPart(
  type: string | null | undefined,
  value: string | null | undefined,
): SetMetricPart | null {
  const text = value?.trim()
  if (!type || !text || isProgressionMetric(type)) return null
  return { label: type === 'reps' ? null : (SET_METRIC_LABELS[type] ?? type), value: text }
}

export const formatMetricPart = ({ label, value }: SetMetricPart) => (label ? `${label} ${value}` : value)

/** The row's progression rule, where it is shown. Rows of timed sections have none. */
export function visibleSetMetric(
  row: ExerciseRow,
  { timed, showMetric2, showMetric3 }: { timed?: boolean; showMetric2?: boolean; showMetric3?: boolean } = {},
): { slot: 2 | 3; value: string } | null {
  if (timed) return null
  if (isProgressionMetric(row.metric2Type) && !row.hiddenMetric2 && showMetric2 !== false) {
    return { slot: 2, value: row.metric2Value ?? '' }
  }
  if (isProgressionMetric(row.metric3Type) && !row.hiddenMetric3 && showMetric3 !== false) {
    return { slot: 3, value: row.metric3Value ?? '' }
  }
  return null
}

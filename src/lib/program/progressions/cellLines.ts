/*
 * Turns an editable row, with or without the overrides of one week or cycle, into short display
 * lines. Sets and amount make up the first line and the second and third metrics follow, each
 * taking the cell's value before the workout's. Rest and tempo come last, and only from the cell;
 * baseSummary passes no cell, so its text has neither.
 */
import { setsSchemeTotal } from '@/lib/workout/setsScheme'
import type { CellOverrides } from '../records'
import type { EditableRow, FieldKey } from './rows'
import { effectiveValue, readOverride } from './values'

/** Metrics whose number says nothing without their name. */
const NAMED_METRICS = ['rir', 'rpe', 'percent_1rm', 'bar_speed_zone', 'other']

/** What a row asks for in a week or cycle, in short lines; without a cell, what the workout itself asks for. */
export function progressionCellLines(row: EditableRow, cell?: CellOverrides): string[] {
  const fieldOf = (key: FieldKey) => row.fields.find((field) => field.key === key)
  const shown = (key: FieldKey) => {
    const field = fieldOf(key)
    return field ? effectiveValue(cell, field) : ''
  }

  const amount = shown('metric1')
  const isReps = fieldOf('metric1')?.metricType === 'reps'
  // "3x8 | 2x10" names its sets itself.
  const sets = isReps && setsSchemeTotal(amount) !== null ? '' : shown('sets')
  const setsLabel = fieldOf('sets')?.label.toLowerCase() ?? 'sets'
  const first =
    sets && amount
      ? `${sets}×${isReps ? '' : ' '}${amount}`
      : sets
        ? `${sets} ${sets === '1' ? setsLabel.replace(/s$/, '') : setsLabel}`
        : amount || '—'

  const lines = [first]
  for (const key of ['metric2', 'metric3'] as const) {
    const value = shown(key)
    const field = fieldOf(key)
    if (value) lines.push(NAMED_METRICS.includes(field?.metricType ?? '') ? `${field!.label} ${value}` : value)
  }

  const own = (['rest', 'tempo'] as const).flatMap((key) => {
    const field = fieldOf(key)
    // Reads only the cell's own value, without falling back to the base, so a rest set by the
    // workout itself adds nothing here.
    const value = field && readOverride(cell, field)
    return value ? `${key} ${value}` : []
  })
  if (own.length === 0) return lines
  // Joins rest and tempo to the last metric line, as in "RIR 2 · rest 2 min"; when only the first
  // line exists they get their own, which keeps "1 set" apart.
  return lines.length > 1 ? [...lines.slice(0, -1), [lines.at(-1), ...own].join(' · ')] : [...lines, own.join(' · ')]
}

/** "3×8 @ RIR 2" */
export function baseSummary(row: EditableRow): string {
  const [first, ...others] = progressionCellLines(row)
  return others.length > 0 ? `${first} @ ${others.join(' · ')}` : first!
}

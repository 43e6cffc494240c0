import { roundTo } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { convertUnit, displayUnitFor } from '@/lib/daily-data/units'
import { clockOfMinutes } from '@/lib/daily-data/valueTexts'
import { isNumeric, isScaleInput } from './chart/metricChartModel'
import { valueSpecFor } from './chart/valueTexts'
import { bySides, type MetricEntry, recordedIn } from './entries'

/*
 * A value that a coach enters for a client: typed in the unit that is shown, stored in the metric's own.
 */

/** What a coach can type: an amount, a rating, a clock time. */
export const canBeEntered = (metric: Pick<OrgMetric, 'input_type'>) => isNumeric(metric) || isClockMetric(metric)

/** Of a number that names no unit: it is in the metric's. */
const OWN_UNIT = { unit: null }

export type EntryField = 'value' | 'left_value' | 'right_value'

export const entryFieldsOf = ({ is_bilateral }: Pick<OrgMetric, 'is_bilateral'>): EntryField[] =>
  is_bilateral ? ['left_value', 'right_value'] : ['value']

/** The numbers that somebody typed, as they are shown; times are minutes after midnight. */
export type TypedValues = Partial<Record<EntryField, number | null>>

export const isClockMetric = ({ input_type }: Pick<OrgMetric, 'input_type'>) => input_type === 'time'

export const entryDecimals = ({ decimal_places, input_type }: OrgMetric) =>
  decimal_places ?? (isScaleInput(input_type) ? 0 : 1)

/** For steps and the like "8,500" and "8.500" are thousands. Ratings may still be typed with a half. */
export const isCount = (metric: OrgMetric) => metric.input_type === 'number' && entryDecimals(metric) === 0

/** What charts write as "7:30" may be typed so. */
export const isDuration = (metric: OrgMetric) => valueSpecFor(metric).format === 'hm'

/** The unit in which a coach reads and types; none for times, and ratings say theirs themselves. */
export function entryUnit(metric: OrgMetric, system: UnitSystem): string {
  const unit = isClockMetric(metric) ? '' : displayUnitFor(metric.unit, system)
  return unit.startsWith('/') ? '' : unit
}

type StoredValue = Pick<MetricEntry, EntryField | 'unit' | 'keeps_unit'>

type Measured = Pick<StoredValue, 'unit' | 'keeps_unit'>

/** A stored number as it is shown; null when it can't be told in the metric's unit. */
function shownNumber(metric: OrgMetric, value: number | null, entry: Measured, system: UnitSystem) {
  if (value === null || isClockMetric(metric)) return value
  const shown = recordedIn(value, entry, metric.unit, displayUnitFor(metric.unit, system))
  return shown === null ? null : roundTo(shown, entryDecimals(metric))
}

const shownText = (metric: OrgMetric, value: number | null, entry: Measured, system: UnitSystem) => {
  const number = shownNumber(metric, value, entry, system)
  if (number === null) return value === null ? null : `${value} ${entry.unit}`
  return isClockMetric(metric) ? clockOfMinutes(number) : String(number)
}

/** What is entered now: what was typed, and for the rest what the coach stored before. */
export function valueInForce(
  metric: OrgMetric,
  field: EntryField,
  typed: TypedValues,
  stored: StoredValue | undefined,
  system: UnitSystem,
): number | null {
  const own = typed[field]
  return own === undefined ? shownNumber(metric, stored?.[field] ?? null, stored ?? OWN_UNIT, system) : own
}

/**
 * The values to store. One that was left alone is sent back as it was stored, in its own unit: converted to and fro, it
 * would drift.
 */
export function entryToStore(
  metric: OrgMetric,
  typed: TypedValues,
  stored: StoredValue | undefined,
  system: UnitSystem,
): StoredValue {
  const fields = entryFieldsOf(metric)
  const isKept = (field: EntryField) =>
    typed[field] === undefined && stored != null && shownNumber(metric, stored[field], stored, system) !== null
  const unit = (fields.some(isKept) && stored?.unit) || metric.unit || null
  const storedNumber = (field: EntryField) => {
    if (!fields.includes(field)) return null
    const own = typed[field]
    if (own === undefined) return isKept(field) ? stored![field] : null
    if (own === null || isClockMetric(metric)) return own
    return roundTo(convertUnit(own, displayUnitFor(metric.unit, system), unit), Math.max(entryDecimals(metric), 2))
  }
  return {
    value: storedNumber('value'),
    left_value: storedNumber('left_value'),
    right_value: storedNumber('right_value'),
    unit,
  }
}

/** Says from where to where a metric goes, when a value lies outside. */
export function outOfRange(metric: OrgMetric, entry: StoredValue, system: UnitSystem): string | null {
  const { min_value: min, max_value: max } = metric
  const shown = (value: number | null) => shownText(metric, value, OWN_UNIT, system)
  const isOutside = entryFieldsOf(metric).some((field) => {
    const value = entry[field]
    if (value === null) return false
    const inOwnUnit = isClockMetric(metric) ? value : convertUnit(value, entry.unit, metric.unit)
    const beyond = [min !== null && inOwnUnit < min && min, max !== null && inOwnUnit > max && max]
    // The bound itself may be typed as it is told, although it was rounded for that.
    return beyond.some((bound) => bound !== false && shown(inOwnUnit) !== shown(bound))
  })
  if (!isOutside) return null
  const unit = entryUnit(metric, system)
  return `${metric.name} goes from ${shown(min) ?? 'any'} to ${shown(max) ?? 'any'}${unit && ` ${unit}`}.`
}

const SOURCE_LABELS: Record<string, string> = {
  daily_log: 'daily log',
  form_submission: 'check-in',
  import: 'import',
  manual: 'coach',
}

/** "81.5 (daily log), 81.2 (check-in)": what others recorded that day, as the fields would show it. */
export function alsoRecorded(metric: OrgMetric, entries: MetricEntry[], system: UnitSystem): string {
  return entries
    .map((entry) => bySides(entry, metric.is_bilateral))
    .filter((entry) =>
      entryFieldsOf(metric).some(
        (field) =>
          entry[field] !== null &&
          // The coach's own value stands in the field, unless it is in another unit.
          (entry.source_type !== 'manual' || shownNumber(metric, entry[field], entry, system) === null),
      ),
    )
    .map((entry) => {
      const text = (field: EntryField) => shownText(metric, entry[field], entry, system)
      const value = metric.is_bilateral
        ? `L ${text('left_value') ?? '-'} / R ${text('right_value') ?? '-'}`
        : text('value')
      return `${value} (${SOURCE_LABELS[entry.source_type] ?? entry.source_type})`
    })
    .join(', ')
}

/** "23:30" as minutes after midnight; null when the text is no time. */
export function clockToMinutes(text: string): number | null {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(text.trim()) ?? []
  return hours === undefined ? null : Number(hours) * 60 + Number(minutes)
}

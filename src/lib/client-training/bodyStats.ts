import { roundTo } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { convertUnit, displayUnitFor } from '@/lib/daily-data/units'
import { bySides, countsBefore, type MetricEntry, type MetricEntryToSave, recordedIn } from '@/lib/metrics/entries'

/** The numbers of one metric on one day; a metric measured on both sides has no `value`. */
export type BodyStat = Partial<Record<'value' | 'left_value' | 'right_value', number | null>>
export type BodyStatField = keyof BodyStat

export const fieldsOfMetric = ({ is_bilateral }: Pick<OrgMetric, 'is_bilateral'>): BodyStatField[] =>
  is_bilateral ? ['left_value', 'right_value'] : ['value']

const BODY_CATEGORIES = ['body_composition', 'body_measurements']

/** Whether it can be asked for in a body check. */
export const isBodyMetric = ({ category }: Pick<OrgMetric, 'category'>) => BODY_CATEGORIES.includes(category)

/** What counts of each metric among a day's entries: what was recorded by hand comes first. */
export function storedStats(entries: MetricEntry[]): Map<string, MetricEntry> {
  const found = new Map<string, MetricEntry>()
  for (const entry of entries) {
    const other = found.get(entry.metric_key)
    if (!other || countsBefore(entry, other)) found.set(entry.metric_key, entry)
  }
  return found
}

/** A stored number as the coach reads it. */
export function shownStat(
  metric: OrgMetric,
  stored: MetricEntry | undefined,
  field: BodyStatField,
  system: UnitSystem,
): number | null {
  const value = stored ? bySides(stored, metric.is_bilateral)[field] : null
  if (value === null) return null
  const shown = recordedIn(value, stored!, metric.unit, displayUnitFor(metric.unit, system))
  return shown === null ? null : roundTo(shown, metric.decimal_places ?? 1)
}

/**
 * The entries to save: those of the metrics that the coach has changed. `typed` holds that, in the units shown. The other
 * side of a measurement is sent as it is stored: rounded and converted back, each save would shift it.
 */
export function entriesOfStats(
  metrics: OrgMetric[],
  stored: Map<string, MetricEntry>,
  typed: Record<string, BodyStat>,
  system: UnitSystem,
): (Pick<MetricEntryToSave, 'metric_key' | 'unit'> & BodyStat)[] {
  return metrics.flatMap((metric) => {
    const found = stored.get(metric.key)
    const entry = found && bySides(found, metric.is_bilateral)
    const changed = (field: BodyStatField) => {
      const value = typed[metric.key]?.[field]
      return value === shownStat(metric, entry, field, system) ? undefined : value
    }
    const numberOf = (field: BodyStatField): number | null => {
      const value = changed(field)
      if (value === undefined) {
        const before = entry?.[field] ?? null
        return before === null ? null : recordedIn(before, entry!, metric.unit, metric.unit)
      }
      return value === null ? null : roundTo(convertUnit(value, displayUnitFor(metric.unit, system), metric.unit), 2)
    }
    const fields = fieldsOfMetric(metric)
    if (fields.every((field) => changed(field) === undefined)) return []
    const numbers = Object.fromEntries(fields.map((field) => [field, numberOf(field)]))
    if (Object.values(numbers).every((value) => value === null)) return []
    return { metric_key: metric.key, unit: metric.unit, value: null, ...numbers }
  })
}

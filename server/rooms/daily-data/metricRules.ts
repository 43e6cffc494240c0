import { pluralize } from '@/lib/base/text'
import { ratingScaleMax } from '@/lib/daily-data/metricCatalog'
import { SUBJECTIVE_METRIC_KEYS } from '@/lib/daily-data/orgMetrics'
import { inUnit } from '@/lib/daily-data/units'
import { conflict, invalid } from '../../errors'
import type { Store } from '../../store'
import { allowMinute } from '../../store/timeLimit'
import { type MetricEntryRow, metricEntries } from '../metrics/entries'
import { habitEntries, type OrgHabitRow, type OrgMetricRow, orgMetrics } from './records'

const RANGES = [
  ['min_value', 'max_value'],
  ['range_good_min', 'range_good_max'],
  ['range_bad_min', 'range_bad_max'],
] as const

/** The changes with what follows from them, once they make sense together with what is stored. */
export function checkMetric(store: Store, changes: Partial<OrgMetricRow>, before?: OrgMetricRow) {
  const metric = { ...before, ...changes }
  if (changes.name && changes.name.toLowerCase() !== before?.name.toLowerCase()) {
    const name = changes.name.toLowerCase()
    const isTaken = store
      .list(orgMetrics, { org_id: metric.org_id! })
      .some((one) => one.id !== before?.id && one.name.toLowerCase() === name)
    if (isTaken) throw invalid('name', 'A metric with this name already exists.')
  }
  for (const [from, to] of RANGES) {
    const [low, high] = [metric[from], metric[to]]
    if (low != null && high != null && low > high) throw invalid(from, 'The lower number of a range comes first.')
  }
  return { ...changes, ...switchedScale(changes, before) }
}

/**
 * A rating has the bounds of its scale. A built-in one keeps those from 1 to 10, also when it is called a scale of 5 or
 * a "Yes / No": the daily log asks for it out of 10 all the same, and every value would be read on the wrong scale.
 */
function switchedScale({ input_type }: Partial<OrgMetricRow>, before?: OrgMetricRow) {
  if (!before || !input_type || input_type === before.input_type) return {}
  if (SUBJECTIVE_METRIC_KEYS.includes(before.key)) return { min_value: 1, max_value: 10, unit: '/10' }
  const top = input_type === 'scale' ? 10 : (ratingScaleMax(input_type) ?? null)
  return { min_value: top && 1, max_value: top }
}

/**
 * A metric gets another unit, and what is recorded keeps the one that it was recorded in. Where it can't be told in the new
 * one, as with pieces and grams, it goes on showing its own.
 */
export function keepUnits(store: Store, before: OrgMetricRow, { org_id, key, unit }: OrgMetricRow) {
  const was = before.unit
  if (!was || !unit || was === unit || was.startsWith('/') || unit.startsWith('/')) return
  allowMinute()
  const keeps_unit = inUnit(1, was, unit) === null
  if (keeps_unit) store.update(orgMetrics, before.id, { has_other_units: true })
  // Nobody has typed these units: they are no words that this change replaces unseen.
  const put = (entry: MetricEntryRow) =>
    store.watchReplaced(
      () => {},
      () => store.put(metricEntries, entry),
    )
  for (const entry of store.list(metricEntries, { org_id, metric_key: key })) {
    if (entry.keeps_unit) continue
    // One whose unit nobody could tell was read in the metric's.
    const own = entry.unit && inUnit(1, entry.unit, was) !== null ? entry.unit : was
    if (keeps_unit || own !== entry.unit) put({ ...entry, unit: own, ...(keeps_unit && { keeps_unit }) })
  }
}

/** Values without their metric or habit would be numbers that nothing explains. */
export function refuseWithValues(store: Store, { org_id, key, name }: OrgMetricRow | OrgHabitRow) {
  const count =
    store.count(metricEntries, { org_id, metric_key: key }) + store.count(habitEntries, { org_id, habit_key: key })
  if (count > 0) throw conflict(`"${name}" has ${pluralize(count, 'recorded value')}, which would lose their meaning.`)
}

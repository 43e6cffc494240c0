import { z } from 'zod'
import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import {
  freeMetricName,
  NUTRITION_CONSUMED_KEY,
  nutritionConsumedMetric,
  RETIRED_METRIC_CATEGORIES,
  systemMetricRows,
} from '@/lib/daily-data/orgMetrics'
import { chartKindOptions } from '@/lib/metrics/chart/metricChartModel'
import { memberOf } from '../../access'
import { route } from '../../app'
import { conflict, forbidden, invalid } from '../../errors'
import { typedNumber } from '../../fields'
import { organisationAsked, resource } from '../../resource'
import { whenPutBack } from '../../undo'
import { refuseWhileUsed, spreadLibraryMetric } from './libraryUse'
import { checkMetric, keepUnits, refuseWithValues } from './metricRules'
import { type OrgMetricRow, orgMetrics } from './records'

const places = new Map(SYSTEM_METRICS.map((metric, index) => [metric.key, index]))
const placeOf = (metric: OrgMetricRow) => places.get(metric.key) ?? SYSTEM_METRICS.length

const number = typedNumber.nullish()

const fields = {
  key: z.string().min(1).max(200),
  name: z.string().trim().min(1, 'Please give the metric a name.').max(255),
  category: z.string().max(100).default('custom'),
  unit: z.string().max(40).nullish(),
  input_type: z.string().max(100).default('number'),
}
const defaults = () => ({ description: null, decimal_places: null, min_value: null, max_value: null })

resource<OrgMetricRow>({
  path: '/org-metrics',
  of: orgMetrics,
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    ...fields,
    is_bilateral: z.boolean().default(false),
    description: z.string().max(2000).nullish(),
    decimal_places: z.number().int().min(0).max(6).nullish(),
    chart_kind: z.enum(chartKindOptions.map(({ value }) => value)).nullish(),
    is_inverted: z.boolean().nullish(),
    min_value: number,
    max_value: number,
    range_good_min: number,
    range_good_max: number,
    range_bad_min: number,
    range_bad_max: number,
  }),
  defaults,
  notStored: ['is_system'],
  unique: ['key'],
  // Built-in metrics keep their order, the coaches' own follow as they were made.
  present: (metrics, call) => [
    ...metrics.toSorted((a, b) => placeOf(a) - placeOf(b)),
    // Everybody has it and nobody can change it, so it is listed without being stored.
    ...(call.request.method === 'GET' ? [nutritionConsumedMetric(organisationAsked(call))] : []),
  ],
  write: 'coach',
  beforeWrite: (changes, call, before) => {
    const isBuiltIn = changes.key?.startsWith('sys-') || changes.key === NUTRITION_CONSUMED_KEY
    if (!before && isBuiltIn) throw invalid('key', 'This key is kept for built-in metrics.')
    // Recorded values are found by the key: it stays.
    return {
      ...checkMetric(call.store, changes, before),
      key: before?.key ?? changes.key,
      is_system: before?.is_system ?? false,
    }
  },
  afterWrite: (metric, { store }, before) => {
    if (!before) return
    keepUnits(store, before, metric)
    if (metric.in_library) spreadLibraryMetric(store, metric)
  },
  beforeRemove: (metric, call) => {
    if (metric.is_system) throw forbidden('Built-in metrics cannot be deleted.')
    refuseWhileUsed(call.store, metric)
    refuseWithValues(call.store, metric)
  },
  undoable: true,
})
whenPutBack(orgMetrics, (metric, { store }) => {
  // Both would show the same values.
  if (store.count(orgMetrics, { org_id: metric.org_id, key: metric.key }))
    throw conflict('It has been made anew since.')
  checkMetric(store, metric)
  return metric
})

const questionMetric = z.object({ org_id: z.string(), ...fields, min_value: number, max_value: number })

/**
 * The metric that a question of a form feeds, made unless it is there. Whoever may edit forms may do so. Another metric of
 * the same name must not keep the form from being saved, so this one gets a name that is free.
 */
route('POST', '/org-metrics/for-question', 'can_respond_check_ins', (call) => {
  const wanted = questionMetric.parse(call.body)
  memberOf(call, wanted.org_id)
  const known = call.store.list(orgMetrics, { org_id: wanted.org_id })
  const made = known.find(({ key }) => key === wanted.key)
  if (made) return made
  const metric = { ...defaults(), ...wanted, name: freeMetricName(wanted.name, known), is_system: false }
  return call.store.insert(orgMetrics, { ...metric, ...checkMetric(call.store, metric) } as OrgMetricRow)
})

const seedBody = z.object({ metrics: z.array(z.object({ org_id: z.string(), key: z.string() })).max(500) })

/** Brings in built-in metrics that are missing. What coaches changed on the others stays. */
route('POST', '/org-metrics/seed', 'member', (call) => {
  const { metrics } = seedBody.parse(call.body)
  for (const orgId of new Set(metrics.map((metric) => metric.org_id))) {
    memberOf(call, orgId)
    const wanted = new Set(metrics.filter((metric) => metric.org_id === orgId).map((metric) => metric.key))
    const held = new Map(call.store.list(orgMetrics, { org_id: orgId }).map((metric) => [metric.key, metric]))
    for (const row of systemMetricRows(orgId).filter(({ key }) => wanted.has(key))) {
      const existing = held.get(row.key)
      if (!existing) call.store.insert(orgMetrics, row as OrgMetricRow)
      else if (RETIRED_METRIC_CATEGORIES.includes(existing.category)) {
        call.store.update(orgMetrics, existing.id, { category: row.category })
      }
    }
  }
  return null
})

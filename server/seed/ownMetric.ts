import { type OrgMetricRow, orgMetrics } from '../rooms/daily-data/records'
import type { Practice } from './practice'

/** Stores a metric of the coach's own; what isn't given is as the editor leaves it. */
export const seedOwnMetric = (
  { store, orgId }: Pick<Practice, 'store' | 'orgId'>,
  metric: Pick<OrgMetricRow, 'key' | 'name' | 'category'> & Partial<OrgMetricRow>,
) =>
  store.insert(orgMetrics, {
    input_type: 'number',
    unit: null,
    is_bilateral: false,
    is_system: false,
    description: null,
    decimal_places: null,
    min_value: null,
    max_value: null,
    ...metric,
    org_id: orgId,
  } as OrgMetricRow)

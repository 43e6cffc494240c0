import { useUpdateOrgMetric } from '@/hooks/daily-data/useOrgMetrics'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { pickedChartKind } from '@/lib/metrics/chart/metricChartModel'

/** Changes how a coach's own metric is drawn, for every client. Picking the kind that it has changes nothing. */
export function usePickChartKind(metric: OrgMetric): (kind: string) => void {
  const { mutate } = useUpdateOrgMetric('Could not change the chart')
  return (kind) => {
    if (kind === pickedChartKind(metric)) return
    mutate({ id: metric.id, orgId: metric.org_id, updates: { chart_kind: kind } })
  }
}

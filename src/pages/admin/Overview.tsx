/*
 * Loads one overview and shares it among the figures, the charts and the lists, so that all three
 * describe the same moment. The subtitle tells how old that reply is.
 */
import { useQuery } from '@tanstack/react-query'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { AdminQuery } from '@/components/admin/kit/AdminQuery'
import { operatorPage } from '@/components/admin/operatorPage'
import { OverviewCharts } from '@/components/admin/overview/OverviewCharts'
import { OverviewFigures } from '@/components/admin/overview/OverviewFigures'
import { OverviewLists } from '@/components/admin/overview/OverviewLists'
import { adminOverviewQuery } from '@/lib/admin/cache'
import { formatAgo } from '@/lib/admin/format'

/** The operator's first page: the whole platform at a glance, read again every minute. */
export default operatorPage(function Overview() {
  const query = useQuery(adminOverviewQuery())
  // dataUpdatedAt is 0 as long as nothing was loaded, which would read as an age of decades, so
  // the sentence is left out until there is data. The leading space separates it from the sentence
  // before.
  const refreshed = query.data ? ` Refreshed ${formatAgo(new Date(query.dataUpdatedAt))}.` : ''
  return (
    <AdminLayout
      title="Platform overview"
      subtitle={`Internal and test accounts are excluded from money figures, but not from the cost of AI.${refreshed}`}
    >
      <AdminQuery query={query} what="The overview">
        {(overview) => (
          <>
            <OverviewFigures overview={overview} />
            <OverviewCharts series={overview.series} />
            <OverviewLists overview={overview} />
          </>
        )}
      </AdminQuery>
    </AdminLayout>
  )
})

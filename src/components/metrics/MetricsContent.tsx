/*
 * Fills the space beside the sidebar from the tab's state. An open view wins over the chosen
 * metric; without one, consumed nutrition gets its own header and dates, and any other metric gets
 * the tab bar with its chart and table. MetricState stands between the bar and the chart: it lets
 * the chart through only once there is a metric with values, and otherwise shows the failure, the
 * loading or the empty state. The chart and the table share the selected date through the tab.
 */
import { useQuery } from '@tanstack/react-query'
import { TrendingUp } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { NutritionCenterLoader } from '@/components/nutrition-center/NutritionCenterLoader'
import { NutritionConsumedView } from '@/components/nutrition-center/NutritionConsumedView'
import { ProgressPhotosList } from '@/components/progress/photos/ProgressPhotosList'
import { TrainingCenter } from '@/components/training-log/TrainingCenter'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ResizableHandle, ResizablePanel, ResizablePanelGroup } from '@/components/ui/ResizablePanels'
import { Skeleton } from '@/components/ui/Skeleton'
import { useIsWideScreen } from '@/hooks/layout'
import type { MetricsTabState } from '@/hooks/metrics/useMetricsTab'
import { useElementSize } from '@/hooks/screen/useElementSize'
import { shiftIsoDate } from '@/lib/base/dates'
import { NUTRITION_CONSUMED_KEY } from '@/lib/daily-data/orgMetrics'
import { effectiveMetricsQuery } from '@/lib/metrics/cache'
import type { MetricGranularity } from '@/lib/metrics/periodRows'
import { MetricChart } from './chart/MetricChart'
import { CheckInsView } from './checkIns/CheckInsView'
import { MetricHeader } from './MetricHeader'
import { MetricsTabBar } from './MetricsTabBar'
import { MetricSpreadsheet } from './table/MetricSpreadsheet'

/** Beside the sidebar: the open view, or the chosen metric. */
export function MetricsContent({ tab }: { tab: MetricsTabState }) {
  const { clientId, orgId, view, center, metricKey } = tab
  // Lives as long as the tab: another metric in between keeps the dates.
  const [consumed, setConsumed] = useState(() => ({
    granularity: 'weekly' as MetricGranularity,
    span: { from: '2024-01-01', to: tab.today },
  }))

  // Each case returns, so what follows is reached only when none of these views is open.
  switch (view) {
    case 'photos':
      return (
        <div className="min-h-0 flex-1 overflow-y-auto p-4 phone:overflow-visible phone:p-0">
          <ProgressPhotosList clientId={clientId} />
        </div>
      )
    case 'nutrition':
      return (
        <div className="flex min-h-0 flex-1 flex-col overflow-y-auto p-4 phone:overflow-visible phone:p-0">
          <NutritionCenterLoader clientId={clientId} orgId={orgId} />
        </div>
      )
    case 'checkins':
      return (
        <div className="min-h-0 flex-1 overflow-y-auto p-4 phone:overflow-visible phone:p-0">
          <CheckInsView clientId={clientId} orgId={orgId} />
        </div>
      )
    // A changed center.key mounts the Training Center afresh, so it starts from the initialBlockId
    // given with it and keeps no state of the one before.
    case 'training':
      return (
        <div className="min-h-0 flex-1 p-4 phone:p-0">
          <TrainingCenter key={center.key} clientId={clientId} orgId={orgId} initialBlockId={center.block} />
        </div>
      )
  }
  // Handled before the general case because its granularity and span come from consumed, not from
  // tab.chart, and because it has neither a data table toggle nor MetricState around it.
  if (metricKey === NUTRITION_CONSUMED_KEY) {
    return (
      <>
        <MetricHeader
          title={tab.title}
          today={tab.today}
          {...consumed}
          onGranularityChange={(granularity) => setConsumed({ ...consumed, granularity })}
          onSpanChange={(span) => setConsumed({ ...consumed, span })}
          onAddEntry={tab.addEntry}
        />
        <div className="min-h-0 flex-1 overflow-y-auto p-4 phone:overflow-visible phone:px-0 phone:py-3">
          <NutritionConsumedView clientId={clientId} {...consumed} weekStartsOn={tab.weekStartsOn} />
        </div>
      </>
    )
  }
  // The bar stays outside MetricState, so the period and Add Entry remain at hand while the metric
  // loads, fails or is empty. Without a table there is no toggle handler.
  return (
    <>
      <MetricsTabBar
        title={tab.title}
        period={tab.chart.period}
        onPeriodChange={tab.chart.setPeriod}
        shown={tab.span}
        today={tab.today}
        showData={tab.showData}
        onToggleData={tab.hasTable ? () => tab.setShowData(!tab.showData) : undefined}
        onAddEntry={tab.addEntry}
      />
      <div className="min-h-0 flex-1">
        <MetricState
          tab={tab}
          emptyTitle="No Metric Selected"
          emptyText="Select a metric from the sidebar to view progress data."
        >
          <ChartAndTable tab={tab} />
        </MetricState>
      </div>
    </>
  )
}

interface MetricStateProps {
  tab: MetricsTabState
  /** While no metric is chosen. */
  emptyTitle: string
  emptyText: string
  /** Without a frame around all. */
  inCard?: boolean
  children: ReactNode
}

/** Stands for a metric that is loading, can't be read, or has no values yet. */
export function MetricState({ tab, emptyTitle, emptyText, inCard = false, children }: MetricStateProps) {
  const { failure, isLoading, metric, descriptor, hasValues } = tab
  // All four have to hold. A failure hides the children even if there are values to show.
  if (!failure && !isLoading && metric && hasValues) return children
  // Failure is asked first, then loading: a metric that could not be read must not be described as
  // having no data.
  const message = failure ? (
    <LoadFailed what="This metric" {...failure} onRetry={failure.retry} />
  ) : isLoading ? (
    <div role="status" aria-label="Loading" className="flex h-full min-h-70 flex-col gap-4 p-4">
      <Skeleton className="h-11 w-72 max-w-full" />
      <Skeleton className="min-h-0 flex-1" />
    </div>
  ) : (
    <EmptyState
      icon={<TrendingUp />}
      className="h-full justify-center"
      title={descriptor?.label ?? emptyTitle}
      description={metric ? <WithoutValues tab={tab} metricKey={metric.key} /> : emptyText}
    />
  )
  return inCard ? <Card>{message}</Card> : message
}

/**
 * With today itself this makes 365 days: for 2024-12-31 the range starts at 2024-01-02.
 */
const DAYS_LOOKED_BACK = 364

/** What check-ins ask for the week has no days, and is recorded all the same. */
function WithoutValues({ tab: { clientId, today }, metricKey }: { tab: MetricsTabState; metricKey: string }) {
  const range = { from: shiftIsoDate(today, -DAYS_LOOKED_BACK), to: today }
  const { data, isPending } = useQuery(effectiveMetricsQuery(clientId, range, [metricKey]))
  // Shows nothing until the answer is in, so that one explanation isn't swapped for the other.
  if (isPending) return null
  // One week answered in a check-in is enough for the first text. If the query fails, data is
  // undefined and the general text appears.
  return data?.weeks.some((week) => week.metrics[metricKey]?.source === 'week_answer')
    ? 'Check-ins ask for this by the week: the answers count in Roadmap and Progress. Add entries to see single days here.'
    : 'No data recorded yet for this metric. Add entries to start tracking progress.'
}

/** In pixels: a chart and a table side by side cut each other's figures in less. */
const ROOM_FOR_BOTH = 640

/** The chart, beside it or below it the table. A press on a point finds its row, and a row marks its point. */
function ChartAndTable({ tab }: { tab: MetricsTabState }) {
  const { clientId, orgId, metric, entries, span, chart, showData } = tab
  const [room, { width }] = useElementSize()
  // A width of 0, as before any measuring, counts as enough room. On a wide screen a box of 600
  // pixels stacks the two, one of 700 puts them side by side.
  const isWide = useIsWideScreen() && (width === 0 || width >= ROOM_FOR_BOTH)
  const drawing = metric && (
    <div className="h-full overflow-y-auto p-4">
      <MetricChart
        clientId={clientId}
        orgId={orgId}
        metric={metric}
        entries={entries}
        span={span}
        show={chart.show}
        onToggle={chart.toggle}
        selectedDate={tab.selectedDate}
        onPointClick={tab.selectDate}
        fill
      />
    </div>
  )
  // Also the key of the panel group: when the direction turns, the group is mounted anew and takes
  // the default sizes of that direction, 65 to 35 or 60 to 40, instead of keeping the dragged
  // ones.
  const direction = isWide ? 'horizontal' : 'vertical'
  return (
    <div ref={room} className="h-full">
      {showData ? (
        <ResizablePanelGroup key={direction} direction={direction}>
          <ResizablePanel defaultSize={isWide ? 65 : 60} minSize={30}>
            {drawing}
          </ResizablePanel>
          <ResizableHandle withHandle label="Resize chart and table" />
          <ResizablePanel defaultSize={isWide ? 35 : 40} minSize={20} maxSize={60}>
            <MetricSpreadsheet {...tab.table} />
          </ResizablePanel>
        </ResizablePanelGroup>
      ) : (
        drawing
      )}
    </div>
  )
}

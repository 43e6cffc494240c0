import { type ReactNode, useState } from 'react'
import { Card } from '@/components/ui/Card'
import { Sheet, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import type { MetricsTabState } from '@/hooks/metrics/useMetricsTab'
import { NUTRITION_CONSUMED_KEY } from '@/lib/daily-data/orgMetrics'
import { MetricChart } from '../chart/MetricChart'
import { MetricState, MetricsContent } from '../MetricsContent'
import { MetricValuesSheet } from './MetricValuesSheet'
import { MobileMetricSummary } from './MobileMetricSummary'
import { MobileMetricsBar } from './MobileMetricsBar'

interface MobileMetricsProps {
  tab: MetricsTabState
  sidebar: ReactNode
}

/** The Metrics tab on a phone: chips that open sheets, a summary, the chart, and its values in a sheet. */
export function MobileMetrics({ tab, sidebar }: MobileMetricsProps) {
  const isMetric = tab.view === null && tab.metricKey !== NUTRITION_CONSUMED_KEY
  return (
    // Free room at the end, so that the round button covers nothing for good.
    <div className="flex flex-col gap-3 pb-32">
      <MobileMetricsBar tab={tab} hasControls={isMetric} />
      {isMetric ? (
        <MetricState tab={tab} emptyTitle="No metric selected" emptyText="Pick a metric with the chip above." inCard>
          <MobileMetric tab={tab} />
        </MetricState>
      ) : (
        // The page itself scrolls: a second scroller in a frame would leave a finger little to read.
        <div className="flex min-w-0 flex-col">
          <MetricsContent tab={tab} />
        </div>
      )}
      <Sheet open={tab.isPickerOpen} onOpenChange={tab.setPickerOpen}>
        <SheetContent
          side="left"
          className="gap-0 p-0 max-md:p-0"
          aria-describedby={undefined}
          // The list comes first; a keyboard over it would hide most of it.
          onOpenAutoFocus={(event) => {
            event.preventDefault()
            ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
          }}
        >
          <SheetTitle className="sr-only">Progress views</SheetTitle>
          {sidebar}
        </SheetContent>
      </Sheet>
    </div>
  )
}

function MobileMetric({ tab }: { tab: MetricsTabState }) {
  const { clientId, orgId, metric, entries, span, chart, report } = tab
  const [legendPlace, setLegendPlace] = useState<HTMLElement | null>(null)
  if (!metric) return null
  const source = { clientId, orgId, metric, entries, span }
  // Switches stand in a sheet; only what explains colours stays with the chart.
  const hasLegend = report !== null && report.toggles.length === 0
  return (
    <>
      <MobileMetricSummary {...source} />
      <Card className="flex flex-col gap-2 p-3">
        {hasLegend && <div ref={setLegendPlace} />}
        <MetricChart
          {...source}
          chartHeight={260}
          kindMenu={false}
          hideStats
          legendPortal={hasLegend ? legendPlace : null}
          show={chart.show}
          onToggle={chart.toggle}
          selectedDate={tab.selectedDate}
          onPointClick={tab.selectDate}
          onModel={tab.setReport}
        />
      </Card>
      <MetricValuesSheet open={tab.showData} onOpenChange={tab.setShowData} weekly={tab.isWeekly} {...tab.table} />
    </>
  )
}

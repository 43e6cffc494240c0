/*
 * Sums up a metric for the phone: its icon and name, the latest value with its day, and below them
 * the figures of the period. The props go whole to useMetricChartModel, whose points give the
 * latest value and whose report gives the figures, so both come from the same data. Without a
 * latest value the large number is left out and the line under the name says so.
 */
import { Card } from '@/components/ui/Card'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useMetricChartModel } from '@/hooks/metrics/useMetricChartModel'
import { cn } from '@/lib/base/classes'
import type { DayRange } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { dayNumberToIso } from '@/lib/metrics/chart/dayNumbers'
import type { MetricEntry } from '@/lib/metrics/entries'
import { latestMetricValue } from '@/lib/metrics/latestValue'
import { MetricStatsStrip } from '../chart/MetricStatsStrip'
import { metricCategoryStyle } from './categoryStyles'

interface MobileMetricSummaryProps {
  clientId: string
  orgId: string
  metric: OrgMetric
  entries: MetricEntry[]
  span: DayRange
}

/** One column for one figure, two for two or four, else three. */
const GRIDS: Record<number, string> = { 1: 'grid-cols-1', 2: 'grid-cols-2', 4: 'grid-cols-2' }

/**
 * Counted in characters of the value without its unit. Up to nine are drawn large; from ten on the
 * smaller size is used, as the value gets at most 55% of the width.
 */
const LONG_VALUE = 9

/** The latest value and the figures of the period. */
export function MobileMetricSummary(props: MobileMetricSummaryProps) {
  const { metric } = props
  const { points, kind, spec, unit, direction, report } = useMetricChartModel(props)
  // Can be empty, so both the line below and the value in the markup check it first.
  const latest = latestMetricValue(points, kind, spec, unit)
  const style = metricCategoryStyle(metric.category)
  // The point holds its day as a number, which is turned into an ISO day before it can be
  // formatted. A metric of the kind "notes" shows "Notes" instead of this text.
  const when = latest ? `Latest, ${formatDayMonth(dayNumberToIso(latest.t))}` : 'No values in this period'
  return (
    <Card className="flex flex-col gap-3 p-4">
      <div className="flex items-center gap-3">
        <ToneIcon tone={style.tone}>{style.icon}</ToneIcon>
        <div className="min-w-0 flex-1">
          <h2 className="wrap-anywhere font-semibold text-roomy leading-5">{metric.name}</h2>
          <p className="text-muted-foreground text-xs">{kind === 'notes' ? 'Notes' : when}</p>
        </div>
        {latest && (
          <p
            className={cn(
              'wrap-anywhere max-w-[55%] text-right font-semibold tabular-nums',
              latest.value.length > LONG_VALUE ? 'text-base' : 'text-2xl',
            )}
          >
            {latest.value}
            {latest.unit && <span className="ml-1 font-normal text-muted-foreground text-sm">{latest.unit}</span>}
          </p>
        )}
      </div>
      <MetricStatsStrip
        stats={report.stats}
        direction={direction}
        className={cn('grid gap-x-4', GRIDS[report.stats.length] ?? 'grid-cols-3')}
      />
    </Card>
  )
}

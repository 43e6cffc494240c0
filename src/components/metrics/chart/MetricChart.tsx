/*
 * Shows one metric as a strip of figures, a legend, a note about values in other units, and the
 * chart itself. The model hook turns the props into a report, which feeds the figures and the
 * host's callback, and into drawing data, which is spread into both legend and chart. The kind in
 * that drawing data picks the chart component from a table. The chart is drawn only once its
 * container has been measured, and which series are visible stays with the host.
 */
import { type ComponentType, useEffect, useEffectEvent } from 'react'
import { createPortal } from 'react-dom'
import { isElsewhere, type MetricChartReport, useMetricChartModel } from '@/hooks/metrics/useMetricChartModel'
import { useElementSize } from '@/hooks/screen/useElementSize'
import { cn } from '@/lib/base/classes'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import type { ChartSeries, SeriesVisibility } from '@/lib/metrics/chart/legend'
import { canPickChartKind, type MetricChartKind } from '@/lib/metrics/chart/metricChartModel'
import type { MetricEntry } from '@/lib/metrics/entries'
import { ChartKindMenu } from './ChartKindMenu'
import type { MetricKindProps } from './contract'
import { BilateralChart } from './kinds/BilateralChart'
import { DailyBarsChart } from './kinds/DailyBarsChart'
import { DailyTrendChart } from './kinds/DailyTrendChart'
import { NotesChart } from './kinds/NotesChart'
import { OccasionalChart } from './kinds/OccasionalChart'
import { OptionsWeekChart } from './kinds/OptionsWeekChart'
import { ScaleCalendarChart } from './kinds/ScaleCalendarChart'
import { ScaleLineChart } from './kinds/ScaleLineChart'
import { TimeOfDayChart } from './kinds/TimeOfDayChart'
import { WeeklyTotalChart } from './kinds/WeeklyTotalChart'
import { YesNoCalendarChart } from './kinds/YesNoCalendarChart'
import { MetricChartLegend } from './MetricChartLegend'
import { MetricStatsStrip } from './MetricStatsStrip'

/**
 * Typed as a full Record, so a new chart kind without an entry here fails to compile. The charts
 * share one props contract, which lets the caller swap them without knowing which one it got.
 */
const CHART_RENDERERS: Record<MetricChartKind, ComponentType<MetricKindProps>> = {
  daily_trend: DailyTrendChart,
  daily_bars: DailyBarsChart,
  weekly_total: WeeklyTotalChart,
  occasional: OccasionalChart,
  bilateral: BilateralChart,
  scale_line: ScaleLineChart,
  scale_calendar: ScaleCalendarChart,
  yes_no: YesNoCalendarChart,
  options: OptionsWeekChart,
  time_of_day: TimeOfDayChart,
  notes: NotesChart,
}

export interface MetricChartProps {
  clientId: string
  orgId: string
  metric: OrgMetric
  /** The client's values of that metric, from every source. */
  entries: MetricEntry[]
  /** The days on show. */
  span: DayRange
  /**
   * Visibility is controlled from outside: a click on a switch only calls onToggle, and nothing
   * changes on screen until the host passes a new value here.
   */
  show: SeriesVisibility
  onToggle: (series: ChartSeries) => void
  selectedDate?: IsoDay | null
  onPointClick?: (date: IsoDay) => void
  /** Takes the room that the host leaves. */
  fill?: boolean
  /** Pixels, without `fill`. */
  chartHeight?: number
  /** Offers to change the kind of chart, where a coach may. */
  kindMenu?: boolean
  hideStats?: boolean
  /** Draws the legend into this element; with null there is none. */
  legendPortal?: HTMLElement | null
  /** Learns the kind, the figures and the switches, to show them elsewhere. */
  onModel?: (report: MetricChartReport) => void
}

/** A client's metric over a period, in the chart that suits it. */
export function MetricChart(props: MetricChartProps) {
  const { metric, show, onToggle, selectedDate, onPointClick, legendPortal, onModel } = props
  const { fill = false, chartHeight = 280, kindMenu = true, hideStats = false } = props
  // Takes out what the charts don't receive, so that the rest can be spread into them whole. A
  // field added to the hook's result therefore reaches the legend and the chart by itself.
  const { report, direction, otherUnits, ...drawing } = useMetricChartModel(props)
  const [box, { width, height }] = useElementSize()
  // Comes from a constant table, so the component keeps its identity between renders; a changed
  // kind unmounts the old chart and mounts the new one.
  const Kind = CHART_RENDERERS[drawing.kind]

  // The effect event reads the latest onModel without making it a dependency, so a host passing a
  // new inline function on each render doesn't trigger another call. Only a different report
  // object does, so a host that keeps the report in state depends on the hook returning the same
  // object while nothing has changed.
  const tell = useEffectEvent((news: MetricChartReport) => onModel?.(news))
  useEffect(() => tell(report), [report])

  // Three cases: null gives false, which React renders as nothing; undefined leaves the legend in
  // place below the figures; an element receives it through the portal.
  const legend = legendPortal !== null && (
    <MetricChartLegend
      {...drawing}
      show={show}
      onToggle={onToggle}
      trailing={kindMenu && canPickChartKind(metric) && <ChartKindMenu metric={metric} />}
    />
  )

  // The measured box is rendered even while empty, because its size has to be known before a chart
  // can be drawn. The chart lies absolutely inside it, so on screen its own size can't stretch the
  // box and set off another measurement.
  return (
    <div className={cn('flex min-w-0 flex-col gap-3', fill && 'h-full')}>
      {!hideStats && <MetricStatsStrip stats={report.stats} direction={direction} />}
      {legendPortal ? createPortal(legend, legendPortal) : legend}
      {otherUnits.length > 0 && (
        <p className="text-dense text-muted-foreground">
          {`What was measured in ${otherUnits.join(' and ')} stands in the table only.`}
        </p>
      )}
      <div
        ref={box}
        className={cn('relative', fill && 'min-h-55 flex-1')}
        style={fill ? undefined : { height: chartHeight }}
      >
        {width > 0 && height > 0 && !isElsewhere({ ...drawing, otherUnits }) && (
          <div className="absolute inset-0 print:static">
            <Kind
              {...drawing}
              show={show}
              selectedDate={selectedDate}
              onPointClick={onPointClick}
              width={width}
              height={height}
            />
          </div>
        )}
      </div>
    </div>
  )
}

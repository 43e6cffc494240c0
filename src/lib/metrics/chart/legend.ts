/*
 * Decides which parts of a chart can be switched on and off, and how each switch is labelled. A
 * fixed table holds the series of each chart kind; `legendToggles` takes that list, drops the
 * target when there is none, and puts the target's numbers in its label. The switches have the
 * same keys as the visibility record, so `daily` is one setting whether it is drawn as dots or as
 * bars.
 */
import type { MetricChartKind } from './metricChartModel'
import { formatBand, type MetricTargetBands } from './targetBands'
import type { MetricValueSpec } from './valueTexts'

/** The parts of a chart that can be switched off. */
export type ChartSeries = 'daily' | 'week' | 'trend' | 'target' | 'left' | 'right'

export type SeriesVisibility = Record<ChartSeries, boolean>

export const DEFAULT_SERIES_VISIBILITY: SeriesVisibility = {
  daily: true,
  week: true,
  trend: true,
  target: true,
  left: true,
  right: true,
}

export type LegendIcon = 'dot' | 'bar' | 'thick' | 'dashed' | 'band' | 'solid' | 'dashed-right'

export interface LegendSeries {
  key: ChartSeries
  label: string
  icon: LegendIcon
}

const dailyDots: LegendSeries = { key: 'daily', label: 'Daily', icon: 'dot' }
const dailyBars: LegendSeries = { key: 'daily', label: 'Daily', icon: 'bar' }
const weeks: LegendSeries = { key: 'week', label: 'Weekly average', icon: 'thick' }
const trend: LegendSeries = { key: 'trend', label: 'Trend', icon: 'dashed' }
const target: LegendSeries = { key: 'target', label: 'Target', icon: 'band' }

/**
 * A kind added to `CHART_KINDS` won't compile until it has a list here; an empty one means no
 * switches.
 */
const LEGEND_SERIES: Record<MetricChartKind, LegendSeries[]> = {
  daily_trend: [dailyDots, weeks, trend],
  daily_bars: [dailyBars, weeks, target],
  weekly_total: [target],
  occasional: [trend],
  bilateral: [
    { key: 'left', label: 'Left', icon: 'solid' },
    { key: 'right', label: 'Right', icon: 'dashed-right' },
  ],
  time_of_day: [dailyDots, weeks],
  scale_line: [trend],
  scale_calendar: [],
  yes_no: [],
  options: [],
  notes: [],
}

export interface LegendToggle extends LegendSeries {
  /** The label without the target's numbers. */
  name: string
}

/** What can be switched on a chart, with the labels of the switches. */
export function legendToggles(
  kind: MetricChartKind,
  targets: MetricTargetBands | null,
  spec: MetricValueSpec,
): LegendToggle[] {
  // Without targets, a `weekly_total` chart is left with no switch at all.
  return LEGEND_SERIES[kind]
    .filter(({ key }) => key !== 'target' || targets)
    .map((series) => {
      // Targets without a latest band keep their switch, with the plain label.
      const band = series.key === 'target' && targets?.latest
      return { ...series, name: series.label, label: band ? `${series.label} ${formatBand(band, spec)}` : series.label }
    })
}

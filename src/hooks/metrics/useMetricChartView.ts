import { useCallback, useMemo, useState } from 'react'
import type { DayRange } from '@/lib/base/dates'
import { type ChartSeries, DEFAULT_SERIES_VISIBILITY, type SeriesVisibility } from '@/lib/metrics/chart/legend'
import { DEFAULT_RANGE, type RangePreset } from '@/lib/metrics/chart/periods'

export interface MetricPeriodChoice {
  period: RangePreset
  /** Kept while another period is chosen, so that "Custom" brings it back. */
  custom: DayRange | null
}

/** What somebody looking at a chart has chosen. */
export interface MetricChartView {
  /** Null while the host's own metric is shown. */
  metricKey: string | null
  period: MetricPeriodChoice
  show: SeriesVisibility
  setMetricKey: (key: string | null) => void
  setPeriod: (period: MetricPeriodChoice) => void
  toggle: (series: ChartSeries) => void
}

/** One view can be shared by two charts, such as a card and its large view. */
export function useMetricChartView(): MetricChartView {
  const [metricKey, setMetricKey] = useState<string | null>(null)
  const [period, setPeriod] = useState<MetricPeriodChoice>({ period: DEFAULT_RANGE, custom: null })
  const [show, setShow] = useState(DEFAULT_SERIES_VISIBILITY)
  const toggle = useCallback((series: ChartSeries) => setShow((last) => ({ ...last, [series]: !last[series] })), [])
  return useMemo(
    () => ({ metricKey, period, show, setMetricKey, setPeriod, toggle }),
    [metricKey, period, show, toggle],
  )
}

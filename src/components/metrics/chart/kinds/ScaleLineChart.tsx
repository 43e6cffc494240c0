/*
 * Draws scale answers as a line with an optional trend on an axis fixed by the scale, not by the
 * values logged. The trend is worked out once and used twice, for its line and for its end label.
 * That label has to exist before the frame, which needs the right margin. A single answer is still
 * charted, and only a period without values shows the empty text.
 */
import { formatDayWithWeekday } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame, endMargin } from '@/lib/metrics/chart/frame'
import { linearTrend, valuedPoints } from '@/lib/metrics/chart/points'
import { formatMetricValue } from '@/lib/metrics/chart/valueTexts'
import { ChartAxes, ChartEndLabels, ChartPointRing, MetricChartEmpty, PointsLine, TrendLine } from '../ChartLayers'
import { ChartSurface, TipCaption, TipValue } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'
import { trendEndLabel } from './endLabels'

/** Answers on a scale that are few enough for a line. */
export function ScaleLineChart(props: MetricKindProps) {
  const { range, weekStartsOn, spec, unit, show, selectedDate, onPointClick, width: W, height: H } = props
  const points = valuedPoints(props.points)
  if (points.length === 0) return <MetricChartEmpty>Nothing logged in this period</MetricChartEmpty>

  // A missing or zero scaleMax counts as 10.
  const top = spec.scaleMax || 10
  const trend = linearTrend(points)
  const endLabels = show.trend ? trendEndLabel(trend, points, spec, unit) : []
  const right = endMargin(W, endLabels)
  // Short scales and tall charts have room for a tick at every number. A scale to 10 at a height
  // of 300 gets steps of 2, and above 420 steps of 1.
  const step = H > 420 || top <= 5 ? 1 : 2
  // Half a unit of air at both ends keeps the lowest and highest answers off the edge: a scale to
  // 10 runs from 0.5 to 10.5.
  const frame = buildChartFrame({ W, H, range, weekStartsOn, lo: 0.5, hi: top + 0.5, spec, step, right })
  const { sx, sy } = frame
  // Searched among the points with a value, so a selected day without an answer gets no ring.
  const selected = points.find(({ date }) => date === selectedDate)

  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label={`Line 1-${top} chart`}
      guide={[frame.T, H - frame.B]}
      hits={points.map(({ t, value, date }) => ({
        x: sx(t),
        y: sy(value),
        date,
        tip: () => (
          <>
            <TipCaption>{formatDayWithWeekday(t)}</TipCaption>
            <TipValue>{formatMetricValue(value, spec)}</TipValue>
          </>
        ),
      }))}
    >
      <ChartAxes frame={frame} />
      {show.trend && <TrendLine frame={frame} trend={trend} points={points} />}
      <PointsLine pairs={points.map(({ t, value }) => [sx(t), sy(value)])} color={colors.primary} radius={3.5} />
      {selected && <ChartPointRing x={sx(selected.t)} y={sy(selected.value)} />}
      <ChartEndLabels frame={frame} labels={endLabels} />
    </ChartSurface>
  )
}

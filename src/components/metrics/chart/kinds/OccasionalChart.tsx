/*
 * Draws sparse measurements as a joined line, with an optional trend and the numbers written above
 * the points. Points without a value go first, then none or a single one ends in a text instead of
 * a chart. The end labels are made before the frame, because they decide its right margin, and the
 * frame's sx and sy then place the line, the numbers, the ring and the hover targets alike.
 */
import { formatDayNumberShort, formatDayWithWeekday } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame, endMargin, paddedValueRange } from '@/lib/metrics/chart/frame'
import { linearTrend, valuedPoints } from '@/lib/metrics/chart/points'
import {
  formatDelta,
  formatMetricValue,
  formatWithUnit,
  unitSuffix,
  writtenChange,
} from '@/lib/metrics/chart/valueTexts'
import { ChartAxes, ChartEndLabels, ChartPointRing, MetricChartEmpty, PointsLine, TrendLine } from '../ChartLayers'
import { ChartSurface, TipCaption, TipLine, TipValue } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'
import { trendEndLabel } from './endLabels'

/** So far apart, each measurement has room for its number. */
const LABEL_ROOM = 34

/** Measurements taken now and then, joined by a line. */
export function OccasionalChart(props: MetricKindProps) {
  const { range, weekStartsOn, spec, unit, show, selectedDate, onPointClick, width: W, height: H } = props
  const points = valuedPoints(props.points)
  const [first, last] = [points[0], points.at(-1)]
  if (!first || !last) return <MetricChartEmpty>No measurements in this period</MetricChartEmpty>
  // With one point, first and last are the same object. Returning here also keeps the division by
  // points.length - 1 further down from dividing by zero.
  if (first === last) {
    const what = `${formatWithUnit(first.value, spec, unit)} on ${formatDayNumberShort(first.t)}`
    return <MetricChartEmpty>{`Measured once in this period: ${what}`}</MetricChartEmpty>
  }

  const trend = linearTrend(points)
  const endLabels = show.trend ? trendEndLabel(trend, points, spec, unit) : []
  const values = points.map(({ value }) => value)
  const domain = paddedValueRange(Math.min(...values), Math.max(...values), spec.decimals)
  const right = endMargin(W, endLabels)
  const frame = buildChartFrame({ W, H, range, weekStartsOn, ...domain, spec, right })
  const { sx, sy } = frame
  // The average gap between neighbours decides for the whole chart, not the gap at one point. Five
  // points across 136 px give 136 / 4 = 34, so all get numbers. A sixth in the same span gives
  // 27.2, and just the last point keeps its number.
  const labelsAll = (sx(last.t) - sx(first.t)) / (points.length - 1) >= LABEL_ROOM
  // Stays undefined, and no ring is drawn, when the selected day has no measurement.
  const selected = points.find(({ date }) => date === selectedDate)
  const suffix = unitSuffix(unit, spec)

  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label="Occasional measurement chart"
      guide={[frame.T, H - frame.B]}
      hits={points.map(({ t, value, date }, index) => {
        // Undefined for the first point, whose tip therefore has no comparison line. It is the
        // previous measurement, however many days back, which is why the tip names its date.
        const before = points[index - 1]
        return {
          x: sx(t),
          y: sy(value),
          date,
          tip: () => (
            <>
              <TipCaption>{formatDayWithWeekday(t)}</TipCaption>
              <TipValue>{formatWithUnit(value, spec, unit)}</TipValue>
              {before && (
                <TipLine>
                  vs {formatDayNumberShort(before.t)}: {formatDelta(writtenChange(before.value, value, spec), spec)}{' '}
                  {suffix}
                </TipLine>
              )}
            </>
          ),
        }
      })}
    >
      <ChartAxes frame={frame} />
      {show.trend && <TrendLine frame={frame} trend={trend} points={points} />}
      <PointsLine pairs={points.map(({ t, value }) => [sx(t), sy(value)])} color={colors.primary} radius={3.5} />
      {points
        .filter((point) => labelsAll || point === last)
        .map(({ t, value }) => (
          <text
            key={t}
            x={sx(t)}
            y={sy(value) - 9}
            textAnchor="middle"
            fill={colors.ink2}
            className="font-medium tabular-nums"
          >
            {formatMetricValue(value, spec)}
          </text>
        ))}
      {selected && <ChartPointRing x={sx(selected.t)} y={sy(selected.value)} />}
      <ChartEndLabels frame={frame} labels={endLabels} />
    </ChartSurface>
  )
}

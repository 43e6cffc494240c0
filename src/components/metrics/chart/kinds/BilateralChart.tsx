/*
 * Plots two measurements per day, left and right, as separate lines on one value axis. Days
 * without either side are dropped first; the rest supply the end labels, the value range and the
 * hover targets. The labels come before the frame because their width sets the right margin, and
 * the frame then provides the scales for everything drawn.
 */
import { meanOf } from '@/lib/base/numbers'
import { formatDayWithWeekday } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame, endMargin, paddedValueRange } from '@/lib/metrics/chart/frame'
import type { MetricChartPoint } from '@/lib/metrics/chart/points'
import { formatDelta, formatMetricValue, unitSuffix, writtenChange } from '@/lib/metrics/chart/valueTexts'
import {
  ChartAxes,
  type ChartEndLabel,
  ChartEndLabels,
  ChartPointRing,
  MetricChartEmpty,
  PointsLine,
} from '../ChartLayers'
import { ChartSurface, TipCaption, TipLine } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'

/**
 * Tests for null, so a measured 0 is kept. Gives no, one or two values, left before right.
 */
const sidesOf = ({ left, right }: MetricChartPoint) => [left, right].filter((side) => side !== null)

/** A left and a right line. */
export function BilateralChart(props: MetricKindProps) {
  const { range, weekStartsOn, spec, unit, show, selectedDate, onPointClick, width: W, height: H } = props
  const points = props.points.filter((point) => sidesOf(point).length > 0)
  // Does two jobs: undefined means that nothing is left to draw, and otherwise this is the day the
  // end labels describe. That relies on the points being in date order.
  const last = points.at(-1)
  if (!last) return <MetricChartEmpty>No measurements in this period</MetricChartEmpty>

  const endLabels: ChartEndLabel[] = []
  // Only the last day counts. If it has a left value alone, the right line gets no end label, even
  // with earlier right values.
  if (show.left && last.left !== null) {
    endLabels.push({ value: last.left, text: `L ${formatMetricValue(last.left, spec)}`, color: colors.primaryInk })
  }
  if (show.right && last.right !== null) {
    endLabels.push({ value: last.right, text: `R ${formatMetricValue(last.right, spec)}`, color: colors.right })
  }
  // Both sides count whatever the switches say, so the value range stays put when a line is
  // hidden.
  const values = points.flatMap(sidesOf)
  const domain = paddedValueRange(Math.min(...values), Math.max(...values), spec.decimals)
  const right = endMargin(W, endLabels)
  const frame = buildChartFrame({ W, H, range, weekStartsOn, ...domain, spec, right })
  const { sx, sy } = frame
  // A day lacking this side is skipped, so its neighbours become adjacent pairs. The extra
  // brackets are needed because flatMap removes one level, which would otherwise split each pair
  // into loose numbers.
  const lineOf = (side: 'left' | 'right') =>
    points.flatMap((point): [number, number][] => {
      const value = point[side]
      return value === null ? [] : [[sx(point.t), sy(value)]]
    })
  const selected = points.find(({ date }) => date === selectedDate)
  const suffix = unitSuffix(unit, spec)

  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label="Left and right chart"
      guide={[frame.T, H - frame.B]}
      hits={points.map((point) => {
        // One hover target serves both sides and sits midway in pixels: heights of 100 and 140
        // give 120, and a lone side gives its own height.
        const heights = sidesOf(point).map(sy)
        return {
          x: sx(point.t),
          y: meanOf(heights),
          date: point.date,
          dot: false,
          // Shows both sides even when a line is switched off. The difference needs both values,
          // so it is left out on a day with one.
          tip: () => (
            <>
              <TipCaption>{formatDayWithWeekday(point.t)}</TipCaption>
              <TipLine>
                {point.left !== null && (
                  <>
                    Left <b>{formatMetricValue(point.left, spec)}</b>
                  </>
                )}
                {point.left !== null && point.right !== null && ' · '}
                {point.right !== null && (
                  <>
                    Right <b>{formatMetricValue(point.right, spec)}</b>
                  </>
                )}{' '}
                {suffix}
              </TipLine>
              {point.left !== null && point.right !== null && (
                <TipLine>
                  Right minus left: {formatDelta(writtenChange(point.left, point.right, spec), spec)} {suffix}
                </TipLine>
              )}
            </>
          ),
        }
      })}
    >
      <ChartAxes frame={frame} />
      {show.left && <PointsLine pairs={lineOf('left')} color={colors.primary} radius={3.5} />}
      {show.right && <PointsLine pairs={lineOf('right')} color={colors.right} dash="5 4" radius={3.5} />}
      {selected &&
        sidesOf(selected).map((value, side) => <ChartPointRing key={side} x={sx(selected.t)} y={sy(value)} />)}
      <ChartEndLabels frame={frame} labels={endLabels} />
    </ChartSurface>
  )
}

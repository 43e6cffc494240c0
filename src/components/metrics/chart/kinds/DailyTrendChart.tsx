/*
 * Plots logged values as dots joined by a faint line, and adds a weekly average and a linear
 * trend. Weeks and trend are both worked out from the same filtered points, then used for the
 * lines and their end labels. The labels fix the right margin, so they precede the frame, whose
 * scales place all the marks.
 */
import { formatDayWithWeekday, weekStartOf } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame, endMargin, paddedValueRange, svgPoints } from '@/lib/metrics/chart/frame'
import { bucketByWeek, linearTrend, valuedPoints } from '@/lib/metrics/chart/points'
import { formatWithUnit } from '@/lib/metrics/chart/valueTexts'
import { ChartAxes, ChartEndLabels, ChartPointRing, MetricChartEmpty, TrendLine, WeekLine } from '../ChartLayers'
import { ChartSurface, TipCaption, TipValue } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'
import { trendEndLabel, weekEndLabel } from './endLabels'
import { WeekAverageTip } from './tips'

/**
 * Dots shrink as the days move closer together, so that long periods stay legible: 8 pixels a day
 * give 2.6, 3 give 2, and 1 gives 1.4.
 */
const dotRadius = (pxDay: number) => {
  if (pxDay >= 6) return 2.6
  return pxDay >= 2.5 ? 2 : 1.4
}

/** A value a day as dots, the weekly average as a line, and where the period is heading. */
export function DailyTrendChart(props: MetricKindProps) {
  const { range, weekStartsOn, spec, unit, show, selectedDate, onPointClick, width: W, height: H } = props
  const points = valuedPoints(props.points)
  if (points.length === 0) return <MetricChartEmpty>Nothing logged in this period</MetricChartEmpty>

  const weeks = bucketByWeek(points, weekStartsOn)
  const trend = linearTrend(points)
  // Hidden series add no label, so switching one off can change the right margin and with it the
  // horizontal scale.
  const endLabels = [
    ...(show.week ? weekEndLabel(weeks, spec) : []),
    ...(show.trend ? trendEndLabel(trend, points, spec, unit) : []),
  ]

  // The range rests on the daily values alone, even while the dots are hidden, so no switch alters
  // the vertical scale. The points can't be empty here, as Math.min of nothing would be Infinity.
  const values = points.map(({ value }) => value)
  const domain = paddedValueRange(Math.min(...values), Math.max(...values), spec.decimals)
  const right = endMargin(W, endLabels)
  const frame = buildChartFrame({ W, H, range, weekStartsOn, ...domain, spec, right })
  const { sx, sy } = frame
  // Stays undefined without a selected date or when that day has no value, and then no ring is
  // drawn.
  const selected = points.find(({ date }) => date === selectedDate)
  // Lets a tooltip find its week's average without a search; the key is the week's first day.
  const byWeek = new Map(weeks.map((week) => [week.start, week]))

  // The daily marks come first so that trend, average and ring are painted over them.
  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label="Daily trend chart"
      guide={[frame.T, H - frame.B]}
      hits={points.map(({ t, value, date }) => ({
        x: sx(t),
        y: sy(value),
        date,
        tip: () => (
          <>
            <TipCaption>{formatDayWithWeekday(t)}</TipCaption>
            <TipValue>{formatWithUnit(value, spec, unit)}</TipValue>
            <WeekAverageTip week={byWeek.get(weekStartOf(t, weekStartsOn))} spec={spec} unit={unit} />
          </>
        ),
      }))}
    >
      <ChartAxes frame={frame} />
      {show.daily && (
        <g>
          <polyline
            points={svgPoints(points.map(({ t, value }) => [sx(t), sy(value)]))}
            fill="none"
            stroke={colors.dailyLine}
          />
          {points.map(({ t, value }) => (
            <circle key={t} cx={sx(t)} cy={sy(value)} r={dotRadius(frame.pxDay)} fill={colors.daily} />
          ))}
        </g>
      )}
      {show.trend && <TrendLine frame={frame} trend={trend} points={points} />}
      {show.week && <WeekLine frame={frame} weeks={weeks} range={range} />}
      {selected && <ChartPointRing x={sx(selected.t)} y={sy(selected.value)} />}
      <ChartEndLabels frame={frame} labels={endLabels} />
    </ChartSurface>
  )
}

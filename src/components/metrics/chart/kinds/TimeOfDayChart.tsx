/*
 * Plots a clock time a day as dots, with the weekly averages as a line over them. The times are
 * unwrapped before anything else is derived, so that the axis, the dots, the weekly averages and
 * the tips work from the same values. The dots and the weekly line can be hidden separately, but
 * the hover targets stay in both cases. An inverted frame puts smaller values higher up.
 */
import { formatDayWithWeekday, weekStartOf } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame } from '@/lib/metrics/chart/frame'
import { bucketByWeek, unwrapClockPoints, valuedPoints } from '@/lib/metrics/chart/points'
import { formatMetricValue } from '@/lib/metrics/chart/valueTexts'
import { ChartAxes, ChartEndLabels, ChartPointRing, MetricChartEmpty, WeekLine } from '../ChartLayers'
import { ChartSurface, TipCaption, TipValue } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'
import { weekEndLabel } from './endLabels'
import { WeekAverageTip } from './tips'

/** A clock time a day and its weekly average, the earlier times at the top. */
export function TimeOfDayChart(props: MetricKindProps) {
  const { range, weekStartsOn, spec, unit, show, selectedDate, onPointClick, width: W, height: H } = props
  // Points without a value must go before the unwrapping, and nothing below should read
  // props.points again, since its values may lie on another scale than the axis.
  const points = unwrapClockPoints(valuedPoints(props.points))
  if (points.length === 0) return <MetricChartEmpty>Nothing logged in this period</MetricChartEmpty>

  const weeks = bucketByWeek(points, weekStartsOn)
  // Lets a tip find the average of its week. The key is made with the same weekStartsOn as the
  // buckets.
  const byWeek = new Map(weeks.map((week) => [week.start, week]))
  const times = points.map(({ value }) => value)
  // At least 15 of air, then outward to a multiple of 30. Times from 430 to 465 give 415, rounded
  // down to 390, and 480, which stays, so the axis runs from 390 to 480.
  const lo = Math.floor((Math.min(...times) - 15) / 30) * 30
  const hi = Math.max(lo + 30, Math.ceil((Math.max(...times) + 15) / 30) * 30)
  // Ticks stand 30 apart up to a span of 240, and 60 apart beyond it, so that a wide range does
  // not crowd the axis.
  const step = hi - lo > 240 ? 60 : 30
  const frame = buildChartFrame({ W, H, range, weekStartsOn, lo, hi, spec, step, invert: true })
  const { sx, sy, pxDay } = frame
  const selected = points.find(({ date }) => date === selectedDate)

  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label="Time of day chart"
      guide={[frame.T, H - frame.B]}
      hits={points.map(({ t, value, date }) => ({
        x: sx(t),
        y: sy(value),
        date,
        tip: () => (
          <>
            <TipCaption>{formatDayWithWeekday(t)}</TipCaption>
            <TipValue>{formatMetricValue(value, spec)}</TipValue>
            <WeekAverageTip week={byWeek.get(weekStartOf(t, weekStartsOn))} spec={spec} unit={unit} />
          </>
        ),
      }))}
    >
      <ChartAxes frame={frame} />
      {show.daily &&
        points.map(({ t, value }) => (
          <circle key={t} cx={sx(t)} cy={sy(value)} r={pxDay >= 4 ? 2.6 : 1.8} fill={colors.daily} />
        ))}
      {show.week && <WeekLine frame={frame} weeks={weeks} range={range} />}
      {selected && <ChartPointRing x={sx(selected.t)} y={sy(selected.value)} />}
      <ChartEndLabels frame={frame} labels={show.week ? weekEndLabel(weeks, spec) : []} />
    </ChartSurface>
  )
}

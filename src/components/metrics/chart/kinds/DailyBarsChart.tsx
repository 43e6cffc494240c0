/*
 * Draws one bar per logged day, with target bands behind and the weekly average on top. The points
 * are grouped into weeks once, and those groups feed the average line, its end label and the
 * tooltips. The visible targets and end labels are settled first, since they determine the value
 * range and right margin from which the frame is built.
 */
import { formatDayWithWeekday, weekStartOf } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame, endMargin } from '@/lib/metrics/chart/frame'
import { bucketByWeek, valuedPoints } from '@/lib/metrics/chart/points'
import { bandOfDay } from '@/lib/metrics/chart/targetBands'
import { formatWithUnit } from '@/lib/metrics/chart/valueTexts'
import { ChartAxes, ChartEndLabels, MetricChartEmpty, TargetBands, WeekLine } from '../ChartLayers'
import { ChartSurface, TipCaption, TipValue } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'
import { Bar, barDomain } from './bars'
import { targetEndLabel, weekEndLabel } from './endLabels'
import { TargetTip, WeekAverageTip } from './tips'

/** A bar a day before the week's target, and the weekly average. */
export function DailyBarsChart(props: MetricKindProps) {
  const { range, weekStartsOn, spec, unit, show, targets, selectedDate, onPointClick, width: W, height: H } = props
  const points = valuedPoints(props.points)
  if (points.length === 0) return <MetricChartEmpty>Nothing logged in this period</MetricChartEmpty>

  const weeks = bucketByWeek(points, weekStartsOn)
  // Keyed by the first day of the week, so the tooltip's lookup has to use the same weekStartsOn
  // as the grouping.
  const byWeek = new Map(weeks.map((week) => [week.start, week]))
  // Null when switched off, which removes the bands and their end label and takes the targets out
  // of the value range. The tooltip reads the unfiltered targets, so it still compares the day
  // with its band.
  const shownTargets = show.target ? targets : null
  const endLabels = [...targetEndLabel(shownTargets), ...(show.week ? weekEndLabel(weeks, spec) : [])]
  const domain = barDomain(
    points.map(({ value }) => value),
    shownTargets,
    1.08,
  )
  const right = endMargin(W, endLabels)
  const frame = buildChartFrame({ W, H, range, weekStartsOn, ...domain, spec, right })
  const { sx, sy, pxDay } = frame
  // Bars take 68% of a day, but at least 1.2 pixels: 10 pixels a day give 6.8, while 1 pixel a day
  // gives 1.2, so bars then overlap slightly rather than fade away.
  const width = Math.max(1.2, 0.68 * pxDay)

  // SVG paints in document order, so bands, bars and average line must keep this sequence. The
  // hover targets come from the points and remain when the bars are hidden.
  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label="Daily bars chart"
      guide={[frame.T, H - frame.B]}
      hits={points.map(({ t, value, date }) => ({
        x: sx(t),
        y: sy(value),
        date,
        dot: false,
        tip: () => (
          <>
            <TipCaption>{formatDayWithWeekday(t)}</TipCaption>
            <TipValue>{formatWithUnit(value, spec, unit)}</TipValue>
            <WeekAverageTip week={byWeek.get(weekStartOf(t, weekStartsOn))} spec={spec} unit={unit} />
            <TargetTip value={value} band={bandOfDay(targets, t, weekStartsOn)} spec={spec} />
          </>
        ),
      }))}
    >
      <ChartAxes frame={frame} />
      <TargetBands frame={frame} targets={shownTargets} range={range} weekStartsOn={weekStartsOn} />
      {show.daily &&
        points.map(({ t, value, date }) => (
          <Bar
            key={t}
            frame={frame}
            x={sx(t)}
            value={value}
            width={width}
            fill={date === selectedDate ? colors.primary : colors.bar}
          />
        ))}
      {show.week && <WeekLine frame={frame} weeks={weeks} range={range} />}
      <ChartEndLabels frame={frame} labels={endLabels} />
    </ChartSurface>
  )
}

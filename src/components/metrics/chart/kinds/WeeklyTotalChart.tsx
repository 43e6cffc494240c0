/*
 * Adds up the values of a week and draws the sums as bars against an optional target. The sums and
 * the shown targets set the axis together, so a target above the highest bar still fits. Bars,
 * hover targets and numbers then share one list with the slot, date and target state of a week.
 * That date is the week's first day, and a bar counts as selected only when selectedDate equals
 * it.
 */
import { dayNumberToIso } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame, weekSlot } from '@/lib/metrics/chart/frame'
import { bucketByWeek, valuedPoints } from '@/lib/metrics/chart/points'
import { isInBand, weekOfDay } from '@/lib/metrics/chart/targetBands'
import { formatMetricValue, formatWithUnit, unitSuffix } from '@/lib/metrics/chart/valueTexts'
import { ChartAxes, ChartEndLabels, MetricChartEmpty, TargetBands } from '../ChartLayers'
import { ChartSurface, TipCaption, TipValue } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'
import { Bar, barDomain } from './bars'
import { targetEndLabel } from './endLabels'
import { TargetTip } from './tips'

/** From this width on a bar has room for its number. */
const LABELLED_WIDTH = 26

/** A bar a week, as high as the week's values together. */
export function WeeklyTotalChart(props: MetricKindProps) {
  const { range, weekStartsOn, spec, unit, show, targets, selectedDate, onPointClick, width: W, height: H } = props
  // Sums rather than averages. A week without values has no entry here and so no bar.
  const weeks = bucketByWeek(valuedPoints(props.points), weekStartsOn, 'sum')
  if (weeks.length === 0) return <MetricChartEmpty>Nothing logged in this period</MetricChartEmpty>

  // Null when the target is switched off, which takes it out of the axis, the bar colours, the
  // bands and the end label at once. The tip reads targets itself and so still tells the target.
  const shownTargets = show.target ? targets : null
  // The factor leaves a tenth of air. Sums of 20 and 30 with a target up to 40 give an axis to
  // about 44, and without the target to about 33.
  const domain = barDomain(
    weeks.map(({ value }) => value),
    shownTargets,
    1.1,
  )
  const frame = buildChartFrame({ W, H, range, weekStartsOn, ...domain, spec })
  // The comparison with true turns a week without a band into a plain false, so its bar keeps the
  // neutral colour.
  const bars = weeks.map(({ start, value }) => ({
    start,
    value,
    date: dayNumberToIso(start),
    ...weekSlot(frame, start, range),
    isInTarget: isInBand(value, shownTargets?.byWeek.get(start)) === true,
  }))

  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label="Weekly total chart"
      guide={[frame.T, H - frame.B]}
      hits={bars.map(({ start, value, date, x }) => ({
        x,
        y: frame.sy(value),
        date,
        dot: false,
        tip: () => (
          <>
            <TipCaption>{weekOfDay(start)}</TipCaption>
            <TipValue>{formatWithUnit(value, spec, unit)}</TipValue>
            <TargetTip value={value} band={targets?.byWeek.get(start)} spec={spec} unit={unitSuffix(unit, spec)} />
          </>
        ),
      }))}
    >
      <ChartAxes frame={frame} />
      <TargetBands frame={frame} targets={shownTargets} range={range} weekStartsOn={weekStartsOn} />
      {bars.map(({ start, value, date, x, width, isInTarget }) => {
        const isSelected = date === selectedDate
        // A selected bar gets the same fill as one in target, so only the outline tells the two
        // apart.
        const fill = isInTarget || isSelected ? colors.primary : colors.bar
        return (
          <g key={start}>
            <Bar frame={frame} x={x} value={value} width={width} fill={fill} outlined={isSelected} />
            {width >= LABELLED_WIDTH && (
              <text
                x={x}
                y={frame.sy(Math.max(0, value)) - 5}
                textAnchor="middle"
                fill={colors.ink2}
                className="tabular-nums"
              >
                {formatMetricValue(value, spec)}
              </text>
            )}
          </g>
        )
      })}
      <ChartEndLabels frame={frame} labels={targetEndLabel(shownTargets)} />
    </ChartSurface>
  )
}

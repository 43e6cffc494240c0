/*
 * Counts per week how often an answer was given and draws the counts as stacked bars. Points are
 * first gathered into a map from week start to counts by label, and these become segments with
 * running tops, which the bars, hover targets and selection outline share. A week is known outside
 * by the ISO date of its first day, so a selected date in mid-week outlines nothing. The axis is
 * fixed at 0 to 7, one step a day.
 */
import { Fragment } from 'react'
import { dayNumberToIso, weekStartOf } from '@/lib/metrics/chart/dayNumbers'
import { buildChartFrame, weekSlot } from '@/lib/metrics/chart/frame'
import { optionLabelOf } from '@/lib/metrics/chart/points'
import { weekOfDay } from '@/lib/metrics/chart/targetBands'
import { ChartAxes, MetricChartEmpty } from '../ChartLayers'
import { ChartSurface, TipCaption, TipLine } from '../ChartSurface'
import { metricChartColors as colors, optionShade } from '../colors'
import type { MetricKindProps } from '../contract'

/** A stack a week: on how many days each answer was given. */
export function OptionsWeekChart(props: MetricKindProps) {
  const { points, options, range, weekStartsOn, spec, selectedDate, onPointClick, width: W, height: H } = props
  const weeks = new Map<number, Map<string, number>>()
  for (const point of points) {
    const label = optionLabelOf(point)
    // A point without an answer must not open a week, or an empty stack would appear and the check
    // for an empty chart would no longer hold.
    if (label === null) continue
    const start = weekStartOf(point.t, weekStartsOn)
    const days = weeks.get(start) ?? new Map<string, number>()
    // Map.set returns the map itself, so this stores the week's counts, new or already known, in
    // one step.
    weeks.set(start, days.set(label, (days.get(label) ?? 0) + 1))
  }
  if (weeks.size === 0 || options.length === 0) {
    return <MetricChartEmpty>Nothing logged in this period</MetricChartEmpty>
  }

  const frame = buildChartFrame({
    W,
    H,
    range,
    weekStartsOn,
    spec,
    lo: 0,
    hi: 7,
    step: 1,
    axisFormat: String,
  })
  // Segments run from the last option to the first while their tops add up. With options A, B, C
  // counted 2, 0, 3, C reaches 3, B stays at 3 and A reaches 5, which is also the total. The index
  // is taken before the reversal, so the shade follows the order of options and not the place in
  // the stack. Labels that are not in options get no segment.
  const stacks = [...weeks].map(([start, days]) => {
    let below = 0
    // The last answer stands at the bottom.
    const segments = options
      .map((option, index) => ({ index, count: days.get(option) ?? 0 }))
      .reverse()
      .map((segment) => {
        // Raised before it is read: top is the upper edge of the segment, and top - count gives
        // the lower edge when the rectangle is drawn.
        below += segment.count
        return { ...segment, top: below }
      })
    return { start, days, segments, total: below, date: dayNumberToIso(start), ...weekSlot(frame, start, range) }
  })

  return (
    <ChartSurface
      W={W}
      H={H}
      onPointClick={onPointClick}
      label="Options per week chart"
      guide={[frame.T, H - frame.B]}
      hits={stacks.map(({ start, days, total, date, x }) => ({
        x,
        y: frame.sy(total),
        date,
        dot: false,
        // Goes through options in their own order and shows 0 for an answer not given that week,
        // although such an answer has no rectangle.
        tip: () => (
          <>
            <TipCaption>{weekOfDay(start)}</TipCaption>
            <TipLine>
              {options.map((option, index) => (
                <Fragment key={option}>
                  {index > 0 && ' · '}
                  {option}: <b>{days.get(option) ?? 0}</b>
                </Fragment>
              ))}{' '}
              days
            </TipLine>
          </>
        ),
      }))}
    >
      <ChartAxes frame={frame} />
      {stacks.map(({ start, segments, total, date, x, width }) => (
        <g key={start}>
          {segments
            .filter(({ count }) => count > 0)
            .map(({ index, count, top }) => (
              <rect
                key={index}
                x={x - width / 2}
                width={width}
                y={frame.sy(top)}
                height={Math.max(1, frame.sy(top - count) - frame.sy(top) - 1)}
                fill={optionShade(index, options.length)}
              />
            ))}
          {date === selectedDate && (
            <rect
              x={x - width / 2 - 1}
              width={width + 2}
              y={frame.sy(total) - 1}
              height={frame.sy(0) - frame.sy(total) + 1}
              fill="none"
              stroke={colors.ink}
              strokeWidth={1.5}
            />
          )}
        </g>
      ))}
    </ChartSurface>
  )
}

import type { WeekStart } from '@/lib/base/weekStart'
import { type DayNumberRange, weekStartsOf } from '@/lib/metrics/chart/dayNumbers'
import { clampX, type MetricChartFrame, svgPoints } from '@/lib/metrics/chart/frame'
import type { MetricTrend, MetricWeekBucket, ValuedPoint } from '@/lib/metrics/chart/points'
import type { MetricTargetBand, MetricTargetBands } from '@/lib/metrics/chart/targetBands'
import { metricChartColors as colors } from './colors'

/** Half the width of "Dec 14": a date at the end of the axis must stay in the drawing. */
const HALF_A_DATE = 20

/** Grid lines and their labels: values at the left, weeks at the foot. */
export function ChartAxes({ frame }: { frame: MetricChartFrame }) {
  const { W, H, L, R, T, B, yTicks, xTicks } = frame
  return (
    <g fill={colors.axis}>
      {yTicks.map(({ y, label }) => (
        <g key={y}>
          <line x1={L} x2={W - R} y1={y} y2={y} stroke={colors.grid} />
          <text x={L - 6} y={y} dy="0.32em" textAnchor="end" className="tabular-nums">
            {label}
          </text>
        </g>
      ))}
      {xTicks.map(({ x, label }) => (
        <g key={x}>
          <line x1={x} x2={x} y1={T} y2={H - B} stroke={colors.grid} strokeDasharray="2 3" />
          {label && (
            <text x={Math.min(x, W - HALF_A_DATE)} y={H - 7} textAnchor="middle">
              {label}
            </text>
          )}
        </g>
      ))}
    </g>
  )
}

interface TargetBandsProps {
  frame: MetricChartFrame
  targets: MetricTargetBands | null
  range: DayNumberRange
  weekStartsOn: WeekStart
}

/** What was aimed at in each week. */
export function TargetBands({ frame, targets, range, weekStartsOn }: TargetBandsProps) {
  const { W, L, R, sx } = frame
  return weekStartsOf(range, weekStartsOn).map((start) => {
    const band = targets?.byWeek.get(start)
    if (!band) return null
    const from = Math.max(L, sx(Math.max(start, range.from) - 0.5))
    const to = Math.min(W - R, sx(Math.min(start + 6, range.to) + 0.5))
    return <TargetBandShape key={start} frame={frame} band={band} x1={from} x2={to} />
  })
}

interface TargetBandShapeProps {
  frame: MetricChartFrame
  band: MetricTargetBand
  x1: number
  x2: number
}

function TargetBandShape({ frame: { sy }, band: { low, high }, x1, x2 }: TargetBandShapeProps) {
  const isOpen = low === null || high === null
  const bounds = [low, high].filter((bound) => bound !== null)
  return (
    <g>
      {!isOpen && (
        <rect
          x={x1}
          width={Math.max(0, x2 - x1)}
          y={sy(high)}
          height={Math.abs(sy(low) - sy(high))}
          fill={colors.target}
        />
      )}
      {bounds.map((bound, index) => (
        <line
          key={index}
          x1={x1}
          x2={x2}
          y1={sy(bound)}
          y2={sy(bound)}
          stroke={colors.targetLine}
          strokeWidth={isOpen ? 1.5 : 1}
          strokeDasharray="4 3"
        />
      ))}
    </g>
  )
}

/** Words at the right end, at the height of a value. */
export interface ChartEndLabel {
  value: number
  text: string
  color: string
}

const LABEL_HEIGHT = 14

/** Each below the one before, where they would touch. */
export function ChartEndLabels({ frame, labels }: { frame: MetricChartFrame; labels: ChartEndLabel[] }) {
  const { W, R, sy } = frame
  if (R < 40) return null
  let free = Number.NEGATIVE_INFINITY
  const placed = labels
    .map((label) => ({ ...label, y: sy(label.value) }))
    .sort((a, b) => a.y - b.y)
    .map((label) => {
      const y = Math.max(label.y, free)
      free = y + LABEL_HEIGHT
      return { ...label, y }
    })
  return placed.map(({ text, color, y }) => (
    <text key={text} x={W - R + 8} y={y} dy="0.32em" fill={color} className="font-semibold tabular-nums">
      {text}
    </text>
  ))
}

/** A line through points, with a dot on each. */
interface PointsLineProps {
  pairs: [x: number, y: number][]
  color: string
  width?: number
  dash?: string
  radius?: number
}

export const PointsLine = ({ pairs, color, width = 2, dash, radius = 3 }: PointsLineProps) => (
  <g>
    <polyline
      points={svgPoints(pairs)}
      fill="none"
      stroke={color}
      strokeWidth={width}
      strokeDasharray={dash}
      strokeLinejoin="round"
      strokeLinecap="round"
    />
    {pairs.map(([x, y]) => (
      <circle key={x} cx={x} cy={y} r={radius} fill={color} stroke={colors.surface} strokeWidth={1} />
    ))}
  </g>
)

interface WeekLineProps {
  frame: MetricChartFrame
  weeks: MetricWeekBucket[]
  range: DayNumberRange
}

/** The weekly averages, each in the middle of its week. */
export const WeekLine = ({ frame, weeks, range }: WeekLineProps) => (
  <PointsLine
    pairs={weeks.map(({ mid, value }) => [clampX(frame, mid, range), frame.sy(value)])}
    color={colors.primary}
    width={2.5}
  />
)

interface TrendLineProps {
  frame: MetricChartFrame
  trend: MetricTrend | null
  points: ValuedPoint[]
}

/** From the first to the last value, as far as it lies in the plot: one value far off can lead it out. */
export function TrendLine({ frame: { W, H, L, R, T, B, sx, sy }, trend, points }: TrendLineProps) {
  const [first, last] = [points[0], points.at(-1)]
  if (!trend || !first || !last) return null
  const [x1, x2] = [sx(first.t), sx(last.t)]
  const [y1, y2] = [first, last].map(({ t }) => sy(trend.intercept + trend.slope * t))
  const [width, height] = [Math.max(0, W - L - R), Math.max(0, H - T - B)]
  return (
    <svg x={L} y={T} width={width} height={height} viewBox={`${L} ${T} ${width} ${height}`} aria-hidden="true">
      <line x1={x1} x2={x2} y1={y1} y2={y2} stroke={colors.trend} strokeWidth={1.5} strokeDasharray="5 4" />
    </svg>
  )
}

/** Marks the selected day. */
export const ChartPointRing = ({ x, y }: { x: number; y: number }) => (
  <circle cx={x} cy={y} r={7} fill="none" stroke={colors.primary} strokeWidth={2} />
)

/** In the place of a chart that has nothing to draw. */
export const MetricChartEmpty = ({ children }: { children: string }) => (
  <p className="flex size-full items-center justify-center px-4 text-balance text-center text-muted-foreground text-sm">
    {children}
  </p>
)

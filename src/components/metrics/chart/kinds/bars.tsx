import type { MetricChartFrame } from '@/lib/metrics/chart/frame'
import type { MetricTargetBands } from '@/lib/metrics/chart/targetBands'
import { metricChartColors as colors } from '../colors'

/** An axis that begins at 0, or below where a value does, and holds the bars with some air, and the target. */
export function barDomain(values: number[], targets: MetricTargetBands | null, air: number) {
  const bounds = [...(targets?.byWeek.values() ?? [])].map(({ low, high }) => high ?? low ?? 0)
  const highest = Math.max(0, ...values, ...bounds) * air
  const lo = Math.min(0, ...values) * air
  return { lo, hi: highest || (lo ? 0 : 1) }
}

interface BarProps {
  frame: MetricChartFrame
  /** Where its middle stands. */
  x: number
  value: number
  width: number
  fill: string
  outlined?: boolean
}

/** A bar on the line of 0; a negative one hangs from it. */
export function Bar({ frame: { sy }, x, value, width, fill, outlined = false }: BarProps) {
  const [top, bottom] = [sy(Math.max(0, value)), sy(Math.min(0, value))]
  return (
    <rect
      x={x - width / 2}
      width={width}
      y={top}
      height={Math.max(0, bottom - top)}
      rx={width > 4 ? 2 : 0}
      fill={fill}
      stroke={outlined ? colors.ink : undefined}
      strokeWidth={1.5}
    />
  )
}

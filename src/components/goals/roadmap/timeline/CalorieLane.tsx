/*
 * Draws the calorie row of the timeline as an SVG: bars for the weeks, a line for the target and,
 * if wanted, a line for the weight. The geometry comes from calorieChart, and the texts lie as
 * HTML above the drawing, where the stretching can't distort them.
 */
import { memo, useMemo } from 'react'
import { formatNumber } from '@/lib/base/formats'
import { CHART_HEIGHT, calorieChart } from '@/lib/goals/roadmap/calorieChart'
import { formatThousandsShort } from '@/lib/goals/roadmap/texts'
import type { TimeScale } from '@/lib/goals/roadmap/timeline'
import type { WeekStats } from '@/lib/training-log/statistics'
import { Lane } from './Lane'

interface CalorieLaneProps {
  weeks: WeekStats[]
  scale: TimeScale
  showWeight: boolean
}

/** What was eaten each week against the target, and the weight on an axis of its own. */
export const CalorieLane = memo(function CalorieLane({ weeks, scale, showWeight }: CalorieLaneProps) {
  // Recomputed when weeks or scale is another object, so the parent should keep both stable
  // between renders.
  const { top, bars, target, weight } = useMemo(() => calorieChart(weeks, scale), [weeks, scale])
  // The drawing is stretched from 100 units to the width of the track; without the non-scaling
  // stroke the lines would be stretched as well and vary in thickness.
  const line = { fill: 'none', strokeWidth: 1.5, vectorEffect: 'non-scaling-stroke' }
  return (
    <Lane label="Calories" top={top === null ? undefined : formatThousandsShort(top)} height={CHART_HEIGHT}>
      <svg
        aria-hidden
        viewBox={`0 0 100 ${CHART_HEIGHT}`}
        preserveAspectRatio="none"
        className="absolute inset-0 size-full overflow-hidden"
      >
        {bars.map(({ key, x, y, width }) => (
          <rect key={key} x={x} y={y} width={width} height={CHART_HEIGHT - y} className="fill-primary/25" />
        ))}
        {target && <polyline {...line} points={target} className="stroke-foreground/60" />}
        {showWeight && weight && <polyline {...line} points={weight.path} className="stroke-info" />}
      </svg>
      {/* Without weeks they are still on their way, or could not be loaded. */}
      {top === null && weeks.length > 0 && (
        <span className="absolute inset-0 flex items-center justify-center text-muted-foreground text-xs">
          No calories logged in this range
        </span>
      )}
      {showWeight && weight && (
        <span className="absolute top-0 right-0 text-caption text-info">{formatNumber(weight.high, 1)} kg</span>
      )}
    </Lane>
  )
})

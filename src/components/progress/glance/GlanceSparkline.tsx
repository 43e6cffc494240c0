/*
 * Draws a metric's weekly values as a small line with a filled area and one group per dot. The
 * sparkline helper turns the points into paths and positions for a given width, so nothing is
 * drawn until the box around it has been measured. The first and last week stand below as the
 * range.
 */
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import { formatDayMonth, formatMonthDay } from '@/lib/base/dayTexts'
import { type SparkPoint, sparkline } from '@/lib/progress/glance/sparkline'
import { formatGlanceValue, glanceUnit } from '@/lib/progress/glance/texts'
import type { GlanceChartData } from '@/lib/progress/glance/week'

const HEIGHT = 58
const TONE = 'hsl(var(--tone-weight))'

/** One value a week. A week without one breaks the line. */
export function GlanceSparkline({ chart }: { chart: GlanceChartData }) {
  const [widthRef, measured] = useElementWidth()
  const { metric, points } = chart
  // The width hook has to run before this return, because React needs the same hooks on each
  // render. An empty list also ends here, as some() is false for it, so the first and last point
  // below exist.
  if (!points.some(({ value }) => value !== null)) return <NoChartValues name={metric.name} />

  // A box of 90 pixels still gets a drawing of 160, one of 400 gets 400.
  const width = Math.max(160, measured)
  const { line, area, dots } = sparkline(points, width, HEIGHT)
  const titleOf = ({ value, weekStart }: SparkPoint) =>
    `Week of ${formatMonthDay(weekStart)}: ${formatGlanceValue(value, metric.unit, metric.decimals)}${glanceUnit(metric.unit)}`

  return (
    <div ref={widthRef} className="min-w-0">
      {measured > 0 && (
        <svg role="img" aria-label={`${metric.name} by week`} width={width} height={HEIGHT} className="block">
          {area && <path d={area} fill={TONE} fillOpacity={0.1} />}
          <path d={line} fill="none" stroke={TONE} strokeWidth={2} strokeLinecap="round" strokeLinejoin="round" />
          {dots.map((dot) => (
            <g key={dot.weekStart}>
              <title>{titleOf(dot)}</title>
              <circle
                cx={dot.x}
                cy={dot.y}
                r={dot.isLast ? 5 : 3}
                fill={dot.isLast ? TONE : 'hsl(var(--card))'}
                stroke={dot.isLast ? 'hsl(var(--card))' : TONE}
                strokeWidth={dot.isLast ? 2 : 1.5}
              />
              <rect x={dot.x - 9} y={0} width={18} height={HEIGHT} fill="transparent" />
            </g>
          ))}
        </svg>
      )}
      <div className="flex justify-between text-caption text-muted-foreground">
        <span>{formatDayMonth(points[0]!.week_start)}</span>
        <span>{formatDayMonth(points.at(-1)!.week_start)}</span>
      </div>
    </div>
  )
}

/**
 * Its height of 58 pixels repeats HEIGHT, so change both together to keep the chart from jumping.
 */
export const NoChartValues = ({ name }: { name: string }) => (
  <p className="flex h-[58px] items-center justify-center text-center text-muted-foreground text-xs">
    No data for {name} in this range
  </p>
)

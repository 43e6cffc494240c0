import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { FLOATING_CLASS } from '@/components/ui/menuStyle'
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import { cn } from '@/lib/base/classes'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { labelEvery } from '@/lib/nutrition-center/chartAxes'
import type { NutritionWeek } from '@/lib/nutrition-center/weekSeries'

/** Where a chart may draw, in pixels. */
export interface ChartFrame {
  left: number
  right: number
  top: number
  bottom: number
  height: number
  columnWidth: number
  /** The middle of a week's column. */
  centerOf: (at: number) => number
}

interface WeeklyChartProps {
  label: string
  weeks: NutritionWeek[]
  height: number
  minWidth: number
  margin: { left: number; right: number; top: number; bottom: number }
  draw: (frame: ChartFrame) => ReactNode
  /** What is said about a week under the pointer. */
  detailOf: (week: NutritionWeek) => ReactNode
}

/** In pixels, of "Nov 30". */
const HALF_LABEL = 20

export const weekRangeText = ({ start, end }: NutritionWeek) => `${formatMonthDay(start)} – ${formatMonthDay(end)}`

/** One column for each week, as wide as there is room. A column tells more on hover, by keyboard and on a tap. */
export function WeeklyChart({ label, weeks, height, minWidth, margin, draw, detailOf }: WeeklyChartProps) {
  const [container, room] = useElementWidth()
  const root = useRef<HTMLDivElement>(null)
  const [shownStart, setShownStart] = useState<string | null>(null)
  const shown = weeks.findIndex(({ start }) => start === shownStart)

  // A finger leaves with every tap: what it found stays until the next press elsewhere.
  useEffect(() => {
    if (shownStart === null) return
    const hideOutside = ({ target }: Event) => {
      if (!root.current?.contains(target as Node)) setShownStart(null)
    }
    document.addEventListener('pointerdown', hideOutside)
    return () => document.removeEventListener('pointerdown', hideOutside)
  }, [shownStart])

  const width = Math.max(room, minWidth)
  const plotWidth = width - margin.left - margin.right
  const columnWidth = plotWidth / weeks.length
  const frame: ChartFrame = {
    left: margin.left,
    right: width - margin.right,
    top: margin.top,
    bottom: height - margin.bottom,
    height: height - margin.top - margin.bottom,
    columnWidth,
    centerOf: (at) => margin.left + (at + 0.5) * columnWidth,
  }
  const every = labelEvery(columnWidth)
  // Of a narrow column at the edge the drawing would cut the date: "Dec 2" for "Dec 21".
  const labelAt = (at: number) => Math.min(frame.centerOf(at), width - HALF_LABEL)

  return (
    <div ref={container} className="min-w-0 overflow-x-auto" style={{ height }}>
      {room > 0 && (
        <div
          ref={root}
          className="relative"
          style={{ width, height }}
          onPointerLeave={({ pointerType }) => pointerType !== 'touch' && setShownStart(null)}
        >
          <svg
            width={width}
            height={height}
            role="img"
            aria-label={label}
            className="block fill-muted-foreground text-caption tabular-nums"
          >
            {draw(frame)}
            {weeks.map(
              ({ start }, at) =>
                at % every === 0 && (
                  <text key={start} x={labelAt(at)} y={height - 5} textAnchor="middle">
                    {formatMonthDay(start)}
                  </text>
                ),
            )}
          </svg>
          {weeks.map((week, at) => (
            <button
              key={week.start}
              type="button"
              aria-label={weekRangeText(week)}
              className="absolute cursor-default rounded-[4px] hover:bg-foreground/4 focus-visible:-outline-offset-2"
              style={{
                left: margin.left + at * columnWidth,
                width: columnWidth,
                top: margin.top,
                height: frame.height,
              }}
              onPointerEnter={() => setShownStart(week.start)}
              onFocus={() => setShownStart(week.start)}
              onBlur={() => setShownStart(null)}
              onClick={() => setShownStart(week.start)}
            />
          ))}
          {weeks[shown] && (
            <WeeklyChartTooltip center={frame.centerOf(shown)} width={width}>
              {detailOf(weeks[shown])}
            </WeeklyChartTooltip>
          )}
        </div>
      )}
    </div>
  )
}

const EDGE = 4

function WeeklyChartTooltip({ center, width, children }: { center: number; width: number; children: ReactNode }) {
  const box = useRef<HTMLDivElement>(null)
  // Its width depends on its words, so it is placed before it is painted.
  useLayoutEffect(() => {
    const { offsetWidth, style } = box.current!
    style.left = `${Math.max(EDGE, Math.min(center - offsetWidth / 2, width - offsetWidth - EDGE))}px`
  })
  return (
    <div
      ref={box}
      role="status"
      className={cn(
        FLOATING_CLASS,
        'pointer-events-none absolute top-0 w-max max-w-[calc(100%-8px)] px-2.5 py-2 text-caption',
      )}
    >
      {children}
    </div>
  )
}

/** A line through the weeks that have a value; those without one are bridged. */
export function WeekLine({
  points,
  className,
  ringed = false,
}: {
  points: [x: number, y: number][]
  className: string
  ringed?: boolean
}) {
  return (
    <g className={className}>
      <polyline points={points.map((point) => point.join()).join(' ')} fill="none" strokeWidth={2} />
      {points.map(([x, y]) => (
        <circle
          key={x}
          cx={x}
          cy={y}
          r={ringed ? 3 : 2.5}
          strokeWidth={ringed ? 1.5 : 1}
          className={ringed ? 'fill-card' : 'fill-current'}
        />
      ))}
    </g>
  )
}

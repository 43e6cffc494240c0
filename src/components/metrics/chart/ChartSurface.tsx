import { type PointerEvent, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { metricChartColors } from './colors'

/** Something that the pointer can find. */
export interface ChartHit {
  x: number
  y: number
  /** The day, or the first day of the week. */
  date: IsoDay
  /** False for bars and cells, which need no dot to be found. */
  dot?: boolean
  /** What the tooltip says; only called for the one that is shown. */
  tip: () => ReactNode
}

export interface ChartSurfaceProps {
  W: number
  H: number
  hits: ChartHit[]
  /** Whether only the distance along the axis counts, or also the height. */
  mode?: 'x' | '2d'
  /** Top and bottom of a line through the point under the pointer. */
  guide?: [top: number, bottom: number]
  onPointClick?: (date: IsoDay) => void
  /** Names the chart. */
  label: string
  children: ReactNode
}

const REACH = { x: 60, '2d': 24 }

function nearestHit(hits: ChartHit[], mode: 'x' | '2d', x: number, y: number): ChartHit | null {
  let nearest: ChartHit | null = null
  let least = REACH[mode]
  for (const hit of hits) {
    const distance = mode === 'x' ? Math.abs(hit.x - x) : Math.hypot(hit.x - x, hit.y - y)
    if (nearest ? distance < least : distance <= least) {
      nearest = hit
      least = distance
    }
  }
  return nearest
}

/** A drawing that tells what lies under the pointer. Moving it redraws only the tooltip, never the drawing. */
export function ChartSurface({ W, H, hits, mode = 'x', guide, onPointClick, label, children }: ChartSurfaceProps) {
  const root = useRef<HTMLDivElement>(null)
  const [hovered, setHovered] = useState<ChartHit | null>(null)
  // After a change of the period the old point is gone.
  const hit = hovered && hits.find(({ date }) => date === hovered.date)

  const hitAt = ({ clientX, clientY }: PointerEvent) => {
    const box = root.current!.getBoundingClientRect()
    return nearestHit(hits, mode, clientX - box.left, clientY - box.top)
  }

  function handlePress(event: PointerEvent) {
    const pressed = hitAt(event)
    setHovered(pressed)
    if (pressed) onPointClick?.(pressed.date)
  }

  // A finger leaves with every tap: what it found stays until the next press elsewhere.
  useEffect(() => {
    if (!hovered) return
    const hideOutside = ({ target }: Event) => {
      if (!root.current?.contains(target as Node)) setHovered(null)
    }
    document.addEventListener('pointerdown', hideOutside)
    return () => document.removeEventListener('pointerdown', hideOutside)
  }, [hovered])

  return (
    <div
      ref={root}
      className={cn('relative touch-pan-y select-none', onPointClick && 'cursor-pointer')}
      style={{ width: W, height: H }}
      onPointerMove={(event) => setHovered(hitAt(event))}
      onPointerLeave={(event) => event.pointerType !== 'touch' && setHovered(null)}
      onPointerCancel={() => setHovered(null)}
      onPointerDown={handlePress}
    >
      <svg width={W} height={H} role="img" aria-label={label} className="block text-caption">
        {children}
      </svg>
      {hit && (
        <>
          <svg width={W} height={H} aria-hidden="true" className="pointer-events-none absolute inset-0">
            {guide && (
              <line x1={hit.x} x2={hit.x} y1={guide[0]} y2={guide[1]} stroke={metricChartColors.axis} opacity={0.35} />
            )}
            {hit.dot !== false && (
              <circle
                cx={hit.x}
                cy={hit.y}
                r={4.5}
                fill={metricChartColors.primary}
                stroke={metricChartColors.surface}
                strokeWidth={2}
              />
            )}
          </svg>
          <Tooltip x={hit.x} y={hit.y} W={W}>
            {hit.tip()}
          </Tooltip>
        </>
      )}
    </div>
  )
}

function Tooltip({ x, y, W, children }: { x: number; y: number; W: number; children: ReactNode }) {
  const box = useRef<HTMLDivElement>(null)
  // Its size depends on its words, so it is placed before it is painted.
  useLayoutEffect(() => {
    const { offsetWidth, offsetHeight, style } = box.current!
    style.left = `${Math.max(4, Math.min(x + 12, W - offsetWidth - 4))}px`
    style.top = `${Math.max(4, y - 10 - offsetHeight)}px`
  })
  return (
    <div
      ref={box}
      role="status"
      className="pointer-events-none absolute z-10 w-max max-w-64 rounded-control border border-border bg-card px-2.5 py-1.5 text-xs shadow-float"
    >
      {children}
    </div>
  )
}

export const TipCaption = ({ children }: { children: ReactNode }) => (
  <p className="text-caption text-muted-foreground">{children}</p>
)
export const TipValue = ({ children }: { children: ReactNode }) => (
  <p className="font-semibold text-sm tabular-nums">{children}</p>
)
export const TipLine = ({ children }: { children: ReactNode }) => <p className="tabular-nums">{children}</p>

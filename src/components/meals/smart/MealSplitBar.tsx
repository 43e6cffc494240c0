/*
 * Draws each meal as a segment as wide as its percentage and lays a draggable slider over each
 * boundary between two meals. Nothing is resized here: pointer and arrow keys both turn into a
 * wished position that goes to `onMove`, and the bar changes when new rows come back. The boundary
 * at index n lies after row n, so the last row has none.
 */
import { type KeyboardEvent, type PointerEvent, useRef } from 'react'
import { cn } from '@/lib/base/classes'
import type { MealRow } from '@/lib/meals/smart/dayTargets'
import { RenamableMeal } from './RenamableMeal'

interface MealSplitBarProps {
  rows: MealRow[]
  /** The line behind this meal was moved to a place, in percent of the bar. */
  onMove: (line: number, position: number) => void
  onRename: (mealName: string, label: string) => void
}

/** The day as a bar, whose lines between the meals can be dragged. */
export function MealSplitBar({ rows, onMove, onRename }: MealSplitBarProps) {
  // Needed to measure the bar, as pointer positions come in viewport pixels.
  const bar = useRef<HTMLDivElement>(null)
  // A ref, not state: it is read in the move handler and nothing drawn depends on it, so a drag
  // starts without a render.
  const dragged = useRef<number | null>(null)
  const endOf = (line: number) => rows.slice(0, line + 1).reduce((sum, { pct }) => sum + pct, 0)

  function handleMove(event: PointerEvent, line: number) {
    const box = bar.current?.getBoundingClientRect()
    // A bar from x = 100 with a width of 400 turns a pointer at 200 into 25. Hovering without a
    // press does nothing, and a width of 0 is skipped because it cannot be divided by. The result
    // is not clamped: a captured pointer beyond the ends gives values below 0 or above 100.
    if (dragged.current === line && box?.width) onMove(line, ((event.clientX - box.left) / box.width) * 100)
  }

  function handleKeyDown(event: KeyboardEvent, line: number) {
    // Other keys give undefined and return before `preventDefault`, so Tab still leaves the
    // slider.
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
    if (!step) return
    event.preventDefault()
    onMove(line, endOf(line) + step)
  }

  return (
    <div ref={bar} className="relative flex h-14 select-none rounded-control border border-border bg-card">
      {rows.map(({ name, label, pct }, at) => (
        <div
          key={name}
          title={`${label}: ${pct}%`}
          style={{ width: `${pct}%` }}
          className={cn(
            'flex min-w-0 flex-col items-center justify-center overflow-hidden px-1.5 text-center text-xs leading-4',
            at % 2 === 1 && 'bg-muted',
          )}
        >
          <RenamableMeal
            label={label}
            onRename={(next) => onRename(name, next)}
            className="max-w-full truncate font-medium"
          />
          <span className="text-muted-foreground tabular-nums">{pct}%</span>
        </div>
      ))}
      {rows.slice(0, -1).map(({ name, label }, line) => (
        <div
          key={name}
          role="slider"
          tabIndex={0}
          aria-label={`Line between ${label} and ${rows[line + 1]!.label}`}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={endOf(line)}
          style={{ left: `${endOf(line)}%` }}
          onPointerDown={(event) => {
            // With the pointer captured, moves and the release still reach this line when the
            // pointer slips off its narrow strip.
            event.currentTarget.setPointerCapture(event.pointerId)
            dragged.current = line
          }}
          onPointerMove={(event) => handleMove(event, line)}
          onPointerUp={() => (dragged.current = null)}
          onPointerCancel={() => (dragged.current = null)}
          onKeyDown={(event) => handleKeyDown(event, line)}
          className="group absolute inset-y-0 flex w-3 -translate-x-1/2 cursor-col-resize touch-none justify-center rounded-sm touch:w-8"
        >
          <span className="my-auto h-8 w-1 rounded-full bg-foreground/35 transition-colors group-hover:bg-foreground/60" />
        </div>
      ))}
    </div>
  )
}

/*
 * Lists the periods in a virtualized grid with one selected row. The selection lives in the
 * parent: clicks and keys only report an index, and the new selectedIndex then highlights the row
 * and scrolls it into view. Keyboard focus stays on the table itself, which names the active row
 * by its id. Row height is a fixed number shared by the virtual body, the row style and the scroll
 * arithmetic, so the three must agree.
 */
import { type KeyboardEvent, useEffect, useRef } from 'react'
import { VirtualTableBody } from '@/components/ui/lists/VirtualTableBody'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useMediaQuery } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import { type ConsumedPeriodRow, deviationTone } from '@/lib/nutrition-center/consumed'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

interface ConsumedTableProps {
  rows: ConsumedPeriodRow[]
  selectedIndex: number | null
  onSelect: (index: number) => void
}

/**
 * After "Period" these must follow the order of cellsOf, since headers and cells are matched by
 * position only.
 */
const TITLES = ['Period', 'Calories', 'Protein', 'Carbs', 'Fat', 'Fiber']

/**
 * Keyed by what deviationTone returns; without a tone the cell stays untinted.
 */
const TONE_CLASSES = { on: 'bg-success/14', near: 'bg-warning/16', off: 'bg-destructive/14' }

const cellsOf = (row: ConsumedPeriodRow, basis: CarbDisplayBasis) => [
  { title: 'Calories', value: row.calories, goal: row.goalCalories },
  { title: 'Protein', value: row.protein_g, goal: row.goalProtein },
  { title: 'Carbs', value: row.carbs_g, goal: carbsForDisplayOrNull(row.goalCarbs, row.goalFiber, basis) },
  { title: 'Fat', value: row.fat_g, goal: row.goalFat },
  { title: 'Fiber', value: row.fiber_g, goal: row.goalFiber },
]

/** Period by period, tinted by how near the goal it came. The arrow keys move the selection. */
export function ConsumedTable({ rows, selectedIndex, onSelect }: ConsumedTableProps) {
  const basis = useCarbDisplayBasis()
  const isTouch = useMediaQuery('(pointer: coarse), (max-width: 767px)')
  const rowHeight = isTouch ? 44 : 34
  const table = useRef<HTMLTableElement>(null)
  // Makes the first scroll to a selection a jump and the later ones smooth. It is a ref because
  // changing it needs no render.
  const isOpened = useRef(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows put the selection elsewhere
  useEffect(() => {
    const scroller = table.current?.parentElement
    if (selectedIndex === null || !scroller) return
    const titles = table.current?.tHead?.offsetHeight ?? 0
    // The arithmetic takes the titles to cover the upper edge of the scroller. A row is thus
    // hidden above once scrollTop passes its offset within the body, while its lower edge also
    // includes the height of the titles. With rows of 34, titles of 36 and index 20, top is 680
    // and bottom 750.
    const top = selectedIndex * rowHeight
    const bottom = top + titles + rowHeight
    const isAbove = top < scroller.scrollTop
    const isBelow = bottom > scroller.scrollTop + scroller.clientHeight
    const behavior = isOpened.current ? 'smooth' : 'instant'
    isOpened.current = true
    // Moves only as far as needed: for a bottom of 750 in a view of 400 it scrolls to 350. A row
    // already in full view causes no movement.
    if (isAbove || isBelow) scroller.scrollTo?.({ top: isAbove ? top : bottom - scroller.clientHeight, behavior })
  }, [selectedIndex, rows, rowHeight])

  function handleKeyDown(event: KeyboardEvent) {
    const [first, last] = [0, rows.length - 1]
    const from = selectedIndex ?? first
    // Other keys give undefined and pass through untouched.
    const next = { ArrowDown: from + 1, ArrowUp: from - 1, Home: first, End: last }[event.key]
    if (next === undefined || last < 0) return
    // Handled in the capture phase and stopped here, so the page does not scroll and handlers
    // inside or around the table do not act on the same key.
    event.preventDefault()
    event.stopPropagation()
    // Clamped, so ArrowDown on the last row reports that row again.
    onSelect(Math.max(first, Math.min(next, last)))
  }

  // The row named as active has to exist in the document, so keptRow hands the selected index to
  // the virtual body. The row count includes the titles, because the rendered rows may be fewer
  // than the real ones.
  return (
    <Table
      ref={table}
      role="grid"
      tabIndex={0}
      aria-label="Nutrition consumed data"
      aria-rowcount={rows.length + 1}
      aria-activedescendant={selectedIndex === null ? undefined : rowId(selectedIndex)}
      wrapperClassName="isolate h-full"
      className="focus-visible:-outline-offset-2 min-w-96 table-fixed phone:min-w-80"
      onKeyDownCapture={handleKeyDown}
    >
      <TableHeader className="z-20">
        <TableRow>
          {TITLES.map((title, index) => (
            <TableHead
              key={title}
              className={cn(
                'h-9 px-1 text-caption normal-case tracking-normal',
                index === 0 ? 'w-35 pl-3 phone:w-24' : 'text-right last:pr-3',
              )}
            >
              {title}
            </TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <VirtualTableBody
        items={rows}
        rowHeight={rowHeight}
        fixed
        keptRow={selectedIndex ?? undefined}
        getKey={(row) => row.periodKey}
        renderRow={(row, rowProps) => {
          // The position in rows, not among the rows currently rendered.
          const index = rowProps['data-index']
          const isSelected = index === selectedIndex
          return (
            <TableRow
              {...rowProps}
              id={rowId(index)}
              aria-selected={isSelected}
              style={{ height: rowHeight }}
              onClick={() => onSelect(index)}
              className={cn(
                'cursor-pointer',
                row.calories === null && 'text-muted-foreground opacity-60',
                isSelected &&
                  'bg-accent font-semibold opacity-100 shadow-[inset_3px_0_0_hsl(var(--primary))] hover:bg-accent',
              )}
            >
              <TableCell className="h-auto whitespace-nowrap px-1 py-0 pl-3 text-caption phone:whitespace-normal phone:leading-tight">
                {row.periodLabel}
              </TableCell>
              {cellsOf(row, basis).map(({ title, value, goal }) => {
                // A cell's background paints over that of its row, so a tint would cover the
                // highlight of the selection.
                const tone = isSelected ? null : deviationTone(value, goal)
                return (
                  <TableCell
                    key={title}
                    className={cn(
                      'h-auto px-1 py-0 text-right text-dense tabular-nums last:pr-3',
                      tone && TONE_CLASSES[tone],
                    )}
                  >
                    {value === null ? '' : formatInt(value)}
                  </TableCell>
                )
              })}
            </TableRow>
          )
        }}
      />
    </Table>
  )
}

/**
 * Used for both the row's id and aria-activedescendant, which must match.
 */
const rowId = (index: number) => `consumed-row-${index}`

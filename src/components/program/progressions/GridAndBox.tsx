/*
 * Draws the progression table in its own scrolling area and, when a cell is open, the box that
 * edits it. The table state supplies rows, columns and values, and the editor says which cell is
 * open; what is kept here is layout alone. Layout effects measure the column width, the range of
 * columns in view and the place of the box before the browser paints. On wide screens the box is
 * placed by the cell and follows it; on narrow ones it is a sheet, and the table scrolls to keep
 * the cell above it.
 */
import { type KeyboardEvent, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { CellEditor } from '@/hooks/program/useCellEditor'
import type { ProgressionTableState } from '@/hooks/program/useProgressionTable'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS } from '@/lib/program/fatigue'
import { FatigueBadge } from '../FatigueBadge'
import { cellButton } from './cellButton'
import { columnWidth } from './columnWidth'
import { type DrawnColumns, GridRow } from './GridRow'
import { placeBox } from './placeBox'
import { WeekBox } from './WeekBox'

interface GridAndBoxProps {
  table: ProgressionTableState
  editor: CellEditor
  isNarrow: boolean
  /**
   * Made by the parent and attached to the box here, where its size is read to place it.
   */
  box: React.RefObject<HTMLDivElement | null>
  onOpen: (rowKey: string, column: number) => void
  onArrows: (event: KeyboardEvent<HTMLButtonElement>) => void
  onMove: (step: -1 | 1) => void
  onCloseBox: () => void
}

/** The table of weeks, and the box in which the opened cell is edited. */
export function GridAndBox({ table, editor, isNarrow, box, onOpen, onArrows, onMove, onCloseBox }: GridAndBoxProps) {
  const { rows, columns, values, history, isByCycle } = table
  const { cell } = editor
  const scroller = useRef<HTMLDivElement>(null)
  // A starting value for the first render; the effect below sets the measured width before
  // anything is painted.
  const [width, setWidth] = useState(96)
  // Null until the box has been measured once. It has to be in the document for that, so it is
  // rendered hidden first and shown when its place is known.
  const [place, setPlace] = useState<ReturnType<typeof placeBox> | null>(null)
  // The height of an empty block under the table on narrow screens. Without it the last rows could
  // not be scrolled clear of the sheet that covers them.
  const [sheetHeight, setSheetHeight] = useState(0)

  // While somebody types, the columns keep their width.
  const current = useLatest(history.current)
  // The values are read through the ref and are not among the dependencies. New rows or columns, a
  // switch of layout or a resize of the window measure the width again.
  useLayoutEffect(() => {
    const measure = () => setWidth(columnWidth(rows, columns, current.current(), isNarrow))
    measure()
    window.addEventListener('resize', measure)
    return () => window.removeEventListener('resize', measure)
  }, [rows, columns, isNarrow, current])

  const drawn = useDrawnColumns(scroller, columns.length, width)
  // Memoized because GridRow compares the range by reference: a new array on each render would
  // make the focused and the open row render every time.
  const allDrawn = useMemo<DrawnColumns>(() => [0, columns.length], [columns.length])
  /** The row that the keyboard is in has all its cells, or the focus would go with the first that scrolls away. */
  const [focusedRow, setFocusedRow] = useState<string | null>(null)

  // Stands for the open cell among the effect's dependencies, so a new cell object for the same
  // place does not run it again. It has the form of the data-cell attribute, which the focus
  // handler cuts at the last bar, so a row key may itself contain one.
  const openKey = cell && `${cell.row.key}|${cell.column}`
  const errorCount = Object.values(cell?.errors ?? {}).filter(Boolean).length
  // biome-ignore lint/correctness/useExhaustiveDependencies: an error message makes the box higher
  useLayoutEffect(() => {
    const area = scroller.current
    // With no cell open the empty block under the table goes back to nothing, and there are no
    // listeners to clean up.
    if (!cell || !openKey || !area) return setSheetHeight(0)
    const follow = () => {
      const button = cellButton(cell.row.key, cell.column)
      const panel = box.current
      if (!button || !panel) return
      const rect = button.getBoundingClientRect()
      if (isNarrow) {
        setSheetHeight(panel.offsetHeight)
        // How far the cell, with 8 pixels to spare, reaches under the sheet. A cell ending at 700
        // and a sheet starting at 600 overlap by 108; the table scrolls by 116, which leaves the
        // cell 16 pixels above the sheet.
        const overlap = rect.bottom + 8 - panel.getBoundingClientRect().top
        // Waits for the next frame, when the empty block has its new height and the last rows have
        // room to scroll.
        if (overlap > 0) requestAnimationFrame(() => area.scrollBy({ top: overlap + 8 }))
        return
      }
      // Takes away the inline height limit first, so that the box is measured at the height its
      // content asks for.
      panel.style.maxHeight = ''
      const size = { width: panel.offsetWidth, height: panel.offsetHeight }
      setPlace(placeBox(rect, size, { width: window.innerWidth, height: window.innerHeight }))
    }
    follow()
    window.addEventListener('resize', follow)
    // The sheet does not move with the table, so only the box of wide screens has to follow the
    // scrolling.
    if (!isNarrow) area.addEventListener('scroll', follow)
    return () => {
      window.removeEventListener('resize', follow)
      area.removeEventListener('scroll', follow)
    }
  }, [openKey, errorCount, isNarrow])

  // The width of the heading column. The table's width is the exact sum, as its layout is fixed:
  // 12 columns of 96 beside 244 make 1396.
  const firstWidth = isNarrow ? 38 : 244
  return (
    <>
      <div ref={scroller} className="min-h-0 flex-1 overflow-auto overscroll-contain pt-2 sm:pr-4 sm:pb-4">
        <table
          data-testid="progressions-grid"
          className="table-fixed border-separate border-spacing-0"
          style={{ width: firstWidth + columns.length * width }}
        >
          <colgroup>
            <col style={{ width: firstWidth }} />
            {columns.map(({ index }) => (
              <col key={index} style={{ width }} />
            ))}
          </colgroup>
          <thead>
            <tr>
              <th
                scope="col"
                className="sticky -top-2 left-0 z-20 h-11 border-border border-b bg-background px-3 text-left sm:pl-4 font-medium text-muted-foreground text-xs sm:border-r"
              >
                {isNarrow ? <span className="sr-only">Exercise</span> : 'Exercise'}
              </th>
              {columns.map(({ index, label, fatigue }) => (
                <th
                  key={index}
                  scope="col"
                  className="sticky -top-2 z-10 h-11 border-border border-b bg-background p-0 text-xs"
                >
                  <span
                    className={cn(
                      'flex h-full flex-col items-center justify-center font-semibold leading-4',
                      fatigue && [FATIGUE_KINDS[fatigue.type].weekBg, FATIGUE_KINDS[fatigue.type].text],
                    )}
                  >
                    {label}
                    <FatigueBadge fatigue={fatigue} className="leading-3.5" />
                  </span>
                </th>
              ))}
            </tr>
          </thead>
          <tbody
            onFocus={({ target }) =>
              setFocusedRow(target.dataset.cell?.slice(0, target.dataset.cell.lastIndexOf('|')) ?? null)
            }
          >
            {rows.map((row) => (
              <GridRow
                key={row.key}
                row={row}
                columns={columns}
                values={values}
                drawn={row.key === focusedRow || row.key === cell?.row.key ? allDrawn : drawn}
                openColumn={cell?.row.key === row.key ? cell.column : null}
                isNarrow={isNarrow}
                isByCycle={isByCycle}
                onOpen={onOpen}
                onKeyDown={onArrows}
              />
            ))}
          </tbody>
        </table>
        <div aria-hidden style={{ height: isNarrow ? sheetHeight : 0 }} />
      </div>
      {cell && (
        <WeekBox
          ref={box}
          cell={cell}
          table={table}
          editor={editor}
          isNarrow={isNarrow}
          style={isNarrow ? undefined : (place ?? { visibility: 'hidden' })}
          onMove={onMove}
          onClose={onCloseBox}
        />
      )}
    </>
  )
}

/** Drawn beside what is in view, and by how many columns the drawn part moves. */
const SPARE_COLUMNS = 2
/**
 * The edges fall on multiples of this, so scrolling within one step gives the same range and no
 * row renders.
 */
const STEP = 4

/** The columns in view: a year of a long workout has more than a thousand cells, and each key lays them out again. */
function useDrawnColumns(scroller: React.RefObject<HTMLElement | null>, count: number, width: number): DrawnColumns {
  const [drawn, setDrawn] = useState<DrawnColumns>([0, STEP])
  useLayoutEffect(() => {
    const area = scroller.current
    if (!area) return
    const measure = () => {
      // The sticky heading covers the left of the area, so scrollLeft divided by the width is the
      // first column in view. With a width of 96, scrolled by 960 in an area of 800, first is 8
      // and last is about 20.3; rounded outwards to steps of four, columns 8 up to 24 are drawn.
      const first = area.scrollLeft / width - SPARE_COLUMNS
      const last = (area.scrollLeft + area.clientWidth) / width + SPARE_COLUMNS
      // Held between 0 and the number of columns, so the range stays valid at the left edge and
      // after columns have been removed.
      const from = Math.min(count, Math.max(0, Math.floor(first / STEP) * STEP))
      // Where nothing has a size, as in a test without a layout, all are drawn.
      const to = area.clientWidth ? Math.min(count, Math.ceil(last / STEP) * STEP) : count
      // Returns the old array when the range is the same. React then skips the render, and the
      // rows, which compare the range by reference, keep theirs.
      setDrawn((before) => (before[0] === from && before[1] === to ? before : [from, to]))
    }
    // Called without the flush used for scrolling, since React cannot flush while it is running an
    // effect.
    measure()
    // In the same frame, or the columns that come into view would be empty at first.
    const follow = () => flushSync(measure)
    area.addEventListener('scroll', follow, { passive: true })
    // A change in the size of the area, such as a panel opening beside it, alters what is in view
    // without a scroll event.
    const sizes = new ResizeObserver(measure)
    sizes.observe(area)
    return () => {
      area.removeEventListener('scroll', follow)
      sizes.disconnect()
    }
  }, [scroller, count, width])
  return drawn
}

import { type KeyboardEvent, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { VirtualTableBody } from '@/components/ui/lists/VirtualTableBody'
import { Table, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { useMediaQuery } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import type { MetricDescriptor } from '@/lib/metrics/descriptors'
import type { MetricPeriodRow } from '@/lib/metrics/periodRows'
import { tableTitles } from '@/lib/metrics/tableCells'
import { type EntryActions, MetricTableRow } from './MetricTableRow'

export interface MetricSpreadsheetProps {
  data: MetricPeriodRow[]
  metric: MetricDescriptor | null
  /** The one that isn't over: what it has so far is not judged. */
  openPeriod?: string | null
  selectedRowIndex: number | null
  onRowSelect: (index: number) => void
  /** A row that is brought into view when it changes. */
  scrollToIndex?: number | null
  /** The days that have a value of the coach's own. */
  manualDates?: ReadonlySet<IsoDay>
  onEditDate?: (day: IsoDay) => void
  onDeleteDate?: (day: IsoDay) => void
}

/** A metric's values period by period. Arrow keys walk the cells; the whole table is one stop for Tab. */
export function MetricSpreadsheet(props: MetricSpreadsheetProps) {
  const { data, metric, selectedRowIndex, onRowSelect, scrollToIndex = null } = props
  const { manualDates, onEditDate, onDeleteDate } = props
  const isTouch = useMediaQuery('(pointer: coarse), (max-width: 767px)')
  const rowHeight = isTouch ? 44 : 36
  const table = useRef<HTMLTableElement>(null)
  const lastRow = Math.max(0, data.length - 1)
  const [cell, setCell] = useState<{ row: number; column: number } | null>(null)
  // Tab first leads to where the table opens.
  const current = { column: cell?.column ?? 0, row: Math.min(cell?.row ?? selectedRowIndex ?? lastRow, lastRow) }
  /** A cell that gets the focus as soon as its row is rendered. */
  const wanted = useRef<string | null>(null)

  const actions = useMemo<EntryActions | null>(
    () => (manualDates && (onEditDate || onDeleteDate) ? { manualDates, onEditDate, onDeleteDate } : null),
    [manualDates, onEditDate, onDeleteDate],
  )

  // Several answers take several lines.
  const isChoice = data[0]?.answers !== undefined

  /** Where the table stands when a row is in the middle of the view. */
  function placeOf(row: number, { clientHeight }: Element) {
    const shown = isChoice ? table.current?.querySelector<HTMLElement>(`tr[data-index="${row}"]`) : null
    const { offsetTop, offsetHeight } = shown ?? { offsetTop: (row + 1) * rowHeight, offsetHeight: rowHeight }
    return offsetTop - (clientHeight - offsetHeight) / 2
  }

  const [first, last] = [data[0]?.periodKey, data.at(-1)?.periodKey]
  // biome-ignore lint/correctness/useExhaustiveDependencies: every period opens at the selected row, else at the newest value
  useLayoutEffect(() => {
    const scroller = table.current?.parentElement
    if (!scroller) return
    const newest = data.findLastIndex(({ entryCount }) => entryCount > 0)
    const row = scrollToIndex ?? newest
    scroller.scrollTop = row < 0 ? scroller.scrollHeight : placeOf(row, scroller)
  }, [first, last, metric?.key])

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another row is a reason to scroll
  useEffect(() => {
    const scroller = table.current?.parentElement
    if (scrollToIndex === null || !scroller) return
    scroller.scrollTo?.({ top: placeOf(scrollToIndex, scroller), behavior: 'smooth' })
  }, [scrollToIndex])

  const focusWanted = () => {
    const target = wanted.current && table.current?.querySelector<HTMLElement>(`[data-cell="${wanted.current}"]`)
    if (!target) return
    wanted.current = null
    target.focus({ preventScroll: true })
    target.scrollIntoView?.({ block: 'nearest', inline: 'nearest' })
  }
  // The row may come only after the table has scrolled there.
  useEffect(focusWanted)

  const handleFocus = useCallback((row: number, column: number) => setCell({ row, column }), [])

  if (!metric) {
    return (
      <p className="flex h-full items-center justify-center p-6 text-muted-foreground text-sm">
        Select a metric to view data
      </p>
    )
  }

  const titles = tableTitles(metric, isChoice)

  function handleKeyDown(event: KeyboardEvent) {
    if (!(event.target as Element).matches('[data-cell]')) return
    // Else the virtual rows would walk as well.
    event.stopPropagation()
    if (event.key === 'Enter') {
      event.preventDefault()
      onRowSelect(current.row)
      return
    }
    const step = { ArrowUp: [-1, 0], ArrowDown: [1, 0], ArrowLeft: [0, -1], ArrowRight: [0, 1] }[event.key]
    if (!step) return
    event.preventDefault()
    const within = (place: number, count: number) => Math.max(0, Math.min(place, count - 1))
    const row = within(current.row + step[0]!, data.length)
    const column = within(current.column + step[1]!, titles.length + 1)
    wanted.current = `${row}:${column}`
    setCell({ row, column })
  }

  return (
    <Table
      ref={table}
      role="grid"
      aria-label={`${metric.label} progress data`}
      aria-rowcount={data.length + 1}
      // The newest row can be scrolled out from under the assistant's button.
      wrapperClassName="@container isolate h-full pb-10 phone:pb-0"
      onKeyDownCapture={handleKeyDown}
    >
      <TableHeader className="z-20">
        <TableRow>
          {['Date', ...titles].map((title, index) => (
            <TableHead
              key={title}
              className={cn(
                'h-9 px-1.5 text-xs normal-case tracking-normal first:pl-4',
                index === 0 && 'sticky left-0 bg-card shadow-[inset_0_-1px_0_hsl(var(--border))]',
                index > 0 && !isChoice && 'text-right',
              )}
            >
              {/* A long name must not push the values out of view. */}
              <span
                className={cn('line-clamp-2 w-max max-w-28 whitespace-normal', index > 0 && !isChoice && 'ml-auto')}
                title={title}
              >
                {title}
              </span>
            </TableHead>
          ))}
          {actions && (
            <TableHead>
              <span className="sr-only">Coach entry actions</span>
            </TableHead>
          )}
        </TableRow>
      </TableHeader>
      {data.length === 0 ? (
        <tbody>
          <tr>
            <td colSpan={titles.length + 2} className="p-6 text-center text-muted-foreground">
              No data available for this date range
            </td>
          </tr>
        </tbody>
      ) : (
        <VirtualTableBody
          items={data}
          rowHeight={rowHeight}
          fixed={!isChoice}
          keptRow={current.row}
          getKey={(row) => row.periodKey}
          renderRow={(row, rowProps) => (
            <MetricTableRow
              row={row}
              index={rowProps['data-index']}
              metric={metric}
              isOpen={row.periodKey === props.openPeriod}
              height={rowHeight}
              measure={rowProps.ref}
              isSelected={rowProps['data-index'] === selectedRowIndex}
              tabStop={rowProps['data-index'] === current.row ? current.column : null}
              actions={actions}
              onSelect={onRowSelect}
              onFocus={handleFocus}
            />
          )}
        />
      )}
    </Table>
  )
}

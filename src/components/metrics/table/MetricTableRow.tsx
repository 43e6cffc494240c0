/*
 * Draws one period of the metric table: its label, values and changes, and the buttons for the
 * coach's own entry. The figures come from tableCells; the row adds layout and colour. Focus
 * belongs to the spreadsheet, which finds a cell by its "row:column" mark, while a cell that gets
 * the focus reports its place and so becomes the stop for Tab. The callbacks take the index or the
 * day, so one function can serve all rows and memo can skip those whose props are the same.
 */
import { ArrowDown, ArrowUp, Minus, Pencil, Trash2 } from 'lucide-react'
import { Fragment, memo, type ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { TableRow } from '@/components/ui/Table'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { deltaColorClass } from '@/lib/daily-data/directions'
import type { MetricDescriptor } from '@/lib/metrics/descriptors'
import type { MetricPeriodRow } from '@/lib/metrics/periodRows'
import { type TableCellContent, tableCells } from '@/lib/metrics/tableCells'

/**
 * The spreadsheet makes this only when at least one of the two callbacks is there; a callback that
 * is missing leaves out its button.
 */
export interface EntryActions {
  manualDates: ReadonlySet<IsoDay>
  onEditDate?: (day: IsoDay) => void
  onDeleteDate?: (day: IsoDay) => void
}

interface MetricTableRowProps {
  row: MetricPeriodRow
  index: number
  metric: MetricDescriptor
  isOpen: boolean
  /**
   * On a table row CSS takes a height as the least it may be, so answers on several lines can
   * still make the row higher.
   */
  height: number
  /** For a row as high as its answers. */
  measure?: (row: HTMLElement | null) => void
  isSelected: boolean
  /** The column that Tab leads to; null when it leads to another row. */
  tabStop: number | null
  actions: EntryActions | null
  onSelect: (index: number) => void
  onFocus: (row: number, column: number) => void
}

/** The tint of a selected row, for cells under which others scroll. */
export const SELECTED_CLASS = 'bg-[color-mix(in_srgb,hsl(var(--primary))_6%,hsl(var(--card)))]'

/** Where the table is wider than its place, the buttons lie over figures: only in the row that is pointed at or selected. */
const GIVES_WAY_CLASS =
  '@max-md:group-[:not(:hover,:focus-within,[data-state=selected])]/row:pointer-events-none @max-md:group-[:not(:hover,:focus-within,[data-state=selected])]/row:opacity-0'

/** One period. It renders again only when something of its own has changed. */
export const MetricTableRow = memo(function MetricTableRow(props: MetricTableRowProps) {
  const { row, index, metric, isOpen, height, measure, isSelected, tabStop, actions, onSelect, onFocus } = props
  const { values, changes, percent } = tableCells(row, metric)
  // One value is enough. Only a row whose values are all null is greyed as a whole and loses the
  // medium weight.
  const isFilled = values.some((value) => value !== null)
  const isChoice = row.answers !== undefined
  // An open period is coloured as if its metric had no better direction, so a low count in the
  // morning doesn't look like a fall.
  const colorOf = ({ text, change }: TableCellContent) =>
    text === null ? 'text-muted-foreground' : deltaColorClass(change, isOpen ? 'neutral' : metric.direction)

  // The place in this list is the column number that data-cell, tabStop and the arrow keys share,
  // so order and count must match the titles in the header. With one value, one change and a
  // percentage the columns run from 0 to 3. The cell with the buttons has no number, so the arrow
  // keys don't reach it.
  const cells: { content: ReactNode; className?: string }[] = [
    {
      content: (
        <>
          {row.periodLabel}
          {row.entryCount > 1 && <span className="text-muted-foreground"> ({row.entryCount})</span>}
        </>
      ),
    },
    ...values.map((value) => ({
      content: isChoice && value ? <Answers text={value} /> : (value ?? '—'),
      className: cn(isChoice ? 'w-full whitespace-normal py-1.5' : 'text-right', isFilled && 'font-medium'),
    })),
    ...changes.map((cell) => ({ content: <Change {...cell} />, className: cn('text-right', colorOf(cell)) })),
    ...(percent ? [{ content: percent.text ?? '—', className: cn('text-right', colorOf(percent)) }] : []),
  ]

  // When there are actions, a row without an entry of the coach still ends in an empty cell, to
  // keep as many cells as the header.
  return (
    <TableRow
      ref={measure}
      data-index={index}
      // The titles are row 1.
      aria-rowindex={index + 2}
      aria-selected={isSelected}
      data-state={isSelected ? 'selected' : undefined}
      className={cn('group/row cursor-pointer', !isFilled && 'text-muted-foreground')}
      style={{ height }}
      onClick={() => onSelect(index)}
    >
      {cells.map(({ content, className }, column) => (
        <td
          key={column}
          data-cell={`${index}:${column}`}
          tabIndex={tabStop === column ? 0 : -1}
          onFocus={() => onFocus(index, column)}
          className={cn(
            'whitespace-nowrap px-1.5 tabular-nums outline-none first:pl-4 focus-visible:shadow-[inset_0_0_0_2px_hsl(var(--ring))]',
            column === 0 && ['sticky left-0 z-10', isSelected ? SELECTED_CLASS : 'bg-card'],
            className,
          )}
        >
          {content}
        </td>
      ))}
      {actions &&
        (actions.manualDates.has(row.periodKey) ? (
          <td
            className={cn(
              'sticky right-0 whitespace-nowrap pr-1 text-right',
              GIVES_WAY_CLASS,
              isSelected ? SELECTED_CLASS : 'bg-card',
            )}
          >
            <EntryButtons day={row.periodKey} {...actions} />
          </td>
        ) : (
          <td />
        ))}
    </TableRow>
  )
})

/** "Normal 57% · Loose 14%": a line ends only between two answers. */
const Answers = ({ text }: { text: string }) =>
  text.split(' · ').map((answer, at, all) => (
    <Fragment key={answer}>
      {at > 0 && ' '}
      <span className="wrap-anywhere inline-block">{at < all.length - 1 ? `${answer} ·` : answer}</span>
    </Fragment>
  ))

/**
 * Tells "no change" from "not known": a change of 0 gets the minus icon and its figure, a missing
 * text or change only a dash. The arrow follows the sign alone; whether that is good is said by
 * the colour of the cell.
 */
function Change({ text, change }: TableCellContent) {
  if (text === null || change == null) return '—'
  const [Arrow, word] = change > 0 ? [ArrowUp, 'up'] : change < 0 ? [ArrowDown, 'down'] : [Minus, 'no change']
  return (
    <span className="inline-flex items-center gap-1">
      <Arrow aria-hidden="true" className="size-3" />
      <span className="sr-only">{word}</span>
      {text}
    </span>
  )
}

function EntryButtons({ day, onEditDate, onDeleteDate }: EntryActions & { day: IsoDay }) {
  const action = (title: string, icon: ReactNode, act: (day: IsoDay) => void) => (
    <Button
      variant="ghost"
      size="icon-sm"
      title={title}
      aria-label={title}
      className="text-muted-foreground"
      onClick={(event) => {
        // A click anywhere in the row selects it, so without this the buttons would select the row
        // as well.
        event.stopPropagation()
        act(day)
      }}
    >
      {icon}
    </Button>
  )
  return (
    <>
      {onEditDate && action("Edit the coach's entry of this day", <Pencil />, onEditDate)}
      {onDeleteDate && action("Delete the coach's entry of this day", <Trash2 />, onDeleteDate)}
    </>
  )
}

/*
 * Draws one list of rows from a set of column definitions, as a table or, when usePhoneLayout says
 * so, as cards. AdminTable first settles which rows to draw: with a page from the caller they are
 * taken as they come, otherwise useRowsInPages cuts them. Both layouts then get the same props and
 * fill their cells through the same cell functions, and PagingBar below steers whichever paging is
 * in force. Nothing here reorders rows: a click on a heading only reports a sort key, and the
 * caller has to answer with new rows and a new sort.
 */
import { type ReactNode, useId } from 'react'
import { Spinner } from '@/components/ui/Spinner'
import { usePhoneLayout } from '@/hooks/layout'
import type { Sort } from '@/hooks/useTableSort'
import { cn } from '@/lib/base/classes'
import { type Paging, PagingBar, useRowsInPages } from './PagingBar'

export interface AdminTableColumn<Row> {
  /**
   * React's key for the heading and the cells, so it must be unique among the columns. It is
   * neither the sort key nor a way to read the row.
   */
  key: string
  /** An empty one marks a column of actions. */
  header: string
  cell: (row: Row) => ReactNode
  /**
   * Read by the desk table only, where 'right' also gives the body cells digits of equal width.
   */
  align?: 'right' | 'center'
  /** What the page sorts by when the heading is clicked. */
  sort?: string
  /**
   * Goes on the heading and on the body cells of the desk table; the phone cards leave it out.
   */
  className?: string
  /** On phones the value spans the whole card. */
  mobileFull?: boolean
}

interface AdminTableProps<Row> {
  /** The first one names the row. */
  columns: AdminTableColumn<Row>[]
  rows: Row[]
  /**
   * Must be unique among the rows drawn and stay with its row, or React would carry the state of a
   * cell over to another row after sorting or paging.
   */
  rowKey: (row: Row) => string
  /**
   * Wins over the rows: while it is true a spinner stands in their place, even if there are some.
   */
  loading?: boolean
  empty?: string
  /**
   * The handler sits on the whole row or card, so a click on a button in a cell bubbles up to it
   * unless the cell stops it.
   */
  onRowClick?: (row: Row) => void
  /**
   * Only marks the matching heading with an arrow and aria-sort.
   */
  sort?: Sort
  /**
   * Gets the column's sort value, not its key.
   */
  onSort?: (key: string) => void
  dense?: boolean
  /**
   * When given, rows must hold just the rows of this page, since they are not cut again. Left out,
   * rows is the whole list.
   */
  page?: Paging
}

/** The console's list: a table on the desk, cards on a phone. */
export function AdminTable<Row>({ page, rows, ...props }: AdminTableProps<Row>) {
  const isPhone = usePhoneLayout()
  // Called even when the caller does the paging, because hooks must run in the same order on every
  // render; its result then goes unused. Without a page, 250 rows make three pages, the last with
  // 50.
  const whole = useRowsInPages(rows)
  const shown = page ? rows : whole.shown
  return (
    <div className="flex min-w-0 flex-col gap-3">
      {isPhone ? <PhoneCards {...props} rows={shown} /> : <DeskTable {...props} rows={shown} />}
      <PagingBar {...(page ?? whole.page)} />
    </div>
  )
}

/**
 * Left is spelled out because browsers centre a th by default, and the first cell of every body
 * row is one.
 */
const aligned = ({ align }: { align?: 'right' | 'center' }) =>
  align === 'right' ? 'text-right' : align === 'center' ? 'text-center' : 'text-left'

/** Where the table scrolls sideways, its buttons stay, and what lies below them fades out. */
const STAYS_IN_VIEW =
  'sticky right-0 bg-inherit before:pointer-events-none before:absolute before:inset-y-0 before:-left-3 before:w-3 before:bg-linear-to-l before:to-transparent'

/**
 * Shared by headings and body cells, so that their sides line up in a dense table.
 */
const DENSE_CELL = 'px-2 py-1.5 2xl:px-3'

function DeskTable<Row>({
  columns,
  rows,
  rowKey,
  loading = false,
  empty = 'Nothing here.',
  onRowClick,
  sort,
  onSort,
  dense = false,
}: AdminTableProps<Row>) {
  // True while loading too, so that one full-width row can hold either the spinner or the empty
  // text. The rows below check loading on their own, as 40 old rows would otherwise appear under
  // the spinner.
  const isEmpty = loading || rows.length === 0
  return (
    <div className="relative overflow-x-auto rounded-panel border border-border bg-card shadow-hairline">
      <table className="w-full text-dense">
        <thead className="border-border border-b text-caption text-muted-foreground">
          <tr className="bg-card">
            {columns.map((column) => (
              <Heading key={column.key} column={column} sort={sort} onSort={onSort} dense={dense} />
            ))}
          </tr>
        </thead>
        <tbody className="divide-y divide-border">
          {isEmpty && (
            <tr>
              <td colSpan={columns.length} className="px-3 py-8 text-center text-muted-foreground">
                {loading ? <Spinner label="Loading" className="mx-auto" /> : empty}
              </td>
            </tr>
          )}
          {!loading &&
            rows.map((row) => (
              <tr
                key={rowKey(row)}
                className={cn('bg-card', onRowClick && 'cursor-pointer transition-colors hover:bg-accent/40')}
                onClick={onRowClick && (() => onRowClick(row))}
              >
                {columns.map((column, at) => {
                  // The first column is the header of its row, so that screen readers can announce
                  // it with the other cells.
                  const Cell = at === 0 ? 'th' : 'td'
                  return (
                    <Cell
                      key={column.key}
                      scope={at === 0 ? 'row' : undefined}
                      className={cn(
                        'align-middle font-normal',
                        dense ? DENSE_CELL : 'px-3 py-2.5',
                        aligned(column),
                        column.align === 'right' && 'tabular-nums',
                        column.header === '' && cn(STAYS_IN_VIEW, 'before:from-card'),
                        column.className,
                      )}
                    >
                      {column.cell(row)}
                    </Cell>
                  )
                })}
              </tr>
            ))}
        </tbody>
      </table>
    </div>
  )
}

interface HeadingProps<Row> extends Pick<AdminTableProps<Row>, 'sort' | 'onSort' | 'dense'> {
  column: AdminTableColumn<Row>
}

function Heading<Row>({ column, sort, onSort, dense }: HeadingProps<Row>) {
  // The check for undefined has to come first: with no sort given, a column without a sort key
  // would otherwise match undefined with undefined, count as sorted, and fail on sort.dir.
  const isSorted = column.sort !== undefined && sort?.key === column.sort
  // A heading becomes a button only if the column has a sort key and the caller listens; otherwise
  // it is plain text.
  const canSort = column.sort !== undefined && onSort
  const arrow = isSorted && (sort.dir === 'asc' ? ' ↑' : ' ↓')
  return (
    <th
      className={cn(
        'px-3 py-3 align-bottom font-medium uppercase tracking-[0.06em]',
        dense && DENSE_CELL,
        aligned(column),
        column.header === '' && cn(STAYS_IN_VIEW, 'before:from-card'),
        column.className,
      )}
      aria-sort={isSorted ? (sort.dir === 'asc' ? 'ascending' : 'descending') : undefined}
    >
      {canSort ? (
        <button
          type="button"
          className="finger-margin relative select-none text-left uppercase tracking-[inherit] hover:text-foreground"
          onClick={() => onSort(column.sort!)}
        >
          {column.header}
          {arrow}
        </button>
      ) : (
        column.header || <span className="sr-only">Actions</span>
      )}
    </th>
  )
}

/**
 * Sort, onSort and dense arrive with the other props but are not read: cards have no headings to
 * click and keep the order of the rows.
 */
function PhoneCards<Row>({
  columns,
  rows,
  rowKey,
  loading = false,
  empty = 'Nothing here.',
  onRowClick,
}: AdminTableProps<Row>) {
  // A prefix for the ids that tie each card to its head as its label; it keeps two lists on one
  // page from sharing ids.
  const id = useId()
  // The first column heads the card without its heading text. With no columns at all head is
  // undefined, hence the optional call below.
  const [head, ...others] = columns
  // Headers of 'Name', 'Plan', 'Since' and '' give a card headed by the name, two labelled fields,
  // and the last column as a row of buttons at the bottom.
  const fields = others.filter(({ header }) => header !== '')
  const actions = others.filter(({ header }) => header === '')
  return (
    <ul
      data-testid="admin-cards"
      className="divide-y divide-border overflow-hidden rounded-panel border border-border bg-card"
    >
      {(loading || rows.length === 0) && (
        <li className="flex justify-center px-4 py-8 text-center text-muted-foreground text-sm">
          {loading ? <Spinner label="Loading" /> : empty}
        </li>
      )}
      {!loading &&
        rows.map((row, at) => (
          // biome-ignore lint/a11y/useKeyWithClickEvents: the card's head holds the link that the keyboard takes
          <li
            key={rowKey(row)}
            className={cn('p-4', onRowClick && 'cursor-pointer active:bg-accent')}
            onClick={onRowClick && (() => onRowClick(row))}
          >
            <div role="group" aria-labelledby={`${id}-${at}`} className="flex flex-col gap-3">
              <div id={`${id}-${at}`} className="min-w-0 text-sm">
                {head?.cell(row)}
              </div>
              <dl className="grid grid-cols-2 gap-x-4 gap-y-2">
                {fields.map((column) => (
                  <div key={column.key} className={cn('min-w-0', column.mobileFull && 'col-span-2')}>
                    <dt className="text-caption text-muted-foreground">{column.header}</dt>
                    <dd className="wrap-anywhere text-dense tabular-nums">{column.cell(row)}</dd>
                  </div>
                ))}
              </dl>
              {actions.map((column) => (
                <div key={column.key} className="flex flex-wrap justify-end gap-2 [&_button]:h-10 [&_button]:px-3">
                  {column.cell(row)}
                </div>
              ))}
            </div>
          </li>
        ))}
    </ul>
  )
}

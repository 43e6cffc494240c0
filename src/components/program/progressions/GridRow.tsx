/*
 * Draws one row of the progression table: a heading, then the cells of the columns in the drawn
 * range, with empty cells that span the rest. GridRow picks the wide or the narrow layout, and
 * both hand their props on to Cells and DrawnCells, which put a button in editable rows and plain
 * text in the others. Nothing is stored here: overrides come in from above, and clicks and keys go
 * back through the two handlers. Rows and cells are memoized, which works only while unchanged
 * objects keep their identity.
 */
import { StickyNote } from 'lucide-react'
import { type KeyboardEvent, memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import type { ProgressionColumnView } from '@/hooks/program/useProgressionTable'
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS } from '@/lib/program/fatigue'
import { baseSummary, progressionCellLines } from '@/lib/program/progressions/cellLines'
import { setsSchemeMismatch } from '@/lib/program/progressions/checks'
import { type EditableRow, isEditable, type ProgressionRow } from '@/lib/program/progressions/rows'
import { timedProtocolLabel } from '@/lib/program/progressions/texts'
import { cellOf, hasCellOverride, type ProgressionOverrides, readOverride } from '@/lib/program/progressions/values'
import type { CellOverrides } from '@/lib/program/records'

/** From the first position up to, but without, the second. */
export type DrawnColumns = readonly [from: number, to: number]

export interface GridRowProps {
  row: ProgressionRow
  columns: ProgressionColumnView[]
  values: ProgressionOverrides
  /** The columns to draw, by position; the others leave their room empty. */
  drawn: DrawnColumns
  /** Of the open cell, when it is in this row. */
  openColumn: number | null
  /**
   * Chooses two table rows, the heading above and the cells below, in place of one row with the
   * heading at its left.
   */
  isNarrow: boolean
  isByCycle: boolean
  /** These stay the same between renders, or each key typed renders every row again. */
  onOpen: (rowKey: string, column: number) => void
  /**
   * The comparison of GridRow does not look at the handlers, so a new handler alone would not
   * reach a row that is already drawn.
   */
  onKeyDown: (event: KeyboardEvent<HTMLButtonElement>) => void
}

/**
 * One exercise with all its weeks. Only the row that changed renders again: there can be more than a thousand cells.
 * The browser also paints only that row again, as each is isolated and no cell clips what is in it.
 */
export const GridRow = memo(
  function GridRow(props: GridRowProps) {
    // The comparison passed to memo looks up this row's own cell in each column, so a change in
    // another row does not render this one, even though the values object is new. Overrides have
    // to be replaced and not changed in place, or the old and the new cell would be the same
    // object and the change would not show.
    const { row, columns, isNarrow, isByCycle } = props
    // The heading spans the full table above the cells. A band has nothing to show per column and
    // stops there; a section has cells but no code badge.
    if (isNarrow) {
      return (
        <>
          <tr>
            <th scope="row" colSpan={columns.length + 1} className="h-8 bg-background text-left font-normal">
              <NarrowHeading row={row} />
            </th>
          </tr>
          {row.kind !== 'band' && (
            <tr className="isolate">
              <td className="sticky left-0 z-10 bg-background text-center align-middle">
                {row.kind !== 'section' && <CodeBadge row={row} />}
              </td>
              <Cells {...props} isByCycle={isByCycle} />
            </tr>
          )}
        </>
      )
    }
    return (
      <tr className="isolate">
        <th
          scope="row"
          className="sticky left-0 z-10 h-11 border-border border-r border-b bg-background py-1.5 pr-3 pl-4 text-left font-normal"
        >
          <WideHeading row={row} />
        </th>
        <Cells {...props} />
      </tr>
    )
  },
  (before, after) =>
    before.row === after.row &&
    before.columns === after.columns &&
    before.drawn === after.drawn &&
    before.openColumn === after.openColumn &&
    before.isNarrow === after.isNarrow &&
    before.isByCycle === after.isByCycle &&
    after.columns.every(
      ({ index }) => cellOf(before.values, index, before.row.key) === cellOf(after.values, index, after.row.key),
    ),
)

/**
 * The note that applies to the exercise as a whole, from the field's base value; undefined when
 * the row has no such field.
 */
const noteOf = (row: EditableRow) => row.fields.find(({ key }) => key === 'progression')?.base

function CodeBadge({ row }: { row: ProgressionRow }) {
  // A row without a code of its own shows a dot, so the badge keeps its place.
  const code = 'code' in row ? row.code : '·'
  // Rows with a position are joined by a vertical line behind their badges. The first draws it
  // from its middle down, the last from the top to its middle, and one in between all the way
  // through. The line reaches beyond the badge's box at the open ends to meet that of the
  // neighboring row.
  const position = 'position' in row ? row.position : undefined
  return (
    <span className="relative flex justify-center self-stretch">
      {position && (
        <span
          aria-hidden
          className={cn(
            'absolute left-1/2 w-px bg-info/50',
            position === 'first' ? 'top-1/2 -bottom-2' : position === 'last' ? '-top-2 bottom-1/2' : '-inset-y-2',
          )}
        />
      )}
      <span className="relative flex h-5.5 min-w-5.5 items-center justify-center self-center rounded-full bg-muted px-1 font-medium text-caption text-muted-foreground tabular-nums">
        {code}
      </span>
    </span>
  )
}

/**
 * Bands and sections get a title with their protocol. Other rows get the badge, the name and one
 * line of detail.
 */
function WideHeading({ row }: { row: ProgressionRow }) {
  if (row.kind === 'band' || row.kind === 'section') {
    return (
      <div className="wrap-anywhere flex flex-wrap items-center gap-x-2 gap-y-0.5 text-xs">
        <span className="font-semibold uppercase tracking-wide">{row.name}</span>
        {row.protocol && <Badge variant="info">{timedProtocolLabel(row.protocol)}</Badge>}
        {row.kind === 'section' && <span className="text-muted-foreground">{row.lines.join(' · ')}</span>}
      </div>
    )
  }
  // Shown as an icon, with its text in the tooltip under the detail. Rows that cannot be edited
  // have no fields to read it from.
  const note = isEditable(row) ? noteOf(row) : undefined
  const detail = isEditable(row) ? baseSummary(row) : row.lines.join(' · ')
  return (
    <div className="flex gap-2.5">
      <CodeBadge row={row} />
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere font-medium text-dense leading-4.5">{row.kind === 'rest' ? 'Rest' : row.name}</p>
        <p
          title={note ? `${detail}\nProgress: ${note}` : detail}
          className="flex items-center gap-1.5 text-muted-foreground text-xs"
        >
          <span className="wrap-anywhere min-w-0">{detail}</span>
          {note && <StickyNote role="img" aria-label="Has a Progress note" className="size-3 shrink-0" />}
        </p>
      </div>
    </div>
  )
}

/**
 * The text sticks to the left and is about as wide as the screen, though its cell spans the whole
 * table. So it stays readable while the weeks below scroll sideways.
 */
function NarrowHeading({ row }: { row: ProgressionRow }) {
  const isHead = row.kind === 'band' || row.kind === 'section'
  // Rows that can be edited are summed up from their base values, others from their lines. A row
  // without lines gives an empty text, and the separator is left out with it.
  const detail = isEditable(row) ? baseSummary(row) : 'lines' in row ? row.lines.join(' · ') : ''
  return (
    <div
      className={cn(
        'sticky left-0 w-[calc(100vw-1rem)] wrap-anywhere px-2 pt-2 text-xs',
        isHead && 'flex flex-wrap items-center gap-x-1.5 pt-3',
      )}
    >
      <span className={cn('font-semibold', isHead && 'uppercase tracking-wide')}>
        {row.kind === 'rest' ? 'Rest' : row.name}
      </span>
      {isHead && row.protocol && <Badge variant="info">{timedProtocolLabel(row.protocol)}</Badge>}
      {detail && <span className="text-muted-foreground"> · {detail}</span>}
    </div>
  )
}

function Cells(props: GridRowProps) {
  const { columns, drawn } = props
  // The three parts have to add up to the number of columns, or the cells would slip under the
  // wrong week. With 52 columns and a range of 8 up to 24, an empty cell spans 8, then 16 are
  // drawn and another empty cell spans 28. A part with no columns is left out, as a span of 0
  // would not mean none.
  const [from, to] = drawn
  return (
    <>
      {from > 0 && <td aria-hidden colSpan={from} />}
      <DrawnCells {...props} />
      {to < columns.length && <td aria-hidden colSpan={columns.length - to} />}
    </>
  )
}

function DrawnCells({ row, columns, drawn, values, openColumn, isByCycle, onOpen, onKeyDown }: GridRowProps) {
  const unit = isByCycle ? 'cycle' : 'week'
  // The range counts positions in the list, while overrides are looked up by the column's own
  // index; the two must not be exchanged.
  return columns.slice(...drawn).map((column) => {
    // Undefined for a column without fatigue, which leaves the cell without a background color.
    const tint = column.fatigue && FATIGUE_KINDS[column.fatigue.type].weekBg
    return (
      <td key={column.index} className={cn('border-border/60 border-b p-1 align-middle', tint)}>
        {isEditable(row) ? (
          <EditableCell
            row={row}
            column={column.index}
            cell={cellOf(values, column.index, row.key)}
            unit={unit}
            isOpen={openColumn === column.index}
            onOpen={onOpen}
            onKeyDown={onKeyDown}
          />
        ) : (
          row.kind !== 'band' && (
            <div
              data-readonly
              title={[...row.lines, `Timed sections: per-${unit} changes come in a later phase`].join('\n')}
              className={cn(
                'min-h-9 rounded-[6px] px-1.5 py-1 text-muted-foreground text-xs leading-4',
                row.kind === 'section' && 'bg-muted',
              )}
            >
              {row.lines.map((line, at) => (
                <span key={at} className={cn('block wrap-anywhere', at === 0 && 'font-semibold')}>
                  {line}
                </span>
              ))}
            </div>
          )
        )}
      </td>
    )
  })
}

interface EditableCellProps extends Pick<GridRowProps, 'onOpen' | 'onKeyDown'> {
  row: EditableRow
  column: number
  /**
   * Undefined when nothing is stored for this week; the lines are then made from the row's base
   * values alone.
   */
  cell: CellOverrides | undefined
  unit: string
  isOpen: boolean
}

/**
 * When its row renders again, a cell is skipped if its props are the same. So one changed week, or
 * a moved range, does not draw the other cells anew; this needs the handlers to be stable as well.
 */
const EditableCell = memo(function EditableCell({
  row,
  column,
  cell,
  unit,
  isOpen,
  onOpen,
  onKeyDown,
}: EditableCellProps) {
  const lines = progressionCellLines(row, cell ?? {})
  const isModified = hasCellOverride(cell, row)
  // Null when there is no mismatch. Otherwise its text goes into the tooltip, and the first line
  // of the cell is marked as a warning.
  const mismatch = setsSchemeMismatch(row, cell)
  const noteField = row.fields.find(({ key }) => key === 'progression')
  // The note of this week alone, read from the cell's overrides. The note for the whole exercise
  // is shown in the heading on wide screens and does not put an icon here.
  const ownNote = noteField && readOverride(cell, noteField)
  return (
    <button
      type="button"
      data-cell={`${row.key}|${column}`}
      data-modified={isModified || undefined}
      aria-label={`${row.name}, ${unit} ${column}: ${lines.join(', ')}`}
      title={[...lines, ownNote && `Progress: ${ownNote}`, mismatch].filter(Boolean).join('\n')}
      onClick={() => !isOpen && onOpen(row.key, column)}
      onKeyDown={onKeyDown}
      className={cn(
        'relative block min-h-9 w-full scroll-mt-14 scroll-ml-62 rounded-[6px] border px-1.5 py-1 text-left leading-4 touch:min-h-11 max-sm:scroll-ml-11',
        isModified
          ? 'border-primary/35 bg-primary/8 text-foreground'
          : 'border-transparent text-muted-foreground hover:border-border hover:bg-card',
        isOpen && 'outline-2 outline-ring',
      )}
    >
      {lines.map((line, at) => (
        <span
          key={at}
          data-scheme-mismatch={(at === 0 && mismatch !== null) || undefined}
          className={cn(
            'wrap-anywhere block text-xs',
            at === 0 && 'font-semibold',
            at === 0 && mismatch && 'text-warning',
          )}
        >
          {line}
        </span>
      ))}
      {ownNote && <StickyNote data-testid="own-note" aria-hidden className="absolute top-1 right-1 size-3" />}
    </button>
  )
})

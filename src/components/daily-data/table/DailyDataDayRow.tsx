/*
 * Draws one day as a table row: the date cell with its note button, then one cell for each slot. A
 * slot is either a column, whose value is looked up by date and key, or a stub for several
 * columns, which shows how many of them have a value. A click in the row selects the day; the
 * button around the date has no handler and relies on its click bubbling up to the row. The row is
 * memoized, so it skips work only if the slots, boundaries, values and callbacks it gets stay the
 * same objects.
 */
import { format } from 'date-fns'
import { StickyNote } from 'lucide-react'
import { type MouseEvent, memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import type { DailyDataModel } from '@/hooks/daily-data/useDailyDataModel'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { hasValue } from '@/lib/daily-data/cells'
import type { ColumnSlot } from '@/lib/daily-data/slots'
import { DailyDataCell, Dash } from '../cells/DailyDataCell'

export interface DayRowProps {
  date: IsoDay
  slots: ColumnSlot[]
  /** The slots that begin a group. */
  boundaries: ReadonlySet<string>
  values: DailyDataModel['values']
  today: IsoDay
  /** Every other day of a week, and every other week. */
  alt: boolean
  walt?: boolean
  /** The panel beside the table explains this day. */
  selected: boolean
  selectedColumn: string | null
  onSelectDay: (date: IsoDay) => void
  /**
   * In pixels, and set as minimum and as width, so the day column isn't squeezed when the other
   * columns need room.
   */
  dayWidth: number
  /** There is room for the word beside the date. */
  showsToday: boolean
}

export const DailyDataDayRow = memo(function DailyDataDayRow(props: DayRowProps) {
  const { date, slots, boundaries, values, today, alt, walt, selected, selectedColumn, onSelectDay } = props
  // Comparing text works because ISO dates are zero-padded and sort in calendar order: within a
  // month, "09" comes before "10". On a future day stubs show a dash instead of a count, and no
  // note is looked up.
  const isFuture = date > today
  const isToday = date === today
  // Needed only to format the day number and weekday; lookups and comparisons stay on the ISO
  // string.
  const day = fromIsoDate(date)
  return (
    <tr
      data-date={date}
      onClick={() => onSelectDay(date)}
      className={cn(
        'dd-day',
        walt && 'dd-walt',
        alt && 'dd-alt',
        isFuture && 'dd-fut',
        isToday && 'dd-today',
        selected && 'dd-sel',
      )}
    >
      <th scope="row" className="dd-day-cell" style={{ minWidth: props.dayWidth, width: props.dayWidth }}>
        <span className="flex items-center gap-1.5">
          {/* For the keyboard: a press on it is one on the row. */}
          <button type="button" aria-expanded={selected} className="finger-margin relative flex items-center gap-1.5">
            <b className="w-4.5 text-left font-semibold tabular-nums">{format(day, 'd')}</b>
            <span className={cn('text-xs', !isFuture && 'text-muted-foreground')}>{format(day, 'EEE')}</span>
          </button>
          {isToday && props.showsToday && (
            <Badge variant="default" className="h-4.5 px-1.5 text-micro">
              Today
            </Badge>
          )}
          <NoteButton note={isFuture ? null : values.noteFor(date)} onOpen={() => onSelectDay(date)} />
        </span>
      </th>
      {slots.map((slot) => {
        const boundary = boundaries.has(slot.key) && 'dd-boundary'
        if (slot.kind === 'stub') {
          // A stub of 4 columns of which 3 have a value reads "3/4", and a day with nothing logged
          // reads "0/4".
          const logged = slot.columns.filter((column) => hasValue(values.cellFor(date, column.key))).length
          return (
            <td key={slot.key} className={cn('text-muted-foreground tabular-nums', boundary)}>
              {isFuture ? <Dash /> : `${logged}/${slot.columns.length}`}
            </td>
          )
        }
        // Only these cells carry data-col and the selected class, so a stub isn't marked as the
        // selected column.
        return (
          <td key={slot.key} data-col={slot.key} className={cn(boundary, selectedColumn === slot.key && 'dd-selc')}>
            <DailyDataCell
              cell={values.cellFor(date, slot.key)}
              column={slot.column}
              isOpen={values.isOpen(slot.column, date)}
            />
          </td>
        )
      })}
    </tr>
  )
})

/**
 * Something is drawn in both cases, so the spot at the end of the date cell is filled with or
 * without a note. Without one it is a faint icon hidden from screen readers, with one a real
 * button that has the note's text as its title.
 */
function NoteButton({ note, onOpen }: { note: { text: string } | null; onOpen: () => void }) {
  // Without stopping the event, the row's own handler would select the day a second time for the
  // same click. It also means that a tap on the faint icon does nothing at all, since note is null
  // there and the row doesn't hear of it.
  const open = (event: MouseEvent) => {
    event.stopPropagation()
    if (note) onOpen()
  }
  const className = 'finger-margin relative ml-auto grid size-6 shrink-0 place-items-center rounded-control'
  if (!note) {
    return (
      <span aria-hidden title="No note" onClick={open} className={cn(className, 'text-muted-foreground/25')}>
        <StickyNote className="size-3.5" />
      </span>
    )
  }
  return (
    <button
      type="button"
      data-testid="dd-note"
      aria-label="Open client note"
      title={`Client note: ${note.text}`}
      onClick={open}
      className={cn(className, 'bg-warning/15 text-warning hover:bg-warning/25')}
    >
      <StickyNote className="size-3.5" />
    </button>
  )
}

/*
 * Renders one week's cells for a table row, one per slot and in slot order; the row itself and its
 * heading belong to the caller. For each real column the values object gives the week's figure and
 * says whether the week is open, and both go to the figure and, on request, to the delta.
 */
import { memo } from 'react'
import type { DailyDataModel } from '@/hooks/daily-data/useDailyDataModel'
import { cn } from '@/lib/base/classes'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { ColumnSlot } from '@/lib/daily-data/slots'
import { DailyDataDelta, DailyDataWeekFigure } from '../cells/DailyDataWeekFigure'

interface DailyDataWeekCellsProps {
  slots: ColumnSlot[]
  weekStart: IsoDay
  values: DailyDataModel['values']
  selectedColumn: string | null
  boundaries: ReadonlySet<string>
  /** Adds the change from the week before. */
  withDelta?: boolean
  muted?: boolean
}

/** The figures of one week, below its days. */
export const DailyDataWeekCells = memo(function DailyDataWeekCells(props: DailyDataWeekCellsProps) {
  const { slots, weekStart, values, selectedColumn, boundaries, withDelta = false, muted = false } = props
  return slots.map((slot) => {
    const boundary = boundaries.has(slot.key) && 'dd-boundary'
    // A stub has no column to ask a figure for, but it still needs its cell so that later ones
    // stay in line.
    if (slot.kind === 'stub') return <td key={slot.key} className={cn(boundary)} />
    const { column } = slot
    const figure = values.weekFigure(weekStart, column)
    // Six days on is the week's last day: from Mar 3 the question runs to Mar 9.
    const isOpen = values.isOpen(column, weekStart, shiftIsoDate(weekStart, 6))
    return (
      <td key={slot.key} data-col={slot.key} className={cn(boundary, selectedColumn === slot.key && 'dd-selc')}>
        <DailyDataWeekFigure figure={figure} column={column} muted={muted} isOpen={isOpen} />
        {withDelta && (
          <DailyDataDelta
            column={column}
            current={figure}
            isOpen={isOpen}
            previous={values.weekFigure(shiftIsoDate(weekStart, -7), column)}
          />
        )}
      </td>
    )
  })
})

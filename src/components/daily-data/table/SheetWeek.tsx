/*
 * Draws one week as sibling table rows: a band that is there in every state and, while the week is
 * unfolded, either one spacer row or the day rows with their average. The week's figures sit in
 * the band when it is folded and in the average row otherwise, so they never show twice. No state
 * is kept here: a click only reports the week through onToggleWeek.
 */
import { format } from 'date-fns'
import { ChevronRight } from 'lucide-react'
import { memo, type Ref } from 'react'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysOfWeek } from '@/lib/daily-data/sessions'
import { weekNumber } from '@/lib/daily-data/weekRange'
import { DailyDataDayRow, type DayRowProps } from './DailyDataDayRow'
import { DailyDataWeekCells } from './DailyDataWeekCells'

/**
 * The three props left out differ from day to day and are worked out below for each row.
 */
export interface SheetWeekProps extends Omit<DayRowProps, 'date' | 'alt' | 'selected'> {
  week: IsoDay
  firstWeekStart: IsoDay
  isCurrent: boolean
  isCollapsed: boolean
  /**
   * SheetWeeks passes null unless the day lies in this week, so memo can skip the other weeks when
   * the selection moves.
   */
  selectedDay: IsoDay | null
  onToggleWeek: (week: IsoDay) => void
  isPhone: boolean
  /**
   * NearWeek observes this row and adds up the heights of the rows after it, so the ref has to
   * stay on the band.
   */
  bandRef: Ref<HTMLTableRowElement>
  /** Far from the screen an empty row of this height stands for the days. */
  emptyHeight: number | null
}

/** "Mar 3 – Mar 9" */
export const weekRangeText = (week: IsoDay) =>
  [week, shiftIsoDate(week, 6)].map((day) => format(fromIsoDate(day), 'MMM d')).join(' – ')

/** One week of the sheet: a band, and below it the days and their average unless it is folded. */
export const SheetWeek = memo(function SheetWeek({
  week,
  firstWeekStart,
  isCurrent,
  isCollapsed,
  selectedDay,
  onToggleWeek,
  isPhone,
  bandRef,
  emptyHeight,
  ...rows
}: SheetWeekProps) {
  // Read for the blank band cells and the spacer's colSpan; rows itself stays whole because the
  // day rows and week cells take it by spread.
  const { slots, boundaries } = rows
  return (
    <>
      <tr ref={bandRef} className={cn('dd-band', isCurrent && 'dd-cur')} data-week={week}>
        <th scope="row">
          <button
            type="button"
            data-testid={`dd-week-${week}`}
            aria-expanded={!isCollapsed}
            onClick={() => onToggleWeek(week)}
            className="flex min-h-8 w-full items-center gap-1 text-left touch:min-h-11"
          >
            <ChevronRight className={cn('size-3.5 shrink-0 text-muted-foreground', !isCollapsed && 'rotate-90')} />
            <span className={cn('flex items-baseline gap-x-1.5', isPhone && 'flex-col items-start leading-4')}>
              <b className="font-semibold">WK {weekNumber(firstWeekStart, week)}</b>
              <span className="text-muted-foreground text-xs">{weekRangeText(week)}</span>
            </span>
          </button>
        </th>
        {isCollapsed ? (
          <DailyDataWeekCells {...rows} weekStart={week} withDelta />
        ) : (
          slots.map((slot) => <td key={slot.key} className={cn(boundaries.has(slot.key) && 'dd-boundary')} />)
        )}
      </tr>
      {!isCollapsed && emptyHeight !== null && (
        <tr aria-hidden style={{ height: emptyHeight }}>
          <td colSpan={slots.length + 1} />
        </tr>
      )}
      {!isCollapsed && emptyHeight === null && (
        <>
          {daysOfWeek(week).map((date, index) => (
            <DailyDataDayRow key={date} {...rows} date={date} alt={index % 2 === 1} selected={selectedDay === date} />
          ))}
          <tr className="dd-avg">
            <th scope="row">Average</th>
            <DailyDataWeekCells {...rows} weekStart={week} withDelta />
          </tr>
        </>
      )}
    </>
  )
})

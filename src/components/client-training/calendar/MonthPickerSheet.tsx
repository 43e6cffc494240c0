/*
 * Offers the months of one year in a bottom sheet, with buttons to step to other years. The
 * browsed year is local state, and the parent hears of it only once a month is chosen. That state
 * returns to the calendar's year whenever the sheet opens or closes.
 */
import { format } from 'date-fns'
import { CalendarCheck, Check, ChevronLeft, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { DialogProps } from '@/hooks/useDialog'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { MONTH_INDEXES } from './calendarItems'

interface MonthPickerSheetProps extends DialogProps {
  currentMonth: Date
  /** The client's. */
  today: IsoDay
  /**
   * Gets the first day of the month from a month row, but the exact day from "Today".
   */
  onSelect: (date: Date) => void
}

/**
 * Defined outside the component to keep one identity: an inline ref would run on every render and
 * scroll the list back. React can call it with `null` when the row goes, hence the `?.`.
 */
const showInSheet = (row: HTMLElement | null) => row?.scrollIntoView({ block: 'center' })

/** The month to show, of any year. Looking through the years changes nothing. */
export function MonthPickerSheet({ currentMonth, today: todayThere, onSelect, ...sheet }: MonthPickerSheetProps) {
  const today = fromIsoDate(todayThere)
  const shownYear = currentMonth.getFullYear()
  // Marks one opening, such as "true 2025", which becomes "false 2025" on closing.
  const opening = `${sheet.open} ${shownYear}`
  const [browsed, setBrowsed] = useState({ opening, year: shownYear })
  // Setting state while rendering makes React render again before it paints, so no outdated year
  // flashes up. Browse from 2025 to 2027 and close: the mark differs, and the year is 2025 again.
  // The new mark then matches, which ends the repetition.
  if (browsed.opening !== opening) setBrowsed({ opening, year: shownYear })
  const { year } = browsed
  const browse = (by: number) => setBrowsed({ opening, year: year + by })
  const choose = (date: Date) => {
    sheet.onOpenChange(false)
    onSelect(date)
  }
  return (
    <BottomSheet
      {...sheet}
      data-testid="calendar-month-sheet"
      title="Month"
      subtitle={format(currentMonth, 'MMMM yyyy')}
      action={
        <div className="flex items-center">
          <Button
            variant="ghost"
            size="icon"
            aria-label="Previous year"
            data-testid="calendar-month-prev-year"
            onClick={() => browse(-1)}
          >
            <ChevronLeft />
          </Button>
          <span data-testid="calendar-month-year" className="font-medium tabular-nums">
            {year}
          </span>
          <Button
            variant="ghost"
            size="icon"
            aria-label="Next year"
            data-testid="calendar-month-next-year"
            onClick={() => browse(1)}
          >
            <ChevronRight />
          </Button>
        </div>
      }
    >
      <SheetRow
        icon={<CalendarCheck />}
        tone="primary"
        label="Today"
        sublabel={format(today, 'EEEE, d MMMM yyyy')}
        data-testid="calendar-month-today"
        onClick={() => choose(today)}
      />
      <SheetSectionLabel>{year}</SheetSectionLabel>
      {MONTH_INDEXES.map((month) => {
        // Months count from 0, so 11 is December.
        const first = new Date(year, month, 1)
        const isShown = year === shownYear && month === currentMonth.getMonth()
        const isPresent = year === today.getFullYear() && month === today.getMonth()
        return (
          <SheetRow
            key={month}
            ref={isShown ? showInSheet : undefined}
            data-testid="calendar-month-row"
            data-selected={isShown}
            label={format(first, 'MMMM')}
            sublabel={isPresent ? 'This month' : undefined}
            selected={isShown}
            trailing={isShown && <Check className="size-5 text-primary" aria-label="Shown" />}
            onClick={() => choose(first)}
          />
        )
      })}
    </BottomSheet>
  )
}

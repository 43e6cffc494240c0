/*
 * Draws one month as a seven-column grid of day buttons and keeps no state of its own: the month,
 * the marked days, the day being saved and any failure come in with `cycle`. A tap on a day goes
 * out through `toggleDay` and a tap in the header through `onMonth`, and the picture changes once
 * new props come back. While a day is being saved or the month loads, taps on days are ignored,
 * but the month can still be changed.
 */
import { addMonths, format, getDaysInMonth, isSameMonth, startOfMonth } from 'date-fns'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import type { useCycleTracking } from '@/hooks/progress/useCycleTracking'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { periodBandShape } from '@/lib/progress/cycle'

/**
 * Monday comes first. The column offset of the first day in the grid counts from Monday too, so
 * change the two together.
 */
const CALENDAR_WEEKDAY_LABELS = ['Mo', 'Tu', 'We', 'Th', 'Fr', 'Sa', 'Su']

/**
 * How a coloured day is rounded, by its place in a run of days. The middle stays square, and the
 * grid has a gap between rows only, so the days of a run touch and read as one band.
 */
const BAND_CLASSES = {
  single: 'rounded-full',
  start: 'rounded-l-full',
  middle: '',
  end: 'rounded-r-full',
}

interface CycleCalendarProps {
  /**
   * Gets a day within the wanted month, not always its first: the arrows pass the first, the Today
   * button passes today.
   */
  onMonth: (month: Date) => void
  /**
   * The whole result of the hook, called by the parent, so that the calendar and the figures
   * beside it come from the same call.
   */
  cycle: ReturnType<typeof useCycleTracking>
}

/** A month in which the coach marks the days of a period. */
export function CycleCalendar({ onMonth, cycle }: CycleCalendarProps) {
  const { today, month, figures, periodDays, pendingDay, isLoading, failure, toggleDay } = cycle
  // `month` may be any day of the month, so the grid and both arrows count from its first day.
  const first = startOfMonth(month)
  const firstDay = toIsoDate(first)
  // One ISO day per day of the month: February 2024 gives indexes 0 to 28, so 2024-02-01 to
  // 2024-02-29.
  const days = Array.from({ length: getDaysInMonth(first) }, (_, index) => shiftIsoDate(firstDay, index))
  // Without figures this is an empty set, and no day is drawn as expected.
  const expectedDays = new Set(figures?.expectedDays)
  // One day being saved locks all of them, so a second tap can't start another save in the
  // meantime.
  const isLocked = pendingDay !== undefined || isLoading

  // Only the first day is given a column, and the others flow on from it. `getDay` counts from
  // Sunday as 0: a Monday gives (1 + 6) % 7 + 1 = 1, a Sunday (0 + 6) % 7 + 1 = 7. A failure
  // replaces the grid but not the header, so another month can still be opened.
  return (
    <div className="w-full max-w-sm">
      <div className="mb-2 flex items-center gap-1">
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Previous month"
          onClick={() => onMonth(addMonths(first, -1))}
        >
          <ChevronLeft />
        </Button>
        <span className="flex-1 text-center font-semibold text-sm" aria-live="polite">
          {format(month, 'MMMM yyyy')}
        </span>
        {!isSameMonth(month, fromIsoDate(today)) && (
          <Button variant="outline" size="sm" onClick={() => onMonth(fromIsoDate(today))}>
            Today
          </Button>
        )}
        <Button variant="ghost" size="icon-sm" aria-label="Next month" onClick={() => onMonth(addMonths(first, 1))}>
          <ChevronRight />
        </Button>
      </div>
      {failure ? (
        <LoadFailed what="This month" {...failure} />
      ) : (
        <div className="grid grid-cols-7 gap-y-1 text-center text-dense tabular-nums" aria-busy={isLoading}>
          {CALENDAR_WEEKDAY_LABELS.map((label) => (
            <span key={label} className="py-1 text-caption text-muted-foreground">
              {label}
            </span>
          ))}
          {days.map((day, index) => (
            <div key={day} style={index === 0 ? { gridColumnStart: ((first.getDay() + 6) % 7) + 1 } : undefined}>
              <Day
                day={day}
                today={today}
                periodDays={periodDays}
                expectedDays={expectedDays}
                isPending={day === pendingDay}
                isLocked={isLocked}
                onToggle={toggleDay}
              />
            </div>
          ))}
        </div>
      )}
      <div className="mt-3 flex flex-wrap items-center gap-x-4 gap-y-1 text-muted-foreground text-xs">
        <span className="flex items-center gap-1.5">
          <span className="size-2.5 rounded-full bg-pink-600 dark:bg-pink-500" />
          Period
        </span>
        <span className="flex items-center gap-1.5">
          <span className="size-2.5 rounded-full bg-pink-200 dark:bg-pink-500/30" />
          Expected
        </span>
        <span>Tap a day to mark / unmark</span>
      </div>
    </div>
  )
}

interface DayProps {
  day: IsoDay
  today: IsoDay
  periodDays: ReadonlySet<IsoDay>
  expectedDays: ReadonlySet<IsoDay>
  /**
   * True for the one day being saved, which is dimmed; `isLocked` is true for the whole month
   * meanwhile.
   */
  isPending: boolean
  isLocked: boolean
  onToggle: (day: IsoDay) => void
}

function Day({ day, today, periodDays, expectedDays, isPending, isLocked, onToggle }: DayProps) {
  const isPeriod = periodDays.has(day)
  // A marked day is never shown as expected as well: the mark wins.
  const isExpected = !isPeriod && expectedDays.has(day)
  // ISO days sort as text in the order of the calendar, so '2024-10-02' > '2024-09-30' holds
  // without parsing.
  const isFuture = day > today
  // The shape is worked out within the day's own set, so marked and expected days that adjoin
  // don't merge into one band.
  const band = isPeriod ? periodDays : isExpected ? expectedDays : undefined
  // `aria-disabled` alone doesn't stop a click, hence the check of `isLocked` in the handler. The
  // visible number drops the leading zero: '2024-03-05' gives '05', then 5.
  return (
    <button
      type="button"
      aria-label={`${format(fromIsoDate(day), 'MMMM d, yyyy')}${isExpected ? ', expected' : ''}`}
      aria-pressed={isPeriod}
      // Not `disabled` while a day is saved: that would take the focus from whoever marks with the keyboard.
      aria-disabled={isLocked}
      disabled={isFuture}
      title={isFuture ? undefined : isPeriod ? 'Unmark period day' : 'Mark as period day'}
      onClick={() => !isLocked && onToggle(day)}
      className={cn(
        'flex h-9 w-full items-center justify-center transition-colors touch:h-11',
        band ? BAND_CLASSES[periodBandShape(day, band)] : 'mx-auto w-9 max-w-full rounded-full touch:w-11',
        isPeriod && 'bg-pink-600 font-medium text-white dark:bg-pink-500 dark:text-black',
        isExpected && 'bg-pink-200 text-pink-900 dark:bg-pink-500/30 dark:text-pink-100',
        !band && !isFuture && !isLocked && 'hover:bg-pink-100 dark:hover:bg-pink-500/20',
        isFuture && !isExpected && 'opacity-40',
        day === today && 'relative z-1 font-bold ring-2 ring-foreground/70 ring-inset',
        isPending && 'opacity-50',
      )}
    >
      {Number(day.slice(8))}
    </button>
  )
}

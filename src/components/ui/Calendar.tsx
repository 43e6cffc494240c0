/*
 * Draws a month as a grid of days and lets the user pick from it by pointer or keyboard. The month
 * comes from the caller or from the component's own state. It fixes the 42 days drawn, and one day
 * among them is the tab stop. A key or a click first moves that tab stop, then turns the month if
 * the day lies outside it. Only a click or a press on a day goes on to `choose`. After a key,
 * focus follows in an effect, because the target button may not exist until the new month is
 * rendered.
 */
import { addDays, addMonths, format, isSameDay, isSameMonth, startOfMonth, startOfWeek } from 'date-fns'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { toIsoDate } from '@/lib/base/dates'
import { Button } from './Button'
import { type Choice, choose, firstChosen, placeInSelection } from './calendarChoice'

export type { DateRange } from './calendarChoice'

/**
 * The fields of `Choice` are not named by the component: its rest parameter collects them and
 * hands them to the selection helpers. A new calendar prop must therefore be destructured there,
 * or it ends up in `choice`.
 */
export type CalendarProps = Choice & {
  /** The month on show, when the caller keeps it. */
  month?: Date
  /**
   * Receives the first day of the new month, also when an arrow key or a click on an outside day
   * causes the turn. A caller that passes `month` must update it here, since `month` wins over the
   * calendar's own state.
   */
  onMonthChange?: (month: Date) => void
  /**
   * Read once, on mount; later changes have no effect.
   */
  defaultMonth?: Date
  /** 0 is Sunday. */
  weekStartsOn?: 0 | 1 | 2 | 3 | 4 | 5 | 6
  /** Days that can't be chosen. */
  disabled?: (day: Date) => boolean
  /** Days that follow from the chosen ones, such as those of a recurrence: they are shown in a pale tone. */
  implied?: (day: Date) => boolean
  /** In single mode, choosing the chosen day again keeps it instead of clearing it. */
  required?: boolean
  /** Takes the focus when shown. */
  autoFocus?: boolean
  className?: string
}

/** Where a key leads from a day; null when the key means nothing here. */
function dayForKey(event: KeyboardEvent, day: Date, weekStartsOn: CalendarProps['weekStartsOn']): Date | null {
  // Home and End follow the configured week: with weeks from Monday, End on a Wednesday gives the
  // Sunday four days later.
  const weekStart = startOfWeek(day, { weekStartsOn })
  switch (event.key) {
    case 'ArrowLeft':
      return addDays(day, -1)
    case 'ArrowRight':
      return addDays(day, 1)
    case 'ArrowUp':
      return addDays(day, -7)
    case 'ArrowDown':
      return addDays(day, 7)
    case 'Home':
      return weekStart
    case 'End':
      return addDays(weekStart, 6)
    case 'PageUp':
      // `addMonths` stops at the end of a shorter month, so a month forward from 31 January gives
      // the last day of February. Shift makes the step a year.
      return addMonths(day, event.shiftKey ? -12 : -1)
    case 'PageDown':
      return addMonths(day, event.shiftKey ? 12 : 1)
    default:
      return null
  }
}

/**
 * Keyed by what `placeInSelection` returns. The ends of a range lose their rounding on the side
 * that faces the middle, so the days join into one band.
 */
const PLACE_CLASSES = {
  only: 'bg-primary text-primary-foreground hover:bg-primary',
  start: 'rounded-r-none bg-primary text-primary-foreground hover:bg-primary',
  end: 'rounded-l-none bg-primary text-primary-foreground hover:bg-primary',
  between: 'rounded-none bg-primary/10 hover:bg-primary/15',
}

/**
 * The same tint as the middle of a range, but with rounded corners kept; used only for a day that
 * isn't itself chosen.
 */
const IMPLIED_CLASS = 'bg-primary/10 text-foreground hover:bg-primary/15'

/** A month to pick from: one day, a range or several days. Arrows walk the days, Page Up and Down the months. */
export function Calendar({
  month,
  onMonthChange,
  defaultMonth,
  weekStartsOn = 1,
  disabled,
  implied,
  required = false,
  autoFocus = false,
  className,
  ...choice
}: CalendarProps) {
  const today = new Date()
  const [ownMonth, setOwnMonth] = useState(() => defaultMonth ?? firstChosen(choice) ?? today)
  const [walkedTo, setWalkedTo] = useState<Date | null>(null)
  // Set before a render that should move the focus and cleared by the effect. It is a ref, so
  // changing it causes no render of its own.
  const focusWanted = useRef(autoFocus)
  const grid = useRef<HTMLTableElement>(null)

  const shown = startOfMonth(month ?? ownMonth)
  const firstDay = startOfWeek(shown, { weekStartsOn })
  // Six weeks fit every month: one of 31 days that begins on the last weekday of a row needs 6 +
  // 31 = 37 cells, more than five rows hold.
  const weeks = Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, d) => addDays(firstDay, week * 7 + d)),
  )
  // The first candidate within the shown month wins, else its first day. After the header buttons
  // turn the page, the day walked to usually lies elsewhere and is passed over, so the grid keeps
  // a tab stop.
  const tabStop = [walkedTo, firstChosen(choice), today].find((day) => day && isSameMonth(day, shown)) ?? shown
  const tabStopKey = toIsoDate(tabStop)

  useEffect(() => {
    if (!focusWanted.current) return
    focusWanted.current = false
    grid.current?.querySelector<HTMLElement>(`[data-day="${tabStopKey}"]`)?.focus()
  }, [tabStopKey])

  function showMonth(next: Date) {
    setOwnMonth(next)
    onMonthChange?.(startOfMonth(next))
  }

  function handleKeyDown(event: KeyboardEvent) {
    const next = dayForKey(event, tabStop, weekStartsOn)
    if (!next) return
    // Only keys with a meaning here get this far, so arrows and Page keys don't scroll the page,
    // while Tab, Enter and Space keep their normal effect.
    event.preventDefault()
    focusWanted.current = true
    setWalkedTo(next)
    if (!isSameMonth(next, shown)) showMonth(next)
  }

  function handlePick(day: Date) {
    setWalkedTo(day)
    if (!isSameMonth(day, shown)) showMonth(day)
    choose(choice, day, required)
  }

  return (
    <div className={cn('w-fit p-3', className)}>
      <div className="flex items-center justify-between pb-2">
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Previous month"
          onClick={() => showMonth(addMonths(shown, -1))}
        >
          <ChevronLeft />
        </Button>
        <div className="font-semibold text-dense" aria-live="polite">
          {format(shown, 'MMMM yyyy')}
        </div>
        <Button variant="ghost" size="icon-sm" aria-label="Next month" onClick={() => showMonth(addMonths(shown, 1))}>
          <ChevronRight />
        </Button>
      </div>
      <table ref={grid} aria-label={format(shown, 'MMMM yyyy')}>
        <thead>
          <tr>
            {weeks[0]?.map((day) => (
              <th key={day.getDay()} scope="col" className="h-7 font-medium text-caption text-muted-foreground">
                <abbr title={format(day, 'EEEE')} className="no-underline">
                  {format(day, 'EEEEEE')}
                </abbr>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeks.map((week) => (
            <tr key={week[0]?.getTime()}>
              {week.map((day) => {
                const key = toIsoDate(day)
                // Null means not chosen, which `aria-pressed` and the implied tint both rely on.
                const place = placeInSelection(choice, day)
                const isOutside = !isSameMonth(day, shown)
                return (
                  <td key={key} className="p-0 py-px">
                    <button
                      type="button"
                      data-day={key}
                      data-autofocus={autoFocus && key === tabStopKey ? '' : undefined}
                      tabIndex={key === tabStopKey ? 0 : -1}
                      disabled={disabled?.(day)}
                      aria-label={format(day, 'EEEE, d MMMM yyyy')}
                      aria-current={isSameDay(day, today) ? 'date' : undefined}
                      aria-pressed={place !== null}
                      onClick={() => handlePick(day)}
                      onKeyDown={handleKeyDown}
                      className={cn(
                        'relative size-9 rounded-control text-dense tabular-nums transition-colors hover:bg-accent focus-visible:z-10 touch:size-11 phone:text-roomy',
                        'disabled:pointer-events-none disabled:line-through disabled:opacity-35 aria-[current=date]:font-semibold aria-[current=date]:after:absolute aria-[current=date]:after:inset-x-0 aria-[current=date]:after:bottom-1 aria-[current=date]:after:mx-auto aria-[current=date]:after:size-1 aria-[current=date]:after:rounded-full aria-[current=date]:after:bg-current',
                        isOutside && 'text-muted-foreground',
                        !place && implied?.(day) && IMPLIED_CLASS,
                        place && PLACE_CLASSES[place],
                      )}
                    >
                      {day.getDate()}
                    </button>
                  </td>
                )
              })}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

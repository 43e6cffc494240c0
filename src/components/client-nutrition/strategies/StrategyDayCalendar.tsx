/*
 * Picks the days of a strategy on a calendar in one of two modes. Separate dates are toggled one
 * by one, while a diet break or a recurrence takes a single first day and has its other days
 * shaded from the form. The calendar works with Date objects and the form with ISO days, so values
 * are converted on the way in and out.
 */
import { useState } from 'react'
import { Calendar } from '@/components/ui/Calendar'
import { fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import {
  clampBreakWeeks,
  firstShownDay,
  recurrenceEnd,
  type StrategyFormState,
} from '@/lib/client-nutrition/strategyForm'
import type { StrategyCalendar } from '@/lib/client-nutrition/strategySchedule'
import { mondayIndex } from '@/lib/client-training/activities/repeat'
import type { ChangeStrategyForm } from './StrategyForm'

interface StrategyDayCalendarProps {
  form: StrategyFormState
  onChange: ChangeStrategyForm
  calendar: StrategyCalendar
  dates: IsoDay[]
}

/** Single dates to pick, or the first day of a break or recurrence, whose other days are shown in a pale tone. */
export function StrategyDayCalendar({ form, onChange, calendar, dates }: StrategyDayCalendarProps) {
  // Worked out once, at mount, so later edits to the form don't turn the page under the user.
  const [month, setMonth] = useState(() => fromIsoDate(firstShownDay(form, dates, calendar.today)))
  const shown = { month, onMonthChange: setMonth, className: 'mx-auto p-0' }
  const { type, start } = form

  if (type !== 'diet_break' && !form.repeat) {
    return (
      <Calendar
        {...shown}
        mode="multiple"
        selected={form.picked.map(fromIsoDate)}
        onSelect={(days = []) => onChange({ picked: days.map(toIsoDate) })}
      />
    )
  }

  function handleStart(picked: Date | undefined) {
    if (!picked) return
    const day = toIsoDate(picked)
    // A recurrence without weekdays would shade nothing, so the first pick adds its own weekday.
    // Weekdays already chosen are kept.
    const needsWeekday = type !== 'diet_break' && form.wdays.length === 0
    onChange({ start: day, ...(needsWeekday && { wdays: [mondayIndex(day)] }) })
  }

  const first = start || calendar.today
  // The last day is included, hence the minus one: a break of 2 weeks ends 7 × 2 − 1 = 13 days
  // after its first day, 14 days in all.
  const end =
    type === 'diet_break'
      ? shiftIsoDate(first, 7 * clampBreakWeeks(form.weeks) - 1)
      : recurrenceEnd(form, calendar.phaseEnd)
  function isImplied(date: Date) {
    const day = toIsoDate(date)
    // ISO days sort as text in date order, so plain comparison works. Without an end, a recurrence
    // is shaded on without limit.
    if (day < first || (end && day > end)) return false
    // A break shades nothing until a start is chosen, whereas a recurrence already shades its
    // weekdays from today.
    return type === 'diet_break' ? Boolean(start) : form.wdays.includes(mondayIndex(day))
  }
  return (
    <Calendar
      {...shown}
      required
      selected={start ? fromIsoDate(start) : undefined}
      onSelect={handleStart}
      implied={isImplied}
    />
  )
}

/*
 * Shows a day as a button that opens a calendar in a popover. The value belongs to the parent;
 * only whether the popover is open is kept here. Days travel as ISO text outside and as Date
 * objects inside the calendar, so they are converted on the way in and again on the way out.
 */
import { CalendarDays } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Calendar } from '@/components/ui/Calendar'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'
import { formatMonthDayYear } from '@/lib/base/dayTexts'

export interface MetricDatePickerProps {
  /** Names the button: "From". */
  label: string
  /**
   * The day on the button, and also the one whose month the calendar opens on.
   */
  value: IsoDay
  /** The last day that can be chosen; any day when left out. */
  max?: IsoDay
  /**
   * Gets the chosen day as ISO text. Days after max are disabled, by comparing the ISO texts,
   * which sort like the dates.
   */
  onPick: (day: IsoDay) => void
}

/** A day behind a small button. */
export function MetricDatePicker({ label, value, max, onPick }: MetricDatePickerProps) {
  const [isOpen, setIsOpen] = useState(false)
  const day = fromIsoDate(value)
  const text = formatMonthDayYear(value)
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger asChild>
        <Button variant="outline" size="sm" aria-label={`${label}: ${text}`}>
          <CalendarDays />
          {text}
        </Button>
      </PopoverTrigger>
      <PopoverContent className="w-auto p-2">
        <Calendar
          mode="single"
          required
          autoFocus
          selected={day}
          defaultMonth={day}
          disabled={(date) => max !== undefined && toIsoDate(date) > max}
          onSelect={(picked) => {
            // Closes on any selection event, even one that brings no day; only a real day is
            // passed on.
            setIsOpen(false)
            if (picked) onPick(toIsoDate(picked))
          }}
        />
      </PopoverContent>
    </Popover>
  )
}

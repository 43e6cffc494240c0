import { cn } from '@/lib/base/classes'
import { DAY_LETTERS, LONG_DAYS, SHORT_DAYS } from '@/lib/program/vocabulary'

interface CalendarDayTogglesProps {
  value: number[]
  /** Gets the days ascending. */
  onChange: (days: number[]) => void
  /** One day always stays. */
  required?: boolean
  /** "M" in place of "Mon". */
  initials?: boolean
}

/** Weekdays as calendars count them, from Monday 0 to Sunday 6. For run settings, which begin with Sunday, see `WeekdayPicker`. */
export const CalendarDayToggles = ({
  value,
  onChange,
  required = false,
  initials = false,
}: CalendarDayTogglesProps) => (
  <div className="grid grid-cols-7 gap-1">
    {(initials ? DAY_LETTERS : SHORT_DAYS).map((label, day) => {
      const isPicked = value.includes(day)
      return (
        <button
          key={LONG_DAYS[day]}
          type="button"
          aria-label={initials ? LONG_DAYS[day] : undefined}
          aria-pressed={isPicked}
          onClick={() => {
            if (!isPicked) onChange([...value, day].sort((a, b) => a - b))
            else if (!required || value.length > 1) onChange(value.filter((one) => one !== day))
          }}
          className={cn(
            'h-8 rounded-control border font-medium text-xs transition-colors touch:h-11',
            isPicked ? 'border-primary bg-primary text-primary-foreground' : 'border-border bg-card hover:bg-accent/60',
          )}
        >
          {label}
        </button>
      )
    })}
  </div>
)

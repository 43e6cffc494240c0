import { cn } from '@/lib/base/classes'
import { WEEKDAY_PICKER_OPTIONS } from '@/lib/program/run'

interface WeekdayPickerProps {
  /** Sunday 0 to Saturday 6, in the order in which they were picked. */
  value: number[]
  onChange: (days: number[]) => void
  /** Otherwise the days are only kept, for coming back to them. */
  isInForce?: boolean
}

/** The weekdays on which somebody trains. */
export const WeekdayPicker = ({ value, onChange, isInForce = true }: WeekdayPickerProps) => (
  <div className="flex flex-wrap gap-1">
    {WEEKDAY_PICKER_OPTIONS.map((day) => {
      const checked = value.includes(day.value)
      return (
        <button
          key={day.value}
          type="button"
          role="checkbox"
          aria-checked={checked}
          onClick={(event) => {
            // The option around it chooses days of its own on a click.
            event.stopPropagation()
            onChange(checked ? value.filter((one) => one !== day.value) : [...value, day.value])
          }}
          className={cn(
            'h-7 min-w-10 rounded-full border px-2 font-medium text-xs transition-colors touch:h-11 touch:min-w-11',
            !checked && 'border-border bg-card hover:bg-accent',
            checked &&
              (isInForce ? 'border-primary bg-primary text-primary-foreground' : 'border-transparent bg-muted'),
          )}
        >
          {day.label}
        </button>
      )
    })}
  </div>
)

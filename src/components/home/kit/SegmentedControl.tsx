/*
 * Renders the options as a row of buttons and marks the one that equals the given value as
 * pressed. It holds no state: a click only calls onChange, and the highlight moves once the caller
 * passes the new value.
 */
import { cn } from '@/lib/base/classes'

interface SegmentedControlProps<Value extends string> {
  value: Value
  /**
   * The values also serve as React keys, so they must differ from one another.
   */
  options: readonly { value: Value; label: string; title?: string }[]
  onChange: (value: Value) => void
  size?: 'sm' | 'xs'
  /** The group's accessible name. */
  label?: string
}

/** A few choices side by side, one of them on. */
export function SegmentedControl<Value extends string>(props: SegmentedControlProps<Value>) {
  const { value, options, onChange, size = 'sm', label } = props
  return (
    <div role="group" aria-label={label} className="inline-flex shrink-0 gap-0.5 rounded-control bg-muted p-0.5">
      {options.map((option) => {
        // A value that matches no option leaves every button off. Clicking the option already on
        // calls onChange again with the same value.
        const isOn = option.value === value
        return (
          <button
            key={option.value}
            type="button"
            title={option.title}
            aria-pressed={isOn}
            onClick={() => onChange(option.value)}
            className={cn(
              'finger-margin relative whitespace-nowrap rounded-[6px] font-medium transition-colors duration-150 touch:min-w-11',
              size === 'sm'
                ? 'h-6 px-2.5 text-xs touch:h-9 touch:px-3.5'
                : 'h-5 px-1.5 text-caption touch:h-8 phone:px-2.5',
              isOn
                ? 'bg-card text-foreground shadow-hairline dark:bg-input'
                : 'text-muted-foreground hover:text-foreground',
            )}
          >
            {option.label}
          </button>
        )
      })}
    </div>
  )
}

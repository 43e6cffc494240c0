/*
 * Native radio inputs, hidden from sight but not from the keyboard or screen readers, sit inside
 * labels that look like buttons. The browser does the choosing and the arrow keys, the
 * `has-checked` classes colour the label, and the parent keeps the value.
 */
import { type ReactNode, useId } from 'react'
import { cn } from '@/lib/base/classes'

interface SegmentedChoiceProps<T extends string> {
  /** For screen readers, and for a `Field` around it. */
  'aria-label': string
  id?: string
  /**
   * May match no option, and then no button is checked.
   */
  value: T | ''
  /**
   * The values must differ, as they serve as React keys and decide which button is checked.
   */
  options: readonly { value: T; label: ReactNode }[]
  onChange: (value: T) => void
  disabled?: boolean
  className?: string
}

/** A row of adjoining buttons for a few short choices, one of which always holds. */
export function SegmentedChoice<T extends string>({
  value,
  options,
  onChange,
  disabled = false,
  className,
  ...props
}: SegmentedChoiceProps<T>) {
  // Radios with one name form one group in the browser. An id for each instance keeps two of these
  // on a page from unchecking each other.
  const name = useId()
  return (
    <div
      role="radiogroup"
      aria-disabled={disabled || undefined}
      className={cn('flex flex-wrap gap-1 rounded-control bg-muted p-1 aria-disabled:opacity-60', className)}
      {...props}
    >
      {options.map((option) => (
        <label
          key={option.value}
          className="relative grid h-8 min-w-fit flex-1 cursor-pointer place-items-center rounded-[6px] px-2.5 text-center font-medium text-dense text-muted-foreground transition-colors has-checked:bg-card has-checked:text-foreground has-checked:shadow-hairline has-focus-visible:outline-2 has-focus-visible:outline-ring has-disabled:cursor-default touch:h-11 phone:text-roomy"
        >
          <input
            type="radio"
            name={name}
            className="sr-only"
            disabled={disabled}
            checked={option.value === value}
            onChange={() => onChange(option.value)}
          />
          {option.label}
        </label>
      ))}
    </div>
  )
}

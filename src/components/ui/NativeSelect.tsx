/*
 * Draws a native select in the shared field frame. `appearance-none` removes the browser's own
 * arrow, so a chevron is laid over the right edge, which lets clicks through to the select.
 */
import { ChevronDown } from 'lucide-react'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { FIELD_CLASS } from './Input'

interface NativeSelectProps extends Omit<ComponentProps<'select'>, 'value' | 'onChange' | 'children'> {
  value: string
  /**
   * Gets the chosen value itself, not the event.
   */
  onChange: (value: string) => void
  /**
   * Values also serve as React keys, so no two options may share one.
   */
  options: readonly { value: string; label: string }[]
}

/** The system's own list of choices: at home on a phone, also inside a sheet, and fine with an empty value. */
export function NativeSelect({ value, onChange, options, className, ...props }: NativeSelectProps) {
  // `className` goes to the wrapping span, for placing and width; the other props reach the
  // select.
  return (
    <span className={cn('relative block min-w-0', className)}>
      <select
        value={value}
        onChange={(event) => onChange(event.target.value)}
        className={cn(FIELD_CLASS, 'h-9 w-full appearance-none truncate pr-8 pl-3 text-sm touch:h-11 phone:text-base')}
        {...props}
      >
        {options.map((option) => (
          <option key={option.value} value={option.value}>
            {option.label}
          </option>
        ))}
      </select>
      <ChevronDown
        aria-hidden
        className="pointer-events-none absolute top-1/2 right-2.5 size-4 -translate-y-1/2 text-muted-foreground"
      />
    </span>
  )
}

/*
 * Draws a row of buttons, one for each option, and marks the one that equals value as pressed. The
 * choice belongs to the caller: a click only reports the option's value through onChange, and the
 * marking moves once the new value comes back.
 */
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

interface SegmentsProps<T extends string> {
  /** For screen readers: what is chosen here. */
  label: string
  value: T
  /**
   * Values must differ from each other, as they serve both as React keys and to tell which option
   * is on.
   */
  options: readonly { value: T; label: ReactNode }[]
  onChange: (value: T) => void
  className?: string
}

/** A few short choices side by side, one of which is always on. */
export function Segments<T extends string>({ label, value, options, onChange, className }: SegmentsProps<T>) {
  return (
    <fieldset className={cn('flex h-8 shrink-0 gap-0.5 rounded-control bg-muted p-0.5 touch:h-11', className)}>
      <legend className="sr-only">{label}</legend>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          onClick={() => onChange(option.value)}
          className="whitespace-nowrap rounded-[6px] px-2.5 font-medium text-muted-foreground text-xs transition-colors hover:text-foreground aria-pressed:bg-card aria-pressed:text-foreground aria-pressed:shadow-hairline touch:min-w-11"
        >
          {option.label}
        </button>
      ))}
    </fieldset>
  )
}

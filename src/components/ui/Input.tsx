/*
 * Holds the look of fields and the plain text input built on it. `FIELD_CLASS` carries border,
 * focus, disabled and invalid states but no size, so each control that uses it brings its own
 * height and padding.
 */
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** The frame shared by everything a person types or picks into. */
export const FIELD_CLASS =
  'rounded-control border border-input bg-card text-foreground outline-none transition-[border-color,box-shadow] duration-150 placeholder:text-muted-foreground focus-visible:border-field-focus focus-visible:ring-3 focus-visible:ring-field-halo disabled:cursor-not-allowed disabled:opacity-50 aria-invalid:border-destructive aria-invalid:ring-destructive/15'

export function Input({ className, type = 'text', ...props }: ComponentProps<'input'>) {
  // `className` is taken out of `props`, or the later spread would replace the merged classes.
  return (
    <input
      type={type}
      className={cn(
        FIELD_CLASS,
        'flex h-9 w-full min-w-0 px-3 text-sm touch:h-11 phone:text-base',
        'file:mr-3 file:h-full file:border-0 file:bg-transparent file:font-medium file:text-dense',
        className,
      )}
      {...props}
    />
  )
}

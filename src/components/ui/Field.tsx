import { type ReactNode, useId } from 'react'
import { cn } from '@/lib/base/classes'
import { Label } from './Label'

interface FieldProps {
  label: ReactNode
  /** A remark below the control: a warning, or with `isError` what is wrong. */
  note?: string
  isError?: boolean
  className?: string
  /** Draws the control with what it is given. */
  children: (control: { id: string }) => ReactNode
}

/** A control of a form with its name above it. */
export function Field({ label, note, isError = false, className, children }: FieldProps) {
  const id = useId()
  return (
    <div className={cn('flex min-w-0 flex-col gap-1.5', className)}>
      <Label htmlFor={id}>{label}</Label>
      {children({ id })}
      {note && (
        <p role="status" className={cn('text-xs', isError ? 'text-destructive' : 'text-warning')}>
          {note}
        </p>
      )}
    </div>
  )
}

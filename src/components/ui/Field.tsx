import { type ReactNode, useId } from 'react'
import { cn } from '@/lib/base/classes'
import { Label } from './Label'

/** Ties a control to its label and to the words below it. Spread it onto the control. */
export interface FieldControl {
  id: string
  'aria-describedby'?: string
  'aria-invalid'?: true
}

interface FieldProps {
  /** A required field's ends in " *". */
  label: ReactNode
  /** For a control whose place says what it is: only screen readers get the label. */
  hideLabel?: boolean
  /** Help that is always there, in grey. */
  note?: ReactNode
  /** Worth a second look, but no obstacle to saving. */
  warning?: ReactNode
  /** What is wrong. These words are the only way to mark a control as invalid. */
  error?: string | false | null
  /** The control's id, where it must be a fixed one. */
  id?: string
  className?: string
  children: (control: FieldControl) => ReactNode
}

/** A control with its label above it and its error, warning or note below it. */
export function Field({ label, hideLabel = false, note, warning, error, className, children, ...props }: FieldProps) {
  const madeId = useId()
  const id = props.id ?? madeId
  const described = [error && `${id}-error`, !error && warning && `${id}-warning`, note && `${id}-note`]
  return (
    <div className={cn('flex min-w-0 flex-col gap-1.5', className)}>
      <Label htmlFor={id} className={cn(hideLabel && 'sr-only')}>
        {typeof label === 'string' && label.endsWith(' *') ? (
          <span>
            {label.slice(0, -1)}
            <span className="text-destructive">*</span>
          </span>
        ) : (
          label
        )}
      </Label>
      {children({
        id,
        'aria-describedby': described.filter(Boolean).join(' ') || undefined,
        'aria-invalid': error ? true : undefined,
      })}
      {error && (
        <p id={`${id}-error`} role="alert" className="text-destructive text-xs">
          {error}
        </p>
      )}
      {!error && warning && (
        <p id={`${id}-warning`} role="status" className="text-warning text-xs">
          {warning}
        </p>
      )}
      {note && (
        <p id={`${id}-note`} className="text-muted-foreground text-xs">
          {note}
        </p>
      )}
    </div>
  )
}

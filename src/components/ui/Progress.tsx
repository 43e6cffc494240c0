/*
 * Draws a bar filled to the share that `value` has of `max`, and gives screen readers the numbers
 * as they came.
 */
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

const TONES = {
  primary: 'bg-primary',
  success: 'bg-success',
  warning: 'bg-warning',
  danger: 'bg-destructive',
  info: 'bg-info',
}

export interface ProgressProps extends ComponentProps<'div'> {
  /** From 0 to `max`; none while the amount is unknown. */
  value?: number | null
  max?: number
  tone?: keyof typeof TONES
  indicatorClassName?: string
}

export function Progress({
  value,
  max = 100,
  tone = 'primary',
  className,
  indicatorClassName,
  ...props
}: ProgressProps) {
  // 30 of 120 fills 25 percent; 150 of 120 stops at 100, and a negative value at 0. An unknown
  // value leaves the bar empty, and so does a `max` of 0, which would otherwise be divided by.
  const share = value == null || max <= 0 ? 0 : Math.min(100, Math.max(0, (value / max) * 100))
  return (
    <div
      role="progressbar"
      aria-valuemin={0}
      aria-valuemax={max}
      aria-valuenow={value ?? undefined}
      className={cn('h-1.5 w-full overflow-hidden rounded-full bg-muted', className)}
      {...props}
    >
      <div
        className={cn('h-full rounded-full transition-[width] duration-200', TONES[tone], indicatorClassName)}
        style={{ width: `${share}%` }}
      />
    </div>
  )
}

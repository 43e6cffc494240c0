/*
 * Draws a line one pixel thick, across its parent or, when vertical, as tall as the flex row
 * around it; screen readers skip it.
 */
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

export function Separator({
  orientation = 'horizontal',
  className,
  ...props
}: ComponentProps<'div'> & { orientation?: 'horizontal' | 'vertical' }) {
  return (
    <div
      aria-hidden="true"
      className={cn('shrink-0 bg-border', orientation === 'vertical' ? 'w-px self-stretch' : 'h-px w-full', className)}
      {...props}
    />
  )
}

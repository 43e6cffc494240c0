import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** A quiet block in the shape of what is coming; size it with classes. */
export function Skeleton({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div aria-hidden="true" className={cn('animate-pulse rounded-control bg-foreground/8', className)} {...props} />
  )
}

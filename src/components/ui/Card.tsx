/*
 * Gives the parts of a card as plain elements with set styles. Each puts the caller's `className`
 * after its own classes and passes the other props to its element.
 */
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** The white panel that nearly everything stands on. */
export function Card({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div
      className={cn(
        'rounded-panel border border-border bg-card text-card-foreground shadow-hairline transition-colors duration-150',
        className,
      )}
      {...props}
    />
  )
}

export function CardHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn('flex flex-col gap-1 p-4', className)} {...props} />
}

export function CardTitle({ className, ...props }: ComponentProps<'h3'>) {
  return <h3 className={cn('font-semibold text-heading leading-5', className)} {...props} />
}

export function CardDescription({ className, ...props }: ComponentProps<'p'>) {
  return <p className={cn('text-muted-foreground text-xs', className)} {...props} />
}

export function CardContent({ className, ...props }: ComponentProps<'div'>) {
  // No padding at the top, because the header above already leaves its own below; without a
  // header, the caller has to add it.
  return <div className={cn('p-4 pt-0', className)} {...props} />
}

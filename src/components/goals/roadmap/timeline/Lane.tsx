import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** One row of the timeline; its label stands in the column left of the track. */
export function Lane({
  label,
  height,
  className,
  children,
  ...props
}: ComponentProps<'div'> & { label: string; height: number }) {
  return (
    <div className={cn('relative', className)} style={{ height }} {...props}>
      <span className="absolute top-0 -left-[92px] flex min-h-3 w-[84px] items-center text-caption text-muted-foreground leading-3">
        {label}
      </span>
      {children}
    </div>
  )
}

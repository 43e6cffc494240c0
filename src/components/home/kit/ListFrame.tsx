import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

interface ListFrameProps {
  /** Two columns only where the list is wide enough. */
  columns?: 1 | 2
  children: ReactNode
}

/** A box of rows. The hairlines are the ground showing between them, so they fit any number of columns. */
export function ListFrame({ columns = 1, children }: ListFrameProps) {
  return (
    <div className="@container/list">
      <div
        className={cn(
          'grid gap-px overflow-hidden rounded-card border border-border bg-border',
          columns === 2 && '@min-[576px]/list:grid-cols-2 @min-[576px]/list:[&>:last-child:nth-child(odd)]:col-span-2',
        )}
      >
        {children}
      </div>
    </div>
  )
}

import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

interface LaneProps extends ComponentProps<'div'> {
  label?: string
  /** What the top of the track stands for. */
  top?: string
  height: number
}

/** One row of the timeline; its label stands in the column left of the track, also where the track is scrolled. */
export function Lane({ label, top, height, className, children, ...props }: LaneProps) {
  return (
    <div className={cn('relative', className)} style={{ height }} {...props}>
      <div className="sticky -left-[92px] z-2 -ml-[92px] box-content flex h-full w-[84px] justify-between bg-card pr-2 pb-1 text-caption text-muted-foreground leading-3">
        <span className="flex h-fit min-h-3 items-center">{label}</span>
        {top && <span className="mt-1 leading-4">{top}</span>}
      </div>
      {children}
    </div>
  )
}

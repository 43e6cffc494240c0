import { GripHorizontal, GripVertical } from 'lucide-react'
import type { ReactNode } from 'react'
import { Group, Panel, Separator } from 'react-resizable-panels'
import { cn } from '@/lib/base/classes'

export interface ResizablePanelGroupProps {
  direction: 'horizontal' | 'vertical'
  className?: string
  /** `ResizablePanel`s, with a `ResizableHandle` between any two. */
  children: ReactNode
}

/** Panels side by side, or one above the other, that fill their parent and can be made larger at each other's cost. */
export function ResizablePanelGroup({ direction, className, children }: ResizablePanelGroupProps) {
  return (
    <Group orientation={direction} className={cn('size-full', className)}>
      {children}
    </Group>
  )
}

export interface ResizablePanelProps {
  /** Sizes are percentages of the group. */
  defaultSize?: number
  minSize?: number
  maxSize?: number
  className?: string
  children: ReactNode
}

const percent = (size: number | undefined) => (size === undefined ? undefined : `${size}%`)

export function ResizablePanel({ defaultSize, minSize, maxSize, className, children }: ResizablePanelProps) {
  return (
    <Panel
      defaultSize={percent(defaultSize)}
      minSize={percent(minSize)}
      maxSize={percent(maxSize)}
      className={className}
    >
      {children}
    </Panel>
  )
}

export interface ResizableHandleProps {
  /** What it resizes, for screen readers. */
  label?: string
  /** Shows a small grip. */
  withHandle?: boolean
  className?: string
}

/** The line between two panels: dragged, or moved with the arrow keys; a double click restores the first sizes. */
export function ResizableHandle({ label = 'Resize', withHandle = false, className }: ResizableHandleProps) {
  return (
    <Separator
      aria-label={label}
      className={cn(
        'group/handle relative flex shrink-0 items-center justify-center bg-border outline-none transition-colors',
        'hover:bg-foreground/25 focus-visible:bg-ring data-[separator=active]:bg-ring',
        'aria-[orientation=vertical]:w-px aria-[orientation=horizontal]:h-px',
        className,
      )}
    >
      {withHandle && (
        <span className="z-10 flex shrink-0 items-center justify-center rounded-sm border border-border bg-card text-muted-foreground group-aria-[orientation=horizontal]/handle:h-3 group-aria-[orientation=vertical]/handle:h-5 group-aria-[orientation=horizontal]/handle:w-5 group-aria-[orientation=vertical]/handle:w-3">
          <GripVertical className="size-2.5 group-aria-[orientation=horizontal]/handle:hidden" />
          <GripHorizontal className="size-2.5 group-aria-[orientation=vertical]/handle:hidden" />
        </span>
      )}
    </Separator>
  )
}

import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

interface PanelResizeHandleProps extends ComponentProps<'div'> {
  label: string
  isResizing: boolean
}

/** The left edge of a panel whose width is dragged: give it `usePanelWidth`'s `startResize`. Phones have no such edge. */
export const PanelResizeHandle = ({ label, isResizing, className, ...props }: PanelResizeHandleProps) => (
  <div
    role="separator"
    aria-orientation="vertical"
    aria-label={label}
    title="Drag to resize"
    className={cn(
      'group absolute inset-y-0 -left-0.75 z-10 flex w-1.75 cursor-col-resize touch-none justify-center max-md:hidden',
      className,
    )}
    {...props}
  >
    <span
      className={cn(
        'h-full w-px transition-colors duration-150 group-hover:w-0.5 group-hover:bg-primary',
        isResizing && 'w-0.5 bg-primary',
      )}
    />
  </div>
)

import { type ComponentProps, useCallback, useState } from 'react'
import { cn } from '@/lib/base/classes'

export interface FloatingBarProps extends ComponentProps<'div'> {
  /** Stays inside its parent, a card or a dialog, and sticks to the foot of what scrolls there. */
  inline?: boolean
}

const SURFACE_CLASS =
  'flex flex-wrap items-center gap-x-0.5 rounded-panel bg-foreground p-1.5 text-background text-dense shadow-float transition duration-150 ease-out starting:translate-y-3 starting:opacity-0'

/**
 * A dark bar at the foot of the page: between the rail and the round button, on a phone above the tab bar and left of the
 * round buttons. Render it after the list it is about. It adds its own height there, so the last row can scroll above it.
 */
export function FloatingBar({ inline = false, className, ...props }: FloatingBarProps) {
  const [height, setHeight] = useState(0)
  const watchHeight = useCallback((bar: HTMLDivElement) => {
    const sizes = new ResizeObserver(() => setHeight(bar.offsetHeight))
    sizes.observe(bar)
    return () => sizes.disconnect()
  }, [])

  if (inline) {
    return <div data-pinned className={cn(SURFACE_CLASS, 'sticky bottom-0 z-30 mx-auto w-fit', className)} {...props} />
  }
  return (
    <>
      <div aria-hidden className="shrink-0" style={{ height }} />
      <div
        ref={watchHeight}
        data-pinned
        className={cn(
          SURFACE_CLASS,
          'fixed right-18 bottom-6 left-[calc(var(--page-left,0px)+1rem)] z-30 mx-auto w-fit',
          'phone:right-[calc(5rem+var(--safe-right))] phone:bottom-[calc(4.75rem+var(--safe-bottom))] phone:left-[calc(0.75rem+var(--safe-left))] max-md:w-auto',
          className,
        )}
        {...props}
      />
    </>
  )
}

/** What the bar is about: "3 selected". */
export function BarText({ className, ...props }: ComponentProps<'span'>) {
  return <span className={cn('min-w-0 px-2.5 py-1.5 font-medium max-md:flex-1', className)} {...props} />
}

export function BarButton({ className, ...props }: ComponentProps<'button'>) {
  return (
    <button
      type="button"
      className={cn(
        'inline-flex h-8 shrink-0 items-center justify-center gap-1.5 whitespace-nowrap rounded-control px-2.5 font-medium hover:bg-background/15 disabled:opacity-50 data-[state=open]:bg-background/15 touch:h-11 [&_svg]:size-4 [&_svg]:shrink-0',
        className,
      )}
      {...props}
    />
  )
}

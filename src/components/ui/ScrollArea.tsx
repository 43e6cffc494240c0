import * as Primitive from 'radix-ui/scroll-area'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** A clipped box with a slim scroll bar of its own. The caller sets its height or maximum height. */
export function ScrollArea({ className, children, ...props }: ComponentProps<typeof Primitive.Root>) {
  return (
    <Primitive.Root className={cn('relative overflow-hidden', className)} {...props}>
      {/* The primitive wraps the content in a table-like box, which would keep long lines from being cut. */}
      <Primitive.Viewport className="size-full max-h-[inherit] rounded-[inherit] [&>div]:!block">
        {children}
      </Primitive.Viewport>
      <ScrollBar />
      <Primitive.Corner />
    </Primitive.Root>
  )
}

export function ScrollBar({
  orientation = 'vertical',
  className,
  ...props
}: ComponentProps<typeof Primitive.ScrollAreaScrollbar>) {
  return (
    <Primitive.ScrollAreaScrollbar
      orientation={orientation}
      className={cn(
        'group flex touch-none select-none',
        orientation === 'vertical' ? 'h-full w-1.5' : 'h-1.5 flex-col',
        className,
      )}
      {...props}
    >
      <Primitive.ScrollAreaThumb className="relative flex-1 rounded-full bg-border transition-colors group-hover:bg-muted-foreground/50" />
    </Primitive.ScrollAreaScrollbar>
  )
}

/*
 * Wraps Radix's hover card with the app's delays in milliseconds, its placement and its floating
 * look. Content is rendered through a portal, so an ancestor that hides overflow doesn't clip it.
 */
import * as Primitive from 'radix-ui/hover-card'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { FLOATING_CLASS } from './menuStyle'

export function HoverCard({ openDelay = 300, closeDelay = 150, ...props }: ComponentProps<typeof Primitive.Root>) {
  return <Primitive.Root openDelay={openDelay} closeDelay={closeDelay} {...props} />
}

export const HoverCardTrigger = Primitive.Trigger

export function HoverCardContent({
  className,
  sideOffset = 6,
  align = 'center',
  ...props
}: ComponentProps<typeof Primitive.Content>) {
  // The caller's props come last, so they can replace even `collisionPadding`.
  return (
    <Primitive.Portal>
      <Primitive.Content
        sideOffset={sideOffset}
        align={align}
        collisionPadding={8}
        className={cn(FLOATING_CLASS, 'w-64 p-3', className)}
        {...props}
      />
    </Primitive.Portal>
  )
}

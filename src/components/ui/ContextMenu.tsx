import * as Primitive from 'radix-ui/context-menu'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { FLOATING_CLASS, MENU_ITEM_CLASS } from './menuStyle'

/** Opens at the pointer on a right click, and under a finger that stays. What it offers must be reachable elsewhere too. */
export const ContextMenu = Primitive.Root
export const ContextMenuTrigger = Primitive.Trigger

export const ContextMenuContent = ({ className, ...props }: ComponentProps<typeof Primitive.Content>) => (
  <Primitive.Portal>
    <Primitive.Content collisionPadding={8} className={cn(FLOATING_CLASS, 'min-w-44 p-1', className)} {...props} />
  </Primitive.Portal>
)

export const ContextMenuItem = ({ className, ...props }: ComponentProps<typeof Primitive.Item>) => (
  <Primitive.Item className={cn(MENU_ITEM_CLASS, className)} {...props} />
)

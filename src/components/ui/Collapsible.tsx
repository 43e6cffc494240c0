/*
 * Passes on the Radix collapsible, adding only the `motion-fold` class to its content.
 */
import * as Primitive from 'radix-ui/collapsible'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

export const Collapsible = Primitive.Root
export const CollapsibleTrigger = Primitive.Trigger

export function CollapsibleContent({ className, ...props }: ComponentProps<typeof Primitive.Content>) {
  return <Primitive.Content className={cn('motion-fold', className)} {...props} />
}

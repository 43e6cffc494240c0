/*
 * Gives the radio group of Radix its look, while choosing and moving by keyboard stay with Radix.
 */
import * as Primitive from 'radix-ui/radio-group'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

export function RadioGroup({ className, ...props }: ComponentProps<typeof Primitive.Root>) {
  return <Primitive.Root className={cn('grid gap-2.5', className)} {...props} />
}

export function RadioGroupItem({ className, ...props }: ComponentProps<typeof Primitive.Item>) {
  // `peer` lets a label that follows as a sibling style itself by the state of the item. Radix
  // renders the indicator only while the item is chosen, so the dot needs no condition.
  return (
    <Primitive.Item
      className={cn(
        'peer relative flex size-4.5 shrink-0 items-center justify-center rounded-full border border-input bg-card transition-colors duration-150 hover:border-muted-foreground/60 data-[state=checked]:border-primary data-[state=checked]:bg-primary',
        'disabled:cursor-not-allowed disabled:opacity-50 finger-margin touch:size-5',
        className,
      )}
      {...props}
    >
      <Primitive.Indicator className="size-1.5 rounded-full bg-white" />
    </Primitive.Item>
  )
}

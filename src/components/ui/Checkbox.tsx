/*
 * Styles the Radix checkbox and leaves state, keyboard and form behaviour to it. The looks follow
 * the `data-state` attribute that Radix sets.
 */
import { Check, Minus } from 'lucide-react'
import * as Primitive from 'radix-ui/checkbox'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** A tick box. `checked="indeterminate"` shows a dash; on a touch screen an invisible margin makes it a finger wide. */
export function Checkbox({ className, ...props }: ComponentProps<typeof Primitive.Root>) {
  // The indicator appears when the box is checked or indeterminate. Both icons are inside it, and
  // the root's `group` class lets its state decide which one shows: the tick gives way to the dash
  // when indeterminate.
  return (
    <Primitive.Root
      className={cn(
        'peer group relative flex size-4.5 shrink-0 items-center justify-center rounded-[5px] border border-input bg-card text-primary-foreground transition-colors duration-150 hover:border-muted-foreground/60',
        'data-[state=checked]:border-primary data-[state=checked]:bg-primary data-[state=indeterminate]:border-primary data-[state=indeterminate]:bg-primary',
        'disabled:cursor-not-allowed disabled:opacity-50 finger-margin touch:size-5',
        className,
      )}
      {...props}
    >
      <Primitive.Indicator className="flex">
        <Check className="size-3.5 group-data-[state=indeterminate]:hidden" strokeWidth={3} />
        <Minus className="hidden size-3.5 group-data-[state=indeterminate]:block" strokeWidth={3} />
      </Primitive.Indicator>
    </Primitive.Root>
  )
}

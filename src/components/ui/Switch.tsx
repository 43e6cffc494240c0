/*
 * A Radix switch whose colour and knob follow the `data-state` that Radix sets on both track and
 * knob.
 */
import * as Primitive from 'radix-ui/switch'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

export function Switch({ className, ...props }: ComponentProps<typeof Primitive.Root>) {
  // Track, knob and shift belong together: 1.125rem shift and 1rem knob leave 0.125rem of the
  // 2.25rem track, the same gap as when off.
  return (
    <Primitive.Root
      className={cn(
        'peer relative inline-flex h-5 w-9 shrink-0 items-center rounded-full bg-input transition-colors duration-150 data-[state=checked]:bg-primary disabled:cursor-not-allowed disabled:opacity-50',
        'finger-margin touch:h-6 touch:w-11',
        className,
      )}
      {...props}
    >
      <Primitive.Thumb className="pointer-events-none block size-4 translate-x-0.5 rounded-full bg-white shadow-sm transition-transform duration-150 data-[state=checked]:translate-x-4.5 touch:size-5 touch:data-[state=checked]:translate-x-5.5" />
    </Primitive.Root>
  )
}

import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** Names a field: give it `htmlFor`, or put the field inside. */
export function Label({ className, ...props }: ComponentProps<'label'>) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the caller connects it
    <label
      className={cn(
        'inline-flex items-center gap-2 font-medium text-dense text-foreground select-none peer-disabled:opacity-50',
        className,
      )}
      {...props}
    />
  )
}

import { LoaderCircle } from 'lucide-react'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** A turning ring. Give it a `label` where no text beside it says what is going on. */
export function Spinner({ label, className, ...props }: ComponentProps<'svg'> & { label?: string }) {
  return (
    <LoaderCircle
      className={cn('size-4 shrink-0 animate-spin', className)}
      role={label ? 'status' : undefined}
      aria-label={label}
      aria-hidden={label ? undefined : true}
      {...props}
    />
  )
}

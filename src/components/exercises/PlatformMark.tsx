import { BadgeCheck } from 'lucide-react'
import { cn } from '@/lib/base/classes'

/** Marks what the platform brings along, as opposed to what the organisation made. */
export function PlatformMark({ className }: { className?: string }) {
  return (
    <BadgeCheck role="img" aria-label="Platform exercise" className={cn('size-3.5 shrink-0 text-info', className)} />
  )
}

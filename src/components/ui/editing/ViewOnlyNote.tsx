import { Eye } from 'lucide-react'
import { type EditingRight, useViewOnly } from '@/hooks/core/useViewOnly'
import { cn } from '@/lib/base/classes'

/** Says, before the first word is typed, that this person may look but not change. Nothing for those with the right. */
export function ViewOnlyNote({ right, className }: { right: EditingRight; className?: string }) {
  const reason = useViewOnly(right)
  if (!reason) return null
  return (
    <p
      role="note"
      className={cn('flex shrink-0 items-start gap-2 rounded-control bg-muted px-3 py-2 text-dense', className)}
    >
      <Eye aria-hidden className="mt-0.5 size-4 shrink-0 text-muted-foreground" />
      <span>
        <span className="font-medium">View only.</span> {reason}
      </span>
    </p>
  )
}

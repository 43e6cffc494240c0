import { Check, CircleAlert, Loader2, type LucideIcon } from 'lucide-react'
import type { SaveStatus } from '@/hooks/editing/useSaveChain'
import { cn } from '@/lib/base/classes'

export const SAVE_STATUS_META: Record<SaveStatus, { label: string; icon: LucideIcon; className: string }> = {
  saved: { label: 'Saved', icon: Check, className: 'text-success' },
  saving: { label: 'Saving...', icon: Loader2, className: 'text-muted-foreground' },
  unsaved: { label: 'Unsaved changes', icon: CircleAlert, className: 'text-warning' },
}

const LONGEST_LABEL = SAVE_STATUS_META.unsaved.label

/** The save state in an editor's toolbar. */
export function SaveStatusIndicator({
  status,
  className,
  labelClassName,
  keepsWidth = false,
}: {
  status: SaveStatus
  className?: string
  /** Lets narrow bars hide the word and keep the icon. */
  labelClassName?: string
  /** For a row in which something to press stands behind it, and must not move as it is pressed. */
  keepsWidth?: boolean
}) {
  const { label, icon: Icon, className: tone } = SAVE_STATUS_META[status]
  return (
    <span
      role="status"
      title={label}
      className={cn('inline-flex items-center gap-1.5 whitespace-nowrap font-medium text-xs', tone, className)}
    >
      <Icon className={cn('size-3.5 shrink-0', status === 'saving' && 'animate-spin')} aria-hidden />
      <span
        data-longest={keepsWidth ? LONGEST_LABEL : undefined}
        className={cn(
          keepsWidth && 'after:invisible after:block after:h-0 after:content-[attr(data-longest)]',
          labelClassName,
        )}
      >
        {label}
      </span>
    </span>
  )
}

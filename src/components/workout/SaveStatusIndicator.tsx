import { Check, CircleAlert, Loader2, type LucideIcon } from 'lucide-react'
import type { SaveStatus } from '@/hooks/editing/useSaveChain'
import { cn } from '@/lib/base/classes'

export const SAVE_STATUS_META: Record<SaveStatus, { label: string; icon: LucideIcon; className: string }> = {
  saved: { label: 'Saved', icon: Check, className: 'text-success' },
  saving: { label: 'Saving...', icon: Loader2, className: 'text-muted-foreground' },
  unsaved: { label: 'Unsaved changes', icon: CircleAlert, className: 'text-warning' },
}

/** The save state in an editor's toolbar. */
export function SaveStatusIndicator({
  status,
  className,
  labelClassName,
}: {
  status: SaveStatus
  className?: string
  /** Lets narrow bars hide the word and keep the icon. */
  labelClassName?: string
}) {
  const { label, icon: Icon, className: tone } = SAVE_STATUS_META[status]
  return (
    <span
      role="status"
      title={label}
      className={cn('inline-flex items-center gap-1.5 whitespace-nowrap font-medium text-xs', tone, className)}
    >
      <Icon className={cn('size-3.5 shrink-0', status === 'saving' && 'animate-spin')} aria-hidden />
      <span className={labelClassName}>{label}</span>
    </span>
  )
}

/*
 * Shows a floating toolbar for the selected items of a list. The parent owns the selection and
 * passes callbacks; an action without its callback gets no button. Deleting goes through a
 * confirmation that is held here, while the other actions call the parent at once. During work the
 * bar's buttons are disabled and a spinner appears.
 */
import { Archive, Copy, type LucideIcon, Tags, Trash2, UserPlus, X } from 'lucide-react'
import { useState } from 'react'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { ConfirmDialog } from './ConfirmDialog'
import { Spinner } from './Spinner'

interface BulkActionBarProps {
  /** Number of selected items. */
  count: number
  onClear: () => void
  onDuplicate?: () => void
  onEditTags?: () => void
  onAssign?: () => void
  onArchive?: () => void
  archiveLabel?: string
  /** Asked for first. */
  onDelete?: () => void
  /**
   * An empty string counts as missing too, and the default text takes its place.
   */
  deleteDescription?: string
  /** Number of items in the list, to offer them all. */
  totalCount?: number
  /**
   * Offered only together with totalCount, which the button's label needs.
   */
  onSelectAll?: () => void
  busy?: boolean
  /** What one item is called: "template". */
  entityLabel?: string
}

/** Floats above a list while something is selected, with what can be done to all of it. */
export function BulkActionBar({
  count,
  onClear,
  onDuplicate,
  onEditTags,
  onAssign,
  onArchive,
  archiveLabel = 'Archive',
  onDelete,
  deleteDescription,
  totalCount,
  onSelectAll,
  busy = false,
  entityLabel = 'item',
}: BulkActionBarProps) {
  // Must stay above the early return, since React needs the same hooks in every render.
  const [isConfirming, setIsConfirming] = useState(false)
  // Takes the confirmation dialog away along with the bar, as it is rendered inside.
  if (count === 0) return null
  // Used for the bar's label and the question in the dialog, so both name the same number.
  const items = pluralize(count, entityLabel)
  // Offers the rest only while something is left to select: with 12 of 40 the button says "Select
  // all 40", with 40 of 40 it is gone.
  const canSelectMore = onSelectAll && totalCount !== undefined && totalCount > count
  return (
    <div
      role="toolbar"
      aria-label="Selection"
      className={cn(
        'fixed bottom-6 left-1/2 z-50 flex max-w-[calc(100vw-2rem)] -translate-x-1/2 items-center gap-1 rounded-panel bg-foreground p-1.5 pl-4 text-dense text-background shadow-float',
        'max-md:right-20 phone:bottom-[calc(4.75rem+var(--safe-bottom))] max-md:left-3 max-md:translate-x-0 max-md:flex-wrap max-md:pl-3',
      )}
    >
      <span className="min-w-0 truncate font-medium tabular-nums max-md:flex-1">{items} selected</span>
      {canSelectMore && <BarButton label={`Select all ${totalCount}`} disabled={busy} onClick={onSelectAll} />}
      <BarButton label="Clear" icon={X} disabled={busy} onClick={onClear} />
      <span className="mx-1 h-5 w-px bg-background/25 max-md:mx-0 max-md:h-px max-md:basis-full" />
      {busy && <Spinner label="Working" className="mx-1" />}
      <BarAction label="Duplicate" icon={Copy} disabled={busy} onClick={onDuplicate} />
      <BarAction label="Edit tags" icon={Tags} disabled={busy} onClick={onEditTags} />
      <BarAction label="Assign" icon={UserPlus} disabled={busy} onClick={onAssign} />
      <BarAction label={archiveLabel} icon={Archive} disabled={busy} onClick={onArchive} />
      <BarAction
        label="Delete"
        icon={Trash2}
        disabled={busy}
        className="text-red-300 dark:text-red-700"
        onClick={onDelete && (() => setIsConfirming(true))}
      />
      <ConfirmDialog
        open={isConfirming}
        onOpenChange={setIsConfirming}
        title={`Delete ${items}?`}
        description={deleteDescription || 'This action cannot be undone. Client copies will not be affected.'}
        confirmLabel="Delete"
        destructive
        onConfirm={() => onDelete?.()}
      />
    </div>
  )
}

interface BarButtonProps {
  label: string
  icon?: LucideIcon
  disabled: boolean
  onClick?: () => void
  className?: string
}

/**
 * The icon is renamed with a capital because JSX takes lower-case names for HTML tags. The click
 * handler and the disabled state reach the button through the remaining props.
 */
function BarButton({ label, icon: Icon, className, ...props }: BarButtonProps) {
  return (
    <button
      type="button"
      className={cn(
        'finger-margin relative inline-flex h-8 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-control px-2.5 font-medium hover:bg-background/15 disabled:opacity-50 max-md:h-10 max-md:px-1.5',
        className,
      )}
      {...props}
    >
      {Icon && <Icon className="size-4 shrink-0" aria-hidden />}
      {label}
    </button>
  )
}

/** On phones the actions share a row of their own, each with its icon above its name. */
function BarAction({ className, ...props }: BarButtonProps) {
  // This is how optional actions disappear. Delete relies on it too: its wrapper function is made
  // only when onDelete exists, so that undefined gets here otherwise.
  if (!props.onClick) return null
  return (
    <BarButton
      className={cn(
        'max-md:h-auto max-md:min-h-11 max-md:flex-1 max-md:flex-col max-md:gap-0.5 max-md:px-1 max-md:text-caption',
        className,
      )}
      {...props}
    />
  )
}

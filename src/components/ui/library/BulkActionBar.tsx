import { Archive, Copy, type LucideIcon, Tags, Trash2, UserPlus, X } from 'lucide-react'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { hiddenText, pluralize } from '@/lib/base/text'
import { ConfirmDialog } from '../ConfirmDialog'
import { BarButton, BarText, FloatingBar, type FloatingBarProps } from '../FloatingBar'
import { Spinner } from '../Spinner'

interface BulkActionBarProps extends Pick<FloatingBarProps, 'inline' | 'className'> {
  /** Number of selected items. */
  count: number
  /** How many of them a filter hides, where the selection outlives it. */
  hiddenCount?: number
  onClear: () => void
  clearLabel?: string
  /** The list's own `BulkAction`s. They stand before the usual ones. */
  children?: ReactNode
  onDuplicate?: () => void
  onEditTags?: () => void
  onAssign?: () => void
  onArchive?: () => void
  archiveLabel?: string
  /** Asked for first. */
  onDelete?: () => void
  deleteDescription?: string
  /** More to say in the question before deleting. */
  deleteNote?: ReactNode
  /** Number of items in the list, to offer them all. */
  totalCount?: number
  onSelectAll?: () => void
  busy?: boolean
  /** What one item is called: "template". With null the count stands alone. */
  entityLabel?: string | null
}

/** Floats above a list while something is selected, with what can be done to all of it. */
export function BulkActionBar({
  count,
  hiddenCount = 0,
  onClear,
  clearLabel = 'Clear',
  children,
  onDuplicate,
  onEditTags,
  onAssign,
  onArchive,
  archiveLabel = 'Archive',
  onDelete,
  deleteDescription,
  deleteNote,
  totalCount,
  onSelectAll,
  busy = false,
  entityLabel = 'item',
  inline,
  className,
}: BulkActionBarProps) {
  const [isConfirming, setIsConfirming] = useState(false)
  if (count === 0) return null
  const items = entityLabel ? pluralize(count, entityLabel) : count
  const canSelectMore = onSelectAll && totalCount !== undefined && totalCount > count
  return (
    <FloatingBar role="toolbar" aria-label="Selection" inline={inline} className={className}>
      <BarText className="leading-4">
        {items} selected
        {hiddenCount > 0 && ', '}
        {hiddenCount > 0 && <span className="block">{hiddenText(count, hiddenCount)}</span>}
      </BarText>
      {canSelectMore && (
        <BarButton disabled={busy} onClick={onSelectAll}>
          Select all {totalCount}
        </BarButton>
      )}
      <BarButton disabled={busy} onClick={onClear}>
        <X aria-hidden />
        {clearLabel}
      </BarButton>
      <span className="mx-1 h-5 w-px bg-background/25 max-md:mb-1 max-md:h-px max-md:basis-[calc(100%-0.5rem)]" />
      {busy && <Spinner label="Working" className="mx-1" />}
      <fieldset disabled={busy} className="flex min-w-0 flex-wrap gap-x-0.5 max-md:flex-1">
        {children}
        {onDuplicate && <BulkAction label="Duplicate" icon={Copy} onClick={onDuplicate} />}
        {onEditTags && <BulkAction label="Edit tags" icon={Tags} onClick={onEditTags} />}
        {onAssign && <BulkAction label="Assign" icon={UserPlus} onClick={onAssign} />}
        {onArchive && <BulkAction label={archiveLabel} icon={Archive} onClick={onArchive} />}
        {onDelete && <BulkAction label="Delete" icon={Trash2} destructive onClick={() => setIsConfirming(true)} />}
      </fieldset>
      <ConfirmDialog
        open={isConfirming}
        onOpenChange={setIsConfirming}
        title={`Delete ${items}?`}
        description={deleteDescription || 'This action cannot be undone. Client copies will not be affected.'}
        confirmLabel="Delete"
        destructive
        onConfirm={() => onDelete?.()}
      >
        {deleteNote}
      </ConfirmDialog>
    </FloatingBar>
  )
}

interface BulkActionProps extends ComponentProps<'button'> {
  label: string
  icon: LucideIcon
  destructive?: boolean
}

/** One action of a `BulkActionBar`. On a touch screen its icon stands above its name. */
export function BulkAction({ label, icon: Icon, destructive, className, ...props }: BulkActionProps) {
  return (
    <BarButton
      className={cn(
        'touch:min-w-14 touch:flex-col touch:gap-0 touch:text-caption max-md:flex-auto max-md:px-1',
        destructive && 'text-red-300 dark:text-red-700',
        className,
      )}
      {...props}
    >
      <Icon aria-hidden />
      {label}
    </BarButton>
  )
}

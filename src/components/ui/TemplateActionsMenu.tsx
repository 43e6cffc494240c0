/*
 * Turns the handlers it is given into one list of actions and shows that list as a dropdown or, in
 * the phone layout, through `ItemActionsMenu`. Edit, duplicate and assign call their handler at
 * once. Delete only opens the confirmation, and `onDelete` runs from there.
 */
import { Copy, Ellipsis, Pencil, Trash2, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { ConfirmDialog } from './ConfirmDialog'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from './DropdownMenu'
import { ItemActionsMenu } from './ItemActions'

/**
 * Each handler doubles as a switch: leave one out and its entry is gone from the menu.
 */
export interface TemplateActions {
  onEdit?: () => void
  onDuplicate?: () => void
  onAssign?: () => void
  /** Asked for first. */
  onDelete?: () => void
}

interface TemplateActionsMenuProps extends TemplateActions {
  /**
   * Names the template in the label of the trigger and in the question before deleting.
   */
  itemName: string
  deleteDescription?: string
  triggerClassName?: string
}

/** What can be done with one template: a menu on the desk, a sheet on phones. Nothing without actions. */
export function TemplateActionsMenu({
  itemName,
  onEdit,
  onDuplicate,
  onAssign,
  onDelete,
  deleteDescription = 'This action cannot be undone. Client copies will not be affected.',
  triggerClassName,
}: TemplateActionsMenuProps) {
  const isPhone = usePhoneLayout()
  // Kept here and not in the menu, because the confirmation has to outlive the menu that closes
  // when Delete is picked.
  const [isConfirming, setIsConfirming] = useState(false)

  // Entries without a handler drop out, which also tells TypeScript that `onClick` is set in the
  // rest. `onDelete &&` leaves Delete undefined when it can't be done; a bare arrow function would
  // keep it in the list. With `onEdit` and `onDelete` the result is Edit, a separator and Delete;
  // with `onDelete` alone there is no separator.
  const actions = [
    { label: 'Edit', icon: <Pencil />, onClick: onEdit },
    { label: 'Duplicate', icon: <Copy />, onClick: onDuplicate },
    { label: 'Assign to client(s)', icon: <UserPlus />, onClick: onAssign },
    { label: 'Delete', icon: <Trash2 />, onClick: onDelete && (() => setIsConfirming(true)), destructive: true },
  ].flatMap(({ onClick, ...action }) => (onClick ? [{ ...action, onClick }] : []))
  // Stays below the hooks, since the handlers may come and go between renders.
  if (actions.length === 0) return null

  // React passes events from a portal up the component tree, not the DOM tree, so this one handler
  // also stops clicks in a menu or dialog drawn elsewhere on the page. The confirmation must
  // therefore stay inside the span.
  return (
    // The card around it opens on a click: none may get there, not even from the menu or the confirmation.
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in
    <span className="inline-flex shrink-0" onClick={(event) => event.stopPropagation()}>
      {isPhone ? (
        <ItemActionsMenu itemName={itemName} actions={actions} triggerClassName={triggerClassName} />
      ) : (
        <DropdownMenu>
          <DropdownMenuTrigger
            aria-label={`Actions for ${itemName}`}
            className={cn(
              'flex size-7 items-center justify-center rounded-control text-muted-foreground hover:bg-accent data-[state=open]:bg-accent max-md:size-11',
              triggerClassName,
            )}
          >
            <Ellipsis className="size-4" />
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            {actions.map(({ label, icon, destructive, onClick }) => (
              <span key={label}>
                {destructive && actions.length > 1 && <DropdownMenuSeparator />}
                <DropdownMenuItem variant={destructive ? 'destructive' : 'default'} onSelect={onClick}>
                  {icon}
                  {label}
                </DropdownMenuItem>
              </span>
            ))}
          </DropdownMenuContent>
        </DropdownMenu>
      )}
      <ConfirmDialog
        open={isConfirming}
        onOpenChange={setIsConfirming}
        title={`Delete "${itemName}"?`}
        description={deleteDescription}
        confirmLabel="Delete"
        destructive
        onConfirm={() => onDelete?.()}
      />
    </span>
  )
}

import { Copy, Pencil, Trash2, UserPlus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { ActionsMenu } from '../ActionsMenu'
import { ConfirmDialog } from '../ConfirmDialog'

export interface TemplateActions {
  onEdit?: () => void
  onDuplicate?: () => void
  onAssign?: () => void
  /** Asked for first. */
  onDelete?: () => void
  /** More to say in that question. */
  deleteNote?: ReactNode
}

interface TemplateActionsMenuProps extends TemplateActions {
  itemName: string
  deleteDescription?: string
  triggerClassName?: string
}

/** What can be done with one template. Deleting asks first. */
export function TemplateActionsMenu({
  itemName,
  onEdit,
  onDuplicate,
  onAssign,
  onDelete,
  deleteNote,
  deleteDescription = 'This action cannot be undone. Client copies will not be affected.',
  triggerClassName,
}: TemplateActionsMenuProps) {
  const [isConfirming, setIsConfirming] = useState(false)

  const actions = [
    { label: 'Edit', icon: <Pencil />, onClick: onEdit },
    { label: 'Duplicate', icon: <Copy />, onClick: onDuplicate },
    { label: 'Assign to client(s)', icon: <UserPlus />, onClick: onAssign },
    { label: 'Delete', icon: <Trash2 />, onClick: onDelete && (() => setIsConfirming(true)), destructive: true },
  ].flatMap(({ onClick, ...action }) => (onClick ? [{ ...action, onClick }] : []))
  if (actions.length === 0) return null

  return (
    // The card around it opens on a click: none may get there, not even from the menu or the confirmation.
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in
    <span className="inline-flex shrink-0" onClick={(event) => event.stopPropagation()}>
      <ActionsMenu itemName={itemName} actions={actions} triggerClassName={triggerClassName} />
      <ConfirmDialog
        open={isConfirming}
        onOpenChange={setIsConfirming}
        title={`Delete "${itemName}"?`}
        description={deleteDescription}
        confirmLabel="Delete"
        destructive
        onConfirm={() => onDelete?.()}
      >
        {deleteNote}
      </ConfirmDialog>
    </span>
  )
}

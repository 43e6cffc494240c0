import { Copy, Pencil, TextCursorInput, Trash2 } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'

interface LibraryItemMenuProps {
  itemName: string
  /** What it is called in the questions: "recipe". */
  itemType: 'plan' | 'recipe'
  /** Of what belongs to the platform a coach can only take a copy. */
  canEdit?: boolean
  onEdit: () => void
  /** Rejects when it failed: the dialog then stays open. */
  onRename: (name: string, seen: string) => Promise<unknown>
  onDuplicate: () => void
  onDelete: () => void
  isDuplicating?: boolean
  isDeleting?: boolean
  triggerClassName?: string
}

/** What can be done with one plan template or recipe. */
export function LibraryItemMenu(props: LibraryItemMenuProps) {
  const { itemName, itemType, onEdit, onRename, onDuplicate, onDelete, triggerClassName } = props
  const { canEdit = true, isDuplicating = false, isDeleting = false } = props
  const renaming = useDialog()
  const deleting = useDialog()
  const duplicate = {
    label: isDuplicating ? 'Duplicating...' : 'Duplicate',
    icon: <Copy />,
    disabled: isDuplicating,
    onClick: onDuplicate,
  }
  const editing = [
    { label: 'Edit', icon: <Pencil />, onClick: onEdit },
    { label: 'Rename', icon: <TextCursorInput />, onClick: () => renaming.show() },
  ]
  const remove = {
    label: 'Delete',
    icon: <Trash2 />,
    destructive: true,
    disabled: isDeleting,
    onClick: () => deleting.show(),
  }
  return (
    // The card around it opens on a click: none may get there, not even from the menu or a dialog.
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in
    <span className="inline-flex shrink-0" onClick={(event) => event.stopPropagation()}>
      <ActionsMenu
        itemName={itemName}
        triggerClassName={triggerClassName}
        actions={canEdit ? [...editing, duplicate, remove] : [duplicate]}
      />
      {/* Most cards are never asked for their dialogs, and many cards are rendered with each key of a search. */}
      {renaming.wasOpened && (
        <RenameDialog {...renaming.props} itemName={itemName} itemType={itemType} onRename={onRename} />
      )}
      {deleting.wasOpened && (
        <ConfirmDialog
          {...deleting.props}
          title={`Delete ${itemType}?`}
          description={`Are you sure you want to delete "${itemName}"? This action cannot be undone.`}
          confirmLabel="Delete"
          destructive
          onConfirm={() => onDelete()}
        />
      )}
    </span>
  )
}

type RenameDialogProps = DialogProps & Pick<LibraryItemMenuProps, 'itemName' | 'itemType' | 'onRename'>

const RenameDialog = resetOnClose(({ itemName, itemType, onRename, ...dialog }: RenameDialogProps) => {
  const { values, initial, change } = useFormValues({ name: itemName })
  const [newName, seen] = [values.name.trim(), initial.name]
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title={`Rename ${itemType}`}
      isDirty={newName !== seen}
      canSubmit={newName !== ''}
      right="can_edit_nutrition"
      onSubmit={() => newName === seen || onRename(newName, seen).then(() => true)}
      submitLabel="Save"
    >
      <Field label="Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            maxLength={300}
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})

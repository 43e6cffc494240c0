/*
 * Three dialogs that create a folder, rename a library item and delete one, each ending in a
 * single mutation. Rename and delete also send `seen`, which is what the user had in view when
 * deciding: the name the form started with, or the usage loaded for the item. Typed names are
 * trimmed before they are checked and sent, so a name of spaces alone can't be submitted.
 */
import { FolderPlus, Pencil } from 'lucide-react'
import type { FocusEvent } from 'react'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useCreateContentFolder, useDeleteContentItem, useRenameContentItem } from '@/hooks/content/useContentChanges'
import { useContentFileUsage, useContentFolderUsage } from '@/hooks/content/useContentLibrary'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { type LibraryItem, nameStemLength, usageText } from '@/lib/content/items'

/**
 * A function and not a shared object, so each call hands out a fresh blank form.
 */
const blankFolder = () => ({ name: '' })

/** "Cancel" keeps the typed name for the next opening. */
export function NewFolderDialog({ parentFolderId, ...dialog }: DialogProps & { parentFolderId: string | null }) {
  // The key doesn't include the parent folder, so it is the same one wherever the new folder will
  // go.
  const input = useKeptInput('new-content-folder', blankFolder)
  const { values, change, reset } = input
  const create = useCreateContentFolder()
  // Kept apart from the field's value, so trimming doesn't disturb the typing: "  Plans " stays in
  // the field while "Plans" is sent.
  const name = values.name.trim()
  return (
    <FormDialog
      right="can_manage_clients"
      {...dialog}
      keepsInput={input}
      icon={<FolderPlus />}
      title="New Folder"
      size="sm"
      isDirty={name !== ''}
      canSubmit={name !== ''}
      onSubmit={async () => {
        // The reset has to wait for this. If the request fails, the await throws, the reset is
        // skipped and the typed name is still there to try again.
        await create.mutateAsync({ name, parentFolderId })
        reset()
      }}
      submitLabel="Create"
      busyLabel="Creating..."
    >
      <Field label="Folder name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            placeholder="Untitled folder"
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
}

type ItemDialogProps = DialogProps & { item: LibraryItem }

/**
 * The trimmed name must differ from the one the form started with: turning "Plan" into "Plan "
 * leaves the button off. The starting name goes along as `seen`, next to the new one.
 */
export const RenameContentDialog = resetOnClose(function RenameDialog({ item, ...dialog }: ItemDialogProps) {
  const { values, change, initial, isDirty } = useFormValues({ name: item.name })
  const rename = useRenameContentItem()
  const name = values.name.trim()

  // Selects the stem alone, so typing replaces the name and leaves the ending: with a stem length
  // of 4, "plan.pdf" has "plan" selected. The item's type goes in too, as folders and files
  // needn't be measured alike.
  function selectStem({ target }: FocusEvent<HTMLInputElement>) {
    // Afterwards: a dialog that takes the focus back from a closing menu selects the whole field.
    queueMicrotask(() => target.setSelectionRange(0, nameStemLength(target.value, item.type)))
  }

  return (
    <FormDialog
      right="can_manage_clients"
      {...dialog}
      icon={<Pencil />}
      title={item.type === 'folder' ? 'Rename folder' : 'Rename file'}
      size="sm"
      isDirty={isDirty}
      canSubmit={name !== '' && name !== initial.name}
      onSubmit={() => rename.mutateAsync({ type: item.type, id: item.id, name, seen: initial.name })}
      submitLabel="Rename"
    >
      <Field label="Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            value={values.name}
            onFocus={selectStem}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})

export function DeleteContentDialog({ item, ...dialog }: ItemDialogProps) {
  const isFolder = item.type === 'folder'
  // Both hooks run on every render, as React requires, but only the one that fits the item's type
  // gets an id, and only while the dialog is open. The other gets null.
  const folderUsage = useContentFolderUsage(dialog.open && isFolder ? item.id : null)
  const fileUsage = useContentFileUsage(dialog.open && !isFolder ? item.id : null)
  // Undefined until the usage has loaded. The description and the delete request take the same
  // value, so the request carries the usage the user was shown.
  const seen = (isFolder ? folderUsage : fileUsage).data
  const remove = useDeleteContentItem()
  // Only a file carries a storage path; for a folder the request goes out with undefined here.
  const storagePath = item.type === 'file' ? item.storage_path : undefined
  return (
    <ConfirmDialog
      {...dialog}
      title={isFolder ? 'Delete folder?' : 'Delete file?'}
      description={
        <>
          Are you sure you want to delete "<strong className="font-semibold text-foreground">{item.name}</strong>"? This
          action cannot be undone. {usageText(seen)}
        </>
      }
      confirmLabel="Delete"
      destructive
      onConfirm={() => remove.mutateAsync({ type: item.type, id: item.id, storagePath, seen })}
    />
  )
}

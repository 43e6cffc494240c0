/*
 * Shows one level of a client's files as a phone list: the folders first, then the files in a
 * virtual list. What is listed and where the coach stands come from `browser`, and going into a
 * folder or back up are calls to it, so no position is kept here. Local state covers the sheet for
 * adding and the item that waits for a confirmed deletion. A row's menu comes from `actionsFor`;
 * its delete entry merely opens the confirmation, and `remove` does the work after that. Without
 * `canManage` both adding and deleting are left out.
 */
import { format, parseISO } from 'date-fns'
import { ArrowLeft, Eye, Folder, FolderPlus, Trash2, Upload } from 'lucide-react'
import { useState } from 'react'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { type ItemAction, ItemActionsMenu } from '@/components/ui/ItemActions'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import {
  MobileList,
  MobileListAddRow,
  MobileListEmpty,
  MobileListIcon,
  MobileListRow,
} from '@/components/ui/phone/MobileList'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Spinner } from '@/components/ui/Spinner'
import { ToneIcon } from '@/components/ui/ToneIcon'
import type { ClientFilesProps } from '@/hooks/client/useClientDocumentBrowser'
import { deleteForGood } from '@/hooks/editing/toastDeleted'
import { useDialog } from '@/hooks/useDialog'
import type { ClientFile, ClientFolder } from '@/lib/client/documents/records'
import { formatFileSize } from '@/lib/media/files'
import { filePreviewKind } from '@/lib/media/previewKinds'
import { PREVIEW_KIND_ICONS } from './fileIcons'

/**
 * Names the level above all folders. That level has no entry in `trail`, so it is the fallback
 * wherever a lookup there finds nothing.
 */
const TOP = 'All files'

/**
 * `day` is a date-fns pattern. The row passes 'MMM d' and its menu 'MMM d, yyyy', so a file of 5
 * March 2024 reads "Mar 5" in the list and "Mar 5, 2024" in the menu.
 */
const fileDetails = (file: ClientFile, day: string) =>
  `${formatFileSize(file.file_size)} · ${format(parseISO(file.created_at), day)}`

/**
 * Holds either a file or a folder. The other key is declared as undefined, so that testing
 * `item.file` is enough for TypeScript to know which of the two it has.
 */
type Item = { file: ClientFile; folder?: undefined } | { folder: ClientFolder; file?: undefined }

export function PhoneFiles({ browser, onOpenFile, onNewFolder, onUpload }: ClientFilesProps) {
  // Loading and failure both hold back "No files yet", so the empty note stands for a load that
  // succeeded and found nothing.
  const { trail, folders, files, canManage, isLoading, isFailed, isUploading } = browser
  const [isAdding, setIsAdding] = useState(false)
  const deleting = useDialog<Item>()
  // With a trail of Health, Blood this is "Blood", and the back button reads "Health" and calls
  // `backTo(1)`. With Health alone the button reads "All files" and calls `backTo(0)`. With an
  // empty trail there is no button.
  const here = trail.at(-1)?.name ?? TOP

  return (
    <div>
      {trail.length > 0 && (
        <button
          type="button"
          onClick={() => browser.backTo(trail.length - 1)}
          className="flex min-h-11 w-full items-center gap-2 text-left text-muted-foreground text-sm"
        >
          <ArrowLeft className="size-4 shrink-0" aria-hidden="true" />
          <span className="wrap-anywhere">{trail.at(-2)?.name ?? TOP}</span>
          <span className="wrap-anywhere ml-auto text-right font-medium text-foreground">{here}</span>
        </button>
      )}
      {isLoading && <Spinner label="Loading" className="mx-auto my-4 block text-muted-foreground" />}
      <MobileList>
        {!isLoading && !isFailed && folders.length + files.length === 0 && (
          <MobileListEmpty>No files yet</MobileListEmpty>
        )}
        {folders.map((folder) => (
          <MobileListRow
            key={folder.id}
            icon={
              <ToneIcon tone="weight" shape="circle">
                <Folder />
              </ToneIcon>
            }
            label={folder.name}
            sublabel="Folder"
            noChevron
            onClick={() => browser.open(folder)}
            trailing={<ItemActionsMenu itemName={folder.name} subtitle="Folder" actions={actionsFor({ folder })} />}
          />
        ))}
        {files.length > 0 && (
          <VirtualList
            label="Files"
            items={files}
            rowHeight={53}
            getKey={(file) => file.id}
            renderItem={(file) => (
              <PhoneFileRow file={file} actions={actionsFor({ file })} onOpen={() => onOpenFile(file)} />
            )}
          />
        )}
        {canManage && (
          <MobileListAddRow
            label={isUploading ? 'Uploading...' : 'Add file or folder'}
            disabled={isUploading}
            onClick={() => setIsAdding(true)}
          />
        )}
      </MobileList>

      <BottomSheet open={isAdding} onOpenChange={setIsAdding} title="Add to files" subtitle={here}>
        <SheetRow
          icon={<Upload />}
          tone="primary"
          label="Upload files"
          sublabel="Photos, PDFs, documents"
          onClick={() => {
            // The sheet's open state is `isAdding`, so it is cleared here before the caller takes
            // over with the upload.
            setIsAdding(false)
            onUpload()
          }}
        />
        <SheetRow
          icon={<FolderPlus />}
          label="New folder"
          onClick={() => {
            // The same order for the folder dialog, which belongs to the caller: the sheet is told
            // to close before the next layer is asked for.
            setIsAdding(false)
            onNewFolder()
          }}
        />
      </BottomSheet>
      <ConfirmDialog
        {...deleting.props}
        destructive
        confirmLabel="Delete"
        title={deletionQuestion(deleting.subject)}
        onConfirm={() => remove(deleting.subject)}
      />
    </div>
  )

  // Builds the menu of a row: one entry for who may just look, two for who may manage. Opening a
  // file goes to the caller, opening a folder to `browser`.
  function actionsFor(item: Item): ItemAction[] {
    const open = item.file
      ? { label: 'Open', icon: <Eye />, onClick: () => onOpenFile(item.file) }
      : { label: 'Open folder', icon: <Folder />, onClick: () => browser.open(item.folder) }
    if (!canManage) return [open]
    const deletion = item.file
      ? { label: 'Delete file', sublabel: 'This cannot be undone' }
      : { label: 'Delete folder', sublabel: 'Only an empty folder can be deleted' }
    return [open, { ...deletion, icon: <Trash2 />, destructive: true, onClick: () => deleting.show(item) }]
  }

  // Runs once the dialog is confirmed. Files go through `deleteForGood`, which gets the deletion
  // as a callback; folders are deleted directly. Both are awaited, so the promise that the dialog
  // gets back settles after the work. With no item nothing happens.
  async function remove(item: Item | undefined) {
    if (item?.file) await deleteForGood(() => browser.deleteFile(item.file.id))
    if (item?.folder) await browser.deleteFolder(item.folder.id)
  }
}

/**
 * The title is worked out on every render, also while no item is chosen, hence the optional
 * chaining: without it the list would throw before anyone deletes something.
 */
const deletionQuestion = (item: Item | undefined) =>
  item?.folder ? `Delete the folder "${item.folder.name}"?` : `Delete "${item?.file?.name}"?`

/**
 * The icon follows from name and MIME type together. `Icon` needs its capital letter, or JSX would
 * take it for an HTML tag.
 */
function PhoneFileRow({ file, actions, onOpen }: { file: ClientFile; actions: ItemAction[]; onOpen: () => void }) {
  const Icon = PREVIEW_KIND_ICONS[filePreviewKind(file.name, file.mime_type)]
  return (
    <MobileListRow
      wrapperClassName="border-border border-b"
      icon={
        <MobileListIcon>
          <Icon />
        </MobileListIcon>
      }
      label={file.name}
      sublabel={fileDetails(file, 'MMM d')}
      noChevron
      onClick={onOpen}
      trailing={<ItemActionsMenu itemName={file.name} subtitle={fileDetails(file, 'MMM d, yyyy')} actions={actions} />}
    />
  )
}

/*
 * Draws the desk layout of a client's document browser: a breadcrumb, the subfolders, and the
 * files in a virtual list. It keeps no state of its own. Moving through folders and deleting go
 * straight to the browser object, while previews, uploads and new folders are passed up through
 * callbacks. Without canManage the same view remains, but the buttons that change something are
 * left out.
 */
import { format, parseISO } from 'date-fns'
import { ArrowLeft, ChevronRight, File, Folder, FolderPlus, House, Trash2, Upload } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { Spinner } from '@/components/ui/Spinner'
import type { ClientFilesProps } from '@/hooks/client/useClientDocumentBrowser'
import type { ClientFile } from '@/lib/client/documents/records'
import { formatFileSize } from '@/lib/media/files'
import { filePreviewKind } from '@/lib/media/previewKinds'
import { PREVIEW_KIND_ICONS } from './fileIcons'

/** A client's folders and files on the desk. Deleting doesn't ask here. */
export function DeskFiles({ browser, onOpenFile, onNewFolder, onUpload }: ClientFilesProps) {
  const { trail, folders, files, canManage, isLoading, isFailed, isUploading } = browser
  // Both lists have to be empty, and loading and failure are excluded, so the message never stands
  // in for an unfinished or failed load.
  const isEmpty = !isLoading && !isFailed && folders.length + files.length === 0
  // The number given to backTo is a trail length: the house passes 0, and a crumb passes its index
  // plus one to include itself. With A > B > C open, Back passes 2 and the crumb A passes 1. Only
  // the last crumb is marked as the current page. Folders are rendered in full, but files go
  // through VirtualList, which is told a fixed row height of 36.
  return (
    <div className="flex flex-col gap-1">
      <div className="flex items-center gap-1">
        {trail.length > 0 && (
          <Button variant="ghost" size="icon-sm" aria-label="Back" onClick={() => browser.backTo(trail.length - 1)}>
            <ArrowLeft />
          </Button>
        )}
        <nav aria-label="Folders" className="flex min-w-0 flex-1 flex-wrap items-center text-dense">
          <Button variant="ghost" size="icon-sm" aria-label="All files" onClick={() => browser.backTo(0)}>
            <House />
          </Button>
          {trail.map((folder, at) => (
            <span key={folder.id} className="flex min-w-0 items-center">
              <ChevronRight className="size-3.5 shrink-0 text-muted-foreground" aria-hidden="true" />
              <button
                type="button"
                aria-current={at === trail.length - 1 ? 'page' : undefined}
                onClick={() => browser.backTo(at + 1)}
                className="wrap-anywhere rounded-[4px] px-1 py-0.5 text-left hover:bg-accent touch:min-h-11"
              >
                {folder.name}
              </button>
            </span>
          ))}
        </nav>
        {canManage && (
          <>
            <Button variant="ghost" size="icon-sm" aria-label="New folder" title="New folder" onClick={onNewFolder}>
              <FolderPlus />
            </Button>
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label="Upload files"
              title="Upload files"
              busy={isUploading}
              onClick={onUpload}
            >
              <Upload />
            </Button>
          </>
        )}
      </div>
      {isLoading && <Spinner label="Loading" className="mx-auto my-4 text-muted-foreground" />}
      {isEmpty && (
        <div className="flex flex-col items-center gap-1 py-4 text-muted-foreground text-sm">
          <File className="size-5" aria-hidden="true" />
          No files yet
        </div>
      )}
      <ul>
        {folders.map((folder) => (
          <li key={folder.id} className="group flex items-center rounded-control hover:bg-accent/40">
            <button
              type="button"
              onClick={() => browser.open(folder)}
              className="flex min-h-9 min-w-0 flex-1 items-center gap-2 px-2 text-left text-dense touch:min-h-11"
            >
              <Folder className="size-4 shrink-0 text-tone-weight" aria-hidden="true" />
              <span className="wrap-anywhere">{folder.name}</span>
            </button>
            {canManage && <DeleteButton name={folder.name} onClick={() => browser.deleteFolder(folder.id)} />}
          </li>
        ))}
      </ul>
      {files.length > 0 && (
        <VirtualList
          label="Files"
          items={files}
          rowHeight={36}
          getKey={(file) => file.id}
          renderItem={(file) => (
            <FileRow
              file={file}
              onOpen={() => onOpenFile(file)}
              onDelete={canManage ? () => browser.deleteFile(file.id) : undefined}
            />
          )}
        />
      )}
    </div>
  )
}

/**
 * Shows one file as a wide button that opens it, with the name, size and day of creation. The date
 * has no year, so 5 March reads "Mar 5" whichever year it was.
 */
function FileRow({
  file,
  onOpen,
  onDelete,
}: {
  file: ClientFile
  onOpen: () => void
  /**
   * Left undefined when the user may not manage files, and the row then has no delete button.
   */
  onDelete?: () => Promise<unknown>
}) {
  // The icon follows the preview kind, which is worked out from the name and the MIME type
  // together.
  const Icon = PREVIEW_KIND_ICONS[filePreviewKind(file.name, file.mime_type)]
  // The delete button is a sibling of the open button, because buttons can't be nested and a click
  // on delete must not open the file. Hovering anywhere on the row reveals the delete button, but
  // the name is underlined only when the open button itself is hovered; the named group/name keeps
  // the two apart.
  return (
    <div className="group flex items-center rounded-control hover:bg-accent/40">
      <button
        type="button"
        onClick={onOpen}
        className="group/name flex min-h-9 min-w-0 flex-1 items-center gap-2 px-2 text-left text-dense touch:min-h-11"
      >
        <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden="true" />
        <span className="wrap-anywhere min-w-0 flex-1 group-hover/name:underline">{file.name}</span>
        <span className="shrink-0 text-muted-foreground text-xs tabular-nums">{formatFileSize(file.file_size)}</span>
        <span className="w-12 shrink-0 text-right text-muted-foreground text-xs">
          {format(parseISO(file.created_at), 'MMM d')}
        </span>
      </button>
      {onDelete && <DeleteButton name={file.name} onClick={onDelete} />}
    </div>
  )
}

/**
 * Shared by folder and file rows. The name goes into the aria-label, as several buttons titled
 * "Delete" would otherwise sound alike. The empty catch keeps a failed deletion from becoming an
 * unhandled rejection. The button is only transparent until hover or focus, so the keyboard still
 * reaches it.
 */
const DeleteButton = ({ name, onClick }: { name: string; onClick: () => Promise<unknown> }) => (
  <Button
    variant="ghost"
    size="icon-sm"
    aria-label={`Delete ${name}`}
    title="Delete"
    // A refusal has its message already.
    onClick={() => void onClick().catch(() => {})}
    className="text-muted-foreground opacity-0 focus-visible:opacity-100 group-hover:opacity-100 touch:opacity-100"
  >
    <Trash2 />
  </Button>
)

/*
 * Shows a plan's attachments as tiles and collects new files from a file chooser or a drop. Both
 * ways end in onAdd, and removal goes to onRemove, so the list itself changes only through the
 * caller's props. Local state holds nothing but the drag highlight. While an upload runs, the drop
 * area is inert and faded, and the Upload button is busy.
 */
import { File, FileText, Plus, Upload, X } from 'lucide-react'
import { type ChangeEvent, type DragEvent, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'
import { formatFileSize } from '@/lib/media/files'
import { MAX_ATTACHMENT_MB, MAX_ATTACHMENTS, type PlanAttachment } from '@/lib/nutrition/planContent'

/**
 * The caller does the uploading and reports it through isUploading. It gets the files of one
 * choice or drop together, as an array.
 */
interface AttachmentsCardProps {
  attachments: PlanAttachment[]
  isUploading: boolean
  onAdd: (files: File[]) => void
  onRemove: (attachment: PlanAttachment) => void
}

/** The files of a plan, to add by choice or drop, to open and to remove. */
export function AttachmentsCard({ attachments, isUploading, onAdd, onRemove }: AttachmentsCardProps) {
  const chooser = useRef<HTMLInputElement>(null)
  const [isDraggedOver, setIsDraggedOver] = useState(false)
  // At the maximum, the Upload button is disabled and the "Add more" tile disappears.
  const isFull = attachments.length >= MAX_ATTACHMENTS
  // The file input is hidden, so the visible buttons open its chooser by clicking it from code.
  const choose = () => chooser.current?.click()

  function handleChoice({ target }: ChangeEvent<HTMLInputElement>) {
    // The files are copied into an array first, because clearing the input also empties its live
    // file list.
    const files = [...(target.files ?? [])]
    // Without the reset, choosing the same file again, for instance after removing it, would fire
    // no change event.
    target.value = ''
    onAdd(files)
  }

  function handleDrop(event: DragEvent) {
    // Keeps the browser from opening the dropped file in place of the page.
    event.preventDefault()
    setIsDraggedOver(false)
    // Dragged text or links carry no files, so such a drop only ends the highlight.
    if (event.dataTransfer.files.length > 0) onAdd([...event.dataTransfer.files])
  }

  return (
    <Card className={cn(attachments.length === 0 && 'print:hidden')}>
      <CardHeader className="flex-row items-center justify-between gap-2">
        <CardTitle>Attachments {attachments.length > 0 && `(${attachments.length}/${MAX_ATTACHMENTS})`}</CardTitle>
        <Button variant="outline" size="sm" busy={isUploading} disabled={isFull} onClick={choose}>
          <Upload />
          Upload
        </Button>
        <input
          ref={chooser}
          type="file"
          multiple
          accept=".pdf,.jpg,.jpeg,.png,.webp,.docx"
          aria-label="Files to attach"
          hidden
          onChange={handleChoice}
        />
      </CardHeader>
      <CardContent>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons do the same from the keyboard */}
        <div
          inert={isUploading}
          onDragOver={(event) => {
            // A drop event fires only where dragover has been cancelled.
            event.preventDefault()
            // Crossing a child element fires dragleave and clears the highlight. The next
            // dragover, which repeats for as long as the pointer is over the area, sets it again.
            setIsDraggedOver(true)
          }}
          onDragLeave={() => setIsDraggedOver(false)}
          onDrop={handleDrop}
          className={cn(
            'rounded-card border border-input border-dashed p-4 transition-colors',
            isDraggedOver && 'border-primary bg-primary/5',
            isUploading && 'opacity-50',
          )}
        >
          {attachments.length === 0 ? (
            <div className="py-6 text-center">
              <Upload className="mx-auto mb-2 size-6 text-muted-foreground" aria-hidden />
              <p className="text-sm">Drag & drop files here, or click Upload</p>
              <p className="mt-1 text-muted-foreground text-xs">
                PDF, JPG, PNG, WebP, DOCX • Max {MAX_ATTACHMENT_MB}MB each
              </p>
            </div>
          ) : (
            <ul className="grid grid-cols-[repeat(auto-fill,minmax(7rem,1fr))] gap-3">
              {attachments.map((attachment) => (
                <AttachmentTile key={attachment.id} attachment={attachment} onRemove={() => onRemove(attachment)} />
              ))}
              {!isFull && (
                <li>
                  <button
                    type="button"
                    onClick={choose}
                    className="flex aspect-square w-full flex-col items-center justify-center gap-1 rounded-card border border-input border-dashed text-muted-foreground text-xs hover:bg-accent/40"
                  >
                    <Plus className="size-5" aria-hidden />
                    Add more
                  </button>
                </li>
              )}
            </ul>
          )}
        </div>
      </CardContent>
    </Card>
  )
}

/**
 * One attachment, with its preview, name and size. The remove button is transparent until the tile
 * is hovered or the button gets keyboard focus, but stays visible on touch devices.
 */
function AttachmentTile({ attachment, onRemove }: { attachment: PlanAttachment; onRemove: () => void }) {
  const { name, type, size } = attachment
  // When this gives no usable link, the tile still shows name, size and remove button, but its
  // preview is neither clickable nor loaded as an image.
  const url = webLink(attachment.url)
  // The plain file icon shows for an image only if it has no link, since otherwise the picture
  // itself is the preview.
  const Icon = type === 'image' ? File : FileText
  const preview =
    type === 'image' && url ? (
      <img src={url} alt="" loading="lazy" decoding="async" className="size-full object-cover" />
    ) : (
      <span className="flex flex-col items-center gap-1 text-muted-foreground text-xs uppercase">
        <Icon className="size-8" strokeWidth={1.5} aria-hidden />
        {type}
      </span>
    )
  // Shared by the linked and the unlinked preview, so tiles keep the same square shape either way.
  const previewClass = 'flex aspect-square items-center justify-center overflow-hidden rounded-card bg-muted'
  return (
    <li className="group relative min-w-0">
      {url ? (
        <a href={url} target="_blank" rel="noopener noreferrer" aria-label={`Open ${name}`} className={previewClass}>
          {preview}
        </a>
      ) : (
        <span className={previewClass}>{preview}</span>
      )}
      <button
        type="button"
        aria-label={`Remove ${name}`}
        onClick={onRemove}
        className="finger-margin absolute top-1.5 right-1.5 flex size-6 items-center justify-center rounded-full border border-border bg-card opacity-0 shadow-hairline hover:bg-accent focus-visible:opacity-100 group-hover:opacity-100 touch:size-9 touch:opacity-100"
      >
        <X className="size-3.5" aria-hidden />
      </button>
      <p title={name} className="mt-1 truncate text-xs">
        {name}
      </p>
      <p className="text-caption text-muted-foreground">{formatFileSize(size)}</p>
    </li>
  )
}

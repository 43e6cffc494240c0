/*
 * Shows one file of a list in a dialog and steps through the others. The parent owns the index:
 * buttons, arrow keys and closing only report a new one through `onIndexChange`, and the dialog
 * follows when it comes back as a prop. The pane is keyed by the file's id, so each file starts
 * with fresh state. The link for a new tab is fetched separately and can also be used outside the
 * dialog.
 */
import { ChevronLeft, ChevronRight, Download, ExternalLink } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { downloadStoredFile, useSignedFileUrl } from '@/hooks/media/useStoredFile'
import { cn } from '@/lib/base/classes'
import type { PreviewFile } from '@/lib/media/previewKinds'
import { Button, buttonClass } from '../Button'
import { Dialog, DialogBar, DialogContent } from '../Dialog'
import { BARRED_DIALOG_CLASS } from '../dialogStyle'
import { FilePreviewPane } from './FilePreviewPane'

interface FilePreviewNavigatorProps {
  files: readonly PreviewFile[]
  /** The file shown; null while closed. */
  index: number | null
  /**
   * Gets null when the dialog closes; the parent must pass it back as `index`, or the dialog stays
   * open.
   */
  onIndexChange: (index: number | null) => void
}

/** Shows stored files without leaving the page, one after another by buttons or arrow keys. */
export function FilePreviewNavigator({ files, index, onIndexChange }: FilePreviewNavigatorProps) {
  // An index outside the list gives undefined too, which closes the dialog just as null does.
  const file = index === null ? undefined : files[index]
  const hasOthers = files.length > 1

  function step(by: number) {
    if (index === null || !file || !hasOthers) return
    // Goes round at both ends. The length is added because `%` keeps a minus sign: of 3 files,
    // back from 0 is (0 - 1 + 3) % 3 = 2, and on from 2 is (2 + 1 + 3) % 3 = 0.
    onIndexChange((index + by + files.length) % files.length)
  }
  // Sees the index and files of the latest render, though the listener is attached only once for
  // each opening.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'ArrowLeft') step(-1)
    if (event.key === 'ArrowRight') step(1)
  })
  const isOpen = Boolean(file)
  useEffect(() => {
    if (!isOpen) return
    const listener = (event: KeyboardEvent) => handleKey(event)
    // On the window, so the keys work wherever the focus is in the dialog; taken off again on
    // closing.
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isOpen])

  return (
    <Dialog open={isOpen} onOpenChange={(open) => !open && onIndexChange(null)}>
      {file && index !== null && (
        <DialogContent
          aria-describedby={undefined}
          onOpenAutoFocus={focusDialog}
          hideClose
          className={cn(BARRED_DIALOG_CLASS, 'h-[88vh] max-w-5xl phone:h-[calc(var(--dlg-vh,100dvh)-2rem)]')}
        >
          <DialogBar
            title={file.name}
            action={
              <div className="flex flex-wrap items-center gap-x-1 max-md:-ml-3">
                {hasOthers && (
                  <div className="flex items-center gap-1 text-dense text-muted-foreground tabular-nums">
                    <Button variant="ghost" size="icon-sm" aria-label="Previous file" onClick={() => step(-1)}>
                      <ChevronLeft />
                    </Button>
                    {index + 1} / {files.length}
                    <Button variant="ghost" size="icon-sm" aria-label="Next file" onClick={() => step(1)}>
                      <ChevronRight />
                    </Button>
                  </div>
                )}
                <OpenInNewTabButton file={file} />
                <Button variant="ghost" size="sm" onClick={() => downloadStoredFile(file)}>
                  <Download />
                  Download
                </Button>
              </div>
            }
          />
          <FilePreviewPane key={file.id} file={file} />
        </DialogContent>
      )}
    </Dialog>
  )
}

/** The arrow keys work at once; no button needs the focus for it. */
function focusDialog(event: Event) {
  // Without this the dialog would go on to choose an element for the focus itself.
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus()
}

/** Nothing until the file's link has come. */
export function OpenInNewTabButton({ file }: { file: Pick<PreviewFile, 'storage_path'> }) {
  const { data: url } = useSignedFileUrl(file.storage_path)
  if (!url) return null
  return (
    <a
      href={url}
      target="_blank"
      rel="noopener noreferrer"
      aria-label="Open in new tab"
      title="Open in new tab"
      className={buttonClass('ghost', 'icon-sm')}
    >
      <ExternalLink />
    </a>
  )
}

/*
 * Shows one stored file at a time in a large dialog and lets the reader step through the rest. The
 * parent owns the position: `index` comes in, and buttons, arrow keys and closing report the
 * wanted value through `onIndexChange`. The file is looked up from that index, and whether one is
 * found decides if the dialog is open and if the window listens for keys. Opening in a new tab
 * depends on a signed link that is fetched separately.
 */
import { ChevronLeft, ChevronRight, Download, ExternalLink } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { downloadStoredFile, useSignedFileUrl } from '@/hooks/media/useStoredFile'
import type { PreviewFile } from '@/lib/media/previewKinds'
import { Button, buttonClass } from './Button'
import { Dialog, DialogContent, DialogTitle } from './Dialog'
import { FilePreviewPane } from './FilePreviewPane'

interface FilePreviewNavigatorProps {
  files: readonly PreviewFile[]
  /** The file shown; null while closed. */
  index: number | null
  onIndexChange: (index: number | null) => void
}

/** Shows stored files without leaving the page, one after another by buttons or arrow keys. */
export function FilePreviewNavigator({ files, index, onIndexChange }: FilePreviewNavigatorProps) {
  // An index beyond the end of the list also gives undefined here, which closes the dialog instead
  // of showing an empty one.
  const file = index === null ? undefined : files[index]
  const hasOthers = files.length > 1

  function step(by: number) {
    if (index === null || !file || !hasOthers) return
    // Adding the length keeps the remainder from going negative. With 3 files, a step back from 0
    // gives (0 - 1 + 3) % 3 = 2, and a step on from 2 gives (2 + 1 + 3) % 3 = 0.
    onIndexChange((index + by + files.length) % files.length)
  }
  // An effect event sees the latest `index` and `files`, so the listener below needn't be attached
  // again after each step.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'ArrowLeft') step(-1)
    if (event.key === 'ArrowRight') step(1)
  })
  const isOpen = Boolean(file)
  useEffect(() => {
    if (!isOpen) return
    const listener = (event: KeyboardEvent) => handleKey(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isOpen])

  // The pane is keyed by the file's id, so it mounts afresh for another file and carries no state
  // over from the last one.
  return (
    <Dialog open={isOpen} onOpenChange={(open) => !open && onIndexChange(null)}>
      {file && index !== null && (
        <DialogContent
          aria-describedby={undefined}
          onOpenAutoFocus={focusDialog}
          className="flex h-[88vh] max-w-5xl flex-col gap-0 overflow-hidden p-0 phone:h-[calc(var(--dlg-vh,100dvh)-2rem)] phone:p-0"
        >
          <header className="flex min-h-14 shrink-0 flex-wrap items-center gap-x-1 border-border border-b py-1.5 pr-12 pl-4 max-md:pr-2">
            <DialogTitle className="min-w-0 flex-1 truncate text-sm max-md:basis-full max-md:pt-1.5 max-md:pr-10">
              {file.name}
            </DialogTitle>
            {hasOthers && (
              <div className="flex items-center gap-1 text-dense text-muted-foreground tabular-nums max-md:-ml-3 max-md:flex-1">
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
          </header>
          <FilePreviewPane key={file.id} file={file} />
        </DialogContent>
      )}
    </Dialog>
  )
}

/** The arrow keys work at once; no button needs the focus for it. */
function focusDialog(event: Event) {
  // Without this, Radix would focus the first control in the dialog. The focus goes to the dialog
  // element itself instead.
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

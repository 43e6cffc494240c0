/*
 * Lets the user gather files, drops those over the size limit, and uploads the rest into the given
 * folder with a progress bar for each. The list and the refusal text live in kept input under one
 * fixed key and not in component state, which is how they outlast a closing of the dialog. Adding,
 * removing, progress reports and the tidying after an upload go through the same change function,
 * each building on the latest list. While an upload is pending, adding, removing and Cancel are
 * switched off.
 */
import { File as FileIcon, Upload, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { DialogClose } from '@/components/ui/Dialog'
import { SAVING_WORDS } from '@/components/ui/editing/DiscardDialog'
import { FormDialog } from '@/components/ui/FormDialog'
import { FileDrop } from '@/components/ui/files/FileDrop'
import { Progress } from '@/components/ui/Progress'
import { useUploadContentFiles } from '@/hooks/content/useContentChanges'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import type { DialogProps } from '@/hooks/useDialog'
import { newId } from '@/lib/base/ids'
import { pluralize } from '@/lib/base/text'
import { MAX_CONTENT_BYTES, MAX_CONTENT_MB } from '@/lib/content/records'
import { formatFileSize } from '@/lib/media/files'

interface ChosenFile {
  /**
   * Made when the file is added, because a name cannot identify a row: the same file chosen twice
   * gives two rows, each removable by itself.
   */
  key: string
  file: File
  /** Percent done, once it is under way. */
  progress?: number
}

/**
 * A function, so that each blank form gets an array of its own.
 */
const blank = () => ({ files: [] as ChosenFile[], refused: '' })

/** Puts files into the open folder. Closing it keeps the list, also while the upload goes on. */
export function UploadFilesDialog({ folderId, ...dialog }: DialogProps & { folderId: string | null }) {
  const input = useKeptInput('content-upload', blank)
  const { values, change, reset } = input
  const { files, refused } = values
  const upload = useUploadContentFiles()
  const isUploading = upload.isPending

  function add(chosen: File[]) {
    // A file of exactly the limit still fits; only one byte more puts it among the refused names.
    const tooLarge = chosen.filter((file) => file.size > MAX_CONTENT_BYTES).map((file) => file.name)
    const fitting = chosen.filter((file) => file.size <= MAX_CONTENT_BYTES)
    // New files go behind those already listed. The refusal text is replaced each time, so a later
    // choice in which everything fits clears it.
    change((last) => ({
      files: [...last.files, ...fitting.map((file) => ({ key: newId(), file }))],
      refused: tooLarge.length > 0 ? `Larger than ${MAX_CONTENT_MB} MB, and so left out: ${tooLarge.join(', ')}` : '',
    }))
  }

  // Only a successful upload reaches the reset. A failure skips it, goes through the cleanup and
  // is then passed on to the caller. With three files at 100, 40 and no progress, the cleanup
  // leaves the last two, both without progress, ready for another try.
  async function send() {
    try {
      await upload.mutateAsync({
        files: files.map(({ file }) => file),
        folderId,
        // The index counts in the list as it was when sending began, which this closure still
        // holds. It is turned into a key there, and the key finds the row in the latest list.
        onProgress: (index, progress) =>
          change((last) => ({
            files: last.files.map((one) => (one.key === files[index]!.key ? { ...one, progress } : one)),
          })),
      })
      reset()
    } finally {
      // What has arrived is not sent again by the next try.
      change((last) => ({
        files: last.files.filter(({ progress }) => progress !== 100).map(({ key, file }) => ({ key, file })),
      }))
    }
  }

  return (
    <FormDialog
      right="can_manage_clients"
      {...dialog}
      keepsInput={input}
      icon={<Upload />}
      title="Upload Files"
      isDirty={files.length > 0}
      canSubmit={files.length > 0}
      isUploading={isUploading}
      discardWords={isUploading ? SAVING_WORDS : undefined}
      onSubmit={send}
      submitLabel={`Upload ${pluralize(files.length, 'file')}`}
      busyLabel="Uploading..."
      cancelButton={
        <DialogClose asChild>
          <Button variant="outline" disabled={isUploading}>
            Cancel
          </Button>
        </DialogClose>
      }
    >
      <FileDrop label="Files to upload" multiple disabled={isUploading} onFiles={add}>
        <span className="font-medium text-sm">Drop files here or click to browse</span>
        <span className="text-muted-foreground text-xs">Max {MAX_CONTENT_MB}MB per file</span>
      </FileDrop>
      {refused && (
        <p role="alert" className="wrap-anywhere text-destructive text-xs">
          {refused}
        </p>
      )}
      {files.length > 0 && (
        <ul className="flex flex-col gap-2">
          {files.map(({ key, file, progress }) => (
            <li key={key} className="flex min-h-11 items-center gap-3 rounded-card border border-border px-3 py-2">
              <FileIcon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
              <div className="min-w-0 flex-1">
                <p className="wrap-anywhere text-sm">{file.name}</p>
                <p className="text-muted-foreground text-xs">{formatFileSize(file.size)}</p>
                {progress !== undefined && (
                  <Progress value={progress} aria-label={`Upload of ${file.name}`} className="mt-1 h-1" />
                )}
              </div>
              {!isUploading && (
                <Button
                  variant="ghost"
                  size="icon-sm"
                  aria-label={`Remove ${file.name}`}
                  onClick={() => change((last) => ({ files: last.files.filter((one) => one.key !== key) }))}
                >
                  <X />
                </Button>
              )}
            </li>
          ))}
        </ul>
      )}
    </FormDialog>
  )
}

/*
 * Swaps the stored file behind a library entry: pick remembers the entry and opens the browser's
 * file chooser through a hidden input, whose change event checks the size and starts the
 * replacement. The picker must be rendered, or pick has no input to click.
 */
import { useRef } from 'react'
import { useReplaceContentFile } from '@/hooks/content/useContentChanges'
import { toast } from '@/hooks/toast'
import { type ContentFile, MAX_CONTENT_BYTES, MAX_CONTENT_MB } from '@/lib/content/records'

type Replaced = Pick<ContentFile, 'id' | 'storage_path'>

/** Picks a new version of a library file. Render `picker` once, anywhere. */
export function useFileReplacement() {
  const { mutate, isPending } = useReplaceContentFile()
  const input = useRef<HTMLInputElement>(null)
  const target = useRef<Replaced>(undefined)

  function handleFile(file: File | undefined) {
    const replaced = target.current
    // Each target serves for one choice. After a cancelled chooser it may remain, but the next
    // pick overwrites it.
    target.current = undefined
    if (!file || !replaced) return
    if (file.size > MAX_CONTENT_BYTES) {
      toast.error(`"${file.name}" is too large`, {
        description: `A file of the library can have at most ${MAX_CONTENT_MB} MB.`,
      })
      return
    }
    mutate({ ...replaced, file })
  }

  function pick({ id, storage_path }: Replaced) {
    target.current = { id, storage_path }
    input.current?.click()
  }

  const picker = (
    <input
      ref={input}
      type="file"
      hidden
      aria-label="New version of the file"
      onChange={(event) => {
        const file = event.target.files?.[0]
        // Emptied after the file is read, so that choosing the same file again still fires a
        // change event.
        event.target.value = ''
        handleFile(file)
      }}
    />
  )
  return { pick, picker, isReplacing: isPending }
}

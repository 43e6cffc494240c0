/*
 * Picks the way to show one file from its name and MIME type. PDFs and kinds without a preview
 * leave early; the rest wait either for converted content or for a signed link, which goes
 * straight into an image, video or audio element.
 */
import { FileIcon } from 'lucide-react'
import { useState } from 'react'
import { useFilePreviewContent, useSignedFileUrl } from '@/hooks/media/useStoredFile'
import { filePreviewKind, isLoadedKind, type PreviewFile } from '@/lib/media/previewKinds'
import { Spinner } from '../Spinner'
import { ConvertedPreview } from './ConvertedPreview'
import { PdfPreview } from './PdfPreview'
import { Centred, PreviewFailed, PreviewMessage } from './PreviewMessage'

/** One file, in the way its kind can be shown. */
export function FilePreviewPane({ file }: { file: PreviewFile }) {
  const kind = filePreviewKind(file.name, file.mime_type)
  const link = useSignedFileUrl(file.storage_path)
  const content = useFilePreviewContent(file)
  // Never reset here: the parent has to remount the pane for another file, as
  // `FilePreviewNavigator` does with its key.
  const [isBroken, setIsBroken] = useState(false)

  // Only after all the hooks, which must run in the same order on every render.
  if (kind === 'pdf') return <PdfPreview file={file} />
  if (kind === 'none') {
    return (
      <PreviewMessage file={file} icon={<FileIcon className="size-8 text-muted-foreground" aria-hidden />}>
        No preview for this file type.
      </PreviewMessage>
    )
  }

  const { isLoading, data } = isLoadedKind(kind) ? content : link
  if (isLoading) {
    return (
      <Centred>
        <Spinner label="Loading" className="size-6" />
      </Centred>
    )
  }
  if (!data || isBroken) return <PreviewFailed file={file} />
  // A string is a link for a media element; anything else is converted content.
  if (typeof data !== 'string') return <ConvertedPreview content={data} />

  const source = { src: data, onError: () => setIsBroken(true) }
  return (
    <Centred>
      {kind === 'image' && <img {...source} alt={file.name} className="max-h-full max-w-full object-contain" />}
      {kind === 'video' && <video {...source} controls playsInline className="max-h-full max-w-full" />}
      {kind === 'audio' && <audio {...source} controls className="w-full max-w-lg" />}
    </Centred>
  )
}

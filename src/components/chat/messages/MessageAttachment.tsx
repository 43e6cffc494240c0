/*
 * Chooses how to show an attachment: photo, video, voice note with transcript, or file card. The
 * link is checked first, and without one a short notice replaces the attachment. Photos and files
 * open larger from local state, so closing them involves no parent.
 */
import { Suspense, useState } from 'react'
import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { preloadable } from '@/components/ui/preloadable'
import { webLink } from '@/lib/base/links'
import type { ChatMessage } from '@/lib/chat/records'
import { attachmentKind, formatAttachmentSize } from '@/lib/chat/texts'
import { FileCard } from './FileCard'
import { Transcript } from './Transcript'

/**
 * The dynamic import lets the preview code load apart from this module. The Suspense around it has
 * no fallback, so nothing shows while it loads.
 */
const FilePreviewNavigator = preloadable(
  async () => (await import('@/components/ui/files/FilePreviewNavigator')).FilePreviewNavigator,
)

export interface MessageAttachmentProps {
  msg: ChatMessage
  /** Shown on the viewer's own bubble. */
  mine?: boolean
  /**
   * This and the next two props go unchanged to Transcript and have an effect for voice notes
   * alone.
   */
  canRetryTranscript?: boolean
  onRetryTranscript?: () => void
  retrying?: boolean
}

/** The photo, video, voice note or file of a message. */
export function MessageAttachment({ msg, mine = false, ...transcript }: MessageAttachmentProps) {
  // Stands above the early returns because React needs the same hooks in the same order on each
  // render. Photos, videos and voice notes leave it unused.
  const [isPreviewOpen, setIsPreviewOpen] = useState(false)
  const source = webLink(msg.attachment_src)
  if (!source) return <p className="text-dense italic">Attachment no longer available</p>

  const kind = attachmentKind(msg.attachment_type, msg.attachment_mime)
  // With || an empty name falls back as well as a missing one: to "Voice note" for type 'voice',
  // else to "Attachment". The name also serves as label and alt text.
  const name = msg.attachment_name || (msg.attachment_type === 'voice' ? 'Voice note' : 'Attachment')
  if (kind === 'image') return <Photo msg={msg} source={source} name={name} />
  if (kind === 'video') {
    return (
      // biome-ignore lint/a11y/useMediaCaption: people send these from their phones
      <video
        // A moment after the start, so that phones show a picture before playing.
        src={`${source}#t=0.1`}
        controls
        preload="metadata"
        playsInline
        aria-label={name}
        className="max-h-80 w-full max-w-80 rounded-control"
      />
    )
  }
  // The player and the transcript are stacked, and the retry props collected in the rest parameter
  // reach Transcript here.
  if (kind === 'voice') {
    return (
      <div className="flex min-w-0 flex-col gap-1">
        {/* biome-ignore lint/a11y/useMediaCaption: the transcript stands below */}
        <audio src={source} controls preload="metadata" aria-label={name} className="h-10 w-64 max-w-full" />
        <Transcript msg={msg} mine={mine} {...transcript} />
      </div>
    )
  }
  // Falsy without a stored path. FileCard then opens the source in a new tab instead of calling
  // onPreview, so the preview stays closed.
  const file = msg.attachment_path && {
    id: msg.id,
    name,
    mime_type: msg.attachment_mime || null,
    storage_path: msg.attachment_path,
  }
  // The navigator gets a list of one file with the index fixed at 0, so a call to onIndexChange
  // can be taken as the wish to close. It is mounted only while open, which is when its code is
  // needed.
  return (
    <>
      <FileCard msg={msg} name={name} mine={mine} source={source} onPreview={() => setIsPreviewOpen(true)} />
      {file && isPreviewOpen && (
        <Suspense>
          <FilePreviewNavigator files={[file]} index={0} onIndexChange={() => setIsPreviewOpen(false)} />
        </Suspense>
      )}
    </>
  )
}

/**
 * A thumbnail that opens the same source in a dialog. Being a component of its own lets it keep
 * its open state without a hook after the early returns of MessageAttachment.
 */
function Photo({ msg, source, name }: { msg: ChatMessage; source: string; name: string }) {
  const [isOpen, setIsOpen] = useState(false)
  // When this is empty, the size goes away together with the download link.
  const download = webLink(msg.attachment_download)
  return (
    <>
      <button
        type="button"
        title={name}
        onClick={() => setIsOpen(true)}
        className="block w-fit max-w-60 rounded-control"
      >
        <img
          src={source}
          alt={name}
          loading="lazy"
          decoding="async"
          className="max-h-80 min-h-12 max-w-full rounded-control object-cover"
        />
      </button>
      <Dialog open={isOpen} onOpenChange={setIsOpen}>
        <DialogContent aria-describedby={undefined} className="w-fit max-w-[calc(100vw-2rem)] phone:p-4">
          <DialogTitle className="truncate pr-8 text-sm">{name}</DialogTitle>
          <img decoding="async" src={source} alt={name} className="mx-auto max-h-[80vh] max-w-full rounded-control" />
          {download && (
            <p className="text-dense text-muted-foreground">
              <a href={download} className="text-foreground underline underline-offset-2">
                Download
              </a>{' '}
              {formatAttachmentSize(msg.attachment_size)}
            </p>
          )}
        </DialogContent>
      </Dialog>
    </>
  )
}

/*
 * Draws a file as a button with icon, name and details, and a download link beside it when there
 * is one. The extension and MIME type choose the icon, while the name, MIME type and stored path
 * decide whether a click calls onPreview or opens the source in a new tab. The preview itself is
 * rendered by the parent.
 */
import {
  Download,
  File,
  FileAudio,
  FileImage,
  FileSpreadsheet,
  FileText,
  FileVideo,
  type LucideIcon,
} from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'
import type { ChatMessage } from '@/lib/chat/records'
import {
  type AttachmentIconKind,
  attachmentExtension,
  attachmentIconKind,
  formatAttachmentSize,
} from '@/lib/chat/texts'
import { filePreviewKind } from '@/lib/media/previewKinds'

/**
 * The Record type makes the compiler ask for an icon as soon as a kind is added to
 * AttachmentIconKind.
 */
const ICONS: Record<AttachmentIconKind, LucideIcon> = {
  image: FileImage,
  video: FileVideo,
  audio: FileAudio,
  spreadsheet: FileSpreadsheet,
  document: FileText,
  file: File,
}

/**
 * Results of filePreviewKind that open in place. Another kind goes to a new tab even when the file
 * has a stored path.
 */
const PREVIEWED_HERE = ['pdf', 'text', 'markdown', 'sheet', 'docx']

interface FileCardProps {
  msg: ChatMessage
  name: string
  source: string
  mine: boolean
  onPreview: () => void
}

/** A file that doesn't show itself: opened here when it can be, else in a new tab. */
export function FileCard({ msg, name, source, mine, onPreview }: FileCardProps) {
  const extension = attachmentExtension(msg.attachment_name, msg.attachment_url)
  const Icon = ICONS[attachmentIconKind(extension, msg.attachment_mime)]
  // Empty parts are dropped along with their separator: extension pdf without a size gives "PDF".
  // With both empty the result is '', and the second line is not rendered.
  const details = [extension.toUpperCase(), formatAttachmentSize(msg.attachment_size)].filter(Boolean).join(' · ')
  // The stored path is required because MessageAttachment builds the previewed file from it and
  // would have nothing to show after the click.
  const canPreview = Boolean(msg.attachment_path) && PREVIEWED_HERE.includes(filePreviewKind(name, msg.attachment_mime))
  const download = webLink(msg.attachment_download)
  // Shared by the button and the download link, so the two halves look like one card on either
  // side's bubble.
  const tint = mine ? 'bg-white/15 hover:bg-white/25' : 'bg-card hover:bg-accent'

  return (
    <div className="flex min-w-0 items-stretch gap-1">
      <button
        type="button"
        title={canPreview ? `Preview ${name}` : `Open ${name}`}
        onClick={canPreview ? onPreview : () => window.open(source, '_blank', 'noopener,noreferrer')}
        className={cn(
          'flex min-h-11 min-w-0 flex-1 items-center gap-2.5 rounded-control px-2.5 py-1.5 text-left transition-colors',
          tint,
        )}
      >
        <Icon className="size-5 shrink-0" aria-hidden />
        <span className="min-w-0">
          <span className="block truncate font-medium text-dense">{name}</span>
          {details && <span className="block text-caption">{details}</span>}
        </span>
      </button>
      {download && (
        <a
          href={download}
          aria-label="Download"
          title="Download"
          className={cn('grid w-10 shrink-0 place-items-center rounded-control transition-colors', tint)}
        >
          <Download className="size-4" />
        </a>
      )}
    </div>
  )
}

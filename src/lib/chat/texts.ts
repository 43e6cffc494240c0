import { format, isSameDay } from 'date-fns'
import { formatNumber } from '@/lib/base/formats'
import { lookUp } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'

/** A web address inside a text, without the punctuation behind it. */
export const LINK_PATTERN = /https?:\/\/[^\s<>"']*[^\s<>"'.,;:!?)]/gi

export interface LinkPiece {
  text: string
  link: boolean
}

/** A message cut into its links and what stands between them. */
export function splitLinks(text: string): LinkPiece[] {
  const pieces: LinkPiece[] = []
  let end = 0
  for (const match of text.matchAll(LINK_PATTERN)) {
    if (match.index > end) pieces.push({ text: text.slice(end, match.index), link: false })
    pieces.push({ text: match[0], link: true })
    end = match.index + match[0].length
  }
  if (end < text.length) pieces.push({ text: text.slice(end), link: false })
  return pieces
}

export const messageCountLabel = (count: number) => pluralize(count, 'message')

/** "14:05" for a moment of today, else "Tue 3 Mar 14:05". */
export function formatChatTime(moment: string | null | undefined, now = new Date()): string {
  if (!moment) return ''
  const date = new Date(moment)
  return format(date, isSameDay(date, now) ? 'HH:mm' : 'EEE d MMM HH:mm')
}

const KB = 1024
const MB = KB * KB

export function formatAttachmentSize(bytes: number | null | undefined): string {
  if (!bytes) return ''
  if (bytes < KB) return `${bytes} B`
  if (bytes < MB) return `${Math.round(bytes / KB)} KB`
  const size = bytes / MB
  return `${formatNumber(size, size < 10 ? 1 : 0)} MB`
}

/** The ending of a file's name, else of its URL. */
export const attachmentExtension = (name: string | null | undefined, url?: string | null): string =>
  extensionOf(name) || extensionOf(url)

function extensionOf(text: string | null | undefined): string {
  const [path = ''] = (text ?? '').split('?')
  // A URL has dots in its host too.
  const name = path.slice(path.lastIndexOf('/') + 1)
  return name.includes('.') ? name.slice(name.lastIndexOf('.') + 1).toLowerCase() : ''
}

export type AttachmentIconKind = 'image' | 'video' | 'audio' | 'spreadsheet' | 'document' | 'file'

const ICON_BY_EXTENSION: Record<string, AttachmentIconKind> = {
  xls: 'spreadsheet',
  xlsx: 'spreadsheet',
  csv: 'spreadsheet',
  pdf: 'document',
  doc: 'document',
  docx: 'document',
  txt: 'document',
  md: 'document',
}

export function attachmentIconKind(extension: string, mime: string | null | undefined): AttachmentIconKind {
  const kind = /^(image|video|audio)\//.exec(mime ?? '')?.[1]
  if (kind) return kind as AttachmentIconKind
  return lookUp(ICON_BY_EXTENSION, extension) ?? 'file'
}

const SHOWN_IMAGES = ['image/jpeg', 'image/png', 'image/gif', 'image/webp']

/** How a message shows its file. A photo or video sent as a plain file is still one, if browsers can show it. */
export function attachmentKind(type: string | null, mime: string | null | undefined) {
  if (type !== 'file') return type
  if (mime?.startsWith('video/')) return 'video'
  return SHOWN_IMAGES.includes(mime ?? '') ? 'image' : 'file'
}

/** "Voice note 2026-06-30 14-05.webm", in Greenwich time. */
export const voiceNoteName = (ext: string, now: Date) =>
  `Voice note ${now.toISOString().slice(0, 16).replace('T', ' ').replace(':', '-')}.${ext}`

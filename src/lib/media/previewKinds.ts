import { lookUp } from '@/lib/base/objects'

export type PreviewKind = 'image' | 'pdf' | 'video' | 'audio' | 'text' | 'markdown' | 'sheet' | 'docx'

export const FILE_KIND_BY_EXTENSION: Record<string, PreviewKind> = {
  jpg: 'image',
  jpeg: 'image',
  png: 'image',
  gif: 'image',
  webp: 'image',
  pdf: 'pdf',
  mp4: 'video',
  mov: 'video',
  webm: 'video',
  mp3: 'audio',
  m4a: 'audio',
  ogg: 'audio',
  weba: 'audio',
  txt: 'text',
  md: 'markdown',
  markdown: 'markdown',
  csv: 'sheet',
  xlsx: 'sheet',
  xls: 'sheet',
  docx: 'docx',
}

/** Read and converted here; the others are shown by the browser from a link, or rendered page by page. */
export const LOADED_PREVIEW_KINDS = ['text', 'markdown', 'sheet', 'docx'] as const satisfies PreviewKind[]
export type LoadedPreviewKind = (typeof LOADED_PREVIEW_KINDS)[number]

export const isLoadedKind = (kind: PreviewKind | 'none'): kind is LoadedPreviewKind =>
  (LOADED_PREVIEW_KINDS as readonly string[]).includes(kind)

/** How a file can be shown: by the ending of its name, else by its type. */
export function filePreviewKind(fileName: string, mimeType?: string | null): PreviewKind | 'none' {
  const extension = fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase()
  const kind = lookUp(FILE_KIND_BY_EXTENSION, extension)
  if (kind) return kind
  const type = mimeType ?? ''
  if (type === 'image/heic') return 'none'
  if (type.startsWith('image/')) return 'image'
  if (type === 'application/pdf') return 'pdf'
  if (type.startsWith('video/')) return 'video'
  if (type.startsWith('audio/')) return 'audio'
  if (type === 'text/markdown') return 'markdown'
  if (type === 'text/csv') return 'sheet'
  return type.startsWith('text/') ? 'text' : 'none'
}

/** What a preview needs to know of a stored file. */
export interface PreviewFile {
  id: string
  name: string
  mime_type: string | null
  storage_path: string
}

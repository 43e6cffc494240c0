import { File, FileAudio, FileImage, FileSpreadsheet, FileText, FileVideo, type LucideIcon } from 'lucide-react'
import type { ContentFileType } from '@/lib/content/records'
import type { PreviewKind } from '@/lib/media/previewKinds'

/** By how a file can be looked at. */
export const PREVIEW_KIND_ICONS: Record<PreviewKind | 'none', LucideIcon> = {
  image: FileImage,
  pdf: FileText,
  text: FileText,
  markdown: FileText,
  docx: FileText,
  sheet: FileSpreadsheet,
  video: FileVideo,
  audio: FileAudio,
  none: File,
}

const FILE_TYPE_ICONS: Record<ContentFileType, LucideIcon> = {
  pdf: FileText,
  doc: FileText,
  video: FileVideo,
  image: FileImage,
  spreadsheet: FileSpreadsheet,
  other: File,
}

/** For files of the content library, which know their type. */
export const fileTypeIcon = (type: string | undefined): LucideIcon => FILE_TYPE_ICONS[type as ContentFileType] ?? File

import { lookUp } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { formatFileSize } from '@/lib/media/files'
import type { ContentFile, ContentFileType, ContentFolder, ContentUsage } from './records'

/** What the library lists: folders first, then files. */
export type LibraryItem = ({ type: 'folder' } & ContentFolder) | ({ type: 'file' } & ContentFile)

export type ContentTypeFilter = 'all' | Exclude<ContentFileType, 'other'>

export const CONTENT_TYPE_FILTERS: { value: ContentTypeFilter; label: string; longLabel?: string }[] = [
  { value: 'all', label: 'All', longLabel: 'All types' },
  { value: 'image', label: 'Images' },
  { value: 'video', label: 'Videos' },
  { value: 'pdf', label: 'PDFs' },
  { value: 'doc', label: 'Documents' },
  { value: 'spreadsheet', label: 'Spreadsheets' },
]

export const typeLabelOf = (item: LibraryItem) => (item.type === 'folder' ? 'Folder' : item.file_type.toUpperCase())

export const isViewOnly = (item: LibraryItem) => item.type === 'file' && item.allow_download === false

export const folderCountText = ({ file_count, subfolder_count }: ContentFolder) =>
  pluralize(Number(file_count ?? 0) + Number(subfolder_count ?? 0), 'item')

/** "PDF · 1.2 MB", or "Folder". */
export const kindAndSize = (item: LibraryItem) =>
  item.type === 'folder' ? 'Folder' : `${typeLabelOf(item)} · ${formatFileSize(item.file_size)}`

/** How many letters of a file's name come before its ending; those are selected for a new name. */
export function nameStemLength(name: string, type: LibraryItem['type']): number {
  const dot = name.lastIndexOf('.')
  return type === 'file' && dot > 0 ? dot : name.length
}

/** What a deletion takes along, in words; empty until it is known, and when it is nothing. */
export function usageText(usage: ContentUsage | undefined): string {
  if (!usage) return ''
  const { clients, groups = 0, files = 0, folders = 0 } = usage
  const inside = pluralize(files, 'file') + (folders > 0 ? ` and ${pluralize(folders, 'folder')}` : '')
  const lost = clients === 1 ? '1 client has this.' : `${clients} clients have this.`
  return [
    files + folders > 0 && `${inside} inside will be deleted.`,
    clients > 0 && `${lost} They'll lose access.`,
    groups > 0 && `It will be missing in ${pluralize(groups, 'group')}.`,
  ]
    .filter(Boolean)
    .join(' ')
}

export const contentKindOf = <T>(kinds: Record<ContentFileType, T>, type: string): T =>
  lookUp(kinds, type) ?? kinds.other

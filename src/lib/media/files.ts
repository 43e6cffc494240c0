import { toTenth } from '@/lib/base/numbers'

/** What an upload belongs to. Stored files are kept apart by it. */
export const MEDIA_KINDS = [
  'other',
  'chat',
  'content',
  'group',
  'progress',
  'exercise',
  'document',
  'client',
  'nutrition',
] as const
export type MediaKind = (typeof MEDIA_KINDS)[number]

export interface MediaUpload {
  /** The file's identity for every later media call. */
  path: string
  /** Opens without signing in and does not expire. */
  url: string
  original_name: string
  mime_type: string
  /** Bytes. */
  size: number
}

/**
 * URLs of an older, hosted file storage. Old records still hold them, but their files are gone,
 * so views show a stand-in instead. New uploads never have such a URL.
 */
const RETIRED_STORAGE = { host: '.file-storage.invalid', segment: '/storage/v1/object/public/' }

export const isStorageUrl = (url: string | null | undefined): boolean =>
  Boolean(url?.includes(RETIRED_STORAGE.host + RETIRED_STORAGE.segment))

const SIZE_UNITS = ['B', 'KB', 'MB', 'GB']

/** "1.5 KB". From 1024 GB on it stays in GB. */
export function formatFileSize(bytes: number): string {
  let size = bytes
  let unit = 0
  while (size >= 1024 && unit < SIZE_UNITS.length - 1) {
    size /= 1024
    unit += 1
  }
  return `${toTenth(size)} ${SIZE_UNITS[unit]}`
}

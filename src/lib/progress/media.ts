import { webLink } from '@/lib/base/links'
import { isStorageUrl } from '@/lib/media/files'

/** One photo or video of a client. */
export interface MediaEntry {
  id: string
  client_id: string
  org_id: string
  media_type: 'photo' | 'video'
  /** Where the file is, as a URL. */
  storage_path: string
  /** The pose that a progress photo shows. */
  pose_id?: string | null
  /** "yyyy-MM-dd" */
  recorded_date: string
  source_type: string
  source_id?: string | null
  created_at?: string
  /** What the client wrote to it. */
  client_note?: string | null
  metadata_json?: { original_name?: string | null; [key: string]: unknown } | null
  /** What was found in it; `body` holds the analysis of a progress photo. */
  ai_meta_json?: { body?: unknown; [key: string]: unknown } | null
}

export type NewMediaEntry = Pick<MediaEntry, 'client_id' | 'media_type' | 'storage_path' | 'recorded_date'> &
  Partial<MediaEntry>

/** Where it can be seen, or nothing: a bare storage path opens nothing, and the files of the retired storage are gone. */
export const usableUrl = ({ storage_path: url }: Pick<MediaEntry, 'storage_path'>): string =>
  url && /^https?:/i.test(url) && webLink(url) && !isStorageUrl(url) ? url : ''

import type { IsoDay } from '@/lib/base/dates'
import { type MediaEntry, usableUrl } from './media'

/** A video in which a client shows how they do an exercise. */
export interface TechniqueVideo {
  id: string
  /** Empty when it can't be played. */
  url: string
  date: IsoDay
  /** Of the file. */
  name?: string
  /** What the client wrote to it. */
  note?: string
}

/** Days and moments compare as text. */
const newestFirst = (a?: string, b?: string) => (b ?? '').localeCompare(a ?? '')

/** The newest first, also among those of one day. */
export const techniqueVideosOf = (entries: MediaEntry[]): TechniqueVideo[] =>
  entries
    .toSorted((a, b) => newestFirst(a.recorded_date, b.recorded_date) || newestFirst(a.created_at, b.created_at))
    .map((entry) => ({
      id: entry.id,
      url: usableUrl(entry),
      date: entry.recorded_date ?? '',
      name: entry.metadata_json?.original_name || undefined,
      note: entry.client_note?.trim() || undefined,
    }))

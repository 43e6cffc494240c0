/** A name of the outside catalogue that fits an exercise more or less. */
export interface CatalogueSuggestion {
  id: string
  name: string
  score?: number
  confidence?: 'exact' | 'probable' | 'weak' | 'none'
  /** Its clips are stored here already. */
  pulled: boolean
}

export interface CatalogueClip {
  url: string
  poster: string | null
  gender: string
  angle: string
}

/** An entry of the outside catalogue whose clips are stored here. */
export interface CatalogueReference {
  id: string
  name: string
  muscles: string[]
  category?: string
  videos: CatalogueClip[]
  steps: string[]
}

export interface YouTubeReference {
  /** The id that YouTube gave the video. */
  id: string
  url: string
  title: string
  /** Seconds into the video. */
  start?: number
  note?: string
  /** A copy of the video is stored here. */
  file: boolean
  file_url?: string
}

export interface CatalogueDecision {
  mw_id: string
  mw_name: string
  status: 'approved' | 'rejected'
}

/** A platform exercise beside what could show how it is done. */
export interface CatalogueReviewRow {
  id: string
  name: string
  muscle: string | null
  equipment: string[]
  state: 'pending' | 'approved' | 'rejected'
  decisions: CatalogueDecision[]
  suggestions: CatalogueSuggestion[]
  references: CatalogueReference[]
  youtube: YouTubeReference[]
}

export type ReviewFilter = 'pending' | 'matched' | 'unmatched' | 'approved' | 'rejected' | 'all'

export interface CatalogueReview {
  exercises: CatalogueReviewRow[]
  total: number
  per_page: number
  counts: Record<ReviewFilter, number> & { youtube?: number }
  catalog_size: number
}

export interface CatalogueName {
  id: string
  name: string
  pulled: boolean
}

export interface PullResult {
  already: boolean
  name: string
  videos: number
  api_calls: number
}

export interface YouTubeSaveResult {
  title_found: boolean
  updated: boolean
  title: string
}

/** Matched and unmatched exercises are pending ones. */
export const REVIEW_FILTERS: { value: ReviewFilter; label: string; hint?: string; isSubset?: boolean }[] = [
  { value: 'pending', label: 'Εκκρεμούν', hint: 'Χωρίς απόφαση ακόμα' },
  {
    value: 'matched',
    label: 'Με καλή πρόταση',
    hint: 'Εκκρεμούν και το MuscleWiki έχει κοντινή ονομασία',
    isSubset: true,
  },
  {
    value: 'unmatched',
    label: 'Χωρίς πρόταση',
    hint: 'Εκκρεμούν, έψαξε αλλά δεν βρήκε κοντινή ονομασία στο MuscleWiki',
    isSubset: true,
  },
  { value: 'approved', label: 'Εγκεκριμένες' },
  { value: 'rejected', label: 'Απορριφθείσες' },
  { value: 'all', label: 'Όλες' },
]

export const isRejected = (row: Pick<CatalogueReviewRow, 'decisions'>, entryId: string) =>
  row.decisions.some((decision) => decision.mw_id === entryId && decision.status === 'rejected')

export const approvedEntryOf = (row: Pick<CatalogueReviewRow, 'decisions'>): string | undefined =>
  row.decisions.find((decision) => decision.status === 'approved')?.mw_id

/** The entry that an exercise opens with: the approved one, else the first that can be shown and isn't rejected. */
export const firstEntryOf = (row: Pick<CatalogueReviewRow, 'decisions' | 'suggestions'>): string | undefined =>
  approvedEntryOf(row) ?? row.suggestions.find(({ id, pulled }) => pulled && !isRejected(row, id))?.id

/** Videos go up in pieces of this size, so that no proxy on the way refuses them. */
export const VIDEO_PIECE_BYTES = 20 * 1024 * 1024

/** An empty file is one empty piece. */
export const pieceCount = (bytes: number) => Math.max(1, Math.ceil(bytes / VIDEO_PIECE_BYTES))

export type NeedsYouCategory = 'quiet' | 'drop' | 'body' | 'wins'

export interface NeedsYouReason {
  category: NeedsYouCategory
  short?: string | null
  /** May mark bold runs between pairs of "**". */
  text?: string | null
  since_days?: number | null
}

/** A client who needs the coach today, and why. */
export interface NeedsYouEntry {
  client_id: string
  client_name: string
  avatar_url: string | null
  categories: NeedsYouCategory[]
  reasons: NeedsYouReason[]
  since_days: number | null
  /** Higher comes first. */
  score: number
  /** Hidden by the coach for today. */
  hidden?: boolean
  reason?: string | null
  /** The figures behind the entry. */
  signals: string[]
  suggested_action?: string | null
}

export interface NeedsYouData {
  /** Hidden ones included. */
  items: NeedsYouEntry[]
  /** Visible entries of each category. */
  counts: Partial<Record<NeedsYouCategory, number>>
  hidden_count: number
  total_clients: number
  for_date: string
  headline?: string | null
  ai_wording?: boolean
}

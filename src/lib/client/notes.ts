export const NOTE_CATEGORIES = [
  { value: 'general', label: 'General' },
  { value: 'session', label: 'Session' },
  { value: 'progress', label: 'Progress' },
  { value: 'medical', label: 'Medical' },
  { value: 'nutrition', label: 'Nutrition' },
  { value: 'training', label: 'Training' },
] as const
export type NoteCategory = (typeof NOTE_CATEGORIES)[number]['value']

/** What coaches write down about a client. */
export interface ClientNote {
  id: string
  client_id: string
  org_id: string
  title?: string | null
  content: string
  category: NoteCategory
  pinned?: boolean
  author?: { name: string } | null
  /** False for a colleague's note when the reader doesn't manage clients. */
  can_change?: boolean
  created_at: string
  updated_at: string
}

export type NewClientNote = Pick<ClientNote, 'org_id' | 'content' | 'category'> &
  Partial<Pick<ClientNote, 'id' | 'title' | 'pinned'>> & { author_id?: string }

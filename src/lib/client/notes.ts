export type NoteCategory = 'general' | 'session' | 'progress' | 'medical' | 'nutrition' | 'training'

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
  created_at: string
  updated_at: string
}

export type NewClientNote = Pick<ClientNote, 'org_id' | 'content' | 'category'> &
  Partial<Pick<ClientNote, 'title' | 'pinned'>> & { author_id?: string }

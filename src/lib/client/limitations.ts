/** A health restriction or an injury of a client. A pinned one is active. */
export interface ClientLimitation {
  id: string
  client_id: string
  org_id: string
  title: string
  content?: string | null
  pinned?: boolean
  author?: { name: string } | null
  /** False for a colleague's entry when the reader doesn't manage clients. */
  can_change?: boolean
  created_at: string
  updated_at: string
}

export type NewClientLimitation = Pick<ClientLimitation, 'org_id' | 'title'> &
  Partial<Pick<ClientLimitation, 'content' | 'pinned'>>

import type { AttachmentType } from '@/lib/chat/records'
import type { Client } from '@/lib/client/records'

/** The server replaces it with each client's own first name. */
export const FIRST_NAME_TOKEN = '{first name}'

export interface BulkAttachment {
  file: File
  type: AttachmentType
}

export interface BulkDraft {
  text: string
  attachment: BulkAttachment | null
}

export type Recipient = Pick<Client, 'id' | 'full_name' | 'status'>

/** Archived clients get no messages to many. */
export const recipientsOf = (clients: Recipient[]) => ({
  recipients: clients.filter((client) => client.status !== 'archived'),
  archived: clients.filter((client) => client.status === 'archived'),
})

import type { ClientNote } from '@/lib/client/notes'
import { collection, type Stored } from '../../store'

export type NoteRow = Stored<Omit<ClientNote, 'author' | 'can_change'>> & { author_id?: string | null }

export const clientNotes = collection<NoteRow>('client_notes', { org: 'org_id', client: 'client_id', label: 'Note' })

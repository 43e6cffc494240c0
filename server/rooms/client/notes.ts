import { z } from 'zod'
import type { ClientNote } from '@/lib/client/notes'
import { hasRight, signedIn } from '../../access'
import { users } from '../../accounts'
import type { Call } from '../../app'
import { forbidden } from '../../errors'
import { resource } from '../../resource'
import { clientNotes, type NoteRow } from './records'

/** A colleague's note is changed or deleted only by those who manage clients. */
export const canChangeNote = (call: Call, note: NoteRow) =>
  note.author_id === call.user?.id || hasRight(call, note.org_id, 'can_manage_clients')

export function refuseColleaguesNote(call: Call, note: NoteRow) {
  if (!canChangeNote(call, note))
    throw forbidden('Only its author, or somebody who manages clients, can change a note.')
}

/** Pinned notes stay on top, then the newest first. */
function withAuthors(found: NoteRow[], call: Call): ClientNote[] {
  const notes = found.map((stored) => {
    const { author_id, created_at, updated_at, ...note } = stored
    const author = author_id ? call.store.get(users, author_id) : undefined
    return {
      ...note,
      author: author ? { name: author.name } : null,
      can_change: canChangeNote(call, stored),
      created_at: created_at!,
      updated_at: updated_at ?? created_at!,
    }
  })
  return [...notes.filter((note) => note.pinned), ...notes.filter((note) => !note.pinned)]
}

resource<NoteRow>({
  path: '/clients/:client_id/notes',
  of: clientNotes,
  write: 'member',
  fields: z.object({
    title: z.string().trim().max(300).nullish(),
    content: z.string().trim().min(1, 'Please write something.').max(50_000),
    category: z.enum(['general', 'session', 'progress', 'medical', 'nutrition', 'training']).default('general'),
    pinned: z.boolean().default(false),
  }),
  notStored: ['author', 'author_id', 'can_change'],
  order: '-created_at',
  present: withAuthors,
  beforeWrite: (changes, call, before) => {
    if (before) refuseColleaguesNote(call, before)
    return before ? changes : { ...changes, author_id: signedIn(call).id }
  },
  beforeRemove: (note, call) => refuseColleaguesNote(call, note),
})

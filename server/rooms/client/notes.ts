import { z } from 'zod'
import type { ClientNote } from '@/lib/client/notes'
import { users } from '../../accounts'
import type { Call } from '../../app'
import { resource } from '../../resource'
import { clientNotes, type NoteRow } from './records'

/** Pinned notes stay on top, then the newest first. */
function withAuthors(found: NoteRow[], { store }: Call): ClientNote[] {
  const notes = found.map(({ author_id, created_at, updated_at, ...note }) => {
    const author = author_id ? store.get(users, author_id) : undefined
    return {
      ...note,
      author: author ? { name: author.name } : null,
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
  order: '-created_at',
  present: withAuthors,
  beforeWrite: (changes, call, before) => ({ ...changes, author_id: before ? before.author_id : call.user!.id }),
})

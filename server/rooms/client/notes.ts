import { z } from 'zod'
import { hasRight, signedIn } from '../../access'
import { clients, users } from '../../accounts'
import type { Call } from '../../app'
import { forbidden } from '../../errors'
import { resource } from '../../resource'
import { clientLimitations, clientNotes, type LimitationRow, type NoteRow } from './records'

type AuthoredRow = NoteRow | LimitationRow

/** What a colleague wrote is changed or deleted only by those who manage clients. */
export const canChangeNote = (
  call: Call,
  note: AuthoredRow,
  managesClients = hasRight(call, note.org_id, 'can_manage_clients'),
) => managesClients || note.author_id === call.user?.id

export function refuseColleaguesNote(call: Call, note: AuthoredRow) {
  if (!canChangeNote(call, note))
    throw forbidden('Only its author, or somebody who manages clients, can change a note.')
}

/** Pinned ones stay on top, then the newest first. */
function withAuthors(found: AuthoredRow[], call: Call) {
  // They are all of one client, and there can be hundreds.
  const managesClients = found[0] && hasRight(call, found[0].org_id, 'can_manage_clients')
  const presented = found.map((stored) => {
    const { author_id, created_at, updated_at, ...note } = stored
    const author = author_id ? call.store.get(users, author_id) : undefined
    return {
      ...note,
      author: author ? { name: author.name } : null,
      can_change: canChangeNote(call, stored, managesClients),
      created_at: created_at!,
      updated_at: updated_at ?? created_at!,
    }
  })
  return [...presented.filter((note) => note.pinned), ...presented.filter((note) => !note.pinned)]
}

/** What every member writes about a client, under their own name. */
const writtenByMembers = <T extends AuthoredRow>() => ({
  write: 'member' as const,
  notStored: ['author', 'author_id', 'can_change'],
  order: '-created_at' as const,
  present: withAuthors,
  beforeWrite: (changes: Partial<T>, call: Call, before?: T) => {
    if (before) refuseColleaguesNote(call, before)
    return before ? changes : { ...changes, author_id: signedIn(call).id }
  },
  beforeRemove: (note: T, call: Call) => refuseColleaguesNote(call, note),
})

/** What was noted as a client was added stands on their record, too: there it changes and goes with the note. */
function followOnRecord({ store }: Call, { client_id, content }: NoteRow, notes: string | null) {
  if (store.get(clients, client_id)?.notes === content) store.update(clients, client_id, { notes })
}

const ofMembers = writtenByMembers<NoteRow>()
resource<NoteRow>({
  path: '/clients/:client_id/notes',
  of: clientNotes,
  fields: z.object({
    title: z.string().trim().max(300).nullish(),
    content: z.string().trim().min(1, 'Please write something.').max(100_000),
    category: z.enum(['general', 'session', 'progress', 'medical', 'nutrition', 'training']).default('general'),
    pinned: z.boolean().default(false),
  }),
  ...ofMembers,
  afterWrite: (note, call, before) => {
    if (before) followOnRecord(call, before, note.content)
  },
  beforeRemove: (note, call) => {
    ofMembers.beforeRemove(note, call)
    followOnRecord(call, note, null)
  },
})

resource<LimitationRow>({
  path: '/clients/:client_id/limitations',
  of: clientLimitations,
  fields: z.object({
    title: z.string().trim().min(1, 'Please give a title.').max(300),
    content: z.string().trim().max(100_000).nullish(),
    pinned: z.boolean().default(false),
  }),
  ...writtenByMembers<LimitationRow>(),
  undoable: true,
})

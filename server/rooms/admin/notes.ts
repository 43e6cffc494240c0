/*
 * Lets operators write, change and delete notes about an account, and lists those notes for
 * display. The three routes first find the account named in the address; changing and deleting
 * then also look up the note within that account. Once a write has gone through its checks, the
 * call carries an event about the account.
 */
import { z } from 'zod'
import { users } from '../../accounts'
import { type Call, route } from '../../app'
import { notFound } from '../../errors'
import { takeBackEarlier } from '../../idempotency'
import type { Store } from '../../store'
import { deleteUndoably } from '../../undo'
import { accountAsked, accountNotes, eventAbout } from './records'

/**
 * Notes come newest first, and the sort by `pinned` is stable, so pinned notes lead and both
 * groups stay newest first. The author's id is replaced by a name, null when that user is gone.
 */
export const notesOf = (store: Store, org_id: string) =>
  store
    .list(accountNotes, { org_id }, { order: '-created_at' })
    .sort((a, b) => Number(b.pinned) - Number(a.pinned))
    .map(({ author_id, ...note }) => ({ ...note, author_name: store.get(users, author_id)?.name ?? null }))

const body = z
  .string()
  .max(10_000)
  .refine((text) => text.trim() !== '', 'Please write something.')

route('POST', '/admin/accounts/:id/notes', 'operator', (call) => {
  const { file } = accountAsked(call, call.params.id)
  const sent = z.object({ body, pinned: z.boolean().default(false) }).parse(call.body)
  takeBackEarlier(call, accountNotes)
  const note = call.store.insert(accountNotes, { ...sent, org_id: file.id, author_id: call.user!.id })
  call.event = eventAbout(file.id, 'note.create')
  return note
})

function noteAsked(call: Call) {
  const { file } = accountAsked(call, call.params.id)
  const note = call.store.get(accountNotes, call.params.noteId!)
  // A note of another account gets the same answer as one that does not exist.
  if (note?.org_id !== file.id) throw notFound('Note')
  return note
}

route('PATCH', '/admin/accounts/:id/notes/:noteId', 'operator', (call) => {
  const note = noteAsked(call)
  call.event = eventAbout(note.org_id, 'note.update')
  // `pinned` has no default here, unlike on creation: a change of the text alone must not unpin
  // the note.
  return call.store.update(accountNotes, note.id, z.object({ body, pinned: z.boolean() }).partial().parse(call.body))
})

route('DELETE', '/admin/accounts/:id/notes/:noteId', 'operator', (call) => {
  const note = noteAsked(call)
  deleteUndoably(call, note, () => call.store.remove(accountNotes, note.id))
  call.event = eventAbout(note.org_id, 'note.delete')
  return null
})

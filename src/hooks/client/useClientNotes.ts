/*
 * Reads a client's notes through a cached query and changes them through mutations that call the
 * API. After a success, the client's id goes to `clientNotesChanged`, whose result is returned: if
 * that is a promise, the mutation stays pending until it settles.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import type { ChangeSince } from '@/lib/base/objects'
import { createClientNote, deleteClientNote, updateClientNote } from '@/lib/client/api'
import { clientNotesChanged, clientNotesQuery } from '@/lib/client/cache'
import type { ClientNote, NewClientNote } from '@/lib/client/notes'

/** The notes about a client, in the server's order. */
export const useClientNotes = (clientId: string | null | undefined) => useQuery(clientNotesQuery(clientId ?? ''))

export const useCreateClientNote = () =>
  useMutation({
    // `client_id` travels as its own argument, so it is split off and the note itself goes without
    // it.
    mutationFn: ({ client_id, ...note }: NewClientNote & { client_id: string }) => createClientNote(client_id, note),
    meta: { title: 'Error', failed: 'Failed to save note. Please try again.' },
    onSuccess: (_note, { client_id }) => clientNotesChanged(client_id),
  })

export const useUpdateClientNote = () =>
  useMutation({
    mutationFn: ({ id, clientId, updates }: { id: string; clientId: string; updates: ChangeSince<ClientNote> }) =>
      updateClientNote(clientId, id, updates),
    meta: { title: 'Error', failed: 'Failed to save note. Please try again.' },
    onSuccess: (_note, { clientId }) => clientNotesChanged(clientId),
  })

/** Pins a note, or takes the pin away. */
export const usePinClientNote = (clientId: string) =>
  useMutation({
    // The new value comes from the note as passed in: two calls with the same pinned note both
    // send `pinned: false` and don't toggle twice.
    mutationFn: ({ id, pinned }: ClientNote) => updateClientNote(clientId, id, { pinned: !pinned }),
    meta: { title: 'Error', failed: 'Failed to update pin.' },
    // `pinned` is the state before the change, so true means that the pin has just been removed.
    onSuccess: (_note, { pinned }) => {
      toast.success(pinned ? 'Note unpinned' : 'Note pinned')
      return clientNotesChanged(clientId)
    },
  })

export const useDeleteClientNote = () =>
  useMutation({
    mutationFn: ({ id, clientId }: { id: string; clientId: string }) => deleteClientNote(clientId, id),
    meta: { title: 'Error', failed: 'Failed to delete note. Please try again.' },
    onSuccess: (_nothing, { clientId }) => clientNotesChanged(clientId),
  })

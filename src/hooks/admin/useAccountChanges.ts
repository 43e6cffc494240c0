/*
 * Wraps the operator's changes to customer accounts as React Query mutations. Hooks for an
 * existing account take its id when they are called, and the changing part comes with mutate. Each
 * has its own failure text in meta, and those that alter the account report it to the cache
 * afterwards.
 */
import { useMutation } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import {
  type AccountChanges,
  addAccountNote,
  createAccount,
  deleteAccountNote,
  impersonateAccount,
  pinAccountNote,
  reactivateAccount,
  suspendAccount,
  updateAccount,
} from '@/lib/admin/api'
import { accountChanged } from '@/lib/admin/cache'

export const useCreateAccount = () =>
  useMutation({
    mutationFn: createAccount,
    // The reply holds a password.
    gcTime: 0,
    meta: { failed: 'Could not open the account' },
    // The id exists only in the reply. The void drops the result, so the mutation does not wait
    // for the cache as the ones below do.
    onSuccess: ({ org }) => void accountChanged(org.id),
  })

export const useUpdateAccount = (id: string) =>
  useMutation({
    mutationFn: (changes: AccountChanges) => updateAccount(id, changes),
    meta: { failed: 'The account could not be saved' },
    // React Query awaits a promise returned from here, so the mutation stays pending until it
    // settles.
    onSuccess: () => accountChanged(id),
  })

export const useSuspendAccount = (id: string) =>
  useMutation({
    mutationFn: (reason: string) => suspendAccount(id, reason),
    meta: { failed: 'The account could not be suspended' },
    onSuccess: () => accountChanged(id),
  })

export const useReactivateAccount = (id: string) =>
  useMutation({
    mutationFn: () => reactivateAccount(id),
    meta: { failed: 'The account could not be reactivated' },
    onSuccess: () => accountChanged(id),
  })

/**
 * Has no success step: the account itself is not reported as changed, and the caller deals with
 * the reply.
 */
export const useImpersonateAccount = (id: string) =>
  useMutation({
    mutationFn: (body: { reason?: string; user_id?: string }) => impersonateAccount(id, body),
    meta: { failed: 'Logging in as a member failed' },
  })

export const useAddAccountNote = (id: string) =>
  useMutation({
    // Both values travel in one object because mutate accepts a single variable.
    mutationFn: ({ body, pinned }: { body: string; pinned: boolean }) => addAccountNote(id, body, pinned),
    meta: { failed: 'The note could not be added' },
    onSuccess: () => accountChanged(id),
  })

export const usePinAccountNote = (id: string) =>
  useMutation({
    mutationFn: ({ noteId, pinned }: { noteId: string; pinned: boolean }) => pinAccountNote(id, noteId, pinned),
    meta: { failed: 'The note could not be changed' },
    onSuccess: () => accountChanged(id),
  })

export const useDeleteAccountNote = (id: string) =>
  useMutation({
    mutationFn: (noteId: string) => deleteAccountNote(id, noteId),
    meta: { failed: 'The note could not be deleted' },
    // The second argument is what mutate was given, here the note's id; the reply is not needed.
    // The toast comes before the refresh, so it does not wait for it.
    onSuccess: (_nothing, noteId) => {
      toastDeleted('Note deleted', noteId)
      return accountChanged(id)
    },
  })

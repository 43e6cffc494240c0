/*
 * Two mutations on platform users; the rights toggle also runs usersChanged once it succeeds,
 * while the password reset leaves the cached users alone.
 */
import { useMutation } from '@tanstack/react-query'
import { resetUserPassword, updateUser } from '@/lib/admin/api'
import { usersChanged } from '@/lib/admin/cache'
import type { AdminUserRow } from '@/lib/admin/records'

export const useToggleOwner = () =>
  useMutation({
    // Sends the opposite of the flag in the given row, so an outdated row would ask for the state
    // that already holds.
    mutationFn: ({ id, is_super_admin }: AdminUserRow) => updateUser(id, { is_super_admin: !is_super_admin }),
    meta: { failed: 'The platform rights could not be changed' },
    onSuccess: usersChanged,
  })

export const useResetPassword = () =>
  useMutation({
    mutationFn: (id: string) => resetUserPassword(id),
    // The reply holds the password.
    gcTime: 0,
    meta: { failed: 'The password could not be reset' },
  })

import { useCallback } from 'react'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import type { Right } from '@/lib/core/roles'
import { useOrg } from './useOrg'

/** What each right is for; "coach" is the role. */
const SUBJECT = {
  coach: 'what all clients are asked',
  can_edit_training: 'training',
  can_edit_nutrition: 'nutrition',
  can_edit_supplements: 'supplements',
  can_respond_check_ins: 'forms',
  can_manage_clients: 'clients',
} satisfies Partial<Record<Right | 'coach', string>>

/** A right without which an editor is only to look at. */
export type EditingRight = keyof typeof SUBJECT

/** Why this person may look at something, but not save changes of it; null when they may. */
export function useViewOnly(right: EditingRight | null | undefined): string | null {
  const { permissions, isCoach } = useOrg()
  const isAllowed = !right || (right === 'coach' ? isCoach : permissions[right])
  return isAllowed ? null : `You don't have the right to edit ${SUBJECT[right]}, so changes can't be saved.`
}

/** Asked before each change: true for somebody who may only look. They are told why nothing happens. */
export function useRefusal(right: EditingRight | null | undefined): () => boolean {
  const reason = useLatest(useViewOnly(right))
  return useCallback(() => {
    if (reason.current) toast.info('View only', { id: 'view-only', description: reason.current })
    return reason.current !== null
  }, [reason])
}

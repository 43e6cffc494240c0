/*
 * Reads the waiting proposals with a shared query and resolves one with a mutation, which tells
 * the outcome and then ends in approvalResolved.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { resolveAiApproval } from '@/lib/assistant/api'
import { approvalResolved, approvalsQuery } from '@/lib/assistant/cache'

/** The assistant's proposals that wait for the coach's OK. */
export const useAiApprovals = () => useQuery(approvalsQuery)

export const useResolveAiApproval = () =>
  useMutation({
    mutationFn: resolveAiApproval,
    meta: { failed: 'Could not resolve that.' },
    onSuccess: (_, { action, sendsTo, onlyNoted }) => {
      const done = onlyNoted ? 'Marked as useful. Nothing else was changed.' : 'Done.'
      // A rejection passes without a toast. A recipient in sendsTo wins over the wording for
      // onlyNoted.
      if (action !== 'rejected') toast.success(sendsTo ? `Sent to ${sendsTo}` : done)
      return approvalResolved()
    },
  })

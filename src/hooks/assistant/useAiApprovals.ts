import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { resolveAiApproval } from '@/lib/assistant/api'
import { approvalResolved, approvalsQuery } from '@/lib/assistant/cache'
import { errorMessageOr } from '@/lib/assistant/errors'

/** The assistant's proposals that wait for the coach's OK. */
export const useAiApprovals = () => useQuery(approvalsQuery)

export const useResolveAiApproval = () =>
  useMutation({
    mutationFn: resolveAiApproval,
    meta: { silent: true },
    onSuccess: (_, { action }) => {
      if (action !== 'rejected') toast.success('Done.')
      return approvalResolved()
    },
    onError: (error) => toast.error(errorMessageOr(error, 'Could not resolve that.')),
  })

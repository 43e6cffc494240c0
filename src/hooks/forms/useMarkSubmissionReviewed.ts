import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { markSubmissionReviewed } from '@/lib/forms/api'
import { invalidateCheckInQueues } from '@/lib/forms/cache'

const MARKING = { mutationKey: ['mark-submission-reviewed'] }

/** Whether any submission is being marked just now. */
export const useIsMarkingReviewed = () => useIsMutating(MARKING) > 0

/** Closes a submission without a reply. */
export function useMarkSubmissionReviewed() {
  const cache = useQueryClient()
  return useMutation({
    ...MARKING,
    mutationFn: ({ id }: { id: string }) => markSubmissionReviewed(id),
    meta: { failed: 'Failed to mark as reviewed' },
    // Many marked at once are told as one.
    onSuccess: () => void toast.success('Marked as reviewed', { id: 'marked-reviewed' }),
    // Of many, the last one has the lists read again. Nobody waits for that. Of two that end at once neither would be the
    // last one yet.
    onSettled: () => {
      setTimeout(() => cache.isMutating(MARKING) === 0 && invalidateCheckInQueues(cache))
    },
  })
}

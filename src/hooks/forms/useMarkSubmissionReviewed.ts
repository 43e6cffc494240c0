import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { markSubmissionReviewed } from '@/lib/forms/api'
import { submissionsChanged } from '@/lib/forms/cache'

/** Closes a submission without a reply. */
export const useMarkSubmissionReviewed = () =>
  useMutation({
    mutationFn: ({ id }: { id: string }) => markSubmissionReviewed(id),
    meta: { silent: true },
    onSuccess: () => {
      toast.success('Marked as reviewed')
      return submissionsChanged()
    },
    onError: (error) => {
      console.error('Mark reviewed error:', error)
      toast.error('Failed to mark as reviewed')
    },
  })

import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { deleteFormSubmission } from '@/lib/forms/api'
import { submissionDeleted, submissionsOfFormQuery } from '@/lib/forms/cache'

/** What came back for a form, from its clients' own copies too. */
export const useFormSubmissions = (formId: string | null | undefined) => useQuery(submissionsOfFormQuery(formId ?? ''))

export const useDeleteSubmission = () =>
  useMutation({
    mutationFn: deleteFormSubmission,
    meta: { failed: 'Failed to delete submission' },
    onSuccess: () => {
      toast.success('Submission deleted')
      return submissionDeleted()
    },
  })

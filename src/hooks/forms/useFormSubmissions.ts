import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { deleteFormSubmission } from '@/lib/forms/api'
import { submissionDeleted, submissionsOfFormQuery } from '@/lib/forms/cache'
import type { ListedSubmission } from '@/lib/forms/records'

/** What came back for a form, from its clients' own copies too. */
export const useFormSubmissions = (formId: string | null | undefined) => useQuery(submissionsOfFormQuery(formId ?? ''))

export const useDeleteSubmission = () =>
  useMutation({
    mutationFn: ({ id }: Pick<ListedSubmission, 'id' | 'client_id'>) => deleteFormSubmission(id),
    meta: { failed: 'Failed to delete submission' },
    onSuccess: (_nothing, { client_id }) => {
      toast.success('Submission deleted')
      return submissionDeleted(client_id)
    },
  })

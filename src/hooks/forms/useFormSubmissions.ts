import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { isNotFound } from '@/lib/core/apiError'
import { queryClient, refuseUncounted } from '@/lib/core/cache'
import { deleteFormSubmission } from '@/lib/forms/api'
import { goesAlongQuery, submissionDeleted, submissionsOfFormQuery } from '@/lib/forms/cache'
import type { GoesAlong, ListedSubmission } from '@/lib/forms/records'

/** What came back for a form, from its clients' own copies too. */
export const useFormSubmissions = (formId: string | null | undefined) => useQuery(submissionsOfFormQuery(formId ?? ''))

/** What would be deleted along with a submission, for the question before it. */
export const useGoesAlong = (submissionId: string | undefined) => useQuery(goesAlongQuery(submissionId ?? ''))

const countsOf = ({ values, replies_by }: GoesAlong) => ({ values: values.length, replies: replies_by.length })

export const useDeleteSubmission = () =>
  useMutation({
    mutationFn: async ({ id, seen }: Pick<ListedSubmission, 'id' | 'client_id'> & { seen?: GoesAlong }) => {
      const now = await queryClient.fetchQuery(goesAlongQuery(id)).catch((error) => {
        // Perhaps by an earlier try whose answer was lost.
        if (isNotFound(error)) return undefined
        throw error
      })
      refuseUncounted(seen && countsOf(seen), now ? countsOf(now) : {})
      return deleteFormSubmission(id)
    },
    meta: { failed: 'Failed to delete submission' },
    onSuccess: (_nothing, { client_id }) => {
      toast.success('Submission deleted')
      return submissionDeleted(client_id)
    },
  })

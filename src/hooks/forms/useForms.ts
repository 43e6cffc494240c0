import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { deleteForm } from '@/lib/forms/api'
import { answeredFieldsQuery, formCountsQuery, formQuery, formsChanged, formsQuery } from '@/lib/forms/cache'
import type { FormCategory } from '@/lib/forms/records'

/** The organisation whose forms are shown; the platform's own while none is selected. */
export const useFormsOrgId = () => useOrgId() || FALLBACK_ORG_ID

export const useForms = (category?: FormCategory) => useQuery(formsQuery(useFormsOrgId(), category))

export const useFormCounts = () => useQuery(formCountsQuery(useFormsOrgId()))

export const useFormDetail = (formId: string | null | undefined) => useQuery(formQuery(formId ?? ''))

/** The ids of the questions that already have answers, as a set. */
export const useFormAnsweredFields = (formId: string | null | undefined) => useQuery(answeredFieldsQuery(formId ?? ''))

export const useDeleteForm = () =>
  useMutation({
    mutationFn: deleteForm,
    meta: { failed: 'Failed to delete form' },
    onSuccess: () => {
      toast.success('Form deleted')
      return formsChanged()
    },
  })

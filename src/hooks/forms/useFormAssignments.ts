import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { clientCheckInChanged } from '@/lib/client/checkIn/cache'
import { createFormAssignment, deleteFormAssignment } from '@/lib/forms/api'
import { clientFormAssignmentsQuery, formAssignmentsQuery, invalidateFormQueries } from '@/lib/forms/cache'
import type { CheckInFrequency } from '@/lib/forms/records'
import { useFormsOrgId } from './useForms'

/** Which clients owe a template, as it is or as a copy of their own. */
export const useFormAssignments = (formId: string | null | undefined) =>
  useQuery(formAssignmentsQuery(formId ?? '', useFormsOrgId()))

/** What a client has been given, what is due first on top. */
export const useClientFormAssignments = (clientId: string | null | undefined) =>
  useQuery(clientFormAssignmentsQuery(clientId ?? ''))

interface AssignmentRequest {
  formId: string
  clientId: string
  dueDate?: string | null
  checkInDay?: string | null
  checkInFrequency?: CheckInFrequency
  /** A single form on a day, beside the weekly check-in. */
  oneOff?: boolean
  scheduledDate?: string | null
}

/** The caller says that it worked: it knows which form it was, and for when. */
export function useCreateFormAssignment() {
  const orgId = useFormsOrgId()
  return useMutation({
    mutationFn: ({ formId, clientId, dueDate = null, oneOff, scheduledDate, ...rhythm }: AssignmentRequest) =>
      createFormAssignment({
        form_id: formId,
        client_id: clientId,
        org_id: orgId,
        due_date: dueDate,
        check_in_day: rhythm.checkInDay ?? null,
        // Without one the server takes the organisation's.
        ...(rhythm.checkInFrequency && { check_in_frequency: rhythm.checkInFrequency }),
        status: 'pending',
        ...(oneOff && { one_off: true, scheduled_date: scheduledDate ?? dueDate }),
      }),
    meta: { failed: 'Failed to assign form' },
    // It may be their check-in, on whose day weeks can begin.
    onSuccess: (_assignment, { clientId }) => clientCheckInChanged(clientId),
  })
}

export const useDeleteFormAssignment = () =>
  useMutation({
    mutationFn: deleteFormAssignment,
    meta: { failed: 'Failed to remove assignment' },
    onSuccess: () => {
      toast.success('Assignment removed')
      return invalidateFormQueries()
    },
  })

import { useMutation } from '@tanstack/react-query'
import { assignForm, createClientForm } from '@/lib/forms/api'
import { invalidateFormQueries } from '@/lib/forms/cache'

const GIVING = { meta: { failed: 'Failed to assign the form' }, onSuccess: () => invalidateFormQueries() }

/** Gives several clients a copy each of a template. */
export const useAssignForm = () =>
  useMutation({
    ...GIVING,
    mutationFn: ({ formId, ...request }: { formId: string } & Parameters<typeof assignForm>[1]) =>
      assignForm(formId, request),
  })

/** Gives one client a form of their own, from a template or from questions. */
export const useCreateClientForm = () =>
  useMutation({
    ...GIVING,
    mutationFn: ({ clientId, ...request }: { clientId: string } & Parameters<typeof createClientForm>[1]) =>
      createClientForm(clientId, request),
  })

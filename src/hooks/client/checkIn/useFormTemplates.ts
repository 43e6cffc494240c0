import { useQuery } from '@tanstack/react-query'
import { formsQuery } from '@/lib/forms/cache'
import type { Form, FormCategory } from '@/lib/forms/records'

const usable = (forms: Form[]) =>
  forms.filter((form) => form.status !== 'archived').toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? ''))

/** The organisation's forms of a kind that can be given to clients, by name. */
export const useFormTemplates = (orgId: string, category: FormCategory) =>
  useQuery({ ...formsQuery(orgId, category), enabled: Boolean(orgId), select: usable })

import { useQuery } from '@tanstack/react-query'
import { smartFieldsQuery } from '@/lib/forms/library/cache'
import type { FormCategory } from '@/lib/forms/records'

/** The ready-made questions offered for a kind of form, shelf by shelf. */
export const useSmartFieldCategories = (formCategory?: FormCategory) => useQuery(smartFieldsQuery(formCategory))

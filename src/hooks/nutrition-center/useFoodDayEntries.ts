import { useQuery } from '@tanstack/react-query'
import { fetchFoodDayEntries } from '@/lib/nutrition-center/api'

/** What a client ate on one day; idle until both are known. */
export const useFoodDayEntries = (clientId: string | null | undefined, day: string | null | undefined) =>
  useQuery({
    queryKey: ['food-day-entries', clientId, day],
    queryFn: () => fetchFoodDayEntries(clientId as string, day as string),
    enabled: Boolean(clientId && day),
  })

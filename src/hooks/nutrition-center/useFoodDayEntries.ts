import { useQuery } from '@tanstack/react-query'
import { foodDayEntriesQuery } from '@/lib/nutrition-center/cache'

/** What a client ate on one day; idle until both are known. */
export const useFoodDayEntries = (clientId: string | null | undefined, day: string | null | undefined) =>
  useQuery(foodDayEntriesQuery(clientId ?? '', day ?? ''))

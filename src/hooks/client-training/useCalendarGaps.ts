import { useQuery } from '@tanstack/react-query'
import { calendarGapsQuery } from '@/lib/client-training/cache'

/** What a plan's calendar lacks; asked only for a plan that runs on the calendar. */
export const useCalendarGaps = (planId: string | null | undefined, enabled = true) =>
  useQuery({ ...calendarGapsQuery(planId ?? ''), enabled: Boolean(planId) && enabled })

import { weekStartIndex } from '@/lib/base/weekStart'
import { useOrgSettings } from './useOrgSettings'

/** First day of the coach's own weeks: Monday, since only a client has a check-in day. */
export function useCoachWeekStart(orgId: string | null | undefined) {
  return weekStartIndex(useOrgSettings(orgId).data?.weekDisplayCoachView)
}

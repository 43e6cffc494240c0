import { useQuery } from '@tanstack/react-query'
import { checkInInboxQuery, checkInReviewedQuery } from '@/lib/forms/shell/cache'

/** The check-ins still to answer: what the inbox lists and its badge counts. */
export const useCheckInInbox = (orgId: string | null | undefined) => useQuery(checkInInboxQuery(orgId ?? ''))

/** The check-ins that were answered or reviewed, years of them: only for who looks at their list. */
export const useCheckInReviewed = (orgId: string | null | undefined) => useQuery(checkInReviewedQuery(orgId ?? ''))

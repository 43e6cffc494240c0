/*
 * Collects phases, program timeline, week statistics and milestones for one client and lets
 * `trainingStatusParts` turn them into the status. The sources it is built from are returned
 * beside the parts, so a view need not query them again.
 */
import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useCoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { shiftIsoDate } from '@/lib/base/dates'
import { trainingTimelineQuery } from '@/lib/client-training/cache'
import { milestonesQuery } from '@/lib/goals/cache'
import { clientWeekStatsQuery } from '@/lib/training-log/cache'
import { trainingStatusParts } from '@/lib/training-log/trainingStatus'

export type TrainingStatus = ReturnType<typeof useTrainingStatus>

/** Where the client stands in phase, program and block, and what comes next. */
export function useTrainingStatus(clientId: string, orgId?: string) {
  const currentOrgId = useOrgId()
  const today = useClientToday(clientId)
  // An organisation passed in wins over the current one.
  const coaching = useCoachingPhases(clientId, orgId ?? currentOrgId, { includeProjected: true })
  const { phases, currentPhase } = coaching
  // From 7 days back to 26 weeks, or 182 days, ahead.
  const range = { from: shiftIsoDate(today, -7), to: shiftIsoDate(today, 26 * 7) }
  // Weeks and milestones count as empty until loaded and touch neither `isLoading` nor `isFailed`.
  const weeks = useQuery(clientWeekStatsQuery(clientId, range)).data ?? []
  const programs = useQuery(trainingTimelineQuery(clientId))
  const timeline = programs.data
  const milestones = useQuery(milestonesQuery(clientId)).data ?? []
  const parts = trainingStatusParts({ today, currentPhase, timeline, milestones, weeks })
  // A failed refetch doesn't count while an earlier timeline can still be shown.
  const isFailed = coaching.isFailed || (programs.isError && !timeline)
  const isLoading = coaching.isLoading || programs.isLoading
  return { isLoading, isFailed, today, parts, phases, currentPhase, timeline, milestones }
}

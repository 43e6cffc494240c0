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
  const { phases, currentPhase } = useCoachingPhases(clientId, orgId ?? currentOrgId, { includeProjected: true })
  const range = { from: shiftIsoDate(today, -7), to: shiftIsoDate(today, 26 * 7) }
  const weeks = useQuery(clientWeekStatsQuery(clientId, range)).data ?? []
  const timeline = useQuery(trainingTimelineQuery(clientId)).data
  const milestones = useQuery(milestonesQuery(clientId)).data ?? []
  const parts = trainingStatusParts({ today, currentPhase, timeline, milestones, weeks })
  return { today, parts, phases, currentPhase, timeline, milestones }
}

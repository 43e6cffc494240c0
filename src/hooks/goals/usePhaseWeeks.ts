import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import type { IsoDay } from '@/lib/base/dates'
import type { StartTargets } from '@/lib/goals/roadmap/targetRows'
import { targetsForDisplay, weekStatsForDisplay } from '@/lib/nutrition/shownCarbs'
import { clientTargetsQuery, clientWeekStatsQuery } from '@/lib/training-log/cache'
import type { ClientTargets, TargetChange, TargetDay, WeekStats } from '@/lib/training-log/statistics'
import { useClientToday } from './useClientToday'

/** The weeks of a phase, and how the targets moved in it. Nothing is loaded while its card is closed. */
export function usePhaseWeeks(clientId: string, start: IsoDay, end: IsoDay, isOpen: boolean) {
  const today = useClientToday(clientId)
  const range = { from: start, to: end }
  const enabled = isOpen && start <= end
  const basis = useCarbDisplayBasis()
  const shownWeeks = useCallback((stats: WeekStats[]) => weekStatsForDisplay(stats, basis), [basis])
  const shownTargets = useCallback((all: ClientTargets) => targetsForDisplay(all, basis), [basis])
  const weeks = useQuery({ ...clientWeekStatsQuery(clientId, range), select: shownWeeks, enabled })
  const targets = useQuery({ ...clientTargetsQuery(clientId, range), select: shownTargets, enabled })

  const days = targets.data?.days ?? []
  const first = days.find(({ date }) => date === start) ?? days[0]
  // What is scheduled for later in the phase isn't in force yet.
  const latest = days.findLast(({ date }) => date <= end && date <= today) ?? first
  const changes = (targets.data?.weeks ?? [])
    .flatMap((week) => week.changes)
    .filter(({ date }) => date > start && date <= end)
  return {
    weeks,
    targets,
    startTargets: first ? pickTargets(first) : null,
    latestTargets: latest ? pickTargets(latest) : null,
    changesOf: (kind: TargetChange['kind']) => changes.filter((change) => change.kind === kind),
  }
}

/** A phase is told by its goal, also where the day that is read is a refeed. */
const pickTargets = ({ nutrition, nutrition_goal, steps, cardio }: TargetDay): StartTargets => ({
  nutrition: nutrition_goal ?? nutrition,
  steps,
  cardio,
})

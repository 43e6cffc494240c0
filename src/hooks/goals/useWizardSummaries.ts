import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useClientHabits } from '@/hooks/daily-data/useClientHabits'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { pluralize } from '@/lib/base/text'
import { vitalRangeText } from '@/lib/goals/coreVitals'
import { byStart, phaseLabel, phaseStartText } from '@/lib/goals/phases'
import type { GoalsWizardKey } from '@/lib/goals/wizard'
import { formatGoalSummary, parseNutritionGoal } from '@/lib/nutrition/macroStatus'
import { useCardioTarget } from './useCardioTarget'
import { useClientCoreVitals } from './useClientCoreVitals'
import { useClientOverviewGoals } from './useClientOverviewGoals'
import { useClientToday } from './useClientToday'
import { useCoachingPhases } from './useCoachingPhases'
import { useMilestones } from './useMilestones'

/** What the client has of each part of the goals step; an empty text for a part that is still to be done. */
export function useWizardSummaries(clientId: string, orgId: string): Record<GoalsWizardKey, string> {
  const today = useClientToday(clientId)
  const { phases, currentPhase } = useCoachingPhases(clientId, orgId, { includeProjected: true })
  const goal = parseNutritionGoal(useNutritionGoal(clientId).data?.current?.values)
  const basis = useCarbDisplayBasis()
  const { vitals } = useClientCoreVitals(clientId, orgId)
  const { summary: cardio } = useCardioTarget(clientId, orgId)
  const { habits } = useClientHabits(clientId, orgId)
  const milestones = useMilestones(clientId).data ?? []
  const otherGoals = useClientOverviewGoals(clientId).data ?? []
  const planned = phases.filter(({ status }) => status === 'projected').toSorted(byStart)[0]

  return {
    ph: currentPhase
      ? `${phaseLabel(currentPhase)} · ${phaseStartText(currentPhase, today)}`
      : planned
        ? `Planned: ${phaseLabel(planned)}`
        : '',
    ng: goal ? formatGoalSummary(goal, basis) : '',
    vt: vitals.map((vital) => `${vital.label} ${vitalRangeText(vital)}`).join(' · '),
    cd: cardio ?? '',
    hb: habits.map(({ name }) => name).join(', '),
    ms: milestones.map(({ name, date }) => `${name} · ${formatMonthDay(date)}`).join(', '),
    og: otherGoals.length > 0 ? pluralize(otherGoals.length, 'goal') : '',
  }
}

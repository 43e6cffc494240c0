import { useState } from 'react'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useSentAgainst } from '@/hooks/editing/useSentAgainst'
import { isSameValue } from '@/lib/base/sameValue'
import { isUnanswered } from '@/lib/core/request'
import { isPhaseRunComplete } from '@/lib/goals/phaseChanges'
import { type CoachingPhase, plannedChangesOf } from '@/lib/goals/phases'
import { useClientToday } from './useClientToday'
import type { CoachingPhases } from './useCoachingPhases'

/** A planned phase that is being started: from when, and with which changes. Mount it anew for each phase. */
export function usePhaseActivation(clientId: string, phase: CoachingPhase, phases: CoachingPhases) {
  const { activatePhase } = phases
  const today = useClientToday(clientId)
  const [planned] = useState(() => plannedChangesOf(phase))
  const [changes, setChanges] = useTypedState('changes', planned)
  const [chosenDate, setStartDate] = useTypedState<string | null>('chosenDate', null)
  const [replaces, holdReplaced] = useSentAgainst(phases.currentPhase?.id ?? null)
  const startDate = chosenDate ?? today
  return {
    startDate,
    setStartDate,
    changes,
    setChanges,
    isDirty: chosenDate !== null || !isSameValue(changes, planned),
    isComplete: isPhaseRunComplete(changes),
    isPending: activatePhase.isPending,
    activate: () =>
      activatePhase.mutateAsync({ phaseId: phase.id, startDate, changes, replaces }).catch((error) => {
        if (isUnanswered(error)) holdReplaced()
        throw error
      }),
  }
}

/*
 * Prepares the start of a planned phase: its changes can be edited and its date chosen before it
 * is activated. The request carries the ids of the goal and phase in force, so that it says what
 * it replaces.
 */
import { useState } from 'react'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useSentAgainst } from '@/hooks/editing/useSentAgainst'
import { isSameValue } from '@/lib/base/sameValue'
import { isUnanswered } from '@/lib/core/apiError'
import { isPhaseRunComplete } from '@/lib/goals/phaseChanges'
import { type CoachingPhase, phasesReplacedText, plannedChangesOf } from '@/lib/goals/phases'
import { useClientToday } from './useClientToday'
import type { CoachingPhases } from './useCoachingPhases'

/** A planned phase that is being started: from when, and with which changes. Mount it anew for each phase. */
export function usePhaseActivation(clientId: string, phase: CoachingPhase, phases: CoachingPhases) {
  const { activatePhase } = phases
  const today = useClientToday(clientId)
  // Computed once per mount, so a reload of the phase doesn't move the base that isDirty compares
  // with. This is also why another phase needs a new mount.
  const [planned] = useState(() => plannedChangesOf(phase))
  const [changes, setChanges] = useTypedState('changes', planned)
  const [chosenDate, setStartDate] = useTypedState<string | null>('chosenDate', null)
  const goal = useNutritionGoal(clientId)
  const [inForce, holdInForce] = useSentAgainst({
    phaseId: phases.currentPhase?.id ?? null,
    goalId: goal.data?.current?.id ?? null,
  })
  // An emptied date stays '' here, while replacedText reckons with today in that case.
  const startDate = chosenDate ?? today
  return {
    startDate,
    setStartDate,
    replacedText: phasesReplacedText(phases.phases, startDate || today, today),
    changes,
    setChanges,
    isDirty: chosenDate !== null || !isSameValue(changes, planned),
    isComplete: isPhaseRunComplete(changes),
    isPending: activatePhase.isPending,
    activate: () => {
      // Goal first, then phase, in the order that useNewPhase sends. The goal is null unless the
      // changes bring a new one.
      const replaces = [changes.nutrition_goal ? inForce.goalId : null, inForce.phaseId]
      return activatePhase.mutateAsync({ phaseId: phase.id, startDate, changes, replaces }).catch((error) => {
        // The ids are held only when the request got no answer; the error still reaches the
        // caller.
        if (isUnanswered(error)) holdInForce()
        throw error
      })
    },
  }
}

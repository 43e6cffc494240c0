/*
 * Saves edits to a coaching phase, confirms them in a toast and then reports the client's phases
 * as changed.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { updateCoachingPhase } from '@/lib/goals/api'
import { coachingPhasesChanged } from '@/lib/goals/cache'
import { staysBehindText } from '@/lib/goals/phaseStays'
import type { PhaseEdit } from '@/lib/goals/phases'

export const useEditPhase = (clientId: string) =>
  useMutation({
    mutationFn: ({ phaseId, changes }: { phaseId: string; changes: PhaseEdit }) =>
      updateCoachingPhase(phaseId, changes),
    meta: { title: 'Error', failed: 'Failed to update the phase' },
    onSuccess: (phase, { changes }) => {
      // A start date that is sent at all counts as a move; it isn't compared with the old one.
      const isMoved = changes.start_date !== undefined
      toast.success('Phase updated', { description: (isMoved && staysBehindText(phase)) || undefined })
      // Returned so that the mutation also waits for a promise from here before it counts as done.
      return coachingPhasesChanged(clientId)
    },
  })

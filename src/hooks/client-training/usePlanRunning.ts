/*
 * Offers two writes on one client's plan: changing what progressions are counted per, and placing
 * a rotation's workouts on the calendar. Each success handler shows a toast and returns its cache
 * refresh, so React Query keeps the mutation pending until that has settled.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { toSundayIndex } from '@/lib/client-training/activities/repeat'
import { rotateClientPlan, updateClientPlan } from '@/lib/client-training/api'
import { clientPlansChanged, clientSessionsChanged } from '@/lib/client-training/cache'
import type { ProgressionBasis } from '@/lib/program/records'
import type { RotationPlan } from '@/lib/program/rotation'

/** What the calendar changes about the way a client's plan runs. */
export function usePlanRunning(clientId: string, planId: string | null) {
  const changeBasis = useMutation({
    meta: { title: 'Error', failed: 'Failed to change the Progressions basis' },
    // The `!` holds only at compile time: neither mutation may be run while `planId` is null.
    mutationFn: (progression_basis: ProgressionBasis) => updateClientPlan(planId!, { progression_basis }),
    onSuccess: (_, basis) => {
      toast.success(`Progressions per ${basis}`)
      return clientPlansChanged(clientId)
    },
  })
  const rotate = useMutation({
    meta: { title: 'Error', failed: 'Failed to place the workouts' },
    // Every call asks the server to replace, and the caller has no say in it. The days keep the
    // order in which they were given.
    mutationFn: ({ phaseId, workoutIds, dayIndexes, fromWeek, toWeek }: RotationPlan) =>
      rotateClientPlan(planId!, {
        phase_id: phaseId,
        workout_ids: workoutIds,
        days: dayIndexes.map(toSundayIndex),
        from_week: fromWeek,
        to_week: toWeek,
        replace: true,
      }),
    onSuccess: ({ slots_created }) => {
      toast.success('Workouts placed', { description: `${pluralize(slots_created, 'workout')} on the calendar` })
      return clientSessionsChanged(clientId)
    },
  })
  return { changeBasis, rotate }
}

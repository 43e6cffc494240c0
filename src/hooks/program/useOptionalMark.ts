/*
 * Stores whether a workout counts in its phase's rotation, then brings the lists up to date. The
 * returned `mutate` asks `refuses` first and sends nothing when that says yes.
 */
import { useMutation } from '@tanstack/react-query'
import { useRefusal } from '@/hooks/core/useViewOnly'
import { toast } from '@/hooks/toast'
import { phaseWorkoutsChanged } from '@/lib/program/cache'
import { updateWorkoutSession } from '@/lib/workout/api'

export interface OptionalMark {
  id: string
  is_optional: boolean
}

/** Takes a workout out of its phase's rotation, or back into it. It is pending until the lists show the mark. */
export function useOptionalMark(onMarked?: (mark: OptionalMark) => unknown) {
  const refuses = useRefusal('can_edit_training')
  const marking = useMutation({
    meta: { title: 'Error', failed: 'Could not update the workout' },
    mutationFn: ({ id, is_optional }: OptionalMark) => updateWorkoutSession(id, { is_optional }),
    onSuccess: async (_, mark) => {
      if (mark.is_optional) {
        toast.success('Marked Optional', {
          description: 'Not part of the rotation: never next session, never missed.',
        })
      } else toast.success('Back in the rotation')
      // The mutation stays pending until this promise is done, so the host's own refresh and that
      // of the phase lists both have to be awaited here.
      await Promise.all([onMarked?.(mark), phaseWorkoutsChanged()])
    },
  })
  return { ...marking, mutate: (mark: OptionalMark) => void (refuses() || marking.mutate(mark)) }
}

/*
 * Offers three mutations on library exercises: deleting one, deleting several and dropping an
 * organisation's override. Each sends its request, confirms it in a toast and then reports the
 * change to the exercise cache for the current organisation. The texts for a failure travel in
 * `meta`, so no mutation handles errors here.
 */
import { useMutation } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { bulkDeleteExercises, deleteExercise, deleteExerciseOverride } from '@/lib/exercises/api'
import { exercisesChanged } from '@/lib/exercises/cache'
import type { MergedExercise } from '@/lib/exercises/records'

/** Taking exercises out of the library, and customised ones back to what the platform says. */
export function useExerciseChanges() {
  const orgId = useOrgId()

  const remove = useMutation({
    mutationFn: (exercise: MergedExercise) => deleteExercise(exercise.id),
    meta: { title: 'Error', failed: 'Failed to delete exercise' },
    onSuccess: (_, { name }) => {
      toast.success('Deleted', { description: `${name} has been deleted` })
      return exercisesChanged(orgId)
    },
  })

  const removeMany = useMutation({
    mutationFn: (ids: string[]) => bulkDeleteExercises(ids),
    meta: { title: 'Error', failed: 'Failed to delete exercises' },
    // The number told is the one the request answers with, not the count of ids sent.
    onSuccess: (archived) => {
      toast.success('Deleted', { description: `${pluralize(archived, 'exercise')} deleted` })
      return exercisesChanged(orgId)
    },
  })

  const reset = useMutation({
    // The override is addressed by exercise and organisation; `override_id` only tells that there
    // is one.
    mutationFn: (exercise: MergedExercise) => deleteExerciseOverride(exercise.id, orgId),
    meta: { title: 'Error', failed: 'Failed to reset exercise' },
    onSuccess: (_, { name }) => {
      toast.success('Reset Complete', { description: `${name} has been reset to platform defaults` })
      // Returned, because React Query waits for a promise from `onSuccess` before the mutation
      // counts as done.
      return exercisesChanged(orgId)
    },
  })

  return { remove, removeMany, reset, canReset: (exercise: MergedExercise) => Boolean(exercise.override_id && orgId) }
}

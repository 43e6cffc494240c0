import { useMutation, useQuery } from '@tanstack/react-query'
import { saveWorkoutSessionTags } from '@/lib/workout/api'
import { workoutTagsChanged, workoutTagsQuery } from '@/lib/workout/cache'

/** The ids of a workout's tags. Save them only once `isLoaded`: a list not read yet is empty. */
export function useWorkoutTags(workoutId?: string | null) {
  const { data, isLoading, isSuccess } = useQuery(workoutTagsQuery(workoutId))
  const { mutateAsync, isPending } = useMutation({
    mutationFn: ([id, tagIds]: [workoutId: string, tagIds: string[]]) => saveWorkoutSessionTags(id, tagIds),
    meta: { silent: true },
    onSuccess: (_, [id]) => void workoutTagsChanged(id),
  })
  return {
    tagIds: data ?? [],
    isLoading,
    isLoaded: isSuccess,
    /** Takes the id too: a first save makes it. */
    saveTags: (id: string, tagIds: string[]) => mutateAsync([id, tagIds]),
    isSaving: isPending,
  }
}

/*
 * Hands the shared tag hook a workout's query, save call and change callback; the id may be
 * missing.
 */
import { useTagIds } from '@/hooks/tags/useTagIds'
import { saveWorkoutSessionTags } from '@/lib/workout/api'
import { workoutTagsChanged, workoutTagsQuery } from '@/lib/workout/cache'

export const useWorkoutTags = (workoutId?: string | null) =>
  useTagIds({ query: workoutTagsQuery(workoutId), save: saveWorkoutSessionTags, changed: workoutTagsChanged })

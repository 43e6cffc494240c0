/*
 * Reads and saves the feedback questions of the current organisation. A save tells
 * `feedbackConfigChanged` about the organisation, which ties it back to the query that the reading
 * hook uses.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { saveDefaultPostWorkoutFeedbackConfig } from '@/lib/training-log/api'
import { feedbackConfigChanged, feedbackConfigQuery } from '@/lib/training-log/cache'
import type { FeedbackQuestion, PostWorkoutFeedbackConfig } from '@/lib/training-log/feedback'

/** The questions that the current organisation asks after a workout. */
export function usePostWorkoutFeedbackConfig() {
  const orgId = useOrgId()
  return useQuery(feedbackConfigQuery(orgId))
}

export function useSavePostWorkoutFeedbackConfig() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: async ({
      questions,
      before,
    }: {
      questions: FeedbackQuestion[]
      before?: PostWorkoutFeedbackConfig | null
    }) => {
      // Thrown in here, a missing organisation becomes a failed mutation instead of breaking the
      // render.
      if (!orgId) throw new Error('No org')
      return saveDefaultPostWorkoutFeedbackConfig(orgId, questions, before)
    },
    meta: { title: 'Error', failed: 'Failed to save the feedback settings' },
    // The toast comes first; a promise returned from here keeps the mutation pending until it
    // settles.
    onSuccess: () => {
      toast.success('Saved', { description: 'Post-workout feedback settings updated.' })
      return feedbackConfigChanged(orgId)
    },
  })
}

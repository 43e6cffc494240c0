import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrg } from '@/hooks/core/useOrg'
import { toast } from '@/hooks/toast'
import { saveDefaultPostWorkoutFeedbackConfig } from '@/lib/training-log/api'
import { feedbackConfigChanged, feedbackConfigQuery } from '@/lib/training-log/cache'
import type { FeedbackQuestion } from '@/lib/training-log/feedback'

/** The questions that the current organisation asks after a workout. */
export function usePostWorkoutFeedbackConfig() {
  const { currentOrg } = useOrg()
  return useQuery(feedbackConfigQuery(currentOrg?.id ?? ''))
}

export function useSavePostWorkoutFeedbackConfig() {
  const orgId = useOrg().currentOrg?.id
  return useMutation({
    mutationFn: async (questions: FeedbackQuestion[]) => {
      if (!orgId) throw new Error('No org')
      return saveDefaultPostWorkoutFeedbackConfig(orgId, questions)
    },
    meta: { silent: true },
    onSuccess: () => {
      toast({ title: 'Saved', description: 'Post-workout feedback settings updated.' })
      return feedbackConfigChanged(orgId as string)
    },
    onError: (error) => toast({ title: 'Error', description: error.message, variant: 'destructive' }),
  })
}

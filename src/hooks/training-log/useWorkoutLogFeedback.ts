/*
 * Polls the coaches' feedback on one log and offers three mutations on it: save a comment, remove
 * it, and toggle a reaction. Their answers all go through the same `onSuccess`, which updates the
 * cached feedback of the log and then reports the change for the whole client.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import {
  commentOnWorkoutLog,
  deleteWorkoutLogComment,
  FEEDBACK_POLL_MS,
  reactToWorkoutLog,
} from '@/lib/training-log/api'
import { logFeedbackChanged, setWorkoutLogFeedback, workoutLogFeedbackQuery } from '@/lib/training-log/cache'
import type { WorkoutLogFeedback } from '@/lib/training-log/records'

/** What coaches said about a log: read again every few seconds while the page is in front. */
export function useWorkoutLogFeedback(workoutLogId: string, clientId: string) {
  const feedback = useQuery({ ...workoutLogFeedbackQuery(workoutLogId), refetchInterval: FEEDBACK_POLL_MS })
  // The mutation stays pending until the answer is in the cache, so the change needn't wait for
  // the next poll. The report for the client is not waited for.
  const onSuccess = async (answer: Partial<WorkoutLogFeedback>) => {
    await setWorkoutLogFeedback(workoutLogId, answer)
    void logFeedbackChanged(clientId)
  }
  const saveComment = useMutation({
    mutationFn: (body: string) => commentOnWorkoutLog(workoutLogId, body),
    meta: { failed: 'The comment could not be saved.' },
    onSuccess,
  })
  const removeComment = useMutation({
    mutationFn: () => deleteWorkoutLogComment(workoutLogId),
    meta: { failed: 'The comment could not be deleted.' },
    onSuccess: (answer) => {
      toastDeleted('Comment deleted', workoutLogId)
      return onSuccess(answer)
    },
  })
  const react = useMutation({
    mutationFn: (emoji: string) => {
      // Only one's own reaction with the same emoji counts: if it is there, false is sent,
      // otherwise true. Before the feedback has loaded, a reaction is sent as given.
      const isGiven = feedback.data?.reactions.some((one) => one.mine && one.emoji === emoji)
      return reactToWorkoutLog(workoutLogId, emoji, !isGiven)
    },
    meta: { failed: 'The reaction could not be saved.' },
    onSuccess,
  })
  return { feedback, saveComment, removeComment, react }
}

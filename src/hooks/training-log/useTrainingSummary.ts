/*
 * Sums up a client's logs together with the scale questions of the organisation's feedback
 * settings. Logs, questions, the client's today and the start of the week are all inputs of one
 * memo, so the returned object changes only when one of them does.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { fromIsoDate } from '@/lib/base/dates'
import { clientWorkoutLogsQuery } from '@/lib/training-log/cache'
import type { FeedbackQuestion } from '@/lib/training-log/feedback'
import { EMPTY_TRAINING_SUMMARY, trainingSummaryOf } from '@/lib/training-log/trainingSummary'
import { usePostWorkoutFeedbackConfig } from './usePostWorkoutFeedbackConfig'

/**
 * Shared, because `useClientTrainingData` has the questions among its memo dependencies: a new
 * empty array would make it work everything out again.
 */
const NO_QUESTIONS: FeedbackQuestion[] = []

/**
 * Of an enabled scale, a disabled scale and an enabled question of another type, only the first
 * stays.
 */
const scalesOf = (questions: FeedbackQuestion[] | undefined) =>
  questions?.filter((question) => question.enabled && question.type === 'scale') ?? NO_QUESTIONS

/** How often a client trained of late and how it felt, with the questions that asked for it. */
export function useTrainingSummary(clientId: string) {
  const logs = useQuery(clientWorkoutLogsQuery(clientId)).data
  const questions = usePostWorkoutFeedbackConfig().data?.questions_json
  const today = useClientToday(clientId)
  const { weekStartsOn } = useClientWeekDisplay(clientId, useOrgId())
  return useMemo(() => {
    const feedbackQuestions = scalesOf(questions)
    // Without logs the summary is empty, but the questions are still returned.
    const summary = logs
      ? trainingSummaryOf(logs, feedbackQuestions, fromIsoDate(today), weekStartsOn)
      : EMPTY_TRAINING_SUMMARY
    return { ...summary, feedbackQuestions }
  }, [logs, questions, today, weekStartsOn])
}

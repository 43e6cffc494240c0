import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import {
  fetchClientTargets,
  fetchClientVolume,
  fetchClientWeekStats,
  fetchClientWorkoutLogs,
  fetchExerciseRecords,
  fetchPostWorkoutFeedbackConfig,
} from './api'
import { normalizeFeedbackQuestions } from './feedback'
import type { DayRange } from './targets'

const trainingLogKeys = {
  logs: (clientId: string) => ['workout-logs', clientId] as const,
  history: (clientId: string) => ['workout-progressions', clientId] as const,
  summary: (clientId: string) => ['training-summary', clientId] as const,
  feedback: (logId: string) => ['workout-log-feedback', logId] as const,
  feedbackConfig: (orgId: string) => ['post-workout-feedback-config', orgId] as const,
  weekStats: (clientId: string, from: string, to: string) => ['week-stats', clientId, from, to] as const,
  volume: (clientId: string, from: string, to: string) => ['week-stats-volume', clientId, from, to] as const,
  allTargets: (clientId: string) => ['client-targets', clientId] as const,
  targets: (clientId: string, from: string, to: string) => ['client-targets', clientId, from, to] as const,
  records: (clientId: string) => ['exercise-records', clientId] as const,
}

export const clientWorkoutLogsQuery = (clientId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.logs(clientId),
    queryFn: ({ signal }) => fetchClientWorkoutLogs(clientId, undefined, signal),
    enabled: Boolean(clientId),
  })

export const clientWeekStatsQuery = (clientId: string, { from, to }: DayRange) =>
  queryOptions({
    queryKey: trainingLogKeys.weekStats(clientId, from, to),
    queryFn: ({ signal }) => fetchClientWeekStats(clientId, from, to, signal),
    enabled: Boolean(clientId),
  })

export const clientVolumeQuery = (clientId: string, { from, to }: DayRange) =>
  queryOptions({
    queryKey: trainingLogKeys.volume(clientId, from, to),
    queryFn: ({ signal }) => fetchClientVolume(clientId, from, to, signal),
    enabled: Boolean(clientId),
  })

export const clientTargetsQuery = (clientId: string, { from, to }: DayRange) =>
  queryOptions({
    queryKey: trainingLogKeys.targets(clientId, from, to),
    queryFn: ({ signal }) => fetchClientTargets(clientId, { from, to }, signal),
    enabled: Boolean(clientId),
  })

export const exerciseRecordsQuery = (clientId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.records(clientId),
    queryFn: () => fetchExerciseRecords(clientId),
    enabled: Boolean(clientId),
  })

/** The questions as every reader sees them; null without an organisation or a saved list. */
export const feedbackConfigQuery = (orgId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.feedbackConfig(orgId),
    queryFn: async () => {
      const config = await fetchPostWorkoutFeedbackConfig(orgId)
      if (!config || !Array.isArray(config.questions_json)) return config
      return { ...config, questions_json: normalizeFeedbackQuestions(config.questions_json) }
    },
    enabled: Boolean(orgId),
  })

/** A workout was logged or a log was changed: statistics, records, history and calendar of the client follow. */
export function workoutLogsChanged(clientId: string) {
  return queryClient.invalidateQueries({ predicate: ({ queryKey }) => queryKey.includes(clientId) })
}

/** The coach commented on a log or reacted to it: the history and the calendar mark that. */
export function logFeedbackChanged(clientId: string) {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: trainingLogKeys.history(clientId) }),
    queryClient.invalidateQueries({ queryKey: ['client-sessions'] }),
  ])
}

export function feedbackConfigChanged(orgId: string) {
  return queryClient.invalidateQueries({ queryKey: trainingLogKeys.feedbackConfig(orgId) })
}

/** A target changed, now or from a later day on; without a client, of every client. */
export function targetsChanged(clientId?: string) {
  return queryClient.invalidateQueries({
    queryKey: clientId ? trainingLogKeys.allTargets(clientId) : ['client-targets'],
  })
}

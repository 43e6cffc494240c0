import { queryOptions } from '@tanstack/react-query'
import { type DayRange, subtractWeeks } from '@/lib/base/dates'
import { clientQuery } from '@/lib/client/cache'
import { clientFiguresChanged } from '@/lib/client/figures/cache'
import { isNotFound } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { fetchExerciseNames } from '@/lib/exercises/api'
import { coachedClientsChanged } from '@/lib/home/cache'
import { weekGlanceKey } from '@/lib/progress/glance/key'
import { orgSettingsQuery } from '@/lib/settings/shell/cache'
import { fetchWorkoutSessions } from '@/lib/workout/api'
import { workoutSessionQuery } from '@/lib/workout/cache'
import {
  fetchCardioSamples,
  fetchClientPhaseStats,
  fetchClientTargetHistory,
  fetchClientTargets,
  fetchClientVolume,
  fetchClientWeekStats,
  fetchClientWorkoutLogs,
  fetchExerciseRecordSessions,
  fetchExerciseRecords,
  fetchPostWorkoutFeedbackConfig,
  fetchWorkoutLogFeedback,
} from './api'
import { normalizeFeedbackQuestions } from './feedback'
import { loggedWorkoutIds, unnamedExerciseIds } from './history'
import { weightUnitLabel } from './loads'
import type { WorkoutLog, WorkoutLogFeedback } from './records'
import type { TargetHistoryKind } from './statistics'

const trainingLogKeys = {
  logs: (clientId: string) => ['workout-logs', clientId] as const,
  details: (clientId: string) => ['workout-log-details', clientId] as const,
  feedback: (logId: string) => ['workout-log-feedback', logId] as const,
  feedbackConfig: (orgId: string) => ['post-workout-feedback-config', orgId] as const,
  weekStats: (clientId: string, from: string, to: string) => ['week-stats', clientId, from, to] as const,
  allWeekStats: (clientId: string) => ['week-stats', clientId] as const,
  phaseStats: (clientId: string) => ['week-stats-phases', clientId] as const,
  volume: (clientId: string, from: string, to: string) => ['week-stats-volume', clientId, from, to] as const,
  allTargets: (clientId: string) => ['client-targets', clientId] as const,
  targetHistory: (clientId: string, kind: TargetHistoryKind) => ['client-targets', clientId, 'history', kind] as const,
  targets: (clientId: string, from: string, to: string) => ['client-targets', clientId, from, to] as const,
  records: (clientId: string) => ['exercise-records', clientId] as const,
  recordSessions: (clientId: string, exerciseId: string) => ['exercise-record-sessions', clientId, exerciseId] as const,
  samples: (logId: string) => ['cardio-samples', logId] as const,
}

export const clientWorkoutLogsQuery = (clientId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.logs(clientId),
    queryFn: ({ signal }) => fetchClientWorkoutLogs(clientId, undefined, signal),
    enabled: Boolean(clientId),
  })

const RECENT_WEEKS = 16

/**
 * What the logs don't tell: the stored workouts logged of late, as far as they still exist, and missing names of
 * exercises. There may be a hundred older workouts: each of these is read when it is opened.
 */
export function logDetailsQuery(clientId: string, logs: WorkoutLog[]) {
  const since = subtractWeeks(new Date(), RECENT_WEEKS).toISOString()
  const workoutIds = loggedWorkoutIds(logs.filter((log) => (log.completed_at ?? log.created_at) >= since)).sort()
  const exerciseIds = unnamedExerciseIds(logs)
  return queryOptions({
    queryKey: [...trainingLogKeys.details(clientId), ...workoutIds, ...exerciseIds] as const,
    queryFn: async () => {
      const [names, ...found] = await Promise.all([fetchExerciseNames(exerciseIds), ...workoutIds.map(findWorkout)])
      return { names, workouts: found.filter((workout) => workout !== null) }
    },
    enabled: workoutIds.length + exerciseIds.length > 0,
  })
}

/** The logs as they are now: a request under way may have been answered before the last save. */
export async function readWorkoutLogs(clientId: string) {
  const query = clientWorkoutLogsQuery(clientId)
  await queryClient.cancelQueries({ queryKey: query.queryKey })
  return queryClient.fetchQuery({ ...query, staleTime: 0 })
}

/** The logs as last read; none before that. */
export const knownWorkoutLogs = (clientId: string) =>
  queryClient.getQueryData(clientWorkoutLogsQuery(clientId).queryKey) ?? []

/** In which a client's loads are typed: the client's own unit, else the organisation's. */
export async function readLoadUnit(clientId: string) {
  const { unit_system, org_id } = await queryClient.ensureQueryData(clientQuery(clientId))
  return weightUnitLabel(unit_system || (await queryClient.ensureQueryData(orgSettingsQuery(org_id))).unitSystem)
}

/** A workout that was logged. Workouts are large and change seldom, logs change often. */
export const loggedWorkoutQuery = (id: string) => ({ ...workoutSessionQuery(id), staleTime: 5 * 60_000 })

/** Null for a workout that is gone. */
export const findWorkout = (id: string) =>
  queryClient.fetchQuery(loggedWorkoutQuery(id)).then(
    ({ session }) => session,
    (error) => {
      if (isNotFound(error)) return null
      throw error
    },
  )

/** How many cardio workouts these plans of the client hold. A plan that can't be read counts none. */
export const activeCardioQuery = (clientId: string, orgId: string, planIds: string[]) =>
  queryOptions({
    queryKey: ['training-widget-active-cardio', clientId, orgId, planIds.join(',')] as const,
    queryFn: async ({ signal }) => {
      const ofPlan = (clientPlanId: string) =>
        fetchWorkoutSessions(orgId, { clientPlanId, type: 'cardio' }, signal).catch(() => [])
      return (await Promise.all(planIds.map(ofPlan))).flat().length
    },
    enabled: Boolean(clientId && orgId) && planIds.length > 0,
  })

export const clientWeekStatsQuery = (clientId: string, { from, to }: DayRange) =>
  queryOptions({
    queryKey: trainingLogKeys.weekStats(clientId, from, to),
    queryFn: ({ signal }) => fetchClientWeekStats(clientId, from, to, signal),
    enabled: Boolean(clientId),
  })

export const clientPhaseStatsQuery = (clientId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.phaseStats(clientId),
    queryFn: () => fetchClientPhaseStats(clientId),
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

export const targetHistoryQuery = (clientId: string, kind: TargetHistoryKind) =>
  queryOptions({
    queryKey: trainingLogKeys.targetHistory(clientId, kind),
    queryFn: async () => (await fetchClientTargetHistory(clientId, kind)).history,
    enabled: Boolean(clientId),
  })

export const exerciseRecordsQuery = (clientId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.records(clientId),
    queryFn: () => fetchExerciseRecords(clientId),
    enabled: Boolean(clientId),
  })

export const exerciseRecordSessionsQuery = (clientId: string, exerciseId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.recordSessions(clientId, exerciseId),
    queryFn: () => fetchExerciseRecordSessions(clientId, exerciseId),
    enabled: Boolean(clientId && exerciseId),
  })

/** A recording never changes. */
export const cardioSamplesQuery = (logId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.samples(logId),
    queryFn: () => fetchCardioSamples(logId),
    enabled: Boolean(logId),
    staleTime: Number.POSITIVE_INFINITY,
  })

export const workoutLogFeedbackQuery = (logId: string) =>
  queryOptions({
    queryKey: trainingLogKeys.feedback(logId),
    queryFn: () => fetchWorkoutLogFeedback(logId),
    enabled: Boolean(logId),
  })

/** What the server answered to a comment or a reaction, shown at once. A poll under way would bring the older state. */
export async function setWorkoutLogFeedback(logId: string, change: Partial<WorkoutLogFeedback>) {
  const { queryKey } = workoutLogFeedbackQuery(logId)
  await queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(queryKey, (before) => ({
    ...(before ?? { workout_log_id: logId, comment: null, reactions: [] }),
    ...change,
  }))
}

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
export const workoutLogsChanged = (clientId: string) => clientFiguresChanged(clientId)

/** The coach commented on a log or reacted to it: the history and the calendar mark that. */
export function logFeedbackChanged(clientId: string) {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: trainingLogKeys.logs(clientId) }),
    queryClient.invalidateQueries({ queryKey: ['client-sessions'] }),
  ])
}

export function feedbackConfigChanged(orgId: string) {
  return queryClient.invalidateQueries({ queryKey: trainingLogKeys.feedbackConfig(orgId) })
}

/** The figures of a client's weeks and phases follow from something that changed; without a client, of every client. */
export function weekStatsChanged(clientId?: string) {
  coachedClientsChanged()
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: clientId ? trainingLogKeys.allWeekStats(clientId) : ['week-stats'] }),
    queryClient.invalidateQueries({
      queryKey: clientId ? trainingLogKeys.phaseStats(clientId) : ['week-stats-phases'],
    }),
    queryClient.invalidateQueries({ queryKey: weekGlanceKey(clientId) }),
  ])
}

/** A target changed, now or from a later day on; without a client, of every client. Weeks are measured against it. */
export const targetsChanged = (clientId?: string) =>
  Promise.all([
    queryClient.invalidateQueries({
      queryKey: clientId ? trainingLogKeys.allTargets(clientId) : ['client-targets'],
    }),
    weekStatsChanged(clientId),
  ])

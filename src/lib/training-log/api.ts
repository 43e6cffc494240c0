import type { DayRange } from '@/lib/base/dates'
import { changesSince, LAST_WINS } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPost, apiPut, path } from '@/lib/core/request'
import type { FeedbackQuestion, PostWorkoutFeedbackConfig } from './feedback'
import {
  type CardioSample,
  type ExerciseRecordSessions,
  type ExerciseRecords,
  normalizeSetLog,
  type SetLog,
  type SetLogInput,
  type StoredSetLog,
  type WorkoutLog,
  type WorkoutLogCompletion,
  type WorkoutLogFeedback,
  type WorkoutLogInput,
} from './records'
import type { ClientTargets, ClientVolume, PhaseStats, TargetHistory, TargetHistoryKind, WeekStats } from './statistics'
import { mergeTargetChunks, mergeWeeks, rangeChunks } from './targets'

/** How often the feedback of an open log is read again while the page is visible. */
export const FEEDBACK_POLL_MS = 5000

type StoredWorkoutLog = Omit<WorkoutLog, 'set_logs'> & { set_logs?: StoredSetLog[] }

/** The client's logs, newest first: all of them, or the first `limit`. */
export async function fetchClientWorkoutLogs(
  clientId: string,
  limit?: number,
  signal?: AbortSignal,
): Promise<WorkoutLog[]> {
  const query = limit ? { limit: String(limit) } : undefined
  const { data } = await apiGet<StoredWorkoutLog[]>(path`/clients/${clientId}/workout-logs`, query, { signal })
  return data.map((log) => ({ ...log, set_logs: (log.set_logs ?? []).map(normalizeSetLog) }))
}

/**
 * Creates the log, or updates the one with that id. A session has one log: for a second one the server
 * refuses and names the first in `existing_workout_log_id`, at the top level of the reply. Notes need `was`: the client
 * may have written some meanwhile.
 */
export async function createWorkoutLog(log: WorkoutLogInput, was: object | null = LAST_WINS): Promise<WorkoutLog> {
  return (await apiPost<WorkoutLog>('/workout-logs', { ...log, was })).data
}

export async function completeWorkoutLog(
  logId: string,
  completion: WorkoutLogCompletion,
  was: object | null = LAST_WINS,
): Promise<WorkoutLog> {
  return (await apiPost<WorkoutLog>(path`/workout-logs/${logId}/complete`, { ...completion, was })).data
}

export async function saveWorkoutSetLogs(logId: string, sets: SetLogInput[]): Promise<SetLog[]> {
  return (await apiPost<SetLog[]>(path`/workout-logs/${logId}/set-logs`, { set_logs: sets, was: LAST_WINS })).data
}

export async function deleteWorkoutSetLogs(logId: string, setIds: string[]): Promise<unknown> {
  return (await apiPost(path`/workout-logs/${logId}/set-logs/delete`, { set_ids: setIds })).data
}

/** The recording of a cardio log, in rising time. */
export async function fetchCardioSamples(logId: string): Promise<CardioSample[]> {
  return (await apiGet<CardioSample[]>(path`/workout-logs/${logId}/cardio-samples`)).data
}

export async function fetchWorkoutLogFeedback(logId: string): Promise<WorkoutLogFeedback> {
  return (await apiGet<WorkoutLogFeedback>(path`/workout-logs/${logId}/feedback`)).data
}

export async function commentOnWorkoutLog(logId: string, body: string): Promise<WorkoutLogFeedback> {
  return (await apiPost<WorkoutLogFeedback>(path`/workout-logs/${logId}/comment`, { body })).data
}

export async function deleteWorkoutLogComment(logId: string): Promise<WorkoutLogFeedback> {
  return (await apiDelete<WorkoutLogFeedback>(path`/workout-logs/${logId}/comment`)).data
}

/** Adds the signed-in coach's reaction, or takes it back when it is not `on`. */
export async function reactToWorkoutLog(
  logId: string,
  emoji: string,
  on: boolean,
): Promise<Pick<WorkoutLogFeedback, 'workout_log_id' | 'reactions'>> {
  return (
    await apiPost<Pick<WorkoutLogFeedback, 'workout_log_id' | 'reactions'>>(path`/workout-logs/${logId}/reactions`, {
      emoji,
      on,
    })
  ).data
}

/** The questions asked after a workout; null when the organisation has never saved any. */
export async function fetchPostWorkoutFeedbackConfig(orgId: string): Promise<PostWorkoutFeedbackConfig | null> {
  return (await apiGet<PostWorkoutFeedbackConfig | null>('/post-workout-feedback-config', { org_id: orgId })).data
}

export async function saveDefaultPostWorkoutFeedbackConfig(
  orgId: string,
  questions: FeedbackQuestion[],
  before: PostWorkoutFeedbackConfig | null | undefined,
): Promise<PostWorkoutFeedbackConfig> {
  const body = { ...changesSince(before, { questions_json: questions }), org_id: orgId, questions_json: questions }
  return (await apiPut<PostWorkoutFeedbackConfig>('/post-workout-feedback-config/default', body)).data
}

/** One row for each week of the client from one day to another ("yyyy-MM-dd"), oldest first; a range of any length. */
export async function fetchClientWeekStats(
  clientId: string,
  from: string,
  to: string,
  signal?: AbortSignal,
): Promise<WeekStats[]> {
  const replies = rangeChunks({ from, to }).map(async (chunk) => {
    return (await apiGet<WeekStats[]>(path`/clients/${clientId}/week-stats`, chunk, { signal })).data
  })
  return mergeWeeks(await Promise.all(replies))
}

/** The same figures for each coaching phase. */
export async function fetchClientPhaseStats(clientId: string): Promise<PhaseStats[]> {
  return (await apiGet<PhaseStats[]>(path`/clients/${clientId}/week-stats/phases`)).data
}

export async function fetchClientVolume(
  clientId: string,
  from: string,
  to: string,
  signal?: AbortSignal,
): Promise<ClientVolume> {
  const replies = rangeChunks({ from, to }).map(async (chunk) => {
    return (await apiGet<ClientVolume>(path`/clients/${clientId}/week-stats/volume`, chunk, { signal })).data
  })
  const volumes = await Promise.all(replies)
  return {
    weeks: mergeWeeks(volumes.map((volume) => volume.weeks)),
    workouts: Object.assign({}, ...volumes.map((volume) => volume.workouts)),
  }
}

/** The targets in force on every day of a range of any length. */
export async function fetchClientTargets(
  clientId: string,
  range: DayRange,
  signal?: AbortSignal,
): Promise<ClientTargets> {
  const replies = rangeChunks(range).map(async (chunk) => {
    return (await apiGet<ClientTargets>(path`/clients/${clientId}/targets`, chunk, { signal })).data
  })
  return mergeTargetChunks(await Promise.all(replies))
}

export async function fetchClientTargetHistory(clientId: string, kind: TargetHistoryKind): Promise<TargetHistory> {
  return (await apiGet<TargetHistory>(path`/clients/${clientId}/target-history/${kind}`)).data
}

export async function fetchExerciseRecords(clientId: string): Promise<ExerciseRecords[]> {
  return (await apiGet<ExerciseRecords[]>(path`/clients/${clientId}/exercise-records`)).data
}

export async function fetchExerciseRecordSessions(
  clientId: string,
  exerciseId: string,
): Promise<ExerciseRecordSessions> {
  return (await apiGet<ExerciseRecordSessions>(path`/clients/${clientId}/exercise-records/${exerciseId}/sessions`)).data
}

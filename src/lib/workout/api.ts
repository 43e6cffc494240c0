/*
 * Wraps the workout-session endpoints in typed functions: arguments become a query or a request
 * body, and most functions hand back the `data` of the reply. No state is kept here, so each call
 * goes out to the API anew. Two functions are built from the others: `nextSessionOrderIndex` works
 * out a place from a fetched list, and `copyWorkoutSession` reads a workout, creates a new one and
 * then adds its exercises row by row. Errors are not caught here; a rejected request reaches the
 * caller.
 */
import type { ChangeSince } from '@/lib/base/objects'
import type { Following } from '@/lib/base/revisions'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import type {
  NewWorkoutSession,
  WorkoutReach,
  WorkoutSession,
  WorkoutSessionExercise,
  WorkoutSessionTag,
} from './records'

export interface WorkoutSessionFilters {
  /** Library workouts only: those of no program and no client's plan. */
  standalone?: boolean
  /**
   * Has no effect while `standalone` is set.
   */
  programPhaseId?: string
  clientPlanId?: string
  excludeType?: string
  type?: string
}

export async function fetchWorkoutSessions(
  orgId: string,
  filters: WorkoutSessionFilters = {},
  signal?: AbortSignal,
): Promise<WorkoutSession[]> {
  const { standalone, programPhaseId, clientPlanId, excludeType, type } = filters
  // The text 'null' is meant, not the value: it is truthy and so passes the check below, where a
  // real null would drop the filter and the list would no longer be limited to library workouts.
  const phaseId = standalone ? 'null' : programPhaseId
  // An unset or empty filter adds no key at all, so `org_id` alone is sent when no filter is
  // given.
  const query = {
    org_id: orgId,
    ...(phaseId && { program_phase_id: phaseId }),
    ...(clientPlanId && { client_plan_id: clientPlanId }),
    ...(excludeType && { exclude_type: excludeType }),
    ...(type && { type }),
  }
  return (await apiGet<WorkoutSession[]>('/workout-sessions', query, { signal })).data
}

/** The place behind the last workout of a phase. */
export async function nextSessionOrderIndex(orgId: string, programPhaseId: string): Promise<number> {
  const workouts = await fetchWorkoutSessions(orgId, { programPhaseId })
  // The -1 in front makes an empty phase give 0; without it `Math.max` of nothing would be
  // -Infinity. Places 0, 2 and null give max(-1, 0, 2, -1) + 1 = 3, so gaps are not filled.
  // Nothing is reserved: two calls before a workout is created get the same number.
  return Math.max(-1, ...workouts.map((workout) => workout.order_index ?? -1)) + 1
}

export interface WorkoutSessionWithParts {
  session: WorkoutSession
  exercises: WorkoutSessionExercise[]
  tags: WorkoutSessionTag[]
}

export const fetchWorkoutReach = async (workoutId: string): Promise<WorkoutReach> =>
  (await apiGet<WorkoutReach>(path`/workout-sessions/${workoutId}/reach`)).data

export async function fetchWorkoutSession(workoutId: string): Promise<WorkoutSessionWithParts> {
  // Exercises and tags lie beside `data` in the reply, not inside it, hence the second type
  // argument. A list that is absent becomes an empty one, so callers can loop without a check.
  const reply = await apiGet<
    WorkoutSession,
    { exercises?: WorkoutSessionExercise[]; workout_session_tags?: WorkoutSessionTag[] }
  >(path`/workout-sessions/${workoutId}`)
  return { session: reply.data, exercises: reply.exercises ?? [], tags: reply.workout_session_tags ?? [] }
}

export async function createWorkoutSession(workout: NewWorkoutSession): Promise<WorkoutSession> {
  return (await apiPost<WorkoutSession>('/workout-sessions', workout)).data
}

export async function updateWorkoutSession(
  workoutId: string,
  changes: ChangeSince<WorkoutSession> & Following,
): Promise<WorkoutSession> {
  return (await apiPatch<WorkoutSession>(path`/workout-sessions/${workoutId}`, changes)).data
}

export async function deleteWorkoutSession(workoutId: string): Promise<void> {
  await apiDelete(path`/workout-sessions/${workoutId}`)
}

export interface WorkoutCopyOptions extends Partial<WorkoutSession> {
  /** Takes the progression values along that this program holds for the workout. */
  progressions_of_program?: string
  /** By how many program weeks those values move. */
  week_shift?: number
}

/**
 * A single request with the options as its body, whereas `copyWorkoutSession` rebuilds the workout
 * from here with several.
 */
export async function duplicateWorkoutSession(
  workoutId: string,
  options: WorkoutCopyOptions = {},
): Promise<WorkoutSession> {
  return (await apiPost<WorkoutSession>(path`/workout-sessions/${workoutId}/duplicate`, options)).data
}

/**
 * The result tells what the reply reports, not what was asked for; a reply without these fields
 * reads as 0 and an empty list, not as an error.
 */
export async function bulkDeleteWorkoutSessions(ids: string[]): Promise<{ deleted: number; ids: string[] }> {
  const reply = await apiPost<unknown, { deleted?: number; ids?: string[] }>('/workout-sessions/bulk-delete', { ids })
  return { deleted: reply.deleted ?? 0, ids: reply.ids ?? [] }
}

export async function bulkTagWorkoutSessions(
  ids: string[],
  { addTagIds = [], removeTagIds = [] }: { addTagIds?: string[]; removeTagIds?: string[] },
): Promise<void> {
  await apiPost('/workout-sessions/bulk-tags', { ids, add_tag_ids: addTagIds, remove_tag_ids: removeTagIds })
}

/** The workout's tags become these; what a colleague has changed in the ones that were `seen` stays. */
export async function saveWorkoutSessionTags(workoutId: string, tagIds: string[], seen: string[] = []): Promise<void> {
  await apiPut(path`/workout-sessions/${workoutId}/tags`, { tag_ids: tagIds, seen_tag_ids: seen })
}

/**
 * Stores one row per call.
 */
export async function addWorkoutSessionExercises(
  workoutId: string,
  exercises: WorkoutSessionExercise,
): Promise<WorkoutSessionExercise> {
  return (await apiPost<WorkoutSessionExercise>(path`/workout-sessions/${workoutId}/exercises`, exercises)).data
}

/** What a copy has differently. `program_phase_id` null makes it a library workout. */
export type WorkoutCopyChanges = Partial<
  Pick<WorkoutSession, 'name' | 'tags_json' | 'program_phase_id' | 'order_index'>
> & {
  /** Makes the copy's notes from those of the workout. */
  notes?: (notes: string) => string
}

/** Copies a workout into a phase or into the library. When a later step fails, the copy stays as far as it came. */
export async function copyWorkoutSession(workoutId: string, changes: WorkoutCopyChanges = {}): Promise<WorkoutSession> {
  const { session, exercises } = await fetchWorkoutSession(workoutId)
  const content = session.content_json ?? { notes: '', sections: [] }
  // Has to come before the exercises, which need the new id. A change of null falls back to the
  // workout's own value, except for `program_phase_id`: there null is a real choice, so only
  // undefined keeps the old phase.
  const copy = await createWorkoutSession({
    org_id: session.org_id,
    workout_type: session.workout_type,
    content_json: changes.notes ? { ...content, notes: changes.notes(content.notes ?? '') } : session.content_json,
    estimated_minutes: session.estimated_minutes,
    day_of_week: session.day_of_week,
    name: changes.name ?? session.name,
    tags_json: changes.tags_json ?? session.tags_json,
    program_phase_id: changes.program_phase_id === undefined ? session.program_phase_id : changes.program_phase_id,
    order_index: changes.order_index ?? session.order_index ?? 0,
    is_optional: Boolean(session.is_optional),
  })
  // Only these five fields are carried over. The rows go one after another, and the first failure
  // ends the loop, so later rows are not sent.
  for (const { org_id, exercise_id, order_index, section_name, prescription_json } of exercises) {
    await addWorkoutSessionExercises(copy.id, {
      org_id,
      exercise_id,
      order_index,
      section_name,
      prescription_json,
    })
  }
  // This is the reply to the creation; the copied exercises are not in it.
  return copy
}

/*
 * Reads and writes exercises, their overrides, tags, favourites, usage and aliases over HTTP.
 * Reads and saves that return a record unwrap `data` from the reply, while the bulk archive and
 * the platform clips read the reply itself. No error is caught here, so a caller decides what a
 * failure means, as the tag links query in cache.ts does. Nothing is cached here either: after a
 * write, the matching function in cache.ts, such as `exercisesChanged`, has to be called for the
 * cached lists to be read again.
 */
import type { ChangeSince, Seen } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, apiRequest, path } from '@/lib/core/request'
import type {
  Exercise,
  ExerciseAlias,
  ExerciseListing,
  ExerciseOverride,
  ExerciseTagLink,
  ExerciseUsage,
} from './records'
import type { PlatformReferences } from './references'

/** Platform and own exercises, archived ones included, and what the organisation changed of the platform's. */
export async function fetchExercises(orgId: string, signal?: AbortSignal): Promise<ExerciseListing> {
  // `exerciseLibraryQuery` hands in the signal of its query, so that an abort reaches this
  // request.
  return (await apiGet<ExerciseListing>('/exercises', { org_id: orgId }, { signal })).data
}

/**
 * Loads the whole listing and keeps only its overrides, so it costs as much as `fetchExercises`.
 */
export async function fetchExerciseOverrides(orgId: string): Promise<ExerciseOverride[]> {
  return (await fetchExercises(orgId)).overrides
}

/** Exercise id to name. */
export async function fetchExerciseNames(ids: string[]): Promise<Record<string, string>> {
  // Without ids there is nothing to look up, so no request is made. Otherwise the ids a and b
  // travel as one parameter, "a,b".
  if (ids.length === 0) return {}
  return (await apiGet<Record<string, string>>('/exercise-names', { ids: ids.join(',') })).data
}

export async function fetchExercise(exerciseId: string): Promise<Exercise> {
  return (await apiGet<Exercise>(path`/exercises/${exerciseId}`)).data
}

/**
 * Only the organisation and the name are required. The video asset is added by hand because it is
 * sent along with the exercise's fields.
 */
export type NewExercise = Pick<Exercise, 'org_id' | 'name'> & Partial<Exercise> & { video_asset_id?: string | null }

export async function createExercise(exercise: NewExercise): Promise<Exercise> {
  return (await apiPost<Exercise>('/exercises', exercise)).data
}

export async function updateExercise(
  exerciseId: string,
  changes: ChangeSince<Exercise> & { video_asset_id?: string | null },
): Promise<Exercise> {
  return (await apiPatch<Exercise>(path`/exercises/${exerciseId}`, changes)).data
}

/** Archives: logs and workouts keep the exercise's name. */
export async function deleteExercise(exerciseId: string): Promise<void> {
  await apiDelete(path`/exercises/${exerciseId}`)
}

/** How many exercises were archived. */
export async function bulkDeleteExercises(ids: string[]): Promise<number> {
  // The count stands at the top of this reply, not under `data`, hence the second type argument.
  return (await apiPost<unknown, { archived: number }>('/exercises/bulk-delete', { ids })).archived
}

/**
 * Carries no id of its own: `saveExerciseOverride` addresses the override by the exercise's id.
 */
export type NewExerciseOverride = Omit<ExerciseOverride, 'id'>

/** Creates or replaces what the organisation changed of a platform exercise. */
export async function saveExerciseOverride(
  exerciseId: string,
  override: NewExerciseOverride & Seen,
): Promise<ExerciseOverride> {
  return (await apiPut<ExerciseOverride>(path`/exercises/${exerciseId}/override`, override)).data
}

export async function deleteExerciseOverride(exerciseId: string, orgId: string): Promise<void> {
  await apiDelete(path`/exercises/${exerciseId}/override?org_id=${orgId}`)
}

export async function fetchExerciseTags(exerciseId: string): Promise<ExerciseTagLink[]> {
  return (await apiGet<ExerciseTagLink[]>(path`/exercises/${exerciseId}/tags`)).data
}

/** The exercise's tags become these; what a colleague has changed in the ones that were `seen` stays. */
export async function saveExerciseTags(exerciseId: string, tagIds: string[], seen: string[] = []): Promise<void> {
  // Without `seen` an empty list is sent, so a caller that showed tags before the edit should pass
  // their ids.
  await apiPut(path`/exercises/${exerciseId}/tags`, { tag_ids: tagIds, seen_tag_ids: seen })
}

/** The ids of the organisation's favourites. */
export async function fetchExerciseFavourites(orgId: string): Promise<string[]> {
  return (await apiGet<string[]>('/exercises/favourites', { org_id: orgId })).data
}

export async function setExerciseFavourite(exerciseId: string, orgId: string, isFavourite: boolean): Promise<void> {
  // Takes the wanted state and doesn't flip the current one. The organisation goes in the body
  // when adding, but in the query string when removing.
  if (isFavourite) await apiPost(path`/exercises/${exerciseId}/favourite`, { org_id: orgId })
  else await apiDelete(path`/exercises/${exerciseId}/favourite?org_id=${orgId}`)
}

export async function fetchExerciseUsage(orgId: string): Promise<ExerciseUsage> {
  return (await apiGet<ExerciseUsage>('/exercises/usage', { org_id: orgId })).data
}

/** Reference clips by exercise id. This endpoint returns the bare map. */
export const fetchPlatformVideos = () => apiRequest<PlatformReferences>('/exercises/platform-videos')

export async function fetchExerciseAliases({
  orgId,
  exerciseId,
}: {
  orgId?: string
  exerciseId?: string
} = {}): Promise<ExerciseAlias[]> {
  // A missing or empty id leaves its parameter out entirely: with only `orgId` the query is just
  // `org_id`, and with neither it has no filter.
  const query = { ...(orgId && { org_id: orgId }), ...(exerciseId && { exercise_id: exerciseId }) }
  return (await apiGet<ExerciseAlias[]>('/exercise-aliases', query)).data
}

export async function createExerciseAlias(alias: Omit<ExerciseAlias, 'id'>): Promise<ExerciseAlias> {
  return (await apiPost<ExerciseAlias>('/exercise-aliases', alias)).data
}

export async function deleteExerciseAlias(aliasId: string): Promise<void> {
  await apiDelete(path`/exercise-aliases/${aliasId}`)
}

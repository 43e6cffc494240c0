/*
 * Requests for the question and pose library: poses, a coach's favourite poses, and the ready-made
 * questions with their categories. Each function makes one call and unwraps its data where there
 * is a result. Nothing is cached or reshaped here; the queries in the cache module do that.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type { Pose } from './poses'
import type { SmartFieldCategoryRow, SmartFieldDefinitionRow } from './smartFields'

/** The platform's poses and the organisation's own. */
export async function fetchPoseLibrary(orgId?: string): Promise<Pose[]> {
  // Without an organisation the parameter is left out altogether.
  return (await apiGet<Pose[]>('/pose-library', orgId ? { org_id: orgId } : undefined)).data
}

/**
 * A new pose needs at least an organisation and a name.
 */
export type NewPose = Pick<Pose, 'org_id' | 'name'> & Partial<Pose>

export async function createPoseRecord(pose: NewPose): Promise<Pose> {
  return (await apiPost<Pose>('/pose-library', pose)).data
}

/**
 * Other properties of a pose can't be changed this way.
 */
export type PoseChanges = ChangeSince<Pick<Pose, 'name' | 'description'>>

export async function updatePoseRecord(poseId: string, changes: PoseChanges): Promise<Pose> {
  return (await apiPatch<Pose>(path`/pose-library/${poseId}`, changes)).data
}

export async function deletePoseRecord(poseId: string): Promise<void> {
  await apiDelete(path`/pose-library/${poseId}`)
}

/** The signed-in coach's favourites. */
export async function fetchFavoritePoses(orgId: string): Promise<{ pose_id: string }[]> {
  return (await apiGet<{ pose_id: string }[]>('/coach-favorite-poses', { org_id: orgId })).data
}

export async function toggleFavoritePose(orgId: string, poseId: string): Promise<void> {
  // The request doesn't say whether the mark should end up on or off, and no result is passed on,
  // so callers have to reload the favourites to know.
  await apiPost('/coach-favorite-poses/toggle', { org_id: orgId, pose_id: poseId })
}

export async function fetchSmartFieldCategories(): Promise<SmartFieldCategoryRow[]> {
  return (await apiGet<SmartFieldCategoryRow[]>('/smart-field-categories')).data
}

export async function fetchSmartFieldDefinitions(): Promise<SmartFieldDefinitionRow[]> {
  return (await apiGet<SmartFieldDefinitionRow[]>('/smart-field-definitions')).data
}

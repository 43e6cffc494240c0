import type { ChangeSince } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type { CoachTask, NewCoachTask } from './records'

/** The signed-in coach's own tasks, in their order. */
export async function fetchCoachTasks(orgId: string, signal?: AbortSignal): Promise<CoachTask[]> {
  return (await apiGet<CoachTask[]>('/coach-tasks', { org_id: orgId }, { signal })).data
}

export async function createCoachTask(task: NewCoachTask): Promise<CoachTask> {
  return (await apiPost<CoachTask>('/coach-tasks', task)).data
}

export async function updateCoachTask(taskId: string, changes: ChangeSince<CoachTask>): Promise<CoachTask> {
  return (await apiPatch<CoachTask>(path`/coach-tasks/${taskId}`, changes)).data
}

export async function deleteCoachTask(taskId: string): Promise<void> {
  await apiDelete(path`/coach-tasks/${taskId}`)
}

/** The tasks in their new order. Those that a filtered list doesn't show need not be named. */
export async function reorderCoachTasks(taskIds: string[]): Promise<void> {
  await apiPost('/coach-tasks/reorder', { task_ids: taskIds })
}

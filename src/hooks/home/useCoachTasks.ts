/*
 * Reads the coach's task list and holds the mutations that change it. Creating and editing hand
 * the returned task to the cache, while ticking and deleting invalidate the list. Ticks and moves
 * write nothing to the cache before the server answers: their variables are read back from the
 * pending mutations under the two keys below and laid over the loaded list on each render.
 */
import { useMutation, useMutationState, useQuery, useQueryClient } from '@tanstack/react-query'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrgId } from '@/hooks/core/useOrgId'
import type { ChangeSince } from '@/lib/base/objects'
import { createCoachTask, deleteCoachTask, reorderCoachTasks, updateCoachTask } from '@/lib/home/tasks/api'
import { reorderTasks } from '@/lib/home/tasks/arrange'
import { coachTaskSaved, coachTasksQuery, coachTasksReordered, invalidateCoachTasks } from '@/lib/home/tasks/cache'
import type { CoachTask } from '@/lib/home/tasks/records'

/**
 * Shared by the toggle hook and the filter in `useTasksWithPending`: without the same key on both
 * sides, a tick would not show before the list has been read again.
 */
const TOGGLE_KEY = ['coach-task-toggle']
const REORDER_KEY = ['coach-task-reorder']

/** The coach's own tasks, in their order. */
export const useCoachTasks = () => useQuery(coachTasksQuery(useOrgId()))

type TaskFields = Pick<CoachTask, 'title'> &
  Partial<Pick<CoachTask, 'priority' | 'category' | 'notes' | 'due_date' | 'due_at'>>

export function useCreateCoachTask() {
  const orgId = useOrgId()
  const { user } = useAuth()
  const cache = useQueryClient()
  return useMutation({
    mutationFn: async ({ title, priority = 'normal', category, notes, due_date, due_at }: TaskFields) => {
      if (!user || !orgId) throw new Error('Not authenticated')
      // An empty string counts as not filled in and is stored as null, because `||` treats it like
      // a missing value.
      return createCoachTask({
        org_id: orgId,
        coach_id: String(user.id),
        title,
        priority,
        category: category || null,
        notes: notes || null,
        due_date: due_date || null,
        due_at: due_at || null,
      })
    },
    meta: { failed: 'Failed to create task' },
    onSuccess: (task) => coachTaskSaved(cache, task),
  })
}

export function useUpdateCoachTask() {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: ({ id, ...changes }: Pick<CoachTask, 'id'> & ChangeSince<CoachTask>) => updateCoachTask(id, changes),
    meta: { failed: 'Failed to update task' },
    onSuccess: (task) => coachTaskSaved(cache, task),
  })
}

export function useToggleCoachTask() {
  const orgId = useOrgId()
  const cache = useQueryClient()
  return useMutation({
    mutationKey: TOGGLE_KEY,
    mutationFn: ({ id, completed }: Pick<CoachTask, 'id' | 'completed'>) => updateCoachTask(id, { completed }),
    meta: { failed: 'Failed to update task' },
    // React Query waits for what this returns before the mutation stops being pending, so the tick
    // stays laid over the list until then.
    onSuccess: () => invalidateCoachTasks(cache, orgId),
  })
}

export function useDeleteCoachTask() {
  const orgId = useOrgId()
  const cache = useQueryClient()
  return useMutation({
    mutationFn: deleteCoachTask,
    meta: { failed: 'Failed to delete task' },
    onSuccess: () => invalidateCoachTasks(cache, orgId),
  })
}

export function useReorderCoachTasks() {
  const orgId = useOrgId()
  return useMutation({
    mutationKey: REORDER_KEY,
    mutationFn: reorderCoachTasks,
    meta: { failed: 'Failed to reorder tasks' },
    onSuccess: () => coachTasksReordered(orgId),
  })
}

/** The tasks as they will be once the ticks and moves under way have arrived; a failed one falls back by itself. */
export function useTasksWithPending(tasks: CoachTask[]): CoachTask[] {
  const ticks = useMutationState({
    filters: { mutationKey: TOGGLE_KEY, status: 'pending' },
    select: (mutation) => mutation.state.variables as Pick<CoachTask, 'id' | 'completed'>,
  })
  const moves = useMutationState({
    filters: { mutationKey: REORDER_KEY, status: 'pending' },
    select: (mutation) => mutation.state.variables as string[],
  })
  // Each move is applied to the result of the one before, starting from the tasks as loaded;
  // without moves the list passes through unchanged.
  const moved = moves.reduce(reorderTasks, tasks)
  if (ticks.length === 0) return moved
  // For a task ticked twice in quick succession the later entry wins: ['a', true] followed by
  // ['a', false] leaves false.
  const completedNow = new Map(ticks.map(({ id, completed }) => [id, completed]))
  return moved.map((task) =>
    completedNow.has(task.id) ? { ...task, completed: completedNow.get(task.id) as boolean } : task,
  )
}

import { sameCategory } from './categories'
import { hoursUntil, isTaskDueToday, isTaskOverdue, taskDueDate } from './due'
import type { CoachTask } from './records'

export const TASK_STATUS_FILTERS = [
  { value: 'all', label: 'All' },
  { value: 'active', label: 'Active' },
  { value: 'due', label: 'Due' },
  { value: 'completed', label: 'Done' },
] as const
export type TaskStatusFilter = (typeof TASK_STATUS_FILTERS)[number]['value']

export const TASK_SORT_OPTIONS = [
  { value: 'urgency', label: 'Urgency' },
  { value: 'due_date', label: 'Due Date' },
  { value: 'priority', label: 'Priority' },
  { value: 'newest', label: 'Newest' },
] as const
type TaskSort = (typeof TASK_SORT_OPTIONS)[number]['value']

/** What a task list shows, and in which order. */
export interface TaskView {
  status: TaskStatusFilter
  /** "all" or one category. */
  category: string
  sort: TaskSort
}

export const PLAIN_TASK_VIEW: TaskView = { status: 'all', category: 'all', sort: 'urgency' }

export const isTaskViewFiltered = ({ status, category, sort }: TaskView) =>
  status !== PLAIN_TASK_VIEW.status || category !== PLAIN_TASK_VIEW.category || sort !== PLAIN_TASK_VIEW.sort

/** From 0, overdue, to 5. An undated task ranks by its priority. */
export function urgencyLevel(task: CoachTask, now: Date): number {
  const due = taskDueDate(task)
  if (!due) return { urgent: 1, normal: 4 }[task.priority as string] ?? 5
  if (isTaskOverdue(task, now)) return 0
  const hours = hoursUntil(due, now)
  return hours < 24 ? 1 : hours < 72 ? 2 : 3
}

const priorityRank = ({ priority }: CoachTask) => ({ urgent: 0, normal: 1 })[priority as string] ?? 2

const RANKS: Record<TaskSort, (task: CoachTask, now: Date) => number> = {
  urgency: urgencyLevel,
  due_date: (task) => taskDueDate(task)?.getTime() ?? Number.MAX_VALUE,
  priority: priorityRank,
  newest: (task) => -Date.parse(task.created_at),
}

/** The tasks of a view. Those that it ranks alike keep the coach's own order. */
export function arrangeTasks(tasks: CoachTask[], view: TaskView, now = new Date()): CoachTask[] {
  const isShown = (task: CoachTask) =>
    (view.category === 'all' || sameCategory(task.category, view.category)) &&
    (view.status === 'all' ||
      (view.status === 'due'
        ? isTaskOverdue(task, now) || isTaskDueToday(task, now)
        : task.completed === (view.status === 'completed')))
  return tasks
    .filter(isShown)
    .map((task) => ({ task, rank: RANKS[view.sort](task, now) }))
    .sort((a, b) => Number(a.task.completed) - Number(b.task.completed) || a.rank - b.rank)
    .map(({ task }) => task)
}

/** The named tasks, in their new order, share out the places that they held together; all others stay. */
export function reorderTasks<Task extends { id: string }>(tasks: Task[], ids: string[]): Task[] {
  const byId = new Map(tasks.map((task) => [task.id, task]))
  const named = [...new Set(ids)].filter((id) => byId.has(id))
  const isNamed = new Set(named)
  let next = 0
  return tasks.map((task) => (isNamed.has(task.id) ? byId.get(named[next++]!)! : task))
}

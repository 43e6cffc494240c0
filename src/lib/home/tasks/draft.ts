import { getHours, getMinutes } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { changesSince } from '@/lib/base/objects'
import { sameCategory } from './categories'
import { taskDueDay } from './due'
import type { CoachTask, TaskPriority } from './records'

const twoDigits = (value: number) => String(value).padStart(2, '0')

export const TASK_PRIORITIES: { value: TaskPriority; label: string }[] = [
  { value: 'urgent', label: 'Urgent' },
  { value: 'normal', label: 'Normal' },
  { value: 'low', label: 'Low' },
]
export const HOUR_OPTIONS = Array.from({ length: 24 }, (_, hour) => twoDigits(hour))
export const MINUTE_OPTIONS = ['00', '15', '30', '45']
/** In place of an hour: due at no particular time of its day. */
export const NO_TIME = 'none'

/** A task as the dialog's fields hold it. */
export interface TaskDraft {
  title: string
  priority: TaskPriority
  category: string | null
  notes: string
  day: IsoDay | null
  hour: string
  minute: string
}

export const EMPTY_TASK_DRAFT: TaskDraft = {
  title: '',
  priority: 'normal',
  category: null,
  notes: '',
  day: null,
  hour: '17',
  minute: '00',
}

/** The nearest quarter that is offered, never one of the next hour. */
const nearestMinute = (minutes: number) =>
  MINUTE_OPTIONS.reduce((best, one) =>
    Math.abs(Number(one) - minutes) < Math.abs(Number(best) - minutes) ? one : best,
  )

export function draftOfTask(task: CoachTask, categories: string[]): TaskDraft {
  const due = task.due_at ? new Date(task.due_at) : null
  const hasTime = due !== null && !Number.isNaN(due.getTime())
  return {
    title: task.title,
    priority: task.priority || 'normal',
    category: (task.category && categories.find((one) => sameCategory(one, task.category))) || null,
    notes: task.notes ?? '',
    day: taskDueDay(task),
    hour: hasTime ? twoDigits(getHours(due)) : NO_TIME,
    minute: hasTime ? nearestMinute(getMinutes(due)) : '00',
  }
}

function dueAtOf({ day, hour, minute }: TaskDraft): string | null {
  if (!day || hour === NO_TIME) return null
  const due = fromIsoDate(day)
  due.setHours(Number(hour), Number(minute))
  return due.toISOString()
}

/** What the fields say, as the task stores it. */
export const taskFromDraft = (draft: TaskDraft) => ({
  title: draft.title.trim(),
  priority: draft.priority,
  category: draft.category || null,
  notes: draft.notes.trim() || null,
  due_date: draft.day,
  due_at: dueAtOf(draft),
})

/** What an edit changed. The minute on show is rounded: while day and time are untouched, the exact moment stays. */
export function taskChanges(before: TaskDraft, after: TaskDraft) {
  const task = taskFromDraft(after)
  const { was, ...changes } = changesSince(taskFromDraft(before), task)
  const isMoved = 'due_date' in changes || 'due_at' in changes
  // Day and moment must agree, so they travel together.
  return {
    ...changes,
    ...(isMoved && { due_date: task.due_date, due_at: task.due_at }),
    // The others are shown in another way than they are stored.
    was: { title: was?.title, notes: was?.notes },
  }
}

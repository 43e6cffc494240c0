import { format, isValid } from 'date-fns'
import { fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'
import type { CoachTask } from './records'

type Dated = Pick<CoachTask, 'due_date' | 'due_at'>
type Open = Dated & Pick<CoachTask, 'completed'>

const momentOf = ({ due_at }: Dated): Date | null => {
  const moment = due_at ? new Date(due_at) : null
  return moment && isValid(moment) ? moment : null
}

export const taskDueDay = ({ due_date }: Dated): IsoDay | null => {
  const day = due_date?.slice(0, 10)
  return day && isValid(fromIsoDate(day)) ? day : null
}

/** The moment a task is due; without a time of day that is the end of its day. */
export function taskDueDate(task: Dated): Date | null {
  const moment = momentOf(task)
  if (moment) return moment
  const day = taskDueDay(task)
  if (!day) return null
  const end = fromIsoDate(day)
  end.setHours(23, 59, 59, 999)
  return end
}

/** How an open task stands. `today` is the coach's own day, for a server that runs elsewhere. */
export function taskDueState(task: Open, now: Date, today: IsoDay = toIsoDate(now)): 'overdue' | 'today' | null {
  if (task.completed) return null
  const moment = momentOf(task)
  const day = taskDueDay(task)
  const isPast = moment ? moment < now : day !== null && day < today
  if (isPast) return 'overdue'
  return day === today ? 'today' : null
}

export const isTaskOverdue = (task: Open, now = new Date()) => taskDueState(task, now) === 'overdue'
export const isTaskDueToday = (task: Open, now = new Date()) => taskDueState(task, now) === 'today'

/** "26/12 17:00", or "26/12" without a time of day. */
export function taskDueLabel(task: Dated): string {
  const due = taskDueDate(task)
  return due ? format(due, momentOf(task) ? 'dd/MM HH:mm' : 'dd/MM') : ''
}

/** Whole hours until the due moment, cut toward zero. */
export const hoursUntil = (due: Date, now: Date) => Math.trunc((due.getTime() - now.getTime()) / 3_600_000)

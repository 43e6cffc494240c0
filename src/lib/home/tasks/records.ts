export type TaskPriority = 'urgent' | 'normal' | 'low'

export interface TaskAttachment {
  name: string
  url: string
  type: string
}

/** One line of a coach's private to-do list. */
export interface CoachTask {
  id: string
  org_id: string
  coach_id: string
  title: string
  priority: TaskPriority
  category: string | null
  notes: string | null
  /** "yyyy-MM-dd" */
  due_date: string | null
  /** The moment it is due, when a time of day was chosen; never without a due date. */
  due_at: string | null
  completed: boolean
  attachments?: TaskAttachment[] | null
  created_at: string
}

export type NewCoachTask = Pick<CoachTask, 'org_id' | 'coach_id' | 'title' | 'priority'> & Partial<CoachTask>

/*
 * Shows the coach's tasks with a count, a filter bar, and dialogs to add, edit and delete. Loaded
 * tasks are first joined with pending ones, then arranged by the current view and handed to the
 * sortable list. The rows don't open dialogs themselves: they report a task upwards, and it
 * becomes the subject of the edit or delete dialog here.
 */
import { ListTodo, Plus } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useCoachTasks, useDeleteCoachTask, useTasksWithPending } from '@/hooks/home/useCoachTasks'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { arrangeTasks, isTaskViewFiltered, PLAIN_TASK_VIEW, type TaskStatusFilter } from '@/lib/home/tasks/arrange'
import { taskCategories } from '@/lib/home/tasks/categories'
import type { CoachTask } from '@/lib/home/tasks/records'
import { CoachTaskDialog } from '../CoachTaskDialog'
import { SortableTasks } from './SortableTasks'
import { TaskFilterBar } from './TaskFilterBar'

interface CoachTaskListProps {
  /** The height it may take, and its spacing; the rows scroll inside. */
  className?: string
  /**
   * Read on the first render alone; a later change of this prop does not move the filter.
   */
  initialStatus?: TaskStatusFilter
}

/**
 * One shared array, so that the tasks keep the same identity from render to render while there is
 * no data. An array written in place would be a new one each time.
 */
const NO_TASKS: CoachTask[] = []

/** The coach's own to-do list. */
export function CoachTaskList({ className, initialStatus = 'all' }: CoachTaskListProps) {
  const { data, isPending, error, refetch, isFetching } = useCoachTasks()
  const tasks = useTasksWithPending(data ?? NO_TASKS)
  const remove = useDeleteCoachTask()
  // A copy of the plain view with the status replaced, so the shared constant is left as it is.
  const [view, setView] = useState({ ...PLAIN_TASK_VIEW, status: initialStatus })
  const adding = useDialog()
  const editing = useDialog<CoachTask>()
  const deleting = useDialog<CoachTask>()
  // Wrapped so that the click event is not passed on to the dialog as its subject.
  const add = () => adding.show()

  // A failed refetch does not take away tasks that are already loaded; the error replaces the list
  // only when there is nothing to show. These early returns must stay below all the hooks, which
  // React needs to run in the same order on each render.
  if (error && !data) {
    return <LoadFailed inline what="Tasks" onRetry={refetch} busy={isFetching} className="px-4 pb-4" />
  }
  if (isPending) return <Loading />

  const shown = arrangeTasks(tasks, view)
  // Counted over all tasks, not those shown: with 5 tasks of which 2 are done, the badge says 3
  // whatever the filter.
  const openCount = tasks.filter((task) => !task.completed).length

  return (
    <div className={cn('@container/tasks flex min-h-0 flex-col', className)}>
      <div className="flex shrink-0 flex-col gap-2 px-4 pb-3">
        <div className="flex items-center justify-between gap-2">
          <Badge>{openCount} open</Badge>
          <Button variant="outline" size="sm" onClick={add}>
            <Plus />
            Add Task
          </Button>
        </div>
        {tasks.length > 0 && <TaskFilterBar view={view} onChange={setView} categories={taskCategories(tasks)} />}
      </div>
      {shown.length > 0 ? (
        <SortableTasks tasks={shown} onEdit={editing.show} onDelete={deleting.show} />
      ) : (
        <Empty isFiltered={isTaskViewFiltered(view)} onAdd={add} />
      )}

      <CoachTaskDialog open={adding.props.open} onClose={adding.close} />
      <CoachTaskDialog open={editing.props.open} onClose={editing.close} task={editing.subject} />
      <ConfirmDialog
        {...deleting.props}
        title="Delete this task?"
        description={`"${deleting.subject?.title}" and its notes and files leave your list.`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => {
          // The subject may be missing as far as the types know, hence the test. The message waits
          // until the delete has succeeded.
          if (deleting.subject) remove.mutate(deleting.subject.id, { onSuccess: () => toast.success('Task deleted') })
        }}
      />
    </div>
  )
}

/**
 * Tells a list emptied by its filters from one without tasks, and offers the add button only in
 * the second case.
 */
const Empty = ({ isFiltered, onAdd }: { isFiltered: boolean; onAdd: () => void }) => (
  <div className="flex flex-col items-center px-4 py-8 text-center">
    <ListTodo className="mb-2 size-6 text-muted-foreground/70" />
    {isFiltered ? (
      <p className="text-dense text-muted-foreground">No tasks match filters</p>
    ) : (
      <>
        <p className="font-medium text-dense">No tasks yet</p>
        <p className="mt-0.5 text-muted-foreground text-xs">Keep track of your coaching to-dos</p>
        <Button variant="outline" size="sm" className="mt-3" onClick={onAdd}>
          Add your first task
        </Button>
      </>
    )}
  </div>
)

/**
 * Stands in for the header line and three rows, with roughly their spacing, while the first load
 * runs.
 */
const Loading = () => (
  <div className="flex flex-col gap-2 px-4 pb-4" aria-busy="true">
    <Skeleton className="mb-1 h-8" />
    <Skeleton className="h-9" />
    <Skeleton className="h-9" />
    <Skeleton className="h-9" />
  </div>
)

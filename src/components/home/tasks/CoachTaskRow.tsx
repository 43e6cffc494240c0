/*
 * Renders a task as a row with a drag handle, a checkbox, a title that unfolds the details, small
 * marks and a menu. The row keeps no state of its own: whether it is open comes from the list, and
 * toggling, editing, deleting and unfolding are reported back through callbacks. It is memoized,
 * so it is drawn again when a prop changes identity, which is why the list should pass callbacks
 * that stay the same between renders.
 */
import { Clock, Ellipsis, Paperclip, Pencil, StickyNote, Trash2 } from 'lucide-react'
import { memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { DragHandle } from '@/components/ui/lists/DragHandle'
import { useSortableRow } from '@/components/ui/lists/useSortableRow'
import { cn } from '@/lib/base/classes'
import { capitalizeTaskCategory } from '@/lib/home/tasks/categories'
import { hoursUntil, isTaskOverdue, taskDueDate, taskDueLabel } from '@/lib/home/tasks/due'
import type { CoachTask } from '@/lib/home/tasks/records'
import { CoachTaskDetails } from './CoachTaskDetails'

interface CoachTaskRowProps {
  task: CoachTask
  /**
   * Gets the new state, not the old one. The checkbox value is compared with true, so an
   * undetermined value arrives as false.
   */
  onToggle: (id: string, completed: boolean) => void
  onEdit: (task: CoachTask) => void
  onDelete: (task: CoachTask) => void
  isExpanded: boolean
  /**
   * Takes the id, so that one function can serve all the rows instead of a new closure for each.
   */
  onToggleExpand: (id: string) => void
}

/** One line of the list; its title opens notes and files below. */
export const CoachTaskRow = memo(function CoachTaskRow(props: CoachTaskRowProps) {
  const { task, onToggle, onEdit, onDelete, isExpanded, onToggleExpand } = props
  // The row's props go on the list item and the handle's on the grip alone, which leaves the
  // title, checkbox and menu free for ordinary clicks.
  const { row, handle, isDragging } = useSortableRow(task.id)
  // Ties the title button to the details it opens. The element with this id is in the page only
  // while the row is expanded, and so are the notes and files, which mount afresh on each opening.
  const detailsId = `task-${task.id}`

  return (
    <li {...row} className={cn('group/task bg-card', isDragging && 'relative z-10 opacity-50 shadow-float')}>
      <div
        className={cn(
          'flex min-h-11 items-center gap-2 py-1.5 pr-2 pl-1 transition-colors hover:bg-accent/40 touch:px-0',
          task.completed && '[&_[role=checkbox]]:opacity-60',
        )}
      >
        <DragHandle
          {...handle}
          aria-label="Drag to reorder"
          className="h-8 w-5 text-muted-foreground/50 hover:text-muted-foreground active:cursor-grabbing"
        />
        <Checkbox
          aria-label={task.title}
          checked={task.completed}
          onCheckedChange={(checked) => onToggle(task.id, checked === true)}
        />
        <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1 touch:ml-1">
          <button
            type="button"
            title={task.title}
            aria-expanded={isExpanded}
            aria-controls={detailsId}
            onClick={() => onToggleExpand(task.id)}
            className={cn(
              'finger-margin relative min-w-0 flex-[1_1_11rem] rounded-[4px] py-0.5 text-left text-dense leading-4.5 phone:py-1.5 phone:text-roomy phone:leading-5',
              task.completed && 'text-muted-foreground line-through',
            )}
          >
            <span className={cn('wrap-anywhere', !isExpanded && 'line-clamp-2')}>{task.title}</span>
          </button>
          <TaskMarks task={task} />
        </div>
        <DropdownMenu>
          <DropdownMenuTrigger asChild>
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label="Task actions"
              className="pointer-fine:opacity-0 text-muted-foreground transition-opacity focus-visible:opacity-100 group-hover/task:opacity-100 data-[state=open]:opacity-100"
            >
              <Ellipsis />
            </Button>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuItem onSelect={() => onEdit(task)}>
              <Pencil /> Edit
            </DropdownMenuItem>
            <DropdownMenuItem variant="destructive" onSelect={() => onDelete(task)}>
              <Trash2 /> Delete
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      </div>
      {isExpanded && (
        <div id={detailsId}>
          <CoachTaskDetails task={task} />
        </div>
      )}
    </li>
  )
})

/** What else there is to know about a task, small beside its title. */
function TaskMarks({ task }: { task: CoachTask }) {
  const due = taskDueDate(task)
  // Taken once, so that the overdue test and the 24-hour test judge by the same moment.
  const now = new Date()
  // Files win over notes: a task with both shows the paperclip alone, and its label mentions just
  // the files.
  const hasFiles = Boolean(task.attachments?.length)
  // Completing a task drops its urgent badge, as it does the due date below.
  const isUrgent = task.priority === 'urgent' && !task.completed
  // Overdue is tested first, since a date in the past could also count as less than 24 hours away
  // and would then get the milder color. Otherwise, due in 5 hours gives the warning color, while
  // 24 hours or more, or no date, stays muted.
  const dueClass = isTaskOverdue(task, now)
    ? 'font-medium text-destructive'
    : due && hoursUntil(due, now) < 24
      ? 'text-warning'
      : 'text-muted-foreground'
  // With nothing to mark, no element is made, so the title's row gets no empty item and gap. A
  // completed task whose only extra is a due date ends here too. A new mark needs its condition
  // added to this test, or it will be missing on tasks that have nothing else.
  if (!task.notes && !hasFiles && !task.category && !isUrgent && (!due || task.completed)) return null
  return (
    <span className="flex min-w-0 flex-wrap items-center gap-x-1.5 gap-y-1 text-xs">
      {due && !task.completed && (
        <span className={cn('inline-flex shrink-0 items-center gap-1 tabular-nums', dueClass)}>
          <Clock className="size-3" />
          {taskDueLabel(task)}
        </span>
      )}
      {(task.notes || hasFiles) && (
        <span role="img" aria-label={hasFiles ? 'Has files' : 'Has notes'} className="shrink-0 text-muted-foreground">
          {hasFiles ? <Paperclip className="size-3" /> : <StickyNote className="size-3" />}
        </span>
      )}
      {task.category?.trim() && (
        <Badge className="h-5 max-w-full">
          <span className="truncate">{capitalizeTaskCategory(task.category)}</span>
        </Badge>
      )}
      {isUrgent && (
        <Badge variant="danger" className="h-5">
          Urgent
        </Badge>
      )}
    </span>
  )
}

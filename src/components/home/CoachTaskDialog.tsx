import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { useCoachTasks, useCreateCoachTask, useUpdateCoachTask } from '@/hooks/home/useCoachTasks'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { isSameValue } from '@/lib/base/sameValue'
import { taskCategories } from '@/lib/home/tasks/categories'
import { draftOfTask, EMPTY_TASK_DRAFT, taskChanges, taskFromDraft } from '@/lib/home/tasks/draft'
import type { CoachTask } from '@/lib/home/tasks/records'
import { TaskFields } from './tasks/TaskFields'

interface CoachTaskDialogProps {
  open: boolean
  onClose: () => void
  /** Edits this task instead of adding one. */
  task?: CoachTask | null
}

/** Adds a task to the coach's own list, or edits one. A new task that was left half written is still there next time. */
export const CoachTaskDialog = (props: CoachTaskDialogProps) =>
  props.task ? <EditTaskDialog {...props} /> : <TaskDialog {...props} />

const EditTaskDialog = resetOnClose(TaskDialog)

const blankDraft = () => EMPTY_TASK_DRAFT

function TaskDialog({ open, onClose, task }: CoachTaskDialogProps) {
  const { data: tasks = [] } = useCoachTasks()
  const create = useCreateCoachTask()
  const update = useUpdateCoachTask()
  const categories = taskCategories(tasks)
  const edited = useFormValues(() => (task ? draftOfTask(task, categories) : EMPTY_TASK_DRAFT))
  const added = useKeptInput('add-task', blankDraft)
  const { initial } = edited
  const { values: draft, change } = task ? edited : added

  async function save() {
    if (!draft.title.trim()) {
      toast.error('Please enter a task title')
      return false
    }
    if (task) {
      await update.mutateAsync({ id: task.id, ...taskChanges(initial, draft) })
      toast.success('Task updated')
    } else {
      await create.mutateAsync(taskFromDraft(draft))
      toast.success('Task created')
      added.reset()
    }
  }

  return (
    <FormDialog
      open={open}
      onOpenChange={onClose}
      size="sm"
      title={task ? 'Edit Task' : 'Add Coach Task'}
      isDirty={!isSameValue(draft, initial)}
      keepsInput={task ? undefined : added}
      right={null}
      onSubmit={save}
      submitLabel={task ? 'Save' : 'Add Task'}
      busyLabel={task ? 'Saving...' : 'Adding...'}
    >
      <TaskFields draft={draft} categories={categories} originalDay={initial.day} onChange={change} />
    </FormDialog>
  )
}

import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { useCoachTasks, useCreateCoachTask, useUpdateCoachTask } from '@/hooks/home/useCoachTasks'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { taskCategories } from '@/lib/home/tasks/categories'
import { draftOfTask, EMPTY_TASK_DRAFT, type TaskDraft, taskFromDraft } from '@/lib/home/tasks/draft'
import type { CoachTask } from '@/lib/home/tasks/records'
import { TaskFields } from './tasks/TaskFields'

interface CoachTaskDialogProps {
  open: boolean
  onClose: () => void
  /** Edits this task instead of adding one. */
  task?: CoachTask | null
}

/** Adds a task to the coach's own list, or edits one. A new task that was left half written is still there next time. */
export function CoachTaskDialog({ open, onClose, task }: CoachTaskDialogProps) {
  const { data: tasks = [] } = useCoachTasks()
  const create = useCreateCoachTask()
  const update = useUpdateCoachTask()
  const [draft, setDraft] = useState(EMPTY_TASK_DRAFT)
  /** The task as it was when the fields were filled from it. */
  const [edited, setEdited] = useState<{ task: CoachTask; draft: TaskDraft } | null>(null)

  const latest = useLatest({ open, draft })

  const categories = taskCategories(tasks)
  if (open && task && edited?.task.id !== task.id) {
    const filled = draftOfTask(task, categories)
    setEdited({ task, draft: filled })
    setDraft(filled)
  } else if (!open && edited) {
    setEdited(null)
  }

  const isEdit = Boolean(task)
  const isSaving = create.isPending || update.isPending
  const change = (changes: Partial<TaskDraft>) => setDraft((current) => ({ ...current, ...changes }))
  /** Changes to a task go only with a button that says so, not with a slip of the hand. */
  const keepChanges = (event: Event) => {
    if (edited && draft !== edited.draft) event.preventDefault()
  }

  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    // A dialog is a part of the page that opened it, which may be a form itself.
    event.stopPropagation()
    if (isSaving) return
    if (!draft.title.trim()) {
      toast.error('Please enter a task title')
      return
    }
    /** Closes, unless something else has been typed since. */
    const finish = () => {
      if (latest.current.open && latest.current.draft === draft) onClose()
    }
    if (task) {
      update.mutate(
        { id: task.id, ...taskFromDraft(draft, edited ?? undefined) },
        {
          onSuccess: () => {
            toast.success('Task updated')
            finish()
          },
          onError: () => toast.error('Failed to update task'),
        },
      )
    } else {
      create.mutate(taskFromDraft(draft), {
        onSuccess: () => {
          toast.success('Task created')
          setDraft((current) => (current === draft ? EMPTY_TASK_DRAFT : current))
          finish()
        },
        onError: () => toast.error('Failed to create task'),
      })
    }
  }

  return (
    <Dialog open={open} onOpenChange={(next) => !next && onClose()}>
      <DialogContent
        className="max-w-md"
        aria-describedby={undefined}
        onEscapeKeyDown={keepChanges}
        onInteractOutside={keepChanges}
      >
        <DialogHeader>
          <DialogTitle>{isEdit ? 'Edit Task' : 'Add Coach Task'}</DialogTitle>
        </DialogHeader>
        <form onSubmit={handleSubmit} className="contents">
          <TaskFields draft={draft} categories={categories} originalDay={edited?.draft.day} onChange={change} />
          <DialogFooter>
            <Button variant="outline" onClick={onClose}>
              Cancel
            </Button>
            <Button type="submit" disabled={isSaving}>
              {isEdit ? (isSaving ? 'Saving...' : 'Save') : isSaving ? 'Adding...' : 'Add Task'}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}

/*
 * Shows what opens under a task: notes that are stored a moment after typing, and a list of files
 * to add or remove. Typed notes go to the component's state and to a map outside it, so they
 * outlive closing the task, though not a reload of the page. The save chain sends them on, and a
 * finished save clears the map's entry. Files go through their own mutations and don't touch the
 * notes.
 */
import { FileText, Paperclip, X } from 'lucide-react'
import { type ChangeEvent, useEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { Textarea } from '@/components/ui/Textarea'
import { useSaveChain } from '@/hooks/editing/useSaveChain'
import { useUpdateCoachTask } from '@/hooks/home/useCoachTasks'
import { useAttachTaskFile, useRemoveTaskFile } from '@/hooks/home/useTaskFiles'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { webLink } from '@/lib/base/links'
import type { CoachTask, TaskAttachment } from '@/lib/home/tasks/records'

const SAVE_AFTER_MS = 800
/**
 * 10,485,760 bytes; a file of exactly this size is still accepted.
 */
const MAX_FILE_BYTES = 10 * 1024 * 1024

/** Notes that save themselves, and files. */
export const CoachTaskDetails = ({ task }: { task: CoachTask }) => (
  <div className="flex flex-col gap-2.5 pr-3 pb-3 pl-13 phone:pl-4">
    <TaskNotes task={task} />
    <TaskFiles task={task} />
  </div>
)

/** What has been typed and not stored yet, by task, and over what: it is there again when the task is opened again. */
const unsentNotes = new Map<string, { text: string; over: string }>()

function TaskNotes({ task }: { task: CoachTask }) {
  // Missing notes become an empty string here, and an empty text is turned back into null when it
  // is saved.
  const stored = task.notes ?? ''
  const [notes, setNotes] = useState(stored)
  const { mutateAsync: update } = useUpdateCoachTask()
  const { loaded, isDirty } = useSaveChain({
    value: notes,
    recordKey: `coach-task-notes:${task.id}`,
    autoSaveDelay: SAVE_AFTER_MS,
    // Sends the text the edit was based on along with the new one.
    save: (text, seen) => update({ id: task.id, notes: text || null, was: { notes: seen } }),
    // More may have been typed while the save was running. If "ab" was saved but the map already
    // holds "abc", the entry has to stay, or the newer text would be lost on closing.
    onSaved: (text) => {
      if (unsentNotes.get(task.id)?.text === text) unsentNotes.delete(task.id)
    },
    failed: 'Failed to update task',
  })
  useEffect(() => {
    // What is typed and not stored yet is newer than anything the server sends.
    if (isDirty()) return
    // An unsent text goes back into the field together with the text it was written over, not the
    // one stored now. That way the next save still names the right starting point.
    const unsent = unsentNotes.get(task.id)
    setNotes(unsent?.text ?? stored)
    loaded(unsent?.over ?? stored)
  }, [task.id, stored, loaded, isDirty])

  const handleChange = (text: string) => {
    // Back at the stored text, there is nothing left to keep. Otherwise the first base is kept
    // through later keystrokes: typing "b" and then "bc" over "a" leaves the base at "a".
    if (text === stored) unsentNotes.delete(task.id)
    else unsentNotes.set(task.id, { text, over: unsentNotes.get(task.id)?.over ?? stored })
    setNotes(text)
  }

  return (
    <Textarea
      rows={3}
      aria-label="Notes"
      placeholder="Add notes..."
      value={notes}
      onChange={(event) => handleChange(event.target.value)}
    />
  )
}

function TaskFiles({ task }: { task: CoachTask }) {
  // The file input is hidden, so the button opens it through this ref.
  const chooser = useRef<HTMLInputElement>(null)
  const attach = useAttachTaskFile(task)
  const remove = useRemoveTaskFile(task)
  // Holds the file awaiting confirmation; nothing is removed until the dialog is confirmed.
  const removing = useDialog<TaskAttachment>()

  const handleChoice = (event: ChangeEvent<HTMLInputElement>) => {
    // The file must be taken out first, because emptying the input also empties its list of files.
    const file = event.target.files?.[0]
    // Emptied, so that the same file can be chosen again.
    event.target.value = ''
    // Happens when the choice was cancelled.
    if (!file) return
    if (file.size > MAX_FILE_BYTES) toast.error('File must be under 10MB')
    else attach.mutate(file)
  }

  return (
    <>
      {task.attachments?.map((file, index) => (
        <div key={`${file.url}-${index}`} data-item className="flex min-w-0 items-center gap-2 text-dense">
          <FileText className="size-4 shrink-0 text-muted-foreground" />
          <a
            href={webLink(file.url) ?? undefined}
            target="_blank"
            rel="noopener noreferrer"
            className="wrap-anywhere min-w-0 underline-offset-4 hover:underline touch:py-3"
          >
            {file.name}
          </a>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Remove ${file.name}`}
            disabled={remove.isPending}
            onClick={() => removing.show(file)}
            className="ml-auto text-muted-foreground"
          >
            <X />
          </Button>
        </div>
      ))}
      <ConfirmDialog
        {...removing.props}
        title={`Remove "${removing.subject?.name}"?`}
        description="The file is deleted."
        confirmLabel="Remove"
        destructive
        onConfirm={() => removing.subject && remove.mutateAsync(removing.subject)}
      />
      <div>
        <input ref={chooser} type="file" hidden onChange={handleChoice} aria-label="File" />
        <Button variant="outline" size="sm" disabled={attach.isPending} onClick={() => chooser.current?.click()}>
          <Paperclip />
          {attach.isPending ? 'Uploading...' : 'Attach file'}
        </Button>
      </div>
    </>
  )
}

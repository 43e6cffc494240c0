/*
 * Adds files to a task and removes them. Both hooks pass a function from the old list to the new
 * one to a shared inner mutation, which reads the newest list from the cache when its turn comes
 * and sends the result along with the list it started from. The saved task goes back into the
 * cache, where the next change finds it.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { updateCoachTask } from '@/lib/home/tasks/api'
import { coachTaskSaved, coachTasksQuery } from '@/lib/home/tasks/cache'
import type { CoachTask, TaskAttachment } from '@/lib/home/tasks/records'
import { uploadMedia } from '@/lib/media/api'

type FilesChange = (files: TaskAttachment[]) => TaskAttachment[]

/** Changes run one after another, each on the newest list: two in a row never lose a file. */
function useChangeTaskFiles({ id, org_id }: CoachTask) {
  const cache = useQueryClient()
  return useMutation({
    scope: { id: `coach-task-files:${id}` },
    mutationFn: (change: FilesChange) => {
      const newest = cache.getQueryData(coachTasksQuery(org_id).queryKey)?.find((task) => task.id === id)
      const files = change(newest?.attachments ?? [])
      return updateCoachTask(id, {
        attachments: files.length > 0 ? files : null,
        was: { attachments: newest?.attachments ?? null },
      })
    },
    meta: { unreported: 'A step of the two mutations below' },
    onSuccess: (task) => coachTaskSaved(cache, task),
  })
}

export function useAttachTaskFile(task: CoachTask) {
  const { mutateAsync: change } = useChangeTaskFiles(task)
  return useMutation({
    mutationFn: async (file: File) => {
      // Uploaded before the change joins the queue, so a slow file doesn't hold up other changes.
      const { url } = await uploadMedia(file, 'document', task.org_id)
      await change((files) => [...files, { name: file.name, url, type: file.type }])
    },
    meta: { failed: 'Upload failed' },
    onSuccess: () => toast.success('File attached'),
  })
}

export function useRemoveTaskFile(task: CoachTask) {
  const { mutateAsync: change } = useChangeTaskFiles(task)
  return useMutation({
    mutationFn: (removed: TaskAttachment) =>
      change((files) => {
        // Removes one entry at most: of two with the same url only the first goes, and without a
        // match `at` is -1 and every file stays.
        const at = files.findIndex(({ url }) => url === removed.url)
        return files.filter((_, index) => index !== at)
      }),
    meta: { failed: 'Failed to update task' },
  })
}

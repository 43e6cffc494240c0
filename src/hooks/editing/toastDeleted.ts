import { toast } from '@/hooks/toast'
import { isRefused } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { apiRequest } from '@/lib/core/request'

/** Long enough to read it, to miss something, and to come back. */
const UNDO_OFFERED_MS = 15_000

/** Also goes through when the page is closed right after. */
export const sendUndo = (ids: string[]) =>
  apiRequest('/deletions/undo', { method: 'POST', body: JSON.stringify({ ids }), keepalive: true })

/**
 * Puts back stored records that this person has deleted within a day, with all that went along. False when that failed:
 * then it says so, and offers to try again.
 */
export async function undoDeletions(ids: string[]): Promise<boolean> {
  try {
    await sendUndo(ids)
  } catch (error) {
    const again = { label: 'Try again', onClick: () => void undoDeletions(ids) }
    reportFailure(error, { failed: 'Failed to undo the deletion' }, isRefused(error) ? undefined : again)
    return false
  }
  // What a deletion takes may stand on any screen.
  await queryClient.invalidateQueries()
  return true
}

let isForGood = false

/** For a question that says it can't be undone: no "Undo" follows. The question waits for the deletion. */
export async function deleteForGood<T>(remove: () => T): Promise<Awaited<T>> {
  isForGood = true
  try {
    return await remove()
  } finally {
    isForGood = false
  }
}

interface Named {
  id?: string
  name?: string | null
  title?: string | null
  workout_name?: string | null
  client?: { full_name?: string | null } | null
}

/** What the lists that have been loaded call a record: two messages about deletions must not look the same. */
export function nameInLists(id: string): string | undefined {
  const lists = queryClient.getQueriesData<Named[]>({ predicate: ({ state }) => Array.isArray(state.data) })
  const found = lists.flatMap(([, list]) => list?.find((record) => record?.id === id) ?? [])
  const names = found.map(({ name, title, workout_name, client }) => name || title || workout_name || client?.full_name)
  return names.find(Boolean) ?? undefined
}

/** Says what one click has taken, and offers to put it back. */
export const toastWithUndo = (title: string, undo: () => unknown, description?: string, label = 'Undo') =>
  toast.success(title, { description, duration: UNDO_OFFERED_MS, action: { label, onClick: undo } })

/**
 * Says that one click has deleted a stored record, and offers to put it back with all that went along. Its `resource` on
 * the server is `undoable`. Call it before the lists are loaded anew: they know the name.
 */
export const toastDeleted = (title: string, id: string, description = nameInLists(id)) =>
  isForGood ? toast.success(title, { description }) : toastWithUndo(title, () => undoDeletions([id]), description)

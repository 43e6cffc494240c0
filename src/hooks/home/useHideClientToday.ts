import { toast } from '@/hooks/toast'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { dismissNeedsYou, undoNeedsYouDismiss } from '@/lib/home/api'
import { NEEDS_YOU_KEY, needsYouChanged } from '@/lib/home/cache'
import { type NeedsYouData, type NeedsYouEntry, withHidden } from '@/lib/home/needsYou'

const toastId = (clientId: string) => `hidden:${clientId}`

function mark(clientId: string, hidden: boolean) {
  queryClient.setQueryData<NeedsYouData>(NEEDS_YOU_KEY, (data) => data && withHidden(data, clientId, hidden))
  // A response still on its way knows nothing of this.
  queryClient.cancelQueries({ queryKey: NEEDS_YOU_KEY })
}

/** Brings a hidden client back. The list is read again either way, so that it shows what the server holds. */
async function show(clientId: string) {
  toast.dismiss(toastId(clientId))
  mark(clientId, false)
  await undoNeedsYouDismiss(clientId).catch(() => {})
  await needsYouChanged()
}

/** Hides a client for today; true when the server has it. */
async function dismiss(entry: NeedsYouEntry): Promise<boolean> {
  const { client_id, client_name } = entry
  mark(client_id, true)
  try {
    await dismissNeedsYou(entry)
  } catch (error) {
    mark(client_id, false)
    reportFailure(error, { failed: 'Could not hide that client' })
    return false
  }
  const undo = { label: 'Undo', onClick: () => void show(client_id) }
  toast.success(`${client_name} hidden for today`, { id: toastId(client_id), duration: 5000, action: undo })
  return true
}

const actions = { dismiss, show, refresh: needsYouChanged }

/** Taking clients off today's list and putting them back, on screen at once. */
export const useHideClientToday = () => actions

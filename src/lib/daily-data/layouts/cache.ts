import { queryOptions } from '@tanstack/react-query'
import { saveQueue } from '@/lib/base/saveQueue'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { fetchDailyDataLayout } from '../api'
import type { StoredLayouts } from '../layout'

const ALL_LAYOUTS = ['daily-data-layout'] as const

export const dailyDataLayoutKey = (clientId: string) => [...ALL_LAYOUTS, clientId] as const

/** A coach's default changed, or a change was lost: the layouts of all clients are read again. */
export const dailyDataLayoutsChanged = () => queryClient.invalidateQueries({ queryKey: ALL_LAYOUTS })

type Write = () => Promise<unknown>

const queue = saveQueue<Write>({
  save: (write) => write(),
  onFailed: (error) => reportFailure(error, { failed: 'Could not save the column layout' }),
  onSettledAfterFailure: dailyDataLayoutsChanged,
})
let lastWrite = Promise.resolve()

/** All layouts of all clients are written one after another, in the order of the changes. */
export function queueLayoutWrite(write: Write) {
  lastWrite = queue(write)
}

/** Read after what is still being written: an older layout must not take the place of a newer one. */
export const dailyDataLayoutQuery = (clientId: string) =>
  queryOptions({
    queryKey: dailyDataLayoutKey(clientId),
    queryFn: async () => {
      await lastWrite
      return fetchDailyDataLayout(clientId)
    },
    enabled: Boolean(clientId),
  })

/** Shows a change at once. */
export function showLayouts(clientId: string, change: (stored: StoredLayouts) => StoredLayouts) {
  const queryKey = dailyDataLayoutKey(clientId)
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData<StoredLayouts>(queryKey, (stored) => stored && change(stored))
}

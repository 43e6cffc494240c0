import { useSyncExternalStore } from 'react'
import { toast } from '@/hooks/toast'
import { flushToo } from '@/lib/base/saveChain'
import { deleteDietStrategy } from '@/lib/client-nutrition/api'
import { clientNutritionPlansChanged, dietStrategiesChanged } from '@/lib/client-nutrition/cache'
import type { DietStrategy } from '@/lib/client-nutrition/strategies'
import { isNotFound } from '@/lib/core/apiError'
import { reportFailure } from '@/lib/core/failures'

/** So long a deletion can be taken back; nothing is sent before. */
const UNDO_MS = 7000

/** The strategies that are hidden until their deletion is through. A deletion outlives the view that asked for it. */
let waiting: ReadonlySet<string> = new Set()
const listeners = new Set<() => void>()
const unsent = new Map<string, () => Promise<void>>()

function setWaiting(change: (ids: Set<string>) => void) {
  const next = new Set(waiting)
  change(next)
  waiting = next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useWaitingDeletions = () => useSyncExternalStore(subscribe, () => waiting)

// Closing the page or logging out ends the time to take it back: it has been reported as deleted.
const sendAll = () => Promise.all([...unsent.values()].map((send) => send()))
window.addEventListener('pagehide', sendAll)
flushToo(sendAll)

/** Hides a strategy at once and deletes it once the time for "Undo" is up. */
export function deleteStrategyWithUndo({ id, client_id, name, ...strategy }: DietStrategy, planName = 'the plan') {
  const hadCopy = strategy.owns_plan_copy && Boolean(strategy.plan_day_id || strategy.override_plan_id)
  const isBreak = strategy.strategy_type === 'diet_break'
  const show = () => setWaiting((ids) => ids.delete(id))

  async function send() {
    clearTimeout(timer)
    toast.dismiss(notice)
    unsent.delete(id)
    try {
      await deleteDietStrategy(id).catch((error) => {
        if (!isNotFound(error)) throw error
      })
      await Promise.all([dietStrategiesChanged(client_id), hadCopy && clientNutritionPlansChanged(client_id)])
    } catch (error) {
      reportFailure(error, { title: 'Error', failed: 'Failed to delete the strategy.' })
    }
    show()
  }

  function undo() {
    if (!unsent.delete(id)) return
    clearTimeout(timer)
    show()
  }

  setWaiting((ids) => ids.add(id))
  const timer = setTimeout(send, UNDO_MS)
  unsent.set(id, send)
  const notice = toast.success(`${name} deleted`, {
    duration: UNDO_MS,
    action: { label: 'Undo', onClick: undo },
    ...(hadCopy && {
      description: isBreak ? 'Its copied plan is deleted too.' : `Its copy in ${planName} is deleted too.`,
    }),
  })
}

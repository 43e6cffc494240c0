import { useMemo, useState, useSyncExternalStore } from 'react'
import {
  endStep,
  type History,
  type HistoryLimits,
  recordEdit,
  redoStep,
  replacePresent,
  startHistory,
  undoStep,
} from '@/lib/base/history'

export type Update<T> = T | ((present: T) => T)

export interface UndoOptions<T> extends Partial<HistoryLimits> {
  /** Undo covers this part of the value alone: edits of the rest are no steps, and stay. */
  only?: keyof T
}

export interface UndoControls<T> {
  undo: () => void
  redo: () => void
  /** Starts over with a value just loaded: nothing to undo. */
  reset: (value: T) => void
  /** Makes the next edit a step of its own. Call it before a drop, a deletion or a paste. */
  checkpoint: () => void
  /** Changes the value without a step, for corrections that the person did not make. */
  replace: (update: Update<T>) => void
  /** The value at this moment, also between an edit and the next render. */
  current: () => T
  canUndo: boolean
  canRedo: boolean
}

/**
 * A value with undo and redo. Edits less than 450 ms apart are one step.
 * An updater runs exactly once, at once: it may make ids, and an undo in the same breath takes its edit back.
 */
export function useUndoableState<T>(
  initial: T | (() => T),
  options: UndoOptions<T> = {},
): [T, (update: Update<T>) => void, UndoControls<T>] {
  const [store] = useState(() => undoableStore(valueFrom(initial), options))
  const { present, past, future } = useSyncExternalStore(store.subscribe, store.history)
  const canUndo = past.length > 0
  const canRedo = future.length > 0
  const controls = useMemo(() => ({ ...store.controls, canUndo, canRedo }), [store, canUndo, canRedo])
  return [present, store.set, controls]
}

const valueFrom = <T>(initial: T | (() => T)) => (initial instanceof Function ? initial() : initial)

function undoableStore<T>(initial: T, { limit = 100, coalesceMs = 450, only }: UndoOptions<T>) {
  let history = startHistory(initial)
  const listeners = new Set<() => void>()

  const become = (next: History<T>) => {
    if (next === history) return
    history = next
    for (const listener of listeners) listener()
  }
  const updated = (update: Update<T>) => (update instanceof Function ? update(history.present) : update)
  const edited = (next: T) =>
    only !== undefined && next !== history.present && next[only] === history.present[only]
      ? { ...history, present: next }
      : recordEdit(history, next, Date.now(), { limit, coalesceMs })
  const stepped = (next: History<T>) =>
    only === undefined || next === history
      ? next
      : { ...next, present: { ...history.present, [only]: next.present[only] } }

  return {
    history: () => history,
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    set: (update: Update<T>) => become(edited(updated(update))),
    controls: {
      undo: () => become(stepped(undoStep(history))),
      redo: () => become(stepped(redoStep(history))),
      reset: (value: T) => become(startHistory(value)),
      checkpoint: () => become(endStep(history)),
      replace: (update: Update<T>) => become(replacePresent(history, updated(update))),
      current: () => history.present,
    },
  }
}

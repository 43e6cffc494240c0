import { useCallback, useEffect, useLayoutEffect, useMemo, useReducer, useState, useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'
import { SaveChain, type SaveStatus } from '@/lib/base/saveChain'
import { isChangedElsewhere, replaceTheirs } from '@/lib/core/changedElsewhere'
import { type FailureWords, MENDABLE_MS, takeFailure } from '@/lib/core/failures'
import { toast } from '../toast'
import { hasPendingText, settlePendingText } from './pendingText'
import { useUnloadPrompt } from './useUnloadPrompt'

export type { SaveStatus }

interface SaveChainSettings<T, Answer> extends FailureWords {
  /** What the editor shows. Keep out of it what isn't saved: a new value is an unsaved one. */
  value: T
  /** Names the record, for example `workout:<id>`; left out while it has no id. */
  recordKey?: string | null
  /** Sends one state, and gets what was `seen` on the server before; rejects when that failed. */
  save: (value: T, seen: T) => Promise<Answer>
  /** Milliseconds after the last edit. Without it nothing is sent until `save` or `flush` is called. */
  autoSaveDelay?: number
  /** For values that are made anew, or that hold what the server doesn't store. The same object, if left out. */
  isSame?: (a: T, b: T) => boolean
  /** The place to keep the id of a record just created: the next save already knows it. */
  onSaved?: (value: T, answer: Answer) => void
  /** Returns true when the editor itself has told the person about this failure. */
  onFailed?: (error: unknown) => boolean
  /** The person has decided: the next save replaces what somebody else has saved. */
  onReplace?: () => void
  /** Said when the last edits of a closed editor could not be sent. */
  failedAfterClosing?: string
}

export interface SaveControls<T> {
  status: SaveStatus
  /** Says what the server holds. Nothing is saved before: call it when a load has succeeded, or for a new record. */
  loaded: (value: T) => void
  /** Sends the newest state now, also one set a moment before; true once it is stored. */
  save: () => Promise<boolean>
  /** Saves until nothing is left to save; false after a failure. For "Save & Leave". */
  flush: () => Promise<boolean>
  /** Whether leaving now would lose something. For the leave guards. */
  isDirty: () => boolean
}

/**
 * The saving of an editor: one request at a time for each record, always with the newest state, and a status that
 * only says "saved" when it is. A failure is reported, and an editor that saves by itself tries again.
 */
export function useSaveChain<T, Answer>(settings: SaveChainSettings<T, Answer>): SaveControls<T> {
  const { value, autoSaveDelay, isSame = Object.is, save, onSaved } = settings
  const { failed, title, failedAfterClosing = failed } = settings
  const recordKey = settings.recordKey || undefined
  const toastId = `save:${recordKey ?? 'new'}`
  const [, render] = useReducer((count: number) => count + 1, 0)

  const options = {
    recordKey,
    save,
    isSame,
    autoSaveDelay,
    onSaved: (stored: T, answer: Answer) => {
      toast.dismiss(toastId)
      flushSync(() => {
        render()
        onSaved?.(stored, answer)
      })
    },
    onFailed: (error: unknown, editorIsOpen: boolean) => {
      // `save` may run a mutation, which has reported it already. This toast goes away when a later save succeeds.
      const message = takeFailure(error, { title, failed: editorIsOpen ? failed : failedAfterClosing })
      if (editorIsOpen && settings.onFailed?.(error)) return
      const isConflict = isChangedElsewhere(error)
      const retry = () => {
        if (isConflict) {
          settings.onReplace?.()
          replaceTheirs(error)
        }
        void chain.flush()
      }
      const action = { label: isConflict ? 'Replace with mine' : 'Try again', onClick: retry }
      const offer = (isConflict || !editorIsOpen) && { duration: MENDABLE_MS, action }
      toast.error(message.title, { id: toastId, description: message.description, ...offer })
    },
  }

  const [held, hold] = useState(() => ({ recordKey, chain: new SaveChain(value, options) }))
  const { chain } = held
  if (held.recordKey !== recordKey) {
    // A new record that gets its id stays with its chain. Another record starts one, and the old one sends its last edits.
    hold({ recordKey, chain: held.recordKey ? new SaveChain(value, options) : chain })
  }
  useLayoutEffect(() => chain.configure(options))
  useLayoutEffect(() => chain.shows(value), [chain, value])

  useEffect(() => {
    const saveBeforeSleep = () => {
      if (document.visibilityState === 'hidden' && chain.savesByItself) void chain.flush()
    }
    chain.open()
    document.addEventListener('visibilitychange', saveBeforeSleep)
    return () => {
      document.removeEventListener('visibilitychange', saveBeforeSleep)
      chain.close()
    }
  }, [chain])
  useUnloadPrompt(useCallback(() => chain.status() !== 'saved', [chain]))

  const status = useSyncExternalStore(chain.subscribe, chain.status)
  return useMemo(() => {
    const withNewest = (send: () => Promise<boolean>) => async () => {
      // A tag or file that failed has been reported, and must not keep the rest from being saved. Nor may the page be left
      // as if all were.
      const isWhole = !hasPendingText() || (await settlePendingText())
      // What was set a moment ago reaches the chain when it is rendered: render now.
      flushSync(render)
      return (await send()) && isWhole
    }
    const loaded = (stored: T) => {
      // The record is read anew: what an earlier editor could not send must no longer replace it.
      toast.dismiss(toastId)
      chain.loaded(stored)
    }
    return { status, loaded, save: withNewest(chain.save), flush: withNewest(chain.flush), isDirty: chain.isDirty }
  }, [chain, status, toastId])
}

import { useCallback, useEffect, useState } from 'react'
import { type EditingRight, useRefusal, useViewOnly } from '@/hooks/core/useViewOnly'
import { isSameValue } from '@/lib/base/sameValue'
import { savesSettled } from '@/lib/base/saveChain'
import type { ApiError } from '@/lib/core/apiError'
import type { Storable } from '@/lib/core/browserStorage'
import { isChangedElsewhere, replaceTheirs } from '@/lib/core/changedElsewhere'
import type { FailureWords } from '@/lib/core/failures'
import { type Loaded, type RecordMemory, type RecordWrites, StoredRecord } from '@/lib/core/storedRecord'
import { useAuth } from '../core/useAuth'
import { useOrgId } from '../core/useOrgId'
import { useLatest } from '../useLatest'
import { UnfinishedWork } from './unfinishedWork'
import { useSaveChain } from './useSaveChain'
import { type UndoOptions, type Update, useUndoableState } from './useUndoableState'
import { useUnfinishedWork } from './useUnfinishedWork'

export interface RecordEditorOptions<T> extends RecordWrites<T>, FailureWords {
  /** The kind of record, as a coach says it and unique to it: "workout". Also the key of `flushRecord('workout:<id>')`. */
  kind: string
  /** Null for a new record. */
  id: string | null
  /** What a new record starts as; also the value while an existing one loads. */
  blank: () => T
  /** What a member must have the right to do to save it. Without it nothing they type is taken; `ViewOnlyNote` says so. */
  right?: EditingRight
  /** Runs once for each id, and on `reload`: a refetch never replaces edits. */
  load: (id: string) => Promise<Loaded<T>>
  /** Milliseconds after the last edit. Left out for an editor with a Save button. */
  autoSaveDelay?: number
  /** For an editor whose undo covers only one part of the value, or another number of steps. */
  undo?: UndoOptions<T>
  /** For a value that holds something the server doesn't store. */
  isSame?: (one: T, other: T) => boolean
  /** Keeps unfinished work apart where one kind has several editors, or several sorts of new record. */
  variant?: string
  /** The words for the last edits of a closed editor that could not be autosaved. */
  failedAfterClosing?: string
}

interface Work<T> {
  name?: string
  value: T
  record: RecordMemory<T>
}

export type RecordEditor<T extends Storable<T>> = ReturnType<typeof useRecordEditor<T>>

/** What `RecordEditorDialogs` needs of any editor. */
export type EditorPrompts = Pick<RecordEditor<object>, 'prompts' | 'isDirty' | 'flush'>

/**
 * Everything between an editor and its record: load, undo, save, status, unfinished work and "Changed elsewhere". The
 * value is plain JSON. Render `<RecordEditorDialogs editor={editor} />` with the editor.
 */
export function useRecordEditor<T extends Storable<T>>(options: RecordEditorOptions<T>) {
  const { kind, autoSaveDelay, isSame = isSameValue, nameOf } = options
  const session = useSession(options)
  const { record, unfinished } = session
  const viewOnly = useViewOnly(options.right)
  const [value, change, history] = useUndoableState(options.blank, options.undo)
  const [conflict, setConflict] = useState<{ session: Session<T>; error: ApiError } | null>(null)

  const saving = useSaveChain({
    value,
    recordKey: session.key,
    autoSaveDelay,
    isSame,
    save: (newest) => record.save(newest, options),
    onSaved: (saved) => {
      setConflict(null)
      // Also for a closed editor, whose last autosave has just got through.
      if (unfinished.current()?.value === saved) unfinished.clear()
      else unfinished.write()
    },
    onFailed: (error) => {
      setConflict(isChangedElsewhere(error) ? { session, error } : null)
      return isChangedElsewhere(error)
    },
    onReplace: record.overwrite,
    failed: options.failed,
    title: options.title,
    failedAfterClosing: options.failedAfterClosing,
  })

  const begin = (loaded?: Loaded<T>) => {
    if (loaded) record.loaded(loaded)
    const start = loaded ? loaded.value : session.start
    history.reset(start)
    saving.loaded(start)
  }
  const { isReady, ...loading } = useLoad(session, options.load, begin)

  const naming = useLatest(nameOf)
  const { status, isDirty } = saving
  useEffect(() => {
    if (!isReady) return
    if (status !== 'saving' && !isDirty()) return unfinished.clear()
    const name = naming.current(value)
    unfinished.edited(() => ({ name, value, record: record.memory() }))
  }, [value, status, isReady, isDirty, unfinished, record, naming])

  const leftWork = useUnfinishedWork(unfinished, {
    isReady: isReady && !viewOnly,
    isShown: (work) => isSame(work.value, record.memory().stored ?? session.start),
    restore: (work) => {
      // A page that was dropped while it sent the record for the first time had no time to note under which name.
      record.recall({ sentAs: work.name, ...work.record })
      history.checkpoint()
      change(work.value)
    },
  })

  const refuses = useRefusal(options.right)
  const set = useCallback((update: Update<T>) => void (refuses() || change(update)), [refuses, change])

  return {
    value,
    set,
    history,
    /** Whether this person may save what they change. */
    canEdit: viewOnly === null,
    /** Null until the record is loaded or, for a new one, first saved. */
    id: isReady && record.exists ? record.id : null,
    /** The same at this moment, also between a first save and the next render. */
    currentId: () => (record.exists ? record.id : null),
    ...loading,
    status,
    isDirty,
    /** The value as last loaded or saved; undefined for a new record. */
    saved: () => record.saved,
    /** Shows a version that came to be elsewhere, such as a refetched one. False while there are edits: these stay. */
    follow: (loaded: Loaded<T>) => {
      const canFollow = isReady && status === 'saved' && !isDirty()
      if (canFollow) begin(loaded)
      return canFollow
    },
    /** Sends the newest value now; true once it is stored. A failure has been reported. */
    save: async () => !refuses() && saving.save(),
    /** Saves until nothing is left to save, for leaving. */
    flush: saving.flush,
    /** For `RecordEditorDialogs`. */
    prompts: {
      kind,
      savesByItself: autoSaveDelay !== undefined,
      discard: () => {
        unfinished.clear()
        // It may be stored, though no answer came: whoever begins anew finds it in the list.
        if (!record.exists) void options.changed?.(record.id)
      },
      /** Set anew by each save that was refused as changed elsewhere. */
      conflict: conflict?.session === session ? (conflict as object) : null,
      closeConflict: () => setConflict(null),
      overwrite: () => {
        record.overwrite()
        // It may have been a record beside it, such as a program's phase.
        if (conflict) replaceTheirs(conflict.error)
      },
      ...leftWork,
    },
  }
}

type Session<T extends Storable<T>> = ReturnType<typeof useSession<T>>

/** What lasts as long as one record is open. A new record that the host then names by its id stays the same one. */
function useSession<T extends Storable<T>>({ kind, id, blank, variant = '' }: RecordEditorOptions<T>) {
  const userId = String(useAuth().user?.id)
  const orgId = useOrgId()
  const open = () => {
    const record = new StoredRecord<T>(id ?? undefined)
    // What is new belongs to the practice on the screen. A page from before an update doesn't say to which.
    const unfinished = id
      ? new UnfinishedWork<Work<T>>(userId, `${kind}:${id}:${variant}`)
      : new UnfinishedWork<Work<T>>(userId, `${kind}:new:${orgId}:${variant}`, [`${kind}:new:${variant}`])
    return { id, key: `${kind}:${record.id}`, start: blank(), record, unfinished }
  }
  const [held, hold] = useState(() => ({ id, session: open() }))
  if (held.id !== id) hold({ id, session: id === held.session.record.id ? held.session : open() })
  return held.session
}

/** `begin` gets the loaded record, or nothing for a new one. */
function useLoad<T extends Storable<T>>(
  session: Session<T>,
  load: (id: string) => Promise<Loaded<T>>,
  begin: (loaded?: Loaded<T>) => void,
) {
  const [attempt, setAttempt] = useState(0)
  const [last, setLast] = useState<{ session: Session<T>; attempt: number; orgId?: string; error?: unknown }>()
  const latest = useLatest({ load, begin })

  useEffect(() => {
    let isWanted = true
    const finish = (loaded?: Loaded<T>) => {
      if (!isWanted) return
      latest.current.begin(loaded)
      setLast({ session, attempt, orgId: loaded?.org_id })
    }
    if (session.id === null && !session.record.exists) return finish()
    // An editor just closed may still be sending its last edits.
    savesSettled(session.key)
      .then(() => latest.current.load(session.record.id))
      .then(finish)
      .catch((error) => isWanted && setLast({ session, attempt, error }))
    return () => {
      isWanted = false
    }
  }, [session, attempt, latest])

  const outcome = last?.session === session && last.attempt === attempt ? last : undefined
  return {
    isReady: outcome !== undefined && !('error' in outcome),
    /** For `useOrgOfRecord`. */
    orgId: outcome?.orgId,
    isLoading: outcome === undefined && (session.id !== null || session.record.exists),
    /** Nothing is saved until a load has succeeded. */
    loadError: outcome?.error,
    /** Loads again, after a failure or to revert: edits are dropped. */
    reload: () => setAttempt((count) => count + 1),
  }
}

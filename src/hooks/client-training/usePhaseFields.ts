import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { useRefusal } from '@/hooks/core/useViewOnly'
import { useSaveChain } from '@/hooks/editing/useSaveChain'
import { changesSince } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import type { PhaseChange } from '@/lib/client-training/planPhases'
import type { EditorPhase } from '@/lib/program/editor'

type PhaseFields = Partial<Pick<EditorPhase, 'name' | 'durationWeeks'>>

/** A pause in typing. */
const SAVE_AFTER_MS = 500

/**
 * The name and the length of the phase on screen, edited in place. They are stored one change after another, newest
 * last, and never without a name.
 */
export function usePhaseFields(
  phase: EditorPhase,
  store: (phaseId: string, change: PhaseChange) => Promise<EditorPhase>,
) {
  const { id, name: storedName, durationWeeks: storedWeeks } = phase
  const [draft, setDraft] = useState<PhaseFields & { id: string }>({ id })
  const own: PhaseFields = draft.id === id ? draft : {}
  const name = own.name ?? storedName
  const durationWeeks = own.durationWeeks ?? storedWeeks

  const stored = useMemo(() => ({ id, name: storedName, durationWeeks: storedWeeks }), [id, storedName, storedWeeks])
  const value = useMemo(
    () => ({ id, name: name.trim() || storedName, durationWeeks }),
    [id, name, storedName, durationWeeks],
  )
  const refuses = useRefusal('can_edit_training')
  const hasFailed = useRef(false)
  const { status, loaded, isDirty, flush } = useSaveChain({
    value,
    recordKey: `plan-phase:${id}`,
    autoSaveDelay: SAVE_AFTER_MS,
    isSame: isSameValue,
    save: (sent, seen) => store(sent.id, changesSince(seen, sent)),
    onSaved: (sent, { durationWeeks }) => {
      hasFailed.current = false
      if (durationWeeks === sent.durationWeeks) return
      // The running phase can't be that short.
      loaded({ ...sent, durationWeeks })
      setDraft((last) => ({ ...last, durationWeeks }))
    },
    onFailed: () => {
      hasFailed.current = true
      return false
    },
    title: 'Error',
    failed: 'Failed to update phase',
  })
  const follow = useEffectEvent((phase: typeof stored) => {
    // What arrives without an edit of ours is shown already, and nothing to save.
    if (isDirty() && !isSameValue(value, phase)) return
    loaded(phase)
    // Changed elsewhere, as in the phase's dialog.
    setDraft((last) => {
      const shown = {
        id: last.id,
        name: last.name?.trim() ?? phase.name,
        durationWeeks: last.durationWeeks ?? phase.durationWeeks,
      }
      return isSameValue(shown, phase) ? last : { id: phase.id }
    })
  })
  // Only what the server says anew counts: right after a save the list still holds the state before it.
  useEffect(() => follow(stored), [stored])

  return {
    name,
    durationWeeks,
    change: (change: PhaseFields) =>
      refuses() || setDraft((last) => ({ ...(last.id === id ? last : { id }), ...change })),
    status,
    /** The last change could not be stored. One that is only on its way is stored after leaving, too. */
    isStuck: () => hasFailed.current && isDirty(),
    flush,
  }
}

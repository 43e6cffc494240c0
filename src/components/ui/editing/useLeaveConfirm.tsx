import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import type { DirtyGuard } from '@/hooks/editing/dirtyGuards'
import { DiscardDialog, SAVING_WORDS } from './DiscardDialog'
import { UnsavedChangesDialog } from './UnsavedChangesDialog'
import { subscribeToGuards } from './UnsavedChangesGuard'

interface Question {
  guard: DirtyGuard
  answer: (leave: boolean) => void
}

/**
 * Asks before an editor or form with unsaved changes disappears: `if (await confirmLeave(guard)) close()`.
 * Show the `dialog` once among your own content.
 */
export function useLeaveConfirm() {
  const pending = useRef<Question | null>(null)
  const [question, setQuestion] = useState<Question | null>(null)
  const [saving, setSaving] = useState(false)

  const ask = useCallback((next: Question | null) => {
    pending.current = next
    setQuestion(next)
    setSaving(false)
  }, [])

  const confirmLeave = useCallback(
    (guard: DirtyGuard | null | undefined): Promise<boolean> => {
      if (!guard?.isDirty()) return Promise.resolve(true)
      // The dialog holds one question: whoever asked before stays.
      pending.current?.answer(false)
      return new Promise((answer) => ask({ guard, answer }))
    },
    [ask],
  )

  function stay() {
    question?.answer(false)
    ask(null)
  }

  /** One guard is settled: asks about the next, or leaves. */
  function goOn({ guard, answer }: Question) {
    let { next } = guard
    // Saving one editor may have saved another too.
    while (next && !next.isDirty()) next = next.next
    if (next) return ask({ guard: next, answer })
    answer(true)
    ask(null)
  }

  function discard() {
    if (!question) return
    const { guard } = question
    const answer = (leave: boolean) => {
      if (leave) guard.discard?.()
      question.answer(leave)
    }
    goOn({ guard, answer })
  }

  async function handleSave() {
    if (!question?.guard.save) return
    setSaving(true)
    const saved = await question.guard.save().catch(() => false)
    if (pending.current !== question) return
    if (saved) goOn(question)
    else stay()
  }

  // A small form may be saved, or fail to be, while the question is open.
  const isSaving = useSyncExternalStore(subscribeToGuards, () => question?.guard.isSaving?.() ?? false)
  const isSettled = useSyncExternalStore(
    subscribeToGuards,
    () => question !== null && !question.guard.save && !question.guard.isDirty(),
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each question
  useEffect(() => {
    if (isSettled && question) goOn(question)
  }, [isSettled])

  const canSave = Boolean(question?.guard.save)
  const dialog = (
    <>
      <DiscardDialog
        open={question !== null && !canSave && !isSettled}
        words={isSaving ? SAVING_WORDS : undefined}
        onKeep={stay}
        onDiscard={discard}
      />
      <UnsavedChangesDialog open={canSave} saving={saving} onStay={stay} onDiscard={discard} onSave={handleSave} />
    </>
  )
  return { confirmLeave, dialog }
}

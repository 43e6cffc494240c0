import { useCallback, useRef, useState } from 'react'
import type { DirtyGuard } from '@/hooks/editing/dirtyGuards'
import { DiscardDialog, type DiscardWords, SAVING_WORDS } from './DiscardDialog'
import { UnsavedChangesDialog } from './UnsavedChangesDialog'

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
  const [words, setWords] = useState<DiscardWords>()
  const [saving, setSaving] = useState(false)

  const ask = useCallback((next: Question | null) => {
    pending.current = next
    setQuestion(next)
    if (next) setWords(next.guard.isSaving?.() ? SAVING_WORDS : undefined)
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

  const canSave = Boolean(question?.guard.save)
  const dialog = (
    <>
      <DiscardDialog open={question !== null && !canSave} words={words} onKeep={stay} onDiscard={discard} />
      <UnsavedChangesDialog open={canSave} saving={saving} onStay={stay} onDiscard={discard} onSave={handleSave} />
    </>
  )
  return { confirmLeave, dialog }
}

/*
 * Turns a question to the person into a promise: confirmLeave keeps the guard together with the
 * promise's resolver, and the dialog's buttons resolve it, true for leaving and false for staying.
 * The open question is held twice, in state for drawing and in a ref for code that runs between
 * renders.
 */
import { useCallback, useRef, useState } from 'react'
import type { DirtyGuard } from '@/hooks/dirtyGuards'
import { UnsavedChangesDialog } from './UnsavedChangesDialog'

interface Question {
  guard: DirtyGuard
  answer: (leave: boolean) => void
}

/**
 * Asks before an editor with unsaved changes disappears: `if (await confirmLeave(guard)) close()`.
 * Show the `dialog` once among your own content.
 */
export function useLeaveConfirm() {
  const pending = useRef<Question | null>(null)
  const [question, setQuestion] = useState<Question | null>(null)
  const [saving, setSaving] = useState(false)

  // The ref changes at once, the state with the next render; both must be set together.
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

  function settle(leave: boolean) {
    if (leave) question?.guard.discard?.()
    question?.answer(leave)
    ask(null)
  }

  async function handleSave() {
    if (!question) return
    setSaving(true)
    // A save that rejects counts as false: the caller stays.
    const saved = await question.guard.save().catch(() => false)
    question.answer(saved)
    // Another question may have come during the save; clearing it would leave its promise
    // unanswered.
    if (pending.current === question) ask(null)
  }

  const dialog = (
    <UnsavedChangesDialog
      open={question !== null}
      saving={saving}
      onStay={() => settle(false)}
      onDiscard={() => settle(true)}
      onSave={handleSave}
    />
  )
  return { confirmLeave, dialog }
}

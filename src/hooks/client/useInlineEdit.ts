import { useRef, useState } from 'react'

/**
 * A value that is edited in a popover: Enter or leaving the field commits once, Escape doesn't. `onCommit` gets what was
 * typed and what stood there before, which somebody else may have changed since. It returns the saving, or nothing when
 * there is nothing to save; after a failure the draft is there again at the next opening.
 */
export function useInlineEdit<Draft>(
  value: Draft,
  onCommit: (draft: Draft, seen: Draft) => Promise<unknown> | undefined,
) {
  const [isOpen, setIsOpen] = useState(false)
  const [draft, setDraft] = useState(value)
  const [seen, setSeen] = useState(value)
  const unsaved = useRef<{ draft: Draft } | null>(null)
  // Enter and Escape close the field, which then loses the focus: only the first of these events counts.
  const isArmed = useRef(false)

  function onOpenChange(open: boolean) {
    // A press outside may take the field away before it loses the focus.
    if (!open) commit()
    else {
      setDraft(unsaved.current ? unsaved.current.draft : value)
      setSeen(value)
      isArmed.current = true
    }
    setIsOpen(open)
  }

  function commit() {
    if (!isArmed.current) return
    isArmed.current = false
    unsaved.current = null
    setIsOpen(false)
    if (draft === seen) return
    onCommit(draft, seen)?.catch(() => {
      unsaved.current = { draft }
    })
  }

  function giveUp() {
    isArmed.current = false
    unsaved.current = null
  }

  /** Whether a draft waits for another try. */
  const isUnsaved = () => unsaved.current !== null

  return { popover: { open: isOpen, onOpenChange }, draft, setDraft, commit, giveUp, isUnsaved }
}

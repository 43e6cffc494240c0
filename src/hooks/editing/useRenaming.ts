import { useState } from 'react'
import { type EditingRight, useRefusal } from '../core/useViewOnly'

interface OpenField {
  id: string
  /** What was typed before, when a first try failed. */
  draft?: string
}

/**
 * A name changed in place, of one item at a time. `rename` returns the save: when that fails, the field is there again
 * with what was typed. Whoever lacks the `right` gets no field.
 */
export function useRenaming(rename: (id: string, name: string) => unknown, right?: EditingRight) {
  const [open, setOpen] = useState<OpenField | null>(null)
  const refuses = useRefusal(right)

  async function commit(id: string, name: string) {
    setOpen(null)
    try {
      await rename(id, name)
    } catch {
      // Another name may have been begun meanwhile.
      setOpen((other) => other ?? { id, draft: name })
    }
  }

  return {
    id: open?.id,
    start: (id: string) => void (refuses() || setOpen({ id })),
    /** For the `InlineRenameInput`, while there is one. */
    field: {
      draft: open?.draft,
      onCommit: (name: string) => void (open && commit(open.id, name)),
      onCancel: () => setOpen(null),
    },
  }
}

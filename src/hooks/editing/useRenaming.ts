import { useState } from 'react'
import { isChangedElsewhere } from '@/lib/core/changedElsewhere'
import { type EditingRight, useRefusal } from '../core/useViewOnly'

interface OpenField {
  id: string
  /** What was typed before, when a first try failed. */
  draft?: string
}

/** A new name for a request, with the one that its editor saw. */
export interface Renaming {
  id: string
  name: string
  seen: string
}

/**
 * A name changed in place, of one item at a time. `rename` also gets the name that was `seen` there, and returns the
 * save: when that fails, the field is there again with what was typed. Whoever lacks the `right` gets no field.
 */
export function useRenaming(rename: (id: string, name: string, seen: string) => unknown, right?: EditingRight) {
  const [open, setOpen] = useState<OpenField | null>(null)
  const refuses = useRefusal(right)

  async function commit(id: string, name: string, seen: string) {
    setOpen(null)
    try {
      await rename(id, name, seen)
    } catch (error) {
      // There the failure itself offers to store what was typed.
      if (isChangedElsewhere(error)) return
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
      onCommit: (name: string, seen: string) => void (open && commit(open.id, name, seen)),
      onCancel: () => setOpen(null),
    },
  }
}

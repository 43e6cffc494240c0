import { useState } from 'react'

/**
 * For a form whose POST leaves out what the stored records have already. From its first try on they stand still: after a
 * lost answer they may hold what that try has stored, and the next one takes its place. Say whether the form `isOpen`
 * where it stays mounted.
 */
export function useSentAgainst<Stored>(stored: Stored, isOpen = true): [against: Stored, hold: () => void] {
  const [held, setHeld] = useState<{ stored: Stored } | null>(null)
  if (held && !isOpen) setHeld(null)
  return [held ? held.stored : stored, () => setHeld((last) => last ?? { stored })]
}

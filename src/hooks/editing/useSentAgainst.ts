import { useState } from 'react'

/**
 * For a form whose POST holds what differs from the stored records. From its first try on they stand still: after a lost
 * answer they may hold what that try has stored, and the next one takes its place.
 */
export function useSentAgainst<Stored>(stored: Stored): [against: Stored, hold: () => void] {
  const [held, setHeld] = useState<{ stored: Stored } | null>(null)
  return [held ? held.stored : stored, () => setHeld((last) => last ?? { stored })]
}

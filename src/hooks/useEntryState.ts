import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'

/** What pages showed, by history entry. */
const stateByEntry = new Map<string, unknown>()

/** State that comes back with the history entry: going back leads to the page as it was left, a link to a fresh one. */
export function useEntryState<T>(name: string, initial: () => T) {
  const entry = `${useLocation().key}/${name}`
  const [value, setValue] = useState(() => (stateByEntry.has(entry) ? (stateByEntry.get(entry) as T) : initial()))
  useEffect(() => {
    stateByEntry.set(entry, value)
  }, [entry, value])
  return [value, setValue] as const
}

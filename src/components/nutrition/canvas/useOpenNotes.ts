import { useState } from 'react'

type Notes = Record<string, string | undefined>

/** Which notes are shown, by the id of their meal or option. Those that arrive, as with a recipe, show themselves. */
export function useOpenNotes(notes: Notes) {
  const [state, setState] = useState<{ seen: Notes; open: Record<string, boolean> }>({ seen: {}, open: {} })
  const changed = Object.keys(notes).filter((id) => (notes[id] ?? '') !== (state.seen[id] ?? ''))
  if (changed.length > 0) {
    const arrived = changed.filter((id) => notes[id])
    setState({ seen: notes, open: { ...state.open, ...Object.fromEntries(arrived.map((id) => [id, true])) } })
  }
  const setOpen = (id: string, isOpen: boolean) =>
    setState((before) => ({ ...before, open: { ...before.open, [id]: isOpen } }))
  return { isOpen: (id: string) => state.open[id] ?? false, setOpen }
}

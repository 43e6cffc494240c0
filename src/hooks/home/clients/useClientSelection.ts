import { useCallback, useMemo, useState } from 'react'
import type { Client } from '@/lib/client/records'

const NONE: ReadonlySet<string> = new Set()

/**
 * The ticked clients. Filters don't change them: what is done to the selection also reaches those who are hidden.
 * Clients that no longer exist drop out by themselves.
 */
export function useClientSelection(clients: Client[]) {
  const [ticked, setTicked] = useState(NONE)
  const selected = useMemo(
    () => (ticked.size === 0 ? [] : clients.filter((client) => ticked.has(client.id))),
    [clients, ticked],
  )
  const selectedIds = useMemo(() => new Set(selected.map((client) => client.id)), [selected])

  const toggle = useCallback(
    (id: string) =>
      setTicked((before) => {
        const after = new Set(before)
        if (!after.delete(id)) after.add(id)
        return after
      }),
    [],
  )
  const add = (ids: string[]) => setTicked((before) => new Set([...before, ...ids]))
  const clear = useCallback(() => setTicked(NONE), [])

  /** Ticks exactly these; when they are the ones ticked already, none. */
  function toggleAll(shown: Client[]) {
    const isSame = selectedIds.size === shown.length && shown.every((client) => selectedIds.has(client.id))
    setTicked(isSame ? NONE : new Set(shown.map((client) => client.id)))
  }

  return { selected, selectedIds, toggle, toggleAll, add, clear }
}

export type ClientSelection = ReturnType<typeof useClientSelection>

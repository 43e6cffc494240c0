import { useCallback, useSyncExternalStore } from 'react'

/** By client, as long as the page lives: a card and its large view show the same video. */
const selected = new Map<string, string>()
const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

/** The id of the technique video that was last chosen for a client, and a way to choose another. */
export function useSelectedVideo(clientId: string): [videoId: string | undefined, select: (videoId: string) => void] {
  const videoId = useSyncExternalStore(subscribe, () => selected.get(clientId))
  const select = useCallback(
    (id: string) => {
      selected.set(clientId, id)
      for (const listener of listeners) listener()
    },
    [clientId],
  )
  return [videoId, select]
}

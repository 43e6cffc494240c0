import { useSyncExternalStore } from 'react'

/** By client, as long as the page lives: a card and its large view show the same video. */
const selectedVideoStore = { videos: new Map<string, string>(), listeners: new Set<() => void>() }

function subscribeSelectedVideo(listener: () => void) {
  selectedVideoStore.listeners.add(listener)
  return () => {
    selectedVideoStore.listeners.delete(listener)
  }
}

export function setSelectedVideo(clientId: string, videoId: string) {
  selectedVideoStore.videos.set(clientId, videoId)
  for (const listener of selectedVideoStore.listeners) listener()
}

/** The id of the technique video that was last chosen for a client. */
export const useSelectedVideo = (clientId: string) =>
  useSyncExternalStore(subscribeSelectedVideo, () => selectedVideoStore.videos.get(clientId))

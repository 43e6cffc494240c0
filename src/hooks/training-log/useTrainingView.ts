import { useCallback, useSyncExternalStore } from 'react'

export type TrainingView = 'strength' | 'cardio'

/** Lives as long as the page; what is not in here shows strength. */
const views = new Map<string, TrainingView>()
const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

const viewOf = (id: string) => views.get(id) ?? 'strength'

function setViewOf(id: string, view: TrainingView) {
  if (viewOf(id) === view) return
  views.set(id, view)
  for (const listener of listeners) listener()
}

/** Whether a client's training card, or an exercise, shows strength or cardio. Every view of the same id follows. */
export function useTrainingView(id: string): [TrainingView, (view: TrainingView) => void] {
  const view = useSyncExternalStore(
    subscribe,
    () => viewOf(id),
    () => 'strength' as const,
  )
  const setView = useCallback((next: TrainingView) => setViewOf(id, next), [id])
  return [view, setView]
}

/** The same store, asked by exercise. */
export const useExerciseViewMode = useTrainingView

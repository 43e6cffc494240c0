import { workouts } from '../rooms/workout/records'
import type { Store } from '../store'

/** `kept_in` used to hold the words "library" and "removed" beside the ids of phases and plans. */
export function moveShelvesOutOfKeptIn(store: Store) {
  for (const shelf of ['library', 'removed'] as const) {
    for (const workout of store.list(workouts, { kept_in: shelf })) {
      store.put(workouts, { ...workout, kept_in: null, shelf })
    }
  }
}

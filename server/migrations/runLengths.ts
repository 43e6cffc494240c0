import { contentRows } from '@/lib/training-log/contentRows'
import { rowSeconds } from '@/lib/workout/estimate'
import { workouts } from '../rooms/workout/records'
import type { Store } from '../store'

/** Runs that name only their distance were stored with a length of some minutes. Nobody knows it. */
export function forgetRunLengths(store: Store) {
  for (const workout of store.list(workouts)) {
    if (workout.estimated_minutes === null) continue
    const isUnknown = contentRows(workout.content_json).some(
      ({ row, section }) => !section.isTimed && rowSeconds(row) === null,
    )
    if (isUnknown) store.put(workouts, { ...workout, estimated_minutes: null })
  }
}

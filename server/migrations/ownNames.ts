import { groupBy } from '@/lib/base/objects'
import { contentRows } from '@/lib/training-log/contentRows'
import { exerciseFinder, ownNameOf } from '../rooms/assistant/programReading'
import { workouts } from '../rooms/workout/records'
import type { Store } from '../store'

/**
 * The notes of an imported exercise begin with what the coach calls it, until another takes its place. Older rows don't say
 * so: there it is a first part by which the library knows this very exercise.
 */
export function noteOwnNames(store: Store) {
  for (const [orgId, own] of groupBy(store.list(workouts), (workout) => workout.org_id)) {
    const find = exerciseFinder(store, orgId)
    for (const workout of own) {
      let isChanged = false
      for (const { exerciseId, row } of contentRows(workout.content_json)) {
        const [first = ''] = String(row.coachNotesClientVisible ?? '').split(' · ')
        const known = first && !row.ownName ? find(first) : undefined
        const ownName = known?.id === exerciseId ? ownNameOf(first, known) : undefined
        if (!ownName) continue
        row.ownName = ownName
        isChanged = true
      }
      if (isChanged) store.put(workouts, workout)
    }
  }
}

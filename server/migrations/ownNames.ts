import { groupBy } from '@/lib/base/objects'
import { contentRows } from '@/lib/training-log/contentRows'
import { exerciseFinder, ownNameOf } from '../rooms/assistant/programReading'
import { workouts } from '../rooms/workout/records'
import type { Store } from '../store'

/**
 * The notes of an imported exercise begin with what the coach calls it, until another takes its place. Older rows don't say
 * so, and have their sets and load before it: there it is the next part, if the library knows this very exercise by it.
 */
export function noteOwnNames(store: Store) {
  for (const [orgId, own] of groupBy(store.list(workouts), (workout) => workout.org_id)) {
    const find = exerciseFinder(store, orgId)
    for (const workout of own) {
      let isChanged = false
      for (const { exerciseId, row } of contentRows(workout.content_json)) {
        const parts = String(row.coachNotesClientVisible ?? '').split(' · ')
        const name = parts.find((part) => !/^(Sets|Load): /.test(part))
        const known = name && !row.ownName ? find(name) : undefined
        const ownName = known?.id === exerciseId ? ownNameOf(name!, known) : undefined
        if (!ownName) continue
        row.ownName = ownName
        row.coachNotesClientVisible = [ownName, ...parts.toSpliced(parts.indexOf(ownName), 1)].join(' · ')
        isChanged = true
      }
      if (isChanged) store.put(workouts, workout)
    }
  }
}

/*
 * Counts how often exercises occur in stored workouts. Saving a workout writes one small record of
 * its exercise ids and their counts, and the totals are later added up from the cached records
 * instead of the workouts. The record shares the workout's id, so saving again replaces the old
 * counts.
 */
import type { ExerciseUsage } from '@/lib/exercises/records'
import type { WorkoutContent } from '@/lib/workout/records'
import { PLATFORM_ORG_ID } from '../../accounts'
import { cachedOfAll } from '../../cache'
import { collection, type Row, type Store } from '../../store'
import { exercises } from './records'

/** Which exercises a stored workout holds, so that counting them need not read every workout. Has the workout's id. */
interface WorkoutUse extends Row {
  org_id: string
  /** Rows by exercise. */
  rows: Record<string, number>
  used_at: string
}

const uses = collection<WorkoutUse>('exercise_uses', { org: 'org_id', parent: 'id', label: 'Use' })

/** A workout was saved. */
export function noteExercisesUsed(store: Store, workout: { id: string; org_id: string; content_json: unknown }) {
  const rows: Record<string, number> = {}
  // An exercise that stands in two groups counts twice: ids a, b, a become { a: 2, b: 1 }.
  for (const id of exerciseIdsIn(workout.content_json)) rows[id] = (rows[id] ?? 0) + 1
  // A workout whose last exercise was taken out must lose its earlier record, or the old counts
  // would stay.
  if (Object.keys(rows).length === 0) return forgetExercisesUsed(store, workout.id)
  store.put(uses, { id: workout.id, org_id: workout.org_id, rows, used_at: new Date().toISOString() })
}

export const forgetExercisesUsed = (store: Store, workoutId: string) => {
  store.remove(uses, workoutId)
}

function exerciseIdsIn(content: unknown): string[] {
  const sections = (content as WorkoutContent | null)?.sections ?? []
  const rows = sections.flatMap((section) => section.groups ?? []).flatMap((group) => group.exercises ?? [])
  // Rows without an exercise chosen yet have no id and are not counted.
  return rows.map((row) => row.exerciseId).filter(Boolean)
}

const allUses = cachedOfAll(uses, ({ org_id, used_at, rows }) => ({ org_id, used_at, rows: Object.entries(rows) }))

export function exerciseUsage(store: Store, orgId: string): ExerciseUsage {
  const usage: ExerciseUsage = { org: {}, global: {} }
  const platform = new Set(store.idsOf(exercises, { org_id: PLATFORM_ORG_ID }))
  for (const { org_id, used_at, rows } of allUses(store).values()) {
    for (const [id, count] of rows) {
      // Platform exercises are counted over all organisations, so this must come before the line
      // that skips the others.
      if (platform.has(id)) usage.global[id] = (usage.global[id] ?? 0) + count
      if (org_id !== orgId) continue
      const { uses = 0, lastUsed = '' } = usage.org[id] ?? {}
      // Times are ISO strings in UTC, so comparing them as text gives the later one; the empty
      // default loses to any of them.
      usage.org[id] = { uses: uses + count, lastUsed: used_at > lastUsed ? used_at : lastUsed }
    }
  }
  return usage
}

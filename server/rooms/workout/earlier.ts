import { isSameValue } from '@/lib/base/sameValue'
import { contentRows } from '@/lib/training-log/contentRows'
import { workoutStats } from '@/lib/workout/counts'
import type { EarlierContent } from '@/lib/workout/records'
import { normalizeSections } from '@/lib/workout/sections'
import { collection, type Row, type Store } from '../../store'
import { clientSessions } from '../client-training/records'
import { workoutLogs } from '../training-log/records'
import { type WorkoutRow, workouts } from './records'

/*
 * What a workout asked for before a coach gave it other exercises or numbers of sets. What was done or missed until then
 * is held against this.
 */

export interface EarlierRow extends Row, EarlierContent {
  org_id: string
  client_id: string | null
  workout_id: string
}

export const earlierContents = collection<EarlierRow>('earlier_workout_contents', {
  org: 'org_id',
  client: 'client_id',
  parent: 'workout_id',
  parentOf: () => workouts,
  label: 'Earlier workout',
})

type Content = WorkoutRow['content_json']

const setsAsked = (content: Content) => [
  workoutStats(normalizeSections(content?.sections)).totalSets,
  ...contentRows(content)
    .map(({ exerciseId, row }) => `${exerciseId} ${row.setsCount ?? 0}`)
    .sort(),
]

/** The oldest first. */
export const earlierOf = (store: Store, workoutIds: string[]) =>
  store.list(earlierContents, { workout_id: workoutIds }, { order: 'until' })

/** Keeps what a workout held before a change, where somebody has been asked for it. */
export function keepEarlier(store: Store, before: WorkoutRow, after: WorkoutRow, now: Date) {
  const asked = setsAsked(before.content_json)
  // An empty one was still to be written.
  if (asked.length === 1 || isSameValue(asked, setsAsked(after.content_json))) return
  const uses = { org_id: before.org_id, source_workout_session_id: before.id }
  if (store.count(clientSessions, uses) + store.count(workoutLogs, uses) === 0) return

  const until = now.toISOString()
  const last = earlierOf(store, [before.id]).at(-1)
  // An editor that saves by itself changes a workout many times within minutes.
  const isSameEdit = last?.until.slice(0, 10) === until.slice(0, 10) && !isDoneSince(store, uses, last.until)
  if (last && isSameEdit) {
    if (isSameValue(setsAsked(last.content_json), setsAsked(after.content_json))) store.remove(earlierContents, last.id)
    return
  }
  const { org_id, client_id = null, id: workout_id, content_json } = before
  store.insert(earlierContents, { org_id, client_id, workout_id, until, content_json })
}

const isDoneSince = (store: Store, uses: object, moment: string) =>
  store.list(workoutLogs, { ...uses, log_date: { from: moment.slice(0, 10) } }).some((log) => log.created_at! > moment)

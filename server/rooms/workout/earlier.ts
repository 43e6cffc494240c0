import { clientLocalDate, localDayFinder } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { contentRows } from '@/lib/training-log/contentRows'
import { workoutStats } from '@/lib/workout/counts'
import type { EarlierContent } from '@/lib/workout/records'
import { normalizeSections } from '@/lib/workout/sections'
import { clients } from '../../accounts'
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

/**
 * Finds what a workout held on a day, where it has been changed since. One that was changed that very day counts as it was
 * when it was done.
 */
export function earlierContentFinder(store: Store, workoutIds: string[], timezone: string | null | undefined) {
  const earlier = groupBy(earlierOf(store, [...new Set(workoutIds)]), (one) => one.workout_id)
  const dayOf = localDayFinder(timezone)
  return (workoutId: string, date: IsoDay, doneAt: () => string | undefined): EarlierRow | undefined =>
    earlier.get(workoutId)?.find(({ until }) => {
      const day = dayOf(until)
      if (day !== date) return date < day
      const moment = doneAt()
      return moment !== undefined && moment < until
    })
}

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

interface EarlierMark extends Row {
  org_id: string
  client_id: string
  workout_id: string
  /** On the days before this one it was, or was no, optional workout. */
  until: IsoDay
  is_optional: boolean
}

export const earlierMarks = collection<EarlierMark>('earlier_optional_marks', {
  org: 'org_id',
  client: 'client_id',
  parent: 'workout_id',
  parentOf: () => workouts,
  label: 'Earlier mark',
})

/** "Optional" holds from today on: what a day that is over asked for stays. */
export function keepEarlierMark(store: Store, before: WorkoutRow, after: WorkoutRow, now: Date) {
  const { id: workout_id, org_id, client_id } = before
  const client = client_id && store.get(clients, client_id)
  const is_optional = Boolean(before.is_optional)
  if (!client || is_optional === Boolean(after.is_optional)) return
  const until = clientLocalDate(client.timezone, now)
  if (store.list(earlierMarks, { workout_id }).some((mark) => mark.until === until)) return
  store.insert(earlierMarks, { org_id, client_id: client.id, workout_id, until, is_optional })
}

/** Tells whether a workout was optional on a day. */
export function optionalOn(store: Store, workoutIds: string[]): (workoutId: string, day: IsoDay) => boolean {
  const isOptional = store.fieldOf(workouts, workoutIds, 'is_optional')
  const earlier = groupBy(
    store.list(earlierMarks, { workout_id: workoutIds }, { order: 'until' }),
    (mark) => mark.workout_id,
  )
  return (id, day) => earlier.get(id)?.find(({ until }) => day < until)?.is_optional ?? Boolean(isOptional.get(id))
}

import type { WorkoutSession, WorkoutSessionExercise } from '@/lib/workout/records'
import { isFreeId } from '../../ids'
import { job } from '../../jobs'
import { collection, type Store, type Stored } from '../../store'
import { comparison } from '../../store/query'
import { clientPlanPhases, clientPlans, clientSessions } from '../client-training/records'
import { forgetExercisesUsed, noteExercisesUsed } from '../exercises/usage'
import { programPhases } from '../program/records'
import { forgetTagsOf, setTags, tagIdsOf, tags } from '../tags/links'
import { workoutLogs } from '../training-log/records'

/** Tags are stored as links; `tags_json` is filled from them. */
export type WorkoutRow = Stored<Omit<WorkoutSession, 'workout_session_tags' | 'tags_json'>> & {
  /** The client whose plan the workout belongs to. */
  client_id?: string | null
  /** Id of the phase or plan it belongs to. */
  kept_in: string | null
  /**
   * Where it lies when it belongs to neither. A removed one is stored for the days and logs that still point at it; one
   * that is waiting names a phase that its program has not saved yet.
   */
  shelf?: 'library' | 'removed' | 'waiting' | null
}

export const workouts = collection<WorkoutRow>('workouts', {
  org: 'org_id',
  client: 'client_id',
  parent: 'kept_in',
  key: 'shelf',
  label: 'Workout',
})

export type WorkoutExerciseRow = Stored<WorkoutSessionExercise & { id: string }> & { workout_id: string }

export const workoutExercises = collection<WorkoutExerciseRow>('workout_exercises', {
  org: 'org_id',
  parent: 'workout_id',
  parentOf: () => workouts,
  label: 'Exercise',
})

type Place = Required<Pick<WorkoutRow, 'org_id' | 'kept_in' | 'shelf' | 'client_id' | 'client_plan_id'>>

/** Where a workout belongs by the phase or plan that it names; nothing when there is and can be no such phase or plan. */
export function placeOfWorkout(
  store: Store,
  { org_id, program_phase_id, client_plan_id }: Pick<WorkoutRow, 'org_id' | 'program_phase_id' | 'client_plan_id'>,
): Place | undefined {
  if (program_phase_id) {
    const planPhase = store.get(clientPlanPhases, program_phase_id)
    const phase = planPhase ?? store.get(programPhases, program_phase_id)
    // Those of a client's plan are stored at once: where it is named, its phase has been deleted.
    if (!phase && !client_plan_id && isFreeId(store, program_phase_id)) {
      return { org_id, kept_in: null, shelf: 'waiting', client_id: null, client_plan_id: null }
    }
    const client_id = planPhase?.client_id ?? null
    return phase && { org_id: phase.org_id, kept_in: phase.id, shelf: null, client_id, client_plan_id: null }
  }
  if (client_plan_id) {
    const plan = store.get(clientPlans, client_plan_id)
    return plan && { org_id: plan.org_id, kept_in: plan.id, shelf: null, client_id: plan.client_id, client_plan_id }
  }
  return { org_id, kept_in: null, shelf: 'library', client_id: null, client_plan_id: null }
}

/** The workouts that an organisation has made for a phase which its program has not saved yet. */
export const waitingFor = (store: Store, orgId: string, phaseId: string): WorkoutRow[] =>
  store.list(workouts, { org_id: orgId, shelf: 'waiting' }).filter((workout) => workout.program_phase_id === phaseId)

/** The phase has been saved. */
export function takeUpWaiting(store: Store, { id, org_id }: { id: string; org_id: string }) {
  for (const workout of waitingFor(store, org_id, id)) {
    store.update(workouts, workout.id, { kept_in: id, shelf: null })
  }
}

/** The workouts of a phase or plan in their order. */
export const workoutsIn = (store: Store, orgId: string, placeIds: string | string[]): WorkoutRow[] =>
  store.list(workouts, { org_id: orgId, kept_in: placeIds }, { order: ['order_index', 'created_at'] })

/** What a workout is called and where it stands. Its content is most of it. */
export type WorkoutHead = Omit<WorkoutRow, 'content_json'>

export const workoutHeadsIn = (store: Store, orgId: string, placeIds: string | string[]): WorkoutHead[] =>
  store.list(
    workouts,
    { org_id: orgId, kept_in: placeIds },
    { order: ['order_index', 'created_at'], without: ['content_json'] },
  )

/** Less still, where only the order counts. */
export const workoutOrderIn = (store: Store, orgId: string, placeIds: string[]) =>
  store
    .pick(workouts, { org_id: orgId, kept_in: placeIds }, ['id', 'kept_in', 'is_optional', 'order_index', 'created_at'])
    .sort(comparison(['order_index', 'created_at']))

/** The position behind the last workout of a phase or plan. The library has no order of its own. */
export const nextOrderIndex = (store: Store, { org_id, kept_in }: Place): number =>
  kept_in ? Math.max(-1, ...workoutHeadsIn(store, org_id, kept_in).map((workout) => workout.order_index ?? -1)) + 1 : 0

/**
 * Copies a workout with its tags. Rows keep their ids: progressions and logged sets are found by workout and row.
 */
export function copyWorkout(store: Store, source: WorkoutRow, changes: Partial<WorkoutRow>): WorkoutRow {
  const { id, created_at: _, updated_at: __, ...content } = source
  const wanted = { ...content, ...changes }
  const copy = store.insert(workouts, { ...wanted, ...placeOfWorkout(store, wanted) })
  setTags(store, copy, tagIdsOf(store, [id]).get(id)!)
  for (const { id: _id, ...exercise } of store.list(workoutExercises, { workout_id: id }, { order: 'order_index' })) {
    store.insert(workoutExercises, { ...exercise, workout_id: copy.id })
  }
  noteExercisesUsed(store, copy)
  return copy
}

/** Takes a workout out of its place. Where days or logs point at it, its record stays for them to read. */
export function removeWorkout(store: Store, workout: WorkoutHead) {
  forgetExercisesUsed(store, workout.id)
  const isNeeded =
    store.count(clientSessions, { org_id: workout.org_id, source_workout_session_id: workout.id }) > 0 ||
    store.count(workoutLogs, { org_id: workout.org_id, source_workout_session_id: workout.id }) > 0
  if (isNeeded) {
    store.update(workouts, workout.id, { kept_in: null, shelf: 'removed' })
    return
  }
  forgetTagsOf(store, workout.id)
  store.removeWhere(workoutExercises, { workout_id: workout.id })
  store.remove(workouts, workout.id)
}

export const isRemoved = (workout: WorkoutHead) => workout.shelf === 'removed'

const WAITING_DAYS = 14

/** A program that was left without saving leaves workouts behind. */
export const removeLongWaiting = job({
  name: 'Workouts of phases that were never saved',
  everySeconds: 3600,
  due: ({ store, now }) => {
    const to = new Date(now.getTime() - WAITING_DAYS * 86_400_000).toISOString()
    return store.idsOf(workouts, { shelf: 'waiting', updated_at: { to } })
  },
  each: ({ store }, id) => removeWorkout(store, store.must(workouts, id)),
})

/** Library workouts are scheduled without a copy, so a day goes on with one that has left the library. */
export const isGoneForClient = (workout: WorkoutHead | undefined) =>
  !workout || (isRemoved(workout) && Boolean(workout.program_phase_id || workout.client_plan_id))

/** Workouts as replies show them: with their tags, without what only the server needs. */
export function presentWorkouts(store: Store, found: WorkoutRow[]) {
  const links = tagIdsOf(
    store,
    found.map((workout) => workout.id),
  )
  const named = new Map(store.list(tags, { id: [...new Set([...links.values()].flat())] }).map((tag) => [tag.id, tag]))
  return found.map(({ kept_in: _, shelf: __, ...workout }) => {
    const own = (links.get(workout.id) ?? []).flatMap((id) => named.get(id) ?? [])
    return {
      ...workout,
      tags_json: own.map((tag) => tag.id),
      workout_session_tags: own.map(({ id, name, color }) => ({ tag: { id, name, color } })),
    }
  })
}

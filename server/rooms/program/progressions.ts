import { z } from 'zod'
import type { ProgressionBasis, ProgressionColumn, ProgressionValues } from '@/lib/program/records'
import { reachable } from '../../access'
import { type Call, route } from '../../app'
import type { PhaseSpan } from '../../engines/calendar'
import { notFound } from '../../errors'
import { keyed } from '../../fields'
import { collection, ifGiven, type Row, type Store } from '../../store'
import { type WorkoutRow, workouts } from '../workout/records'
import { fatigueOn, hasFatigue } from './fatigue'
import { TRAINING_OWNERS, type TrainingOwner } from './owner'

/** What a program or plan changes of one workout, by week or cycle. The two bases keep their values apart. */
interface ProgressionRow extends Row {
  org_id: string
  client_id?: string | null
  owner_id: string
  workout_id: string
  basis: ProgressionBasis
  values: ProgressionValues
}

export const progressions = collection<ProgressionRow>('progressions', {
  org: 'org_id',
  client: 'client_id',
  parent: 'owner_id',
  key: 'workout_id',
  label: 'Progression',
})

const placeOf = (ownerId: string, workoutId: string, basis: ProgressionBasis) => `${ownerId}:${workoutId}:${basis}`

export const progressionValues = (
  store: Store,
  ownerId: string,
  workoutId: string,
  basis: ProgressionBasis,
): ProgressionValues => store.get(progressions, placeOf(ownerId, workoutId, basis))?.values ?? {}

const hasValues = (values: ProgressionValues) => Object.keys(values).length > 0

for (const [path, ownerAsked] of TRAINING_OWNERS) {
  route('GET', `${path}/:id/progressions`, (call) => {
    const { workout_session_id } = z.object({ workout_session_id: z.string() }).parse(call.query)
    const owner = ownerAsked(call, call.params.id!)
    const workout = workoutOf(call, owner, workout_session_id)
    const otherBasis = owner.basis === 'week' ? 'cycle' : 'week'
    return {
      basis: owner.basis,
      columns: columnsOf(call.store, owner, workout),
      scheduled: owner.isInOrder || owner.weeksOf.has(workout.id),
      other_basis_has_values: hasValues(progressionValues(call.store, owner.id, workout.id, otherBasis)),
    }
  })

  route('PUT', `${path}/:id/progressions`, 'can_edit_training', (call) => {
    const { workout_session_id, values } = sentValues.parse(call.body)
    const owner = ownerAsked(call, call.params.id!)
    const workout = workoutOf(call, owner, workout_session_id)
    const before = progressionValues(call.store, owner.id, workout.id, owner.basis)
    saveProgressions(call.store, owner, workout.id, owner.basis, merged(before, values))
    return { columns: columnsOf(call.store, owner, workout) }
  })
}

function workoutOf(call: Call, owner: TrainingOwner, id: string): WorkoutRow {
  const workout = reachable(call, workouts, id, undefined, true)
  const places = [owner.id, ...owner.phases.map((phase) => phase.id)]
  if (!workout.kept_in || !places.includes(workout.kept_in)) throw notFound('Workout')
  return workout
}

const value = z.union([z.string().trim().max(2000), z.number().transform(String)])
const valuesOfRows = keyed(1000, z.string().max(200), keyed(50, z.string().max(200), value))
const sentValues = z.object({
  workout_session_id: z.string(),
  values: keyed(1000, z.string().regex(/^\d{1,4}$/), valuesOfRows),
})

/** Adds the sent fields. An empty text removes its field, and nothing is kept that holds nothing. */
function merged(before: ProgressionValues, sent: ProgressionValues): ProgressionValues {
  const after: ProgressionValues = structuredClone(before)
  for (const [column, rows] of Object.entries(sent)) {
    for (const [row, fields] of Object.entries(rows)) {
      const all = { ...after[column]?.[row], ...fields }
      const filled = Object.fromEntries(Object.entries(all).filter(([, value]) => value !== ''))
      const { [row]: _, ...others } = after[column] ?? {}
      after[column] = Object.keys(filled).length > 0 ? { ...others, [row]: filled } : others
    }
    if (Object.keys(after[column] ?? {}).length === 0) delete after[column]
  }
  return after
}

type Owner = Pick<TrainingOwner, 'id' | 'org_id' | 'client_id'>

/** The values become exactly these; a workout without any keeps no record. */
export function saveProgressions(
  store: Store,
  owner: Owner,
  workoutId: string,
  basis: ProgressionBasis,
  values: ProgressionValues,
) {
  const id = placeOf(owner.id, workoutId, basis)
  if (!hasValues(values)) {
    store.remove(progressions, id)
    return
  }
  const { org_id, client_id } = owner
  store.put(progressions, { id, org_id, client_id, owner_id: owner.id, workout_id: workoutId, basis, values })
}

/** The weeks in which the workout is done, or its cycles; those of its whole phase when it has no fixed days. */
function columnsOf(store: Store, owner: TrainingOwner, workout: WorkoutRow): ProgressionColumn[] {
  const values = progressionValues(store, owner.id, workout.id, owner.basis)
  const fatigue = fatigueOn(store, owner)
  const phase = owner.phases.find((one) => one.id === workout.program_phase_id)
  const weeks = owner.weeksOf.get(workout.id)
  const lastWeek = owner.phases.at(-1)?.lastWeek ?? 1
  const indexes =
    owner.basis === 'cycle'
      ? count(1, (!owner.isInOrder && weeks?.length) || (phase?.cycles.length ?? lastWeek))
      : weeks && !owner.isInOrder
        ? [...new Set(weeks)].sort((a, b) => a - b)
        : count(phase?.firstWeek ?? 1, phase?.lastWeek ?? lastWeek)
  return indexes.map((index) => {
    const mark = owner.basis === 'cycle' ? fatigue.ofCycle(phase?.id, index) : fatigue.ofWeek(index)
    return {
      index,
      label: `${owner.basis === 'cycle' ? 'C' : 'W'}${index}`,
      modifier_type: mark?.type ?? null,
      modifier_notes: mark?.notes ?? null,
      overrides: values[index] ?? {},
    }
  })
}

const count = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

interface ProgressionCopy {
  from: Pick<Owner, 'id'>
  to: Owner
  /** The copy of each workout. */
  workouts: Map<string, string>
  /** By how many program weeks the copies lie later. */
  week_shift?: number
}

/** Takes the values along to copied workouts. */
export function copyProgressions(store: Store, { from, to, workouts, week_shift = 0 }: ProgressionCopy) {
  for (const { workout_id, basis, values } of store.list(progressions, { owner_id: from.id })) {
    const copy = workouts.get(workout_id)
    if (!copy) continue
    const shift = basis === 'week' ? week_shift : 0
    const moved = Object.entries(values).map(([column, rows]) => [Number(column) + shift, rows])
    saveProgressions(store, to, copy, basis, Object.fromEntries(moved))
  }
}

const rowsIn = ({ content_json }: WorkoutRow) =>
  (content_json?.sections ?? []).flatMap(({ groups }) => (groups ?? []).flatMap(({ exercises }) => exercises ?? []))

/** A row copied in an editor begins with the values of the one that it was copied from. */
export function copyRowProgressions(store: Store, before: WorkoutRow, workout: WorkoutRow) {
  const known = new Set(rowsIn(before).map(({ id }) => id))
  const copies = rowsIn(workout).filter(({ id, copiedFrom }) => copiedFrom && !known.has(id))
  if (copies.length === 0) return
  for (const { id, values } of store.list(progressions, { org_id: workout.org_id, workout_id: workout.id })) {
    const withCopies = Object.entries(values).map(([column, rows]) => {
      const all = { ...rows }
      // An undone copy that is done again keeps what was set for it.
      for (const copy of copies) {
        const source = all[copy.copiedFrom!]
        if (source) all[copy.id] ??= source
      }
      return [column, all]
    })
    store.update(progressions, id, { values: Object.fromEntries(withCopies) })
  }
}

/** The program weeks of some workouts moved: what was set for them goes along. */
export function moveProgressionWeeks(store: Store, ownerId: string, moved: Pick<WorkoutRow, 'id'>[], weeks: number) {
  if (weeks === 0) return
  const workoutIds = moved.map(({ id }) => id)
  renumberProgressionWeeks(store, ownerId, (week) => week + weeks, workoutIds)
}

/** Of all workouts, or of some. */
export function renumberProgressionWeeks(
  store: Store,
  ownerId: string,
  weekAfter: (week: number) => number,
  workoutIds?: string[],
) {
  for (const row of store.list(progressions, { owner_id: ownerId, workout_id: ifGiven(workoutIds) })) {
    // What a deleted workout had comes back with it, as it was.
    const isThere = store.get(workouts, row.workout_id)?.shelf !== 'removed' && store.isTaken(row.workout_id)
    if (row.basis !== 'week' || !isThere) continue
    const values = Object.fromEntries(Object.entries(row.values).map(([week, rows]) => [weekAfter(Number(week)), rows]))
    store.update(progressions, row.id, { values })
  }
}

/** Whether anything is set that a change of the basis would leave behind. What a deleted workout had counts no more. */
export const hasProgressions = (store: Store, ownerId: string, basis: ProgressionBasis, workoutIds?: string[]) =>
  store
    .list(progressions, { owner_id: ownerId, workout_id: ifGiven(workoutIds) })
    .some((row) => row.basis === basis && hasValues(row.values) && store.get(workouts, row.workout_id)?.kept_in)

/** Tells of values and recovery weeks that a plan, or one phase of it, has and doesn't use: it counts the other way. */
export function unusedProgressions(
  store: Store,
  plan: { id: string; progression_basis?: ProgressionBasis | null },
  phase?: PhaseSpan & { workouts: { id: string }[] },
): { progressions_note?: string } {
  const basis = plan.progression_basis ?? 'week'
  const [other, its] = basis === 'week' ? (['cycle', 'Per cycle'] as const) : (['week', 'Per week'] as const)
  const workoutIds = phase?.workouts.map(({ id }) => id)
  const kinds = [
    (one: ProgressionBasis) => hasProgressions(store, plan.id, one, workoutIds),
    (one: ProgressionBasis) => hasFatigue(store, plan.id, one, phase),
  ]
  if (!kinds.some((has) => has(other) && !has(basis))) return {}
  return {
    progressions_note: `The progressions of this program are set per ${other}. Switch the client’s program to "${its}" to use them.`,
  }
}

export const forgetProgressions = (store: Store, ownerId: string) =>
  store.removeWhere(progressions, { owner_id: ownerId })

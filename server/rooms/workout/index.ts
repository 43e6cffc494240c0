/*
 * Serves workouts over HTTP: listing, reading, creating, changing, duplicating, deleting and
 * tagging them, and adding exercise rows to them. Creating and changing run through `declared`,
 * which settles the workout's place before the write and updates usage, calendar, earlier contents
 * and tags after it. Duplicating goes round `declared` by way of `copyWorkout`, so it asks
 * `placeAllowed` itself. Workouts in replies pass through `presentWorkouts`, which adds the tags
 * from their links and drops `kept_in` and `shelf`.
 */
import { z } from 'zod'
import { LONGEST_WORKOUT_MINUTES } from '@/lib/workout/estimate'
import { clientOf, clientsSeen, coachMemberships, memberOf, reachable } from '../../access'
import { type Call, Reply, route } from '../../app'
import { invalid, notFound } from '../../errors'
import { freeForm, MAX_PROGRAM_WEEKS, typedNumber } from '../../fields'
import { bulkRemove, createOrCorrect, organisationAsked, type Resource, resource, updateRecord } from '../../resource'
import { deleteUndoably } from '../../undo'
import { workoutLeavesCalendar } from '../client-training/calendar'
import { cardioDayChanged } from '../client-training/cardioDays'
import { noteExercisesUsed } from '../exercises/usage'
import { copyProgressions, copyRowProgressions } from '../program/progressions'
import { setTags, tags } from '../tags/links'
import { tagsOfMany, tagsOfOne } from '../tags/routes'
import { earlierOf, keepEarlier, keepEarlierMark } from './earlier'
import { workoutContent } from './fields'
import {
  copyWorkout,
  isRemoved,
  nextOrderIndex,
  placeOfWorkout,
  presentWorkouts,
  removeWorkout,
  type WorkoutRow,
  waitingFor,
  workoutExercises,
  workouts,
} from './records'
import './sectionTemplates'

const declared: Resource<WorkoutRow> = {
  path: '/workout-sessions',
  of: workouts,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the workout a name.').max(300),
    workout_type: z.enum(['structured', 'cardio', 'pdf', 'interval']).default('structured'),
    content_json: workoutContent.nullable().default(null),
    estimated_minutes: z.number().min(0).max(LONGEST_WORKOUT_MINUTES).nullable().default(null),
    program_phase_id: z.string().max(200).nullable().default(null),
    client_plan_id: z.string().max(200).nullable().default(null),
    order_index: typedNumber.nullish(),
    day_of_week: z.number().int().min(0).max(6).nullish(),
    is_optional: z.boolean().nullish(),
  }),
  // Tags are links of their own.
  notStored: ['tags_json', 'workout_session_tags'],
  write: 'can_edit_training',
  beforeWrite: (sent, call, before) => {
    // A removed workout may still be stored for the days and logs that point at it, but to an
    // editor it no longer exists.
    if (before && isRemoved(before)) throw notFound('Workout')
    // The stored record lies beneath what was sent, so a change that names no phase or plan is
    // still checked against the present one.
    const place = placeAllowed(call, { ...before, ...sent } as WorkoutRow)
    // The place comes last and so wins over the request. A workout sent with both a phase and a
    // plan ends up with `client_plan_id` null, because the phase decides.
    const changes = { ...sent, ...place }
    // Without a position a new workout goes to the end: behind 0, 1 and 4 it gets 5, and in an
    // empty phase 0. A position of 0 that was sent stays, since `??=` replaces just null and
    // undefined.
    if (!before) changes.order_index ??= nextOrderIndex(call.store, place)
    // Editors send only notes and sections; a cardio workout's schedule in the same document must survive that.
    if (before && changes.content_json) {
      // The merge is one level deep. Stored `{ notes: 'a', scheduling }` with `{ notes: 'b' }`
      // sent gives `{ notes: 'b', scheduling }`, while a sent `sections` replaces the stored list
      // as a whole. Sending null skips this step and clears the document.
      changes.content_json = { ...before.content_json, ...changes.content_json }
      // Merged content can hold more than what was sent, so it has to meet the schema again. The
      // parsed result is not used; the call matters for what it throws.
      workoutContent.parse(changes.content_json)
    }
    return changes
  },
  // What counts as content when an editor names the revision it builds on. A new name or schedule
  // changes neither value.
  revisions: ({ content_json }) => [content_json?.notes, content_json?.sections],
  afterWrite: (workout, call, before) => {
    noteExercisesUsed(call.store, workout)
    cardioDayChanged(call, workout, before)
    // On creation there is no `before`, and so nothing earlier to keep.
    if (before) {
      keepEarlier(call.store, before, workout, call.now)
      keepEarlierMark(call.store, before, workout, call.now)
      copyRowProgressions(call.store, before, workout)
    }
    // Read from the body itself, as `notStored` names this field. Left out or null, it leaves the
    // tags as they are; an empty list is truthy and goes on to `setTags`.
    const sent = z.object({ tags_json: z.array(z.string()).nullish() }).parse(call.body).tags_json
    if (!sent) return
    // Ids of deleted tags or of another organisation's find nothing here and drop out without an
    // error.
    const existing = call.store.list(tags, { id: sent, org_id: workout.org_id })
    setTags(
      call.store,
      workout,
      existing.map((tag) => tag.id),
    )
  },
}

/** Whose the workout is follows from its phase or plan, never from what the request says. */
function placeAllowed(call: Call, workout: WorkoutRow) {
  const place = placeOfWorkout(call.store, workout)
  // A phase of an organisation where the caller is no coach gets the same answer as one that does
  // not exist.
  const isOwn = place && coachMemberships(call).some((member) => member.org_id === place.org_id)
  if (!isOwn) throw invalid('program_phase_id', 'This phase does not exist any more.')
  memberOf(call, place.org_id)
  // Belonging to the organisation is not enough for a client's plan: the caller must also be
  // allowed that client.
  if (place.client_id) clientOf(call, place.client_id)
  return place
}

/**
 * The workouts of one phase or plan in their order, or with `program_phase_id` "null" the library, newest first.
 * Without either, everything that is not a client's own.
 */
route('GET', '/workout-sessions', (call) => {
  const orgId = organisationAsked(call)
  memberOf(call, orgId)
  const { program_phase_id: phase, client_plan_id: plan, type, exclude_type } = call.query
  // A query holds text, so the library is asked for with the word "null", which must not be looked
  // up as a phase id.
  const isLibrary = phase === 'null'
  const place = phase || plan
  const found = isLibrary
    ? call.store.list(workouts, { org_id: orgId, shelf: 'library' })
    : place
      ? [...call.store.list(workouts, { org_id: orgId, kept_in: place }), ...waitingFor(call.store, orgId, place)]
      : call.store
          .list(workouts, { org_id: orgId, client_id: null })
          .filter((workout) => !isRemoved(workout) && workout.shelf !== 'waiting')
  // Without a value here the caller sees all clients. Otherwise a client's workout passes if that
  // client is in the set, and workouts without a client pass anyway.
  const seen = clientsSeen(call, orgId)
  const wanted = found.filter(
    (workout) =>
      (!type || workout.workout_type === type) &&
      workout.workout_type !== exclude_type &&
      (!seen || !workout.client_id || seen.has(workout.client_id)),
  )
  return presentWorkouts(call.store, place && !isLibrary ? inOrder(wanted) : wanted.reverse())
})

/**
 * A missing position counts as 0. Sorting is stable, so equal positions keep the order in which
 * they were found.
 */
const inOrder = (found: WorkoutRow[]) => found.toSorted((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0))

const present = (call: Call, workout: WorkoutRow) => presentWorkouts(call.store, [workout])[0]!

route('POST', '/workout-sessions', 'can_edit_training', (call) => present(call, createOrCorrect(declared, call)))
route('PATCH', '/workout-sessions/:id', 'can_edit_training', (call) => present(call, updateRecord(declared, call)))

route('GET', '/workout-sessions/:id', (call) => {
  // Unlike changing and deleting, reading does not ask `isRemoved`.
  const workout = present(call, reachable(call, workouts, call.params.id!, undefined, true))
  const exercises = call.store.list(workoutExercises, { workout_id: workout.id }, { order: 'order_index' })
  const earlier_contents = earlierOf(call.store, [workout.id]).map(({ until, content_json }) => ({
    until,
    content_json,
  }))
  return new Reply({ ...workout, earlier_contents }, { exercises, workout_session_tags: workout.workout_session_tags })
})

route('DELETE', '/workout-sessions/:id', 'can_edit_training', (call) => {
  const workout = reachable(call, workouts, call.params.id!)
  if (isRemoved(workout)) throw notFound('Workout')
  deleteUndoably(call, workout, () => {
    // This comes before `removeWorkout`, which counts the days still pointing at the workout to
    // decide whether its record must stay.
    workoutLeavesCalendar(call, workout)
    removeWorkout(call.store, workout)
  })
  return null
})

/**
 * For the phase and the plan, left out means the source's own and null means none. With both null
 * the copy goes to the library.
 */
const copyOptions = z.object({
  name: z.string().trim().min(1).max(300).optional(),
  program_phase_id: z.string().nullable().optional(),
  client_plan_id: z.string().max(200).nullable().optional(),
  order_index: typedNumber.optional(),
  progressions_of_program: z.string().optional(),
  week_shift: z.number().int().min(-MAX_PROGRAM_WEEKS).max(MAX_PROGRAM_WEEKS).default(0),
})

route('POST', '/workout-sessions/:id/duplicate', 'can_edit_training', (call) => {
  const source = reachable(call, workouts, call.params.id!)
  const { progressions_of_program, week_shift, name = `${source.name} (Copy)`, ...sent } = copyOptions.parse(call.body)
  const { program_phase_id = source.program_phase_id, client_plan_id = source.client_plan_id } = sent
  const place = placeAllowed(call, { ...source, program_phase_id, client_plan_id })
  // In the same place the copy goes last: beside positions 0, 1 and 2 it gets 3. Elsewhere it
  // keeps the source's position, so workouts copied one by one into another phase keep their
  // order.
  const isSamePlace = place.kept_in === source.kept_in
  const order_index = sent.order_index ?? (isSamePlace ? nextOrderIndex(call.store, place) : source.order_index)
  const copy = copyWorkout(call.store, source, { name, program_phase_id, client_plan_id, order_index })
  if (progressions_of_program) {
    const owner = { id: progressions_of_program, org_id: source.org_id, client_id: source.client_id ?? undefined }
    // Owner and program stay the same; the map leads from the source to its copy. Rows keep their
    // ids in a copy, so the workout's id is what has to be translated.
    copyProgressions(call.store, { from: owner, to: owner, workouts: new Map([[source.id, copy.id]]), week_shift })
  }
  return present(call, copy)
})

/** Only library workouts are removed in bulk. */
route('POST', '/workout-sessions/bulk-delete', 'can_edit_training', (call) =>
  bulkRemove(call, workouts, ['content_json'], (workout) => removeWorkout(call.store, workout), { shelf: 'library' }),
)

tagsOfOne(declared.path, workouts)
tagsOfMany(declared.path, workouts)

resource({
  path: '/workout-sessions/:workout_id/exercises',
  of: workoutExercises,
  fields: z.object({
    exercise_id: z.string().max(200),
    order_index: typedNumber.default(0),
    section_name: z.string().max(300).nullable().default(null),
    prescription_json: freeForm(100, z.looseObject({})).nullish(),
  }),
  only: ['create'],
  write: 'can_edit_training',
})

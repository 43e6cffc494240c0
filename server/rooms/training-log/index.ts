/*
 * Lets a coach list, write, finish and correct the workout logs of a client. Each write builds a
 * full log and ends in keepLog, which files it under workoutLogs or emptiedLogs and then brings
 * the status of its calendar session in line. Sets are merged by id in withSets, so a request can
 * carry just a few of them. What goes out as a log passes through present, which puts in present
 * names and feedback.
 */
import { z } from 'zod'
import { clientLocalDate, DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import { noteBesideUnseen } from '@/lib/training-log/logEntry'
import { logTimestampForDay } from '@/lib/training-log/logTime'
import type { SetLog, SetLogInput, WorkoutLog } from '@/lib/training-log/records'
import { clientOf, reachable, signedIn } from '../../access'
import { type ClientRow, clients } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { conflict, invalid, notFound } from '../../errors'
import { type EveryKeyOf, isoMoment, typedNumber } from '../../fields'
import { newRecordId } from '../../ids'
import { doneAnew } from '../../undo'
import { doneOrReopened } from '../client-training/layAnew'
import { clientSessions } from '../client-training/records'
import { exerciseNames } from '../exercises/records'
import { type WorkoutRow, workouts } from '../workout/records'
import { withAskedAmounts } from './askedAmounts'
import { presentFeedback } from './feedback'
import { emptiedLogs, hasContent, recordings, type WorkoutLogRow, withPresentNames, workoutLogs } from './records'
import './days'
import './feedbackQuestions'
import './insights'

/**
 * Left out, such a figure becomes null and overwrites the stored one, unless the set's `changed`
 * list does not name it. The nullish amounts below stay absent instead, which lets amountsKept
 * fill them in.
 */
const count = typedNumber.min(0).nullable().default(null)
/** An assisted exercise may be logged with a negative load. */
const load = typedNumber.nullable().default(null)
/**
 * Null clears a stored figure, while a missing one leaves it alone, since `given` drops only what
 * is undefined. Fractions are accepted.
 */
const whole = z.number().min(0).max(1_000_000).nullish()

/**
 * The parse drops keys that are not listed, so a new field of a set must be added here before it
 * can be stored.
 */
const setFields = z.object({
  id: z.string().min(1).max(200),
  exercise_id: z.string().min(1).max(200),
  set_index: z.number().int().min(0).max(10_000).default(0),
  reps_numeric: count,
  duration_sec: typedNumber.min(0).nullish(),
  distance_m: typedNumber.min(0).nullish(),
  calories_kcal: typedNumber.min(0).nullish(),
  load_numeric: load,
  load_unit: z.enum(['kg', 'lb']).default('kg'),
  rpe_numeric: count,
  rir_numeric: count,
  reps_left: count,
  reps_right: count,
  load_left: load,
  load_right: load,
  set_type: z.string().max(40).nullish(),
  program_row_id: z.string().max(200).nullable().default(null),
  notes: z.string().max(10_000).nullable().default(null),
  changed: z.array(z.string().max(40)).max(30).optional(),
  seen_notes: z.array(z.string().max(10_000)).max(1000).optional(),
} satisfies EveryKeyOf<Omit<SetLogInput, 'workout_log_id' | 'exercise_name'>>)

/**
 * Shared by the route that saves a whole log and the one that only completes it, so both accept
 * the same figures within the same bounds.
 */
const completion = z.object({
  duration_minutes: whole,
  notes: z.string().max(20_000).nullish(),
  distance_m: whole,
  avg_hr: whole,
  max_hr: whole,
  calories_kcal: whole,
})

/**
 * A body without a status finishes the log. One without sets leaves the stored sets as they are,
 * because withSets returns them unchanged for an empty list.
 */
const logBody = completion.extend({
  id: z.string().min(1).optional(),
  client_id: z.string(),
  client_session_id: z.string().nullish(),
  workout_session_id: z.string().nullish(),
  client_plan_id: z.string().nullish(),
  status: z.enum(['in_progress', 'completed']).default('completed'),
  completed_at: isoMoment.optional(),
  started_at: isoMoment.nullish(),
  activity_type: z.string().max(40).nullish(),
  source: z.string().max(40).nullish(),
  set_logs: z.array(setFields).max(2000).default([]),
})

/** The client's logs, newest first. */
cachedRoute('/clients/:id/workout-logs', (call) => {
  const client = clientOf(call, call.params.id!)
  const { limit } = z.object({ limit: z.coerce.number().int().min(1).optional() }).parse(call.query)
  const found = call.store.list(workoutLogs, { client_id: client.id })
  // The moments are ISO strings, which sort correctly as text. The limit is applied after sorting,
  // and names and feedback are looked up only for the logs that remain.
  found.sort((a, b) => momentOf(b).localeCompare(momentOf(a)))
  return present(call, found.slice(0, limit))
})

const momentOf = (log: WorkoutLogRow) => log.completed_at ?? log.created_at!

/**
 * Feedback is matched to logs by position, so withPresentNames must return them in the same order
 * and number. The raw comment and reactions, which hold user ids, are taken out before the log is
 * sent.
 */
function present(call: Call, logs: WorkoutLogRow[]): WorkoutLog[] {
  const feedback = presentFeedback(call, logs)
  return withPresentNames(call.store, logs).map(({ comment: _, reactions: __, ...log }, index) => ({
    ...log,
    created_at: log.created_at!,
    coach_comment: feedback[index]!.comment,
    coach_reactions: feedback[index]!.reactions,
  }))
}

/**
 * Creates a log, or updates the one with that id. A session has one log; whoever makes a second one is told of it. A log
 * that has begun takes further sets also when its session has left the calendar.
 */
route('POST', '/workout-logs', 'can_edit_training', (call) => {
  // These three are kept out of `sent` because they are not stored as they come: the ids go under
  // other names, and the sets are merged with the stored ones.
  const { set_logs, workout_session_id, client_plan_id, ...sent } = logBody.parse(call.body)
  const client = clientOf(call, sent.client_id)
  // An id that is not found is no error: the request then creates a log, and newRecordId is given
  // that id.
  const before = sent.id ? logOf(call, sent.id) : undefined
  if (before && before.client_id !== client.id) throw notFound('Workout log')

  const session = sent.client_session_id ? call.store.get(clientSessions, sent.client_session_id) : undefined
  const isForeign = session && session.client_id !== client.id
  // A missing session is accepted only for a log that exists, which then keeps the session id it
  // was stored with.
  if (isForeign || (sent.client_session_id && !session && !before)) {
    throw invalid('client_session_id', 'This workout is no longer on the calendar.')
  }
  // Only workoutLogs is searched, so an emptied log does not stop the session from getting a new
  // one.
  const other = session && call.store.first(workoutLogs, { client_session_id: session.id })
  if (other && other.id !== sent.id) {
    throw conflict('This workout has a log already.', { existing_workout_log_id: other.id })
  }

  const workout = workoutLogged(call, client, workout_session_id ?? session?.source_workout_session_id, before)
  const today = clientLocalDate(client.timezone, call.now)
  // Moved ahead while it was under way, it stays on the day on which it was begun.
  const isDue = session && session.scheduled_date <= today
  // Take a log begun on the 10th whose session was moved to the 15th. On the 12th the session is
  // not due, so the log stays on the 10th. Had the session been moved to the 11th, it would be due
  // and the log would follow it there.
  const planned = isDue ? session.scheduled_date : (before?.log_date ?? session?.scheduled_date)
  // A finished log stays finished, even if a later save still says in_progress.
  const isDone = sent.status === 'completed' || before?.status === 'completed'
  // A moment sent along wins over the stored one, and only without either is one made up for the
  // planned day. A log under way has none, even if the request names one.
  const completed_at = isDone ? (sent.completed_at ?? before?.completed_at ?? stampFor(call, client, planned)) : null
  const log_date = dayOf(call, client, completed_at, planned)
  // Days are compared as text, year first. This also refuses to begin a session that lies ahead,
  // because dayOf gives a log under way its planned day. A future day that the log already has is
  // let through, so that it can still be saved.
  if (log_date > today && log_date !== before?.log_date) {
    throw invalid('completed_at', 'This day has not come yet. Move the workout to the day on which it was done.')
  }
  const loggedFor = {
    client_session_id: session?.id ?? null,
    source_workout_session_id: workout?.id ?? before?.source_workout_session_id,
  }
  // Later entries win, so the order matters: defaults, the stored log, the request, the workout's
  // description, and last what was worked out above. `sent` still holds its own status and session
  // id, which must not override the settled ones.
  const log = keepLog(call, before, {
    ...NOTHING_LOGGED,
    ...before,
    ...given(sent),
    ...(workout && describing(workout)),
    ...authorship(call, before),
    id: before?.id ?? newRecordId(call.store, sent.id),
    org_id: client.org_id,
    client_id: client.id,
    client_session_id: session?.id ?? before?.client_session_id ?? null,
    plan_id: session?.client_plan_id ?? client_plan_id ?? before?.plan_id ?? null,
    status: isDone ? 'completed' : 'in_progress',
    completed_at,
    log_date,
    set_logs: withSets(call, client.org_id, before?.set_logs ?? [], withAskedAmounts(call.store, loggedFor, set_logs)),
    updated_at: call.now.toISOString(),
  })
  return present(call, [log])[0]
})

const logOf = ({ store }: Call, id: string) => store.get(workoutLogs, id) ?? store.get(emptiedLogs, id)

/** Stores a log, and shows on the calendar what became of its day. */
function keepLog(call: Call, before: WorkoutLogRow | undefined, log: WorkoutLogRow): WorkoutLogRow {
  const { store } = call
  // A log that lies in emptiedLogs counts as having had content, so another save without sets
  // leaves it there.
  const hadContent = before && (hasContent(before) || store.get(emptiedLogs, before.id) !== undefined)
  const isFinishedNow = before?.status === 'in_progress' && log.status === 'completed'
  // Only losing its content empties a log. A new log without sets is stored as a normal one, and
  // so is one under way that is finished without sets. A finished strength log whose last set is
  // deleted moves to emptiedLogs.
  const isEmptied = !hasContent(log) && Boolean(hadContent) && !isFinishedNow
  // The copy in the other collection goes first, so that an id is never found in both.
  store.remove(isEmptied ? workoutLogs : emptiedLogs, log.id)
  const kept = store.put(isEmptied ? emptiedLogs : workoutLogs, log)

  const session = log.client_session_id ? store.get(clientSessions, log.client_session_id) : undefined
  const status = isEmptied ? 'scheduled' : (log.status ?? 'completed')
  // A completed session is not set back by a log under way; only an emptied log returns it to
  // scheduled.
  const isSettled = session?.status === status || (session?.status === 'completed' && !isEmptied)
  if (session && !isSettled) doneOrReopened(call, session, store.update(clientSessions, session.id, { status }))
  return kept
}

/**
 * Lies beneath the other fields, so that a new log has null here where the request names nothing.
 */
const NOTHING_LOGGED = { duration_minutes: null, notes: null }

/** What the request names; the rest of a log stays as it is. */
const given = <T extends object>(fields: T) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Partial<T>

const stampFor = (call: Call, client: ClientRow, day?: string | null) =>
  day ? logTimestampForDay(day, client.timezone ?? DEFAULT_CLIENT_TIME_ZONE, call.now) : call.now.toISOString()

/** A finished workout counts for the day it was done, one under way for the day it was planned. */
function dayOf(call: Call, client: ClientRow, completed_at: string | null, planned?: string | null): string {
  if (!completed_at && planned) return planned
  // The day is the client's own: a workout finished at 23:30 UTC counts for the next day in a zone
  // two hours ahead.
  return clientLocalDate(client.timezone, completed_at ? new Date(completed_at) : call.now)
}

function workoutLogged(
  call: Call,
  client: ClientRow,
  id: string | null | undefined,
  before: WorkoutLogRow | undefined,
): WorkoutRow | undefined {
  const workout = id ? call.store.get(workouts, id) : undefined
  // A workout without a client belongs to the whole organisation and can be logged for each of its
  // clients.
  const isTheirs = workout?.org_id === client.org_id && (!workout.client_id || workout.client_id === client.id)
  // A log may go on naming a workout that has since been deleted. The result is then undefined,
  // nothing is described anew, and the stored name and type stay.
  const hasLeft = !workout && before?.source_workout_session_id === id
  if (id && !isTheirs && !hasLeft) throw invalid('workout_session_id', 'This workout does not exist any more.')
  return workout
}

/** Stored with the log, so that it reads the same when the workout is gone. */
const describing = (workout: WorkoutRow) => ({
  source_workout_session_id: workout.id,
  workout_name: workout.name,
  workout_type: workout.workout_type,
  is_optional: workout.is_optional ?? false,
  program_phase_id: workout.program_phase_id,
  order_index: workout.order_index ?? null,
})

/** A coach who logs a workout saves it several times; only what comes later is an edit. */
const SAME_SITTING_MS = 60_000

function authorship(call: Call, before: WorkoutLogRow | undefined): Partial<WorkoutLogRow> {
  const { name } = signedIn(call)
  if (!before) return { logged_by: 'coach', logged_by_name: name }
  const isOwnDraft = before.logged_by === 'coach' && before.status === 'in_progress'
  // The same person saving again after 40 seconds leaves no mark, but after 60 seconds it is an
  // edit. Each save renews updated_at, so a sitting lasts as long as the pauses stay short.
  // Without a stored time the comparison is with NaN and fails, which makes it an edit.
  const isSameSitting =
    before.logged_by_name === name &&
    !before.edited_by &&
    call.now.getTime() - Date.parse(before.updated_at ?? '') < SAME_SITTING_MS
  return isOwnDraft || isSameSitting ? {} : { edited_by: 'coach', edited_by_name: name }
}

type SentSet = z.infer<typeof setFields>

/** A writer that knows repetitions alone leaves the time of a set as it is, unless it has repetitions in its place. */
function amountsKept(old: SetLog | undefined, { reps_numeric }: SentSet): Partial<SetLog> {
  // A set stored with 45 seconds and no repetitions loses the 45 when 10 repetitions arrive. One
  // stored with 8 repetitions and 45 seconds keeps them, unless the request sends a time itself.
  if (!old || (old.reps_numeric == null && reps_numeric != null)) return {}
  const { duration_sec, distance_m, calories_kcal } = old
  return { duration_sec, distance_m, calories_kcal }
}

/**
 * The sent sets in the place of what they were, and new ones at the end. Where a set names what is `changed` in it, the
 * rest stays as the client may have corrected it, and a set that was only numbered anew stays deleted.
 */
function withSets(call: Call, orgId: string, before: SetLog[], sent: SentSet[]): SetLog[] {
  // No sets means nothing to change, not that all are to go; removing sets is left to the delete
  // route.
  if (sent.length === 0) return before
  const names = exerciseNames(call.store, orgId, [...new Set(sent.map((set) => set.exercise_id))])
  const known = new Map(before.map((set) => [set.id, set]))
  // Without this, renumbering the sets on a screen that still shows a deleted one would bring it
  // back.
  const isDeleted = ({ id, changed }: SentSet) => !known.has(id) && changed?.join() === 'set_index'
  const saved = new Map(
    sent
      .filter((set) => !isDeleted(set))
      .map(({ changed, seen_notes, ...set }): [string, SetLog] => {
        const old = known.get(set.id)
        const notes = old && seen_notes ? noteBesideUnseen(old.notes, set.notes, seen_notes) : set.notes
        // With a stored set of 8 repetitions at 60 kg, a sent one of 10 at 55 kg whose `changed`
        // names only reps_numeric gives 10 at 60 kg. A new set takes all its fields, whatever
        // `changed` says.
        const fields = Object.entries({ ...set, notes }).filter(
          ([field]) => !old || !changed || changed.includes(field),
        )
        const merged = { ...(changed ? old : amountsKept(old, set)), ...Object.fromEntries(fields) } as SetLog
        return [set.id, { ...merged, exercise_name: names.get(set.exercise_id) ?? null }]
      }),
  )
  // Known sets keep their place in the list. If a request holds the same id twice, the later one
  // counts.
  return [...before.map((set) => saved.get(set.id) ?? set), ...[...saved.values()].filter((set) => !known.has(set.id))]
}

function logAsked(call: Call): WorkoutLogRow {
  const id = call.params.id!
  // Emptied logs are found too, so that new sets can bring them back.
  return reachable(call, call.store.get(emptiedLogs, id) ? emptiedLogs : workoutLogs, id)
}

function change(call: Call, before: WorkoutLogRow, changes: Partial<WorkoutLogRow>): WorkoutLogRow {
  const updated_at = call.now.toISOString()
  return keepLog(call, before, { ...before, ...changes, ...authorship(call, before), updated_at })
}

route('POST', '/workout-logs/:id/complete', 'can_edit_training', (call) => {
  const before = logAsked(call)
  const client = call.store.must(clients, before.client_id)
  // Completing a log again does not move the moment at which it was done.
  const completed_at = before.completed_at ?? stampFor(call, client, before.log_date)
  // An emptied log keeps its status: turned from in_progress to completed, it would count as
  // finished just now in keepLog and return as a workout done.
  const log = change(call, before, {
    ...given(completion.parse(call.body)),
    status: call.store.get(emptiedLogs, before.id) ? before.status : 'completed',
    completed_at,
    log_date: before.log_date ?? dayOf(call, client, completed_at),
  })
  return present(call, [log])[0]
})

route('POST', '/workout-logs/:id/set-logs', 'can_edit_training', (call) =>
  doneAnew(call, logAsked(call), () => {
    // Read again inside the callback, so that the sets are merged into the log as it stands when
    // this runs.
    const log = logAsked(call)
    const { set_logs } = z.object({ set_logs: z.array(setFields).max(2000) }).parse(call.body)
    const sent = withAskedAmounts(call.store, log, set_logs)
    return change(call, log, { set_logs: withSets(call, log.org_id, log.set_logs, sent) }).set_logs
  }),
)

route('POST', '/workout-logs/:id/set-logs/delete', 'can_edit_training', (call) => {
  const log = logAsked(call)
  const { set_ids } = z.object({ set_ids: z.array(z.string()).max(2000) }).parse(call.body)
  // Ids that the log does not have are ignored. Removing the last set empties the log, unless it
  // is cardio with figures left.
  return change(call, log, { set_logs: log.set_logs.filter((set) => !set_ids.includes(set.id)) }).set_logs
})

route('GET', '/workout-logs/:id/cardio-samples', (call) => {
  // Emptied logs are not looked up here. A log without a recording gives an empty list.
  const log = reachable(call, workoutLogs, call.params.id!)
  return call.store.get(recordings, log.id)?.samples ?? []
})

/*
 * Serves the workouts that stand on a client's days: planning, moving, skipping, bringing back,
 * removing and listing them. Writes go through one resource definition, whose hooks compare a
 * change with the stored row and the workout logs first and follow it up afterwards. A workout
 * counts as done by its own status or by a finished log, so both are consulted before a move or a
 * skip. Listing starts from the stored rows and builds on them in steps: overrides, then marks and
 * extra entries from logs, then names.
 */
import { z } from 'zod'
import { DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import type { ClientSession } from '@/lib/client-training/records'
import { clientOf, reachable } from '../../access'
import { type Call, route } from '../../app'
import { conflict, invalid } from '../../errors'
import { freeForm, isoDay } from '../../fields'
import { createOrCorrect, createSeveral, type Resource, resource } from '../../resource'
import type { Store } from '../../store'
import { ifGiven } from '../../store'
import { emptiedLogs, isFinished, isUnfinished, type WorkoutLogRow, workoutLogs } from '../training-log/records'
import { optionalOn } from '../workout/earlier'
import { isGoneForClient, workouts } from '../workout/records'
import { calendarOf, comeAgain, isOpenDay } from './calendar'
import { cardioDayLeft } from './cardioDays'
import { changeProgram } from './follow'
import { doneOrReopened } from './layAnew'
import { notAsked } from './notAsked'
import { overridesOfSessions } from './planned'
import { type ClientSessionRow, clientPlans, clientSessions, fillsPlace, planName } from './records'

/**
 * Either sign is enough: a session can be completed without a log, and a finished log counts even
 * while the status still says scheduled.
 */
const isDone = (store: Store, session: ClientSessionRow) =>
  session.status === 'completed' || Boolean(completedLogOf(store, session.id))

/** A coach's log with nothing in it only says that the workout was done. On the wrong day, it goes with that day. */
const isTickOfCoach = (log: WorkoutLogRow) =>
  log.logged_by === 'coach' &&
  log.set_logs.length === 0 &&
  ![log.duration_minutes, log.notes, log.comment, log.reactions?.length].some(Boolean)

/**
 * An unfinished log of the same session is passed over, so a workout that was merely opened does
 * not count as done.
 */
const completedLogOf = (store: Store, sessionId: string) =>
  store.list(workoutLogs, { client_session_id: sessionId }).find(isFinished)

/**
 * The names under `notStored` are those that the listing below works out for its answers; they are
 * no columns of a session.
 */
const sessions: Resource<ClientSessionRow> = {
  path: '/client-sessions',
  of: clientSessions,
  fields: z.object({
    client_id: z.string().max(200),
    client_plan_id: z.string().max(200).nullable().default(null),
    source_workout_session_id: z.string().max(200),
    scheduled_date: isoDay,
    status: z.enum(['scheduled', 'in_progress', 'completed', 'skipped']).default('scheduled'),
    metadata_json: freeForm(20, z.looseObject({})).nullable().default(null),
  }),
  notStored: [
    'workout_name',
    'workout_type',
    'workout_deleted',
    'is_optional',
    'plan_name',
    'timezone',
    'logged',
    'logged_by',
    'has_feedback',
  ],
  only: ['update', 'remove'],
  write: 'can_edit_training',
  // Runs for new rows and for changes. A new one has no `before`: its workout and program are
  // checked, and the rules about moving and reopening do not apply to it.
  beforeWrite: (changes, call, before) => {
    const isPlaced = changes.client_id || changes.client_plan_id || changes.source_workout_session_id
    // A change may name just one of the three, so it is laid over the stored row and the
    // combination is checked as it would stand.
    if (isPlaced) refuseForeign(call, { ...before, ...changes } as ClientSessionRow)
    if (!before) return changes
    const done = isDone(call.store, before)
    // Sending the same day again is no move: a done workout on 2025-03-05 accepts a change that
    // repeats 2025-03-05, but not one that says 2025-03-06.
    const moves = changes.scheduled_date !== undefined && changes.scheduled_date !== before.scheduled_date
    if (moves && done) throw conflict('Already done: this workout stays on the day it was done.')
    // Asks for a log, not for `isDone`: a session that was set to completed without a log may be
    // set back, while a finished log would contradict any other status.
    const reopens = changes.status !== undefined && changes.status !== 'completed'
    if (reopens && completedLogOf(call.store, before.id)) throw conflict('Already done: this workout has been logged.')
    if (!moves) return changes
    cardioDayLeft(call.store, before)
    // The row gives up its stored place in the program's weeks along with the old day, and notes
    // that a coach chose the new one.
    return { ...changes, moved_by: 'coach', place: null }
  },
  afterWrite: (session, call, before) => {
    // A new session has no earlier state to compare with, so this follows changes alone.
    if (before) doneOrReopened(call, before, session)
  },
  // The log of a removed day goes on as a workout done without a plan for that day.
  beforeRemove: (session, { store }) => {
    cardioDayLeft(store, session)
    // Each log is either taken out of the list and kept under `emptiedLogs`, or stays a log. Both
    // lose their link, which would otherwise name a session that is gone.
    for (const log of store.list(workoutLogs, { client_session_id: session.id })) {
      const detached = { ...log, client_session_id: null }
      if (isTickOfCoach(log)) {
        store.remove(workoutLogs, log.id)
        store.put(emptiedLogs, detached)
      } else store.put(workoutLogs, detached)
    }
  },
  undoable: true,
}
// Creating is not among the actions in `only`: the POST route below does it with this same
// definition, for one session or several.
resource(sessions)

/** The workout must be one that this client may be given: of the library or of their own plans. */
function refuseForeign(call: Call, session: ClientSessionRow) {
  // A workout without a client of its own passes for each client of the organisation; one made for
  // a client passes for that client alone.
  const workout = call.store.get(workouts, session.source_workout_session_id)
  const isTheirs = workout?.org_id === session.org_id && (!workout.client_id || workout.client_id === session.client_id)
  if (!isTheirs) throw invalid('source_workout_session_id', 'This workout does not exist any more.')
  // A session need not belong to a program. If it names one, that must exist and be this client's.
  const plan = session.client_plan_id && call.store.get(clientPlans, session.client_plan_id)
  if (session.client_plan_id && (!plan || plan.client_id !== session.client_id)) {
    throw invalid('client_plan_id', 'This program does not exist any more.')
  }
}

/** One workout on a day, or on all days of a run under `items`: half a run would be planned again beside itself. */
route('POST', '/client-sessions', 'can_edit_training', (call) =>
  'items' in call.body ? createSeveral(sessions, call) : createOrCorrect(sessions, call),
)

route('POST', '/client-sessions/:id/skip', 'can_edit_training', (call) => {
  const session = reachable(call, clientSessions, call.params.id!)
  // The status alone would miss a workout that was logged but whose session was not marked as
  // completed.
  if (isDone(call.store, session)) throw conflict('Already done: a workout that was done cannot be skipped.')
  return call.store.update(clientSessions, session.id, { status: 'skipped', skipped_by: 'coach' })
})

// Ends in one of three ways: the session is dropped because the program already has it elsewhere,
// it gets its status back where it stands, or the whole program is laid anew around it.
route('POST', '/client-sessions/:id/unskip', 'can_edit_training', (call) => {
  const session = reachable(call, clientSessions, call.params.id!)
  // A repeated request changes nothing and gets the session as it is.
  if (session.status !== 'skipped') return session
  const unskip = () =>
    call.store.update(clientSessions, session.id, { status: 'scheduled', skipped_by: null, left_behind: false })
  const plan = session.client_plan_id && call.store.get(clientPlans, session.client_plan_id)
  if (!plan) return unskip()
  const calendar = calendarOf(call, plan)
  // Its week has moved since, and it stands there already: the answer says where.
  const again = session.scheduled_date >= calendar.today ? comeAgain(calendar, session) : null
  // The short way needs a program that does not run in order and a calendar that still holds this
  // session; otherwise the program is laid anew.
  const isOfProgram = plan.run_mode !== 'in_order' && calendar.sessions.some(({ id }) => id === session.id)
  if (again) call.store.remove(clientSessions, session.id)
  // Where its day is still its own, nothing else has to move. A long program takes seconds to be laid anew.
  else if (isOfProgram && fillsPlace(calendar, session) && isOpenDay(calendar, session.scheduled_date)) unskip()
  else changeProgram(call, plan.id, unskip)
  // Read again from the store, as the session may be gone by now. Then the answer is the one that
  // stands in its stead, or null.
  return call.store.get(clientSessions, session.id) ?? again?.session ?? null
})

route('GET', '/clients/:id/client-sessions', (call): ClientSession[] => {
  const client = clientOf(call, call.params.id!)
  const { from, to, client_plan_id, source_workout_session_id, with_names, with_logs } = call.query
  const days = { from, to }
  // Shared by the queries for sessions and for logs, so that both are narrowed to the same client
  // and workout.
  const place = { client_id: client.id, source_workout_session_id: ifGiven(source_workout_session_id) }
  let found: ClientSession[] = call.store.list(
    clientSessions,
    { ...place, client_plan_id: ifGiven(client_plan_id), scheduled_date: days },
    { order: ['scheduled_date', 'created_at'] },
  )
  // Looked up before logs join the list, while all entries are still stored sessions.
  const overrides = overridesOfSessions(call.store, found as ClientSessionRow[])
  found = found.map((session) => {
    const own = overrides.get(session.id)
    return own ? { ...session, metadata_json: { ...session.metadata_json, overrides: own } } : session
  })
  if (with_logs) {
    // Two questions to the same table. The first finds logs by their own day, for entries without
    // a session. The second finds them by session, whatever day they carry: with a range up to
    // 2025-03-09, a session of that day logged on 2025-03-10 is still marked as logged.
    const logs = call.store.list(workoutLogs, { ...place, log_date: days })
    const elsewhere = call.store.list(workoutLogs, { client_session_id: found.map((session) => session.id) })
    found = [
      ...found.map((session) => ({
        ...session,
        ...logMarks(elsewhere.find((log) => log.client_session_id === session.id)),
      })),
      ...logs
        .filter((log) => !log.client_session_id && (!client_plan_id || log.plan_id === client_plan_id))
        .map(loggedWithoutPlan),
    ]
  }
  // Comes after the logs were added, so their entries are judged too.
  const isNotAsked = notAsked(call.store, [client.id])
  found = found.map((session) => (isNotAsked(session) ? { ...session, not_asked: true } : session))
  return with_names ? withNames(call.store, found, client.timezone ?? DEFAULT_CLIENT_TIME_ZONE) : found
})

/**
 * Without a log the marks are still set, to false and null, so that a reader can tell "not logged"
 * from "not looked up".
 */
function logMarks(log: WorkoutLogRow | undefined): Partial<ClientSession> {
  const isLogged = log !== undefined && isFinished(log)
  return {
    logged: isLogged,
    unfinished: log !== undefined && isUnfinished(log),
    logged_by: isLogged ? (log.logged_by ?? null) : null,
    has_feedback: Boolean(log?.comment || log?.reactions?.length),
  }
}

/**
 * Gives a log the shape of a session, so that one list can show both. A log without a day takes
 * the date part of its creation time, and any status but in progress reads as completed.
 */
const loggedWithoutPlan = (log: WorkoutLogRow): ClientSession => ({
  // Previews find a log without a day by this form of id.
  id: `log:${log.id}`,
  client_id: log.client_id,
  client_plan_id: log.plan_id ?? null,
  org_id: log.org_id,
  source_workout_session_id: log.source_workout_session_id ?? '',
  scheduled_date: log.log_date ?? log.created_at!.slice(0, 10),
  status: log.status === 'in_progress' ? 'in_progress' : 'completed',
  metadata_json: null,
  workout_name: log.workout_name,
  workout_type: log.workout_type,
  log_only: true,
  ...logMarks(log),
})

function withNames(store: Store, found: ClientSession[], timezone: string): ClientSession[] {
  // Collects each id once and leaves out sessions that have none, so that the names below take one
  // query per table instead of one per session.
  const ids = (field: 'source_workout_session_id' | 'client_plan_id') => [
    ...new Set(found.flatMap((session) => session[field] || [])),
  ]
  const named = new Map(store.list(workouts, { id: ids('source_workout_session_id') }).map((one) => [one.id, one]))
  const isOptional = optionalOn(store, ids('source_workout_session_id'))
  const plans = new Map(store.list(clientPlans, { id: ids('client_plan_id') }).map((plan) => [plan.id, plan]))
  return found.map((session) => {
    const workout = named.get(session.source_workout_session_id)
    const plan = session.client_plan_id ? plans.get(session.client_plan_id) : undefined
    // The workout's present name goes first; the name that a log brought along fills in when the
    // workout is not found. Whether it is optional is asked for the session's own day, as that can
    // differ between days.
    return {
      ...session,
      workout_name: workout?.name ?? session.workout_name ?? null,
      workout_type: workout?.workout_type ?? session.workout_type ?? null,
      workout_deleted: isGoneForClient(workout) && Boolean(session.source_workout_session_id),
      is_optional: isOptional(session.source_workout_session_id, session.scheduled_date),
      plan_name: plan ? planName(plan) : null,
      timezone,
    }
  })
}

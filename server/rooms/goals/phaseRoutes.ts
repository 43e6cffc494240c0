/*
 * Lists, creates, edits, activates and deletes the coaching phases of a client. A phase is planned
 * first or begins at once; in both cases dates, rights and planned changes are checked before
 * startPhase carries the changes out. Later edits move or end a running phase, and deleting it
 * either takes its changes back or leaves them standing. The days of the phases depend on one
 * another, so an answer is made from the row as stored after all of that, together with what the
 * phase has in force.
 */
import { z } from 'zod'
import { daysBetween } from '@/lib/base/dates'
import { hasChanges } from '@/lib/goals/phaseChanges'
import { byStart, type CoachingPhase, phaseLabel, plannedChangesOf } from '@/lib/goals/phases'
import { clientOf, reachable } from '../../access'
import { type ClientRow, clients } from '../../accounts'
import { type Call, route } from '../../app'
import { conflict, invalid } from '../../errors'
import { isoDay, MAX_PROGRAM_WEEKS, programWeek } from '../../fields'
import { refuseUnseen } from '../../overwriting'
import { createRecord, type Resource, resource } from '../../resource'
import { doneAnew, whenPutBack } from '../../undo'
import { goalStateOf } from './nutritionGoal'
import { checkChanges, checkRights, phaseChangesSchema, stillInForce } from './phaseStart'
import {
  bringUpToDate,
  type CoachingPhaseRow,
  callOff,
  canTakeBack,
  coachingPhases,
  followEnd,
  keepEnds,
  layOut,
  movePhase,
  startPhase,
  todayOf,
} from './phases'

route('GET', '/clients/:client_id/coaching-phases', (call): CoachingPhase[] => {
  const client = clientOf(call, call.params.client_id!)
  // Comes before the list is read, so that the answer shows the phases as they stand today. It
  // runs with user null: what it does is not the act of whoever is reading.
  bringUpToDate({ store: call.store, now: call.now, user: null }, client)
  const phases = call.store.list(coachingPhases, { client_id: client.id }, { order: 'start_date' })
  // Planned phases are left out unless the query says include_projected=1; no other value counts.
  const isAsked = ({ status }: CoachingPhaseRow) => call.query.include_projected === '1' || status !== 'projected'
  return phases.filter(isAsked).map((phase) => presentPhase(call, client, phase))
})

/** With what it takes along or leaves behind when it is deleted. How it got its days is the server's business. */
function presentPhase(call: Call, client: ClientRow, phase: CoachingPhaseRow): CoachingPhase {
  // What is named here stays on the server, and the rest of the row goes out. A new internal field
  // has to be named here too, or callers will see it.
  const { is_due: _, started_on, turn, set_end, called_off_on, switch_id, lacks, ...shown } = phase
  const inForce = stillInForce(call, client, phase)
  // Deleting on the day the phase started takes its changes back, so they are listed under goes;
  // on a later day the same ones are listed under stays.
  const isTakenBack = started_on === todayOf(client, call.now)
  return { ...shown, stays: isTakenBack ? [] : inForce, goes: isTakenBack ? inForce : [] }
}

/**
 * Create is missing from the list because POST has a route of its own further down, which uses
 * this same declaration.
 */
const declared: Resource<CoachingPhaseRow> = {
  path: '/clients/:client_id/coaching-phases',
  itemPath: '/coaching-phases/:id',
  of: coachingPhases,
  only: ['update', 'remove'],
  notStored: ['replaces'],
  fields: z.object({
    phase_type: z.string().min(1).max(40),
    custom_label: z.string().trim().max(200).nullish(),
    notes: z.string().max(20_000).nullish(),
    goal: z.string().trim().max(2000).nullish(),
    planned_weeks: programWeek.nullish(),
    status: z.enum(['projected', 'active', 'completed']),
    start_date: isoDay,
    end_date: isoDay.nullish(),
    // Stored as the planned changes.
    changes: phaseChangesSchema.optional(),
  }),
  defaults: () => ({ custom_label: null, notes: null, goal: null, planned_weeks: null, end_date: null }),
  write: 'can_manage_clients',
  // At creation the changes move into target_json. On an update, endSet comes last in the spread,
  // so it can set the status to completed, although a caller who sends another status is refused.
  beforeWrite: ({ changes, ...phase }: Partial<CoachingPhaseRow> & { changes?: unknown }, call, before) => {
    if (!before) return { ...phase, target_json: targetJson(changes) }
    if (phase.status && phase.status !== before.status) {
      throw invalid('status', 'A phase is started with "Set as active" and ended by its end date.')
    }
    return { ...phase, ...endSet(call, { ...before, ...phase }, before) }
  },
  afterWrite: (phase, call, before) => {
    checkDates(phase, call, before)
    const client = clientOf(call, phase.client_id)
    if (!before) {
      // Comes before the start, so that nothing is switched for a phase whose changes can't be
      // carried out.
      checkChanges(call, client, plannedChangesOf(phase))
      if (phase.status === 'active') startPhase(call, client, phase)
    } else if (phase.status !== 'projected') {
      followEnd(call, before, phase)
      if (phase.start_date !== before.start_date) {
        // Where the old start can still be taken back, moving it touches what the phase had
        // changed, and that needs the same rights as making those changes.
        if (canTakeBack(call, client, before)) checkRights(call, client, plannedChangesOf(before))
        // Noted before the move, for only a comparison shows whether another goal is in force
        // afterwards. If so, clientOf is called just for its refusal of callers without the
        // nutrition right.
        const goal = goalStateOf(call, client).current?.id
        movePhase(call, client, phase, before.start_date)
        // Later on the program stays where it is, and so does the goal when the first day is only corrected.
        if (goalStateOf(call, client).current?.id !== goal) clientOf(call, client.id, 'can_edit_nutrition')
      }
      if (phase.end_date !== before.end_date) moveEnd(call, client, phase)
    }
  },
  beforeRemove: (phase, call) => {
    // A planned phase has changed nothing yet, so there is nothing to take back.
    if (phase.status === 'projected') return
    const client = call.store.must(clients, phase.client_id)
    // Past that point the changes stay with the client. Otherwise the rights are checked first,
    // then the changes are called off and the days of the remaining phases laid out anew.
    if (!canTakeBack(call, client, phase)) return keepEnds(call, client)
    checkRights(call, client, plannedChangesOf(phase))
    callOff(call, client, phase)
    layOut(call, client)
  },
  undoable: true,
  present: (phases, call) => phases.map(({ id, client_id }) => stored(call, id, client_id)),
}
resource(declared)

/** After it has begun, or what it changes has moved with it. */
const stored = (call: Call, id: string, client_id: string) =>
  presentPhase(call, call.store.must(clients, client_id), call.store.must(coachingPhases, id))

route('POST', declared.path, 'can_manage_clients', (call) => {
  const client = clientOf(call, call.params.client_id!)
  return doneAnew(call, { org_id: client.org_id, client_id: client.id }, () => {
    const { status, changes } = call.body
    // The caller must have seen what this would replace: the goal in force if the phase brings
    // one, and the running phase if the new one starts now. A planned phase ends no other. The
    // body has not been checked yet, so goalBefore has to cope with changes that are missing.
    refuseUnseen(call, [goalBefore(call, client, changes), status === 'active' ? runningPhase(call, client.id) : null])
    return stored(call, createRecord(declared, call).id, client.id)
  })
})

/** "End Phase" ends it at once. */
function endSet(call: Call, phase: CoachingPhaseRow, before: CoachingPhaseRow): Partial<CoachingPhaseRow> {
  const { status, end_date } = phase
  if (status === 'projected') return { called_off_on: null }
  if (end_date === before.end_date) return {}
  // An end today counts as over. On 10 March, an end on the 10th completes the phase by hand,
  // while the 20th or no end at all is just noted in set_end and the status stays.
  const isOver = end_date && end_date <= todayOf(clientOf(call, phase.client_id), call.now)
  return { set_end: end_date, ended_by_hand: Boolean(isOver), ...(isOver && { status: 'completed' }) }
}

/** A phase runs again when its end is set ahead, unless another one has followed. */
function moveEnd(call: Call, client: ClientRow, { id, start_date, end_date }: CoachingPhaseRow) {
  layOut(call, client)
  // Laying out the days may have cut the phase short. If the stored end is not the one asked for,
  // another phase is in the way, and the next one by start is named in the refusal.
  if (call.store.must(coachingPhases, id).end_date === end_date) return
  const phases = call.store.list(coachingPhases, { client_id: client.id, status: ['active', 'completed'] })
  const next = phases.toSorted(byStart).find((one) => one.id !== id && one.start_date >= start_date)
  throw invalid('end_date', `${next ? phaseLabel(next) : 'Another phase'} is on these days already.`)
}

/** The nutrition goal that these changes replace. */
const goalBefore = (call: Call, client: ClientRow, changes: unknown) =>
  Object(changes).nutrition_goal ? goalStateOf(call, client).current?.id : null

/** It ends when another one starts, and can't be started again. */
const runningPhase = ({ store }: Call, client_id: string) =>
  store.list(coachingPhases, { client_id, status: 'active' })[0]?.id

// While the deleted phase was gone another one may have started. Refusing here keeps to one active
// phase per client.
whenPutBack(coachingPhases, (phase, { store }) => {
  const isAnother =
    phase.status === 'active' && store.count(coachingPhases, { client_id: phase.client_id, status: 'active' })
  if (isAnother) throw conflict('Another phase has begun since.')
  return phase
})

/**
 * Nothing planned is stored as null, not as an empty set of changes.
 */
const targetJson = (changes: unknown) => (hasChanges(changes as object) ? { planned_changes: changes as object } : null)

/** Ten years: so far from today a phase may start, and so long it may last. */
const MAX_DAYS = 7 * MAX_PROGRAM_WEEKS

function checkDates(phase: CoachingPhaseRow, { now, store }: Call, before?: CoachingPhaseRow) {
  const { start_date, end_date } = phase
  const today = todayOf(store.must(clients, phase.client_id), now)
  // The distance counts in both directions, so a start too far back is refused like one too far
  // ahead.
  if (Math.abs(daysBetween(start_date, today)) > MAX_DAYS) {
    throw invalid('start_date', 'The start must lie within ten years of today.')
  }
  if (!end_date) return
  // First and last day both count: 10 to 16 March are six days apart but make seven days. A
  // difference of MAX_DAYS would thus be one day too many.
  if (daysBetween(start_date, end_date) >= MAX_DAYS) throw invalid('end_date', 'A phase lasts ten years at most.')
  if (end_date >= start_date) return
  // Chooses the wording only. On 10 March, an end on that day for an active phase starting on the
  // 20th gets the second message, which says what to do instead.
  const hasBegun = !before || start_date <= today
  throw invalid(
    'end_date',
    hasBegun
      ? 'The end date cannot be before the start date.'
      : 'This phase has not begun yet. Delete it on the Roadmap, or give it another start.',
  )
}

const activation = z.object({ start_date: isoDay.optional(), changes: phaseChangesSchema.optional() })

/** Starts a planned phase, with the planned changes unless the request brings others. */
route('POST', '/coaching-phases/:id/activate', 'can_manage_clients', (call) => {
  const { id, org_id, client_id } = reachable(call, coachingPhases, call.params.id!)
  return doneAnew(call, { org_id, client_id }, () => {
    // Read again inside doneAnew, so the status is judged by what is stored at that moment.
    const phase = call.store.must(coachingPhases, id)
    if (phase.status !== 'projected') throw invalid('status', 'Only a planned phase can be set as active.')
    const client = clientOf(call, client_id)
    // Without a start in the request the phase begins today, whatever day had been planned.
    const { start_date = todayOf(client, call.now), changes } = activation.parse(call.body)
    refuseUnseen(call, [goalBefore(call, client, changes ?? plannedChangesOf(phase)), runningPhase(call, client_id)])
    // Stored before the checks, which look at the row with its new start and changes. Changes in
    // the request replace the planned set as a whole; without them target_json is left alone.
    const started = call.store.update(coachingPhases, id, {
      status: 'active',
      start_date,
      ...(changes && { target_json: targetJson(changes) }),
    })
    checkDates(started, call)
    checkChanges(call, client, plannedChangesOf(started))
    startPhase(call, client, started)
    return stored(call, id, client_id)
  })
})

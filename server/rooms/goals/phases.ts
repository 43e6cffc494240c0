import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { hasChanges } from '@/lib/goals/phaseChanges'
import { type CoachingPhase, plannedChangesOf } from '@/lib/goals/phases'
import { clientOf, reachable } from '../../access'
import { type ClientRow, clients } from '../../accounts'
import { type Call, route } from '../../app'
import { conflict, invalid } from '../../errors'
import { isoDay, MAX_PROGRAM_WEEKS, programWeek } from '../../fields'
import { job } from '../../jobs'
import { refuseUnseen } from '../../overwriting'
import { createRecord, type Resource, resource } from '../../resource'
import { collection, type Stored } from '../../store'
import { doneAnew, whenPutBack } from '../../undo'
import { goalStateOf } from './nutritionGoal'
import { checkChanges, phaseChangesSchema, scheduleTargets, switchRecords, switchWhatIsThere } from './phaseStart'
import { cancelScheduled, type Planner } from './targets'

export interface CoachingPhaseRow extends Stored<CoachingPhase> {
  client_id: string
  /** The client's record, plan and program still have to follow its changes, on the day it starts. */
  is_due?: boolean
  /** The end that was planned before a later phase cut it short. */
  planned_end?: IsoDay | null
}

export const coachingPhases = collection<CoachingPhaseRow>('coaching_phases', {
  org: 'org_id',
  client: 'client_id',
  day: 'start_date',
  label: 'Phase',
})

const todayOf = (client: ClientRow, now: Date) => clientLocalDate(client.timezone, now)

route('GET', '/clients/:client_id/coaching-phases', (call): CoachingPhaseRow[] => {
  const client = clientOf(call, call.params.client_id!)
  bringUpToDate({ store: call.store, now: call.now, user: null }, client)
  const phases = call.store.list(coachingPhases, { client_id: client.id }, { order: 'start_date' })
  return call.query.include_projected === '1' ? phases : phases.filter((phase) => phase.status !== 'projected')
})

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
  beforeWrite: ({ changes, ...phase }: Partial<CoachingPhaseRow> & { changes?: unknown }, call, before) => {
    if (!before) return { ...phase, target_json: targetJson(changes) }
    if (phase.status && phase.status !== before.status) {
      throw invalid('status', 'A phase is started with "Set as active" and ended by its end date.')
    }
    const { end_date = before.end_date } = phase
    const isOver =
      before.status === 'active' && end_date && end_date <= todayOf(clientOf(call, before.client_id), call.now)
    return isOver ? { ...phase, status: 'completed' } : phase
  },
  afterWrite: (phase, call, before) => {
    checkDates(phase, call, before)
    const client = clientOf(call, phase.client_id)
    if (!before) {
      if (phase.status === 'active') startPhase(call, client, phase)
      else checkChanges(call, client, plannedChangesOf(phase))
      return
    }
    if (phase.start_date === before.start_date) return
    if (phase.status !== 'projected' && before.start_date > todayOf(client, call.now)) {
      runOn(call, client, before.start_date)
      if (phase.status === 'active') makeWay(call, client, phase)
    }
    if (phase.is_due) {
      // It has not begun, so what it will bring moves with its start.
      cancelScheduled(call.store, { client_id: client.id, phase_id: phase.id }, todayOf(client, call.now))
      scheduleTargets(call, client, phase)
      bringUpToDate(call, client)
    }
  },
  beforeRemove: (phase, call) => {
    const client = call.store.must(clients, phase.client_id)
    cancelScheduled(call.store, { client_id: client.id, phase_id: phase.id }, todayOf(client, call.now))
    if (phase.status !== 'projected') runOn(call, client, phase.start_date, phase.id)
  },
  undoable: true,
  present: (phases, { store }) => phases.map((phase) => store.get(coachingPhases, phase.id) ?? phase),
}
resource(declared)

route('POST', declared.path, 'can_manage_clients', (call) => {
  const client = clientOf(call, call.params.client_id!)
  return doneAnew(call, { org_id: client.org_id, client_id: client.id }, () => {
    const { status, changes } = call.body
    refuseUnseen(call, [goalBefore(call, client, changes), status === 'active' ? runningPhase(call, client.id) : null])
    return call.store.get(coachingPhases, createRecord(declared, call).id)
  })
})

/** The nutrition goal that these changes replace. */
const goalBefore = (call: Call, client: ClientRow, changes: unknown) =>
  Object(changes).nutrition_goal ? goalStateOf(call, client).current?.id : null

/** It ends when another one starts, and can't be started again. */
const runningPhase = ({ store }: Call, client_id: string) =>
  store.list(coachingPhases, { client_id, status: 'active' })[0]?.id

whenPutBack(coachingPhases, (phase, { store }) => {
  const isAnother =
    phase.status === 'active' && store.count(coachingPhases, { client_id: phase.client_id, status: 'active' })
  if (isAnother) throw conflict('Another phase has begun since.')
  return phase
})

const targetJson = (changes: unknown) => (hasChanges(changes as object) ? { planned_changes: changes as object } : null)

/** Ten years: so far from today a phase may start, and so long it may last. */
const MAX_DAYS = 7 * MAX_PROGRAM_WEEKS

function checkDates(phase: CoachingPhaseRow, { now, store }: Call, before?: CoachingPhaseRow) {
  const { status, start_date, end_date } = phase
  const today = todayOf(store.must(clients, phase.client_id), now)
  if (Math.abs(daysBetween(start_date, today)) > MAX_DAYS) {
    throw invalid('start_date', 'The start must lie within ten years of today.')
  }
  if (status === 'completed' && !end_date) throw invalid('end_date', 'A phase that is over needs its end date.')
  if (!end_date) return
  if (daysBetween(start_date, end_date) >= MAX_DAYS) throw invalid('end_date', 'A phase lasts ten years at most.')
  if (end_date >= start_date) return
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
    const phase = call.store.must(coachingPhases, id)
    if (phase.status !== 'projected') throw invalid('status', 'Only a planned phase can be set as active.')
    const client = clientOf(call, client_id)
    const { start_date = todayOf(client, call.now), changes } = activation.parse(call.body)
    refuseUnseen(call, [goalBefore(call, client, changes ?? plannedChangesOf(phase)), runningPhase(call, client_id)])
    const started = call.store.update(coachingPhases, id, {
      status: 'active',
      start_date,
      ...(changes && { target_json: targetJson(changes) }),
    })
    checkDates(started, call)
    startPhase(call, client, started)
    return call.store.get(coachingPhases, id)
  })
})

/** Ends the phase that ran until then, and has the client change with the new one. */
function startPhase(call: Call, client: ClientRow, phase: CoachingPhaseRow) {
  const changes = plannedChangesOf(phase)
  checkChanges(call, client, changes)
  makeWay(call, client, phase)
  scheduleTargets(call, client, phase)
  if (phase.start_date <= todayOf(client, call.now)) switchRecords(call, client, phase)
  else call.store.update(coachingPhases, phase.id, { is_due: hasChanges(changes) })
}

/** At most one phase is active: the others end the day before it. */
function makeWay(call: Call, client: ClientRow, phase: CoachingPhaseRow) {
  const { store, now } = call
  const today = todayOf(client, now)
  const others = () =>
    store.list(coachingPhases, { client_id: client.id, status: 'active' }).filter((other) => other.id !== phase.id)
  for (const other of others()) {
    if (other.start_date <= today || other.start_date < phase.start_date) continue
    // It never began: it is a plan again, and what it would have brought is called off.
    cancelScheduled(store, { client_id: client.id, phase_id: other.id }, today)
    store.update(coachingPhases, other.id, { status: 'projected', is_due: false })
    runOn(call, client, other.start_date)
  }
  const dayBefore = shiftIsoDate(phase.start_date, -1)
  for (const other of others()) {
    const end_date = other.start_date <= dayBefore ? dayBefore : other.start_date
    // An end that was set earlier stays.
    const ended = other.end_date && other.end_date < end_date ? other.end_date : end_date
    store.update(coachingPhases, other.id, { status: 'completed', end_date: ended, planned_end: other.end_date })
  }
}

/** The phase that was to end for one that has not begun, and won't on that day, goes on until the next one. */
function runOn({ store, now }: Call, client: ClientRow, start: IsoDay, removedId?: string) {
  const today = todayOf(client, now)
  if (start <= today) return
  const phases = store
    .list(coachingPhases, { client_id: client.id }, { order: 'start_date' })
    .filter(({ id, status }) => status !== 'projected' && id !== removedId)
  const dayBefore = shiftIsoDate(start, -1)
  const former = phases.findLast(
    ({ status, end_date, planned_end }) =>
      status === 'completed' && (end_date === dayBefore || (end_date === planned_end && end_date! >= today)),
  )
  if (!former) return
  const next = phases.find(({ start_date }) => start_date > former.start_date)
  const planned = former.planned_end ?? null
  const beforeNext = next && shiftIsoDate(next.start_date, -1)
  const end_date = beforeNext && !(planned && planned < beforeNext) ? beforeNext : planned
  store.update(coachingPhases, former.id, { end_date, ...(!next && { status: 'active' }) })
}

/** Follows the client's own calendar: phases that began since, and phases that are over. */
function bringUpToDate(planner: Planner, client: ClientRow) {
  const { store, now } = planner
  const today = todayOf(client, now)
  // One that is to begin may have got its end already, from the phase after it.
  const phases = store.list(coachingPhases, { client_id: client.id }, { order: 'start_date' })
  for (const phase of phases.filter(({ status, is_due }) => status === 'active' || is_due)) {
    const begins = phase.is_due && phase.start_date <= today
    const isOver = phase.end_date && phase.end_date < today
    if (!begins && !isOver) continue
    store.transaction(() => {
      if (begins) switchWhatIsThere(planner, client, phase)
      store.update(coachingPhases, phase.id, { is_due: false, ...(isOver && { status: 'completed' }) })
    })
  }
}

/** Exported for tests. */
export const followPhases = job({
  name: 'Phases of clients',
  everySeconds: 600,
  due: ({ store }) => store.list(coachingPhases, { status: 'active' }),
  each: ({ store, now }, phase) => {
    bringUpToDate({ store, now, user: null }, store.must(clients, phase.client_id))
    return null
  },
})

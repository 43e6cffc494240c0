import { groupBy } from '@/lib/base/objects'
import type { Right } from '@/lib/core/roles'
import type { ProgressionBasis } from '@/lib/program/records'
import { reachable } from '../../access'
import { clients } from '../../accounts'
import type { Call } from '../../app'
import { hasPlace, type ProgramDates, phaseSpans, weekOfPlace, weekOfValues } from '../../engines/calendar'
import { cyclesInOrder, cyclesOnCalendar, DEFAULT_PER_WEEK, type TrainingPhase } from '../../engines/cycles'
import type { Store } from '../../store'
import {
  type ClientPlanRow,
  type ClientSessionRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  fillsPlace,
  placeOf,
} from '../client-training/records'
import { weekStartOfClient } from '../goals/targets'
import { workoutOrderIn } from '../workout/records'
import { type ProgramRow, programPhases, programs } from './records'

/** A program, or a client's plan, as its progressions and fatigue weeks see it. */
export interface TrainingOwner {
  kind: 'program' | 'client_plan'
  id: string
  org_id: string
  client_id?: string
  basis: ProgressionBasis
  phases: TrainingPhase[]
  /** Workouts follow one another without fixed days. */
  isInOrder: boolean
  /** The program weeks in which a workout has its place on the calendar, in time; one entry for each time. */
  weeksOf: Map<string, number[]>
  /** Of a plan's days: how many times the workout has come by then. */
  turnOfSession?: Map<string, number>
  /** Only for a plan that has a start. */
  dates?: ProgramDates
}

const programOwner = (call: Call, id: string, right?: Right): TrainingOwner =>
  programAsOwner(call.store, reachable(call, programs, id, right, !right))

export function programAsOwner(store: Store, program: ProgramRow): TrainingOwner {
  const { id } = program
  const phases = store.list(programPhases, { program_id: id }, { order: 'order_index' })
  // What a shortened program leaves behind its end is kept, and counts for nothing.
  const lastWeek = phaseSpans(phases).at(-1)?.lastWeek ?? 0
  const entries = (program.schedule_json ?? []).flatMap(({ workout_id: workoutId, week_index: week }) =>
    week <= lastWeek ? { workoutId, week } : [],
  )
  return {
    ...describe(store, program, phases, entries),
    kind: 'program',
    id,
    org_id: program.org_id,
  }
}

const planOwner = (call: Call, id: string, right?: Right): TrainingOwner =>
  planAsOwner(call.store, reachable(call, clientPlans, id, right, !right))

export function planAsOwner(store: Store, plan: ClientPlanRow): TrainingOwner {
  const { id } = plan
  const weekStartsOn = weekStartOfClient(store, store.must(clients, plan.client_id))
  const sessions = store
    .list(clientSessions, { client_plan_id: id }, { order: 'scheduled_date' })
    .filter((session) => !session.of_earlier_run)
  const dates = plan.start_date ? { start: plan.start_date, end: plan.end_date, weekStartsOn } : undefined
  const phases = store.list(clientPlanPhases, { client_plan_id: id }, { order: 'order_index' })
  const program = { dates, phases: phaseSpans(phases) }
  // What was missed or skipped comes again when its week moves. It is the same turn then.
  const isTurn = (session: ClientSessionRow) => fillsPlace(program, session)
  const weekOf = plan.progression_basis === 'cycle' ? weekOfPlace : weekOfValues
  const placed = sessions.filter(isTurn).flatMap((session) => {
    const place = placeOf(program, session)
    const week = place && hasPlace(program, place) ? weekOf(program, place) : null
    return week === null ? [] : { workoutId: session.source_workout_session_id, week }
  })
  const turnOfSession = new Map<string, number>()
  for (const own of groupBy(sessions, (one) => one.source_workout_session_id).values()) {
    let turn = 1
    for (const one of own) {
      turnOfSession.set(one.id, turn)
      if (isTurn(one)) turn += 1
    }
  }
  return {
    ...describe(store, plan, phases, placed),
    kind: 'client_plan',
    id,
    org_id: plan.org_id,
    client_id: plan.client_id,
    turnOfSession,
    ...(dates && { dates }),
  }
}

interface Running {
  org_id: string
  run_mode?: string | null
  sessions_per_week?: number | null
  progression_basis?: ProgressionBasis | null
}

function describe(
  store: Store,
  running: Running,
  phases: { id: string; name: string; duration_type?: string; duration_value?: unknown }[],
  placed: { workoutId: string; week: number }[],
) {
  const isInOrder = running.run_mode === 'in_order'
  const inTime = groupBy(
    placed.toSorted((a, b) => a.week - b.week),
    (one) => one.workoutId,
  )
  const weeksOf = new Map([...inTime].map(([workoutId, times]) => [workoutId, times.map(({ week }) => week)]))
  const all = workoutOrderIn(
    store,
    running.org_id,
    phases.map((phase) => phase.id),
  )
  const trained = phaseSpans(phases).map((span): TrainingPhase => {
    const rotation = all.filter((workout) => workout.kept_in === span.id && !workout.is_optional).map(({ id }) => id)
    const perWeek = (isInOrder && running.sessions_per_week) || DEFAULT_PER_WEEK
    const onCalendar = isInOrder ? [] : cyclesOnCalendar(rotation.map((id) => weeksOf.get(id) ?? []))
    const cycles = onCalendar.length > 0 ? onCalendar : cyclesInOrder(span, rotation.length, perWeek)
    return { ...span, rotation, perWeek, cycles }
  })
  return { basis: running.progression_basis ?? ('week' as const), phases: trained, isInOrder, weeksOf }
}

/** Both kinds answer the same requests below their own path. */
export const TRAINING_OWNERS = [
  ['/programs', programOwner],
  ['/client-plans', planOwner],
] as const

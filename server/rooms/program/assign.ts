import { setImmediate } from 'node:timers/promises'
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import { clientOf, reachable } from '../../access'
import type { ClientRow } from '../../accounts'
import { asyncRoute, type Call, Reply } from '../../app'
import { phaseSpans } from '../../engines/calendar'
import { notFound, Refusal } from '../../errors'
import { isoDay } from '../../fields'
import { toTakeBack } from '../../idempotency'
import { newRecordId } from '../../ids'
import { withTurns } from '../../longAnswers'
import type { Store } from '../../store'
import type { Placement, Planner } from '../client-training/calendar'
import { copyPhases } from '../client-training/copying'
import { lastDayOf } from '../client-training/mainPlan'
import { removePlan } from '../client-training/plans'
import { type ClientPlanRow, clientPlanPhases, clientPlans } from '../client-training/records'
import { noteLeftOut, runSettings, startPlan } from '../client-training/running'
import { countInClientWeeks, MONDAY } from '../client-training/weekStart'
import { type WorkoutRow, workoutHeadsIn, workoutsIn } from '../workout/records'
import { activitiesIn } from './activities'
import { unusedProgressions } from './progressions'
import { type ProgramPhaseRow, type ProgramRow, programPhases, programs } from './records'

const assignment = runSettings.extend({
  client_ids: z.array(z.string()).min(1, 'Choose at least one client.').max(1000),
  /** The ids of the plans to make, in the order of the clients. */
  client_plan_ids: z.array(z.string()).optional(),
  start_date: isoDay.optional(),
  progression_basis: z.enum(['week', 'cycle']).optional(),
})
type Assignment = Omit<z.infer<typeof assignment>, 'client_ids' | 'client_plan_ids'> & { id?: string }

/** Gives a program to clients, each with a copy of their own. One who can't have it doesn't hold up the others. */
asyncRoute('POST', '/programs/:id/assign', 'can_edit_training', async (call) => {
  const { id } = reachable(call, programs, call.params.id!)
  const { client_ids, client_plan_ids, ...asked } = assignment.parse(call.body)
  // Given for another day or to others, in a try whose answer was lost.
  for (const plan of toTakeBack(call, clientPlans).filter((one) => !client_plan_ids?.includes(one.id)))
    await withTurns(call, () => call.store.shortTransaction(() => removePlan(plan, call)))
  const results = []
  for (const [index, client_id] of client_ids.entries()) {
    const assign = () => assignTo(call, id, client_id, { ...asked, id: client_plan_ids?.[index] })
    results.push(await withTurns(call, assign))
    // A year's program for a hundred clients takes seconds: other requests get their turn between two clients.
    await setImmediate()
  }
  return new Reply(null, { results })
})

function assignTo(call: Call, programId: string, client_id: string, asked: Assignment) {
  try {
    const program = call.store.must(programs, programId)
    const client = clientOf(call, client_id)
    if (client.org_id !== program.org_id) throw notFound('Client')
    // An earlier try can have arrived although its answer was lost.
    const stored = asked.id && call.store.get(clientPlans, asked.id)
    if (stored && stored.client_id === client_id && stored.source_program_template_id === programId) {
      return { client_id, success: true, ...answerFor(call.store, stored) }
    }
    return {
      client_id,
      success: true,
      ...call.store.shortTransaction(() => assignProgram(call, program, client, asked)),
    }
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return { client_id, success: false, error: error.message }
  }
}

const isAllCardio = (workouts: Pick<WorkoutRow, 'workout_type'>[]) =>
  workouts.length > 0 && workouts.every((workout) => workout.workout_type === 'cardio')

/** Cardio runs beside the program that a client has. A runner has no other: it is the program, and is renewed like any. */
function runsBeside(store: Store, client: ClientRow, workouts: WorkoutRow[], start: IsoDay): boolean {
  const isOther = (plan: ClientPlanRow) => {
    const phases = store.list(clientPlanPhases, { client_plan_id: plan.id }).map((phase) => phase.id)
    return !isAllCardio(workoutHeadsIn(store, plan.org_id, phases))
  }
  return (
    isAllCardio(workouts) &&
    store
      .list(clientPlans, { client_id: client.id })
      .some((plan) => !plan.is_cardio && (lastDayOf(store, plan) ?? start) >= start && isOther(plan))
  )
}

/** A copy of the program for one client, laid on their calendar. */
export function assignProgram(call: Planner, program: ProgramRow, client: ClientRow, asked: Assignment) {
  const { store } = call
  const start_date = asked.start_date ?? clientLocalDate(client.timezone, call.now)
  const phases = store.list(programPhases, { program_id: program.id }, { order: 'order_index' })
  const all = workoutsIn(
    store,
    program.org_id,
    phases.map((phase) => phase.id),
  )
  const progression_basis = asked.progression_basis ?? program.progression_basis ?? 'week'
  const plan = store.insert(clientPlans, {
    id: newRecordId(store, asked.id),
    client_id: client.id,
    org_id: client.org_id,
    mode: 'copy',
    template_name: program.name,
    template_description: program.description,
    source_program_template_id: program.id,
    start_date,
    end_date: null,
    run_mode: asked.run_mode ?? program.run_mode ?? 'calendar',
    sessions_per_week: program.sessions_per_week ?? null,
    progression_basis,
    is_main: false,
    is_cardio: runsBeside(store, client, all, start_date),
  })
  const workouts = copyPhases(store, plan, { ownerId: program.id, phases })
  // Its weeks begin on Monday, also where the client's go from check-in to check-in. One run in order has no weekdays.
  const hasDays = plan.run_mode !== 'in_order'
  const { now, user } = call
  const placements = placementsIn(program, phases, workouts)
  if (hasDays && !asked.days?.length) noteLeftOut(call, plan, placements)
  startPlan(hasDays ? { store, now, user, weekStartsOn: MONDAY } : call, plan, start_date, asked, {
    workouts: placements,
    activities: activitiesIn(call, phaseSpans(phases), program.id),
  })
  if (hasDays) countInClientWeeks(call, store.must(clientPlans, plan.id), MONDAY)
  return answerFor(store, plan)
}

const answerFor = (store: Store, plan: ClientPlanRow) => ({
  client_plan_id: plan.id,
  ...unusedProgressions(store, plan),
})

/** The places of the program's calendar, with the copies of its workouts. What lies beyond its last week is left out. */
function placementsIn(program: ProgramRow, phases: ProgramPhaseRow[], workouts: Map<string, string>): Placement[] {
  const lastWeek = phaseSpans(phases).at(-1)?.lastWeek ?? 0
  return (program.schedule_json ?? []).flatMap(({ workout_id, week_index: week, day_index }) => {
    const workoutId = workouts.get(workout_id)
    return workoutId && week <= lastWeek ? { workoutId, week, weekday: (day_index + 1) % 7 } : []
  })
}

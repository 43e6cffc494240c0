import type { ClientPlanPhase } from '@/lib/client-training/records'
import type { Store } from '../../store'
import { copyFatigue } from '../program/fatigue'
import { copyProgressions } from '../program/progressions'
import { copyWorkout, workoutsIn } from '../workout/records'
import { type ClientPlanRow, clientPlanPhases, orderOfNextPhase } from './records'

interface PhaseSource {
  /** The program or plan that the phases come from. */
  ownerId: string
  phases: (Pick<ClientPlanPhase, 'id' | 'name' | 'duration_value' | 'duration_type'> & { notes?: string | null })[]
}

/**
 * Copies phases into a client's plan, behind those it has: with workouts, progressions and fatigue weeks. Returns the
 * copy of each workout.
 */
export function copyPhases(
  store: Store,
  plan: ClientPlanRow,
  { ownerId, phases }: PhaseSource,
  { week_shift = 0, withFatigue = true } = {},
): Map<string, string> {
  const copies = { phases: new Map<string, string>(), workouts: new Map<string, string>() }
  const first = orderOfNextPhase(store, plan.id)
  phases.forEach(({ id, name, duration_value, duration_type, notes = null }, index) => {
    const copy = store.insert(clientPlanPhases, {
      org_id: plan.org_id,
      client_id: plan.client_id,
      client_plan_id: plan.id,
      name,
      duration_value,
      duration_type,
      notes,
      order_index: first + index,
    })
    copies.phases.set(id, copy.id)
    for (const workout of workoutsIn(store, plan.org_id, id)) {
      const copied = copyWorkout(store, workout, { program_phase_id: copy.id, client_plan_id: null })
      copies.workouts.set(workout.id, copied.id)
    }
  })
  copyProgressions(store, { from: { id: ownerId }, to: plan, workouts: copies.workouts, week_shift })
  if (withFatigue) copyFatigue(store, { from: ownerId, to: plan, phases: copies.phases })
  return copies.workouts
}

/** The cardio workouts of a plan stand beside its phases. */
export function copyCardioWorkouts(store: Store, from: ClientPlanRow, to: ClientPlanRow) {
  const workouts = new Map<string, string>()
  for (const workout of workoutsIn(store, from.org_id, from.id)) {
    workouts.set(workout.id, copyWorkout(store, workout, { client_plan_id: to.id }).id)
  }
  copyProgressions(store, { from, to, workouts })
}

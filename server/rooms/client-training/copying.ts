import type { PhaseSpan } from '../../engines/calendar'
import type { Store } from '../../store'
import { copyFatigue } from '../program/fatigue'
import { copyProgressions } from '../program/progressions'
import { copyWorkout, workoutsIn } from '../workout/records'
import { type ClientPlanPhaseRow, type ClientPlanRow, clientPlanPhases, orderOfNextPhase } from './records'

interface PhaseSource {
  /** The program or plan that the phases come from. */
  ownerId: string
  phases: (Omit<ClientPlanPhaseRow, 'client_id' | 'client_plan_id'> & { program_id?: string })[]
}

/**
 * Copies phases into a client's plan, behind those it has: with workouts, progressions and fatigue weeks, of all its
 * phases or `only` one. Returns the copy of each workout.
 */
export function copyPhases(
  store: Store,
  plan: ClientPlanRow,
  { ownerId, phases }: PhaseSource,
  part: { only?: PhaseSpan; week_shift?: number } = {},
): Map<string, string> {
  const copies = { phases: new Map<string, string>(), workouts: new Map<string, string>() }
  const first = orderOfNextPhase(store, plan.id)
  phases.forEach(({ id, created_at: _, updated_at: __, program_id: ___, ...phase }, index) => {
    const place = { org_id: plan.org_id, client_id: plan.client_id, client_plan_id: plan.id }
    const copy = store.insert(clientPlanPhases, { ...phase, ...place, order_index: first + index })
    copies.phases.set(id, copy.id)
    for (const workout of workoutsIn(store, plan.org_id, id)) {
      const copied = copyWorkout(store, workout, { program_phase_id: copy.id, client_plan_id: null })
      copies.workouts.set(workout.id, copied.id)
    }
  })
  copyProgressions(store, { from: { id: ownerId }, to: plan, workouts: copies.workouts, ...part })
  copyFatigue(store, { from: ownerId, to: plan, phases: copies.phases, ...part })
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

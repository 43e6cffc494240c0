/*
 * Works out which workouts a program's schedule doesn't place, then looks for them in the plans
 * that clients got from that program and stores the ids found there. The ids in a client's plan
 * aren't the program's, so the two sides are matched by phase name and workout name together.
 */
import { clientPlanPhases, clientPlans } from '../rooms/client-training/records'
import { programPhases, programs } from '../rooms/program/records'
import { workoutHeadsIn } from '../rooms/workout/records'
import type { Store } from '../store'

/** Programs given out before didn't note which workouts their own calendar leaves out: these were called missing at each client. */
export function noteWhatWasLeftOut(store: Store) {
  // The pair is kept as JSON, so that the names "A B" and "C" can't give the same key as "A" and
  // "B C".
  const inPhases = (org_id: string, phases: { id: string; name: string }[]) =>
    phases.map((phase) =>
      workoutHeadsIn(store, org_id, [phase.id]).map(({ id, name }) => ({
        id,
        key: JSON.stringify([phase.name, name]),
      })),
    )
  const leftOutOf = new Map(
    store.list(programs).map(({ id, org_id, schedule_json }) => {
      const placed = new Set(schedule_json?.map((entry) => entry.workout_id))
      const phases = placed.size > 0 ? inPhases(org_id, store.list(programPhases, { program_id: id })) : []
      // A phase counts only if the schedule places at least one of its workouts. With A and B
      // placed out of A, B and C, C is left out; with none placed, the phase adds nothing.
      const withCalendar = phases.filter((workouts) => workouts.some((workout) => placed.has(workout.id)))
      return [id, withCalendar.flat().flatMap((workout) => (placed.has(workout.id) ? [] : workout.key))]
    }),
  )
  for (const { id, org_id, run_mode, source_program_template_id, left_out, updated_at } of store.list(clientPlans)) {
    const names = leftOutOf.get(source_program_template_id ?? '') ?? []
    if (names.length === 0 || left_out || run_mode === 'in_order') continue
    const own = inPhases(org_id, store.list(clientPlanPhases, { client_plan_id: id })).flat()
    const found = own.filter((workout) => names.includes(workout.key)).map((workout) => workout.id)
    store.update(clientPlans, id, { left_out: found, updated_at })
  }
}

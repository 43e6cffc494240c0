/*
 * Builds training programs and assigns them through the server's own routes, so that tests start
 * from records made the way requests make them. The ids link the steps: the one from `program`
 * goes into `assigned`, and the plan id that this returns is what `planOf` looks for in the
 * client's list. `inMarch` supplies the people and a clock that stands still until a test moves
 * it.
 */
import { expect } from 'vitest'
import type { ClientSession } from '@/lib/client-training/records'
import { type Person, practice } from '../testing'

/** Wednesday 5 March 2025, in a week from Monday to Sunday. */
export const TODAY = '2025-03-05'

export function inMarch() {
  const people = practice()
  const at = (day: string) => {
    // Later calls move the clock again, always to ten o'clock UTC of the given day.
    people.server.now = () => new Date(`${day}T10:00:00Z`)
  }
  at(TODAY)
  /** What stands on Anna's calendar: "03-05 A". */
  const calendar = async (): Promise<string[]> => {
    const { data } = await people.owner.get(`/clients/${people.anna.id}/client-sessions?with_names=1`)
    return data.map((one: ClientSession) => `${one.scheduled_date.slice(5)} ${one.workout_name}`)
  }
  return { ...people, at, calendar }
}

/** A program of one or more phases, each with the workouts named by the letters. */
export async function program(
  owner: Person & { orgId: string },
  phases: Record<string, [weeks: number, letters: string]>,
) {
  const { id } = (await owner.post('/programs', { org_id: owner.orgId, name: 'Base' })).data
  const made = []
  // `{ Start: [4, 'AB'] }` makes one phase with `order_index` 0 and `duration_value` 4, holding
  // the workouts A and B.
  for (const [index, [name, [duration_value, letters]]] of Object.entries(phases).entries()) {
    const phase = (await owner.post(`/programs/${id}/phases`, { name, duration_value, order_index: index })).data
    const workouts = []
    for (const letter of letters) {
      const workout = { org_id: owner.orgId, name: letter, program_phase_id: phase.id }
      workouts.push((await owner.post('/workout-sessions', workout)).data)
    }
    made.push({ ...phase, workouts })
  }
  return { id, phases: made }
}

export async function assigned(owner: Person, programId: string, clientId: string, settings: object) {
  const { results } = (await owner.post(`/programs/${programId}/assign`, { client_ids: [clientId], ...settings })).body
  // The reply carries a result per client, so a failure is looked for there. Without this check it
  // would surface later as a missing plan.
  expect(results[0].error).toBeUndefined()
  return results[0].client_plan_id as string
}

export const planOf = async (owner: Person, clientId: string, planId: string) =>
  (await owner.get(`/client-plans?client_id=${clientId}`)).data.find((plan: { id: string }) => plan.id === planId)

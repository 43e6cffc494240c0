/*
 * Assigns one program to four clients, then puts the records back into the state in which
 * activities name neither plan nor coach. Each client stands for one case: a running plan, an
 * ended one, one whose client record is gone, and a deleted one. The messages left after the
 * migration tell which were tied to a plan.
 */
import { expect, test } from 'vitest'
import { clients } from '../accounts'
import { clientPlans, scheduledActivities } from '../rooms/client-training/records'
import { assigned, inMarch, program } from '../testing/programs'
import { tieProgramActivities } from './programActivities'

test('what a program brought before the update leaves with it; what the coach has planned stays', async () => {
  const { owner, store, anna, boris, server } = inMarch()
  const base = await program(owner, { Build: [4, 'A'] })
  const message = { activity_type: 'auto_message', config_json: { notes: 'Half way!' }, week_index: 3, day_index: 2 }
  await owner.post(`/programs/${base.id}/activities`, { ...message, phase_id: base.phases[0]!.id })
  const start = { start_date: '2025-03-03', days: [1] }
  const [running, ended] = [
    await assigned(owner, base.id, anna.id, start),
    await assigned(owner, base.id, boris.id, start),
  ]
  // This message has no plan, so the loop below leaves its created_by, and by that the migration
  // passes it over.
  const own = { activity_type: 'auto_message', scheduled_date: '2025-03-20', config_json: { body: 'Happy birthday!' } }
  await owner.post('/scheduled-activities', { ...own, client_id: anna.id })
  // Somebody has taken their record out of the database by hand.
  const dora = (await owner.post('/clients', { org_id: owner.orgId, full_name: 'Dora Beck' })).data
  // This plan is over and its client is missing: the migration may tie its message, but must not
  // go on to move it.
  store.update(clientPlans, await assigned(owner, base.id, dora.id, start), { end_date: '2025-03-04' })
  store.remove(clients, dora.id)
  // As the first version stored them.
  for (const { id, client_plan_id } of store.list(scheduledActivities))
    if (client_plan_id) store.update(scheduledActivities, id, { client_plan_id: null, created_by: null })
  store.update(clientPlans, ended, { end_date: '2025-03-04' })
  const carla = (await owner.post('/clients', { org_id: owner.orgId, full_name: 'Carla Voss' })).data
  store.remove(clientPlans, await assigned(owner, base.id, carla.id, start))
  const [orphan] = store.list(scheduledActivities, { client_id: carla.id })
  // Carla came after the loop above, so her message is untied here. No plan is left for it, and a
  // pending message is then marked as skipped, not removed.
  store.update(scheduledActivities, orphan!.id, { client_plan_id: null, created_by: null })

  tieProgramActivities(store, server.now())
  const coming = ({ id: client_id }: { id: string }) =>
    store.list(scheduledActivities, { client_id }).map(({ config_json }) => config_json.body)
  expect(coming(anna).sort()).toEqual(['Half way!', 'Happy birthday!'])
  expect(coming(boris), 'of a program that is over').toEqual([])
  expect(store.must(scheduledActivities, orphan!.id), 'of one that is deleted').toMatchObject({ status: 'skipped' })
  // Deleting the plan takes 'Half way!' along because the migration has tied it.
  await owner.delete(`/client-plans/${running}`)
  expect(coming(anna)).toEqual(['Happy birthday!'])
})

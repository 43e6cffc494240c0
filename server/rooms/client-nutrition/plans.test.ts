/*
 * Checks through the routes which plan counts as a client's main one, and which of a plan's
 * earlier versions stay. The first test moves two plans in and out of use and reads the list again
 * after the steps that matter, so each step builds on the marks that earlier ones left. The second
 * calls keepVersion directly, as no request here makes automatic versions that way.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { keepVersion } from '.'

test('only a plan in use is the one that the client follows', async () => {
  const { owner, anna } = practice()
  const add = async (name: string, more = {}) =>
    (await owner.post(`/clients/${anna.id}/nutrition-plans`, { name, plan_type: 'structured', ...more })).data
  const setMain = async ({ id }: { id: string }) => (await owner.post(`/client-nutrition-plans/${id}/set-main`)).status
  const mainPlans = async () =>
    (await owner.get(`/clients/${anna.id}/nutrition-plans`)).data
      .filter((plan: { is_main: boolean }) => plan.is_main)
      .map((plan: { name: string }) => plan.name)

  const [first, second] = [await add('First'), await add('Second')]
  expect([await setMain(first), await setMain(second)]).toEqual([200, 200])
  expect(await mainPlans()).toEqual(['Second'])
  // This plan is active by default, so its category alone gets it refused; the next one is refused
  // for its status.
  expect(await setMain(await add('Diet Break', { plan_category: 'override' }))).toBe(422)
  expect(await setMain(await add('Past', { status: 'archived' }))).toBe(422)
  expect(await mainPlans()).toEqual(['Second'])

  const putAside = ({ id }: { id: string }) => owner.patch(`/client-nutrition-plans/${id}`, { status: 'archived' })
  const reactivate = ({ id }: { id: string }) => owner.patch(`/client-nutrition-plans/${id}`, { status: 'active' })
  // Archiving the main plan turns is_main into was_main, which lets it come back as the main one
  // below.
  await putAside(second)
  expect(await mainPlans()).toEqual([])
  await reactivate(second)
  expect(await mainPlans()).toEqual(['Second'])

  // Another one has become it since, whatever has happened to that one.
  await putAside(second)
  // Making First the main plan also clears the was_main of Second, so reactivating Second changes
  // nothing for First.
  await setMain(first)
  await reactivate(second)
  expect(await mainPlans()).toEqual(['First'])
  await putAside(second)
  // Second was put aside without being the main plan, First while it was. Only First carries the
  // mark, so it alone returns as the main one.
  await putAside(first)
  await reactivate(second)
  expect(await mainPlans()).toEqual([])
  await reactivate(first)
  expect(await mainPlans()).toEqual(['First'])
})

test('ten automatic versions of a plan are kept, and every one that a coach kept', async () => {
  const { owner, anna, store } = practice()
  const plan = (await owner.post(`/clients/${anna.id}/nutrition-plans`, { name: 'Cut', plan_type: 'structured' })).data
  const manual = { plan_id: plan.id, content_json: {}, snapshot_type: 'manual', label: 'Mine' }
  await owner.post('/nutrition-plan-snapshots', manual)
  // The calories number the versions. Of twelve automatic ones the ten newest stay, 12 down to 3,
  // while the manual one does not count towards the ten.
  for (let count = 1; count <= 12; count++) keepVersion(store, { ...plan, calories: count }, 'Before a change')
  const versions = (await owner.get(`/client-nutrition-plans/${plan.id}/snapshots`)).data
  // The manual version was sent without calories, so its label stands in for them. It is the
  // oldest and comes last.
  expect(versions.map(({ label, calories }: { label: string; calories: number }) => calories ?? label)).toEqual([
    ...[12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 'Mine'],
  ])
})

import { expect, test } from 'vitest'
import { practice } from '../../testing'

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
  expect(await setMain(await add('Diet Break', { plan_category: 'override' }))).toBe(422)
  expect(await setMain(await add('Past', { status: 'archived' }))).toBe(422)
  expect(await mainPlans()).toEqual(['Second'])

  await owner.patch(`/client-nutrition-plans/${second.id}`, { status: 'archived' })
  expect(await mainPlans()).toEqual([])
  await owner.patch(`/client-nutrition-plans/${second.id}`, { status: 'active' })
  expect(await mainPlans()).toEqual([])
})

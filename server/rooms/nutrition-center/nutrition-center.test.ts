/*
 * Checks the order and the date filters of the food list, then how logged food affects whether a
 * client counts as quiet. Rows go straight into the store, which lets a test choose the times and
 * days itself.
 */
import { expect, test } from 'vitest'
import { clients } from '../../accounts'
import { practice } from '../../testing'
import { foodLogs } from '.'

const DAY_MS = 86_400_000

test('food comes in the order eaten, what was eaten together as it was written; a day must be one', async () => {
  const { owner, store, anna, orgId } = practice()
  const log = (id: string, logged_time: string | null, created_time = '20:00', logged_date = '2026-03-02') =>
    store.insert(foodLogs, {
      id,
      org_id: orgId,
      client_id: anna.id,
      food_name: id,
      logged_date,
      logged_time,
      created_date: logged_date,
      created_time,
    } as any)
  // The ids run against the alphabet, so oats before milk can only come from the order of writing.
  log('z-oats', '08:00')
  log('a-milk', '08:00')
  log('dinner', '19:00', '19:05')
  log('b-berries', '08:00', '08:10')
  log('some time', null)
  log('day before', '23:00', '23:00', '2026-03-01')

  const logs = `/clients/${anna.id}/food-logs`
  const names = async (query: string) => (await owner.get(`${logs}?${query}`)).data.map((one: any) => one.food_name)
  // Berries were written at 08:10 and the other two at 20:00, so they lead the 08:00 group. Food
  // without a time comes last.
  expect(await names('day=2026-03-02')).toEqual(['b-berries', 'z-oats', 'a-milk', 'dinner', 'some time'])
  expect((await names('from=2026-03-01&to=2026-03-02'))[0]).toBe('day before')
  for (const wrong of ['day=yesterday', 'from=2026-02-30&to=2026-03-02', 'from=2026-03-01&to=x']) {
    expect((await owner.get(`${logs}?${wrong}`)).status).toBe(422)
  }
})

test('who keeps a food diary has not gone quiet, and is missed soon after it stops', async () => {
  const { owner, store, anna, orgId } = practice()
  // An account of sixty days leaves the food as the only thing that changes between the two
  // checks.
  store.update(clients, anna.id, { created_at: new Date(Date.now() - 60 * DAY_MS).toISOString() })
  const isQuiet = async () =>
    (await owner.get('/clients')).data.find((one: { id: string }) => one.id === anna.id).is_quiet
  const eats = (daysAgo: number) => {
    const logged_date = new Date(Date.now() - daysAgo * DAY_MS).toISOString().slice(0, 10)
    store.insert(foodLogs, { org_id: orgId, client_id: anna.id, food_name: 'Oats', logged_date } as any)
  }
  // Four days of food in a row, the last of them six days ago, are not enough; one entry from
  // yesterday is.
  for (const day of [9, 8, 7, 6]) eats(day)
  expect(await isQuiet()).toBe(true)
  eats(1)
  expect(await isQuiet()).toBe(false)
})

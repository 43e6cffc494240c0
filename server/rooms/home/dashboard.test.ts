import { expect, it } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import { clients } from '../../accounts'
import { type Person, practice } from '../../testing'
import { clientNutritionPlans } from '../client-nutrition'
import { clientPlanPhases, clientPlans, clientSessions } from '../client-training/records'
import { workoutLogs } from '../training-log/records'

const TODAY = '2026-03-12'

function onThursday() {
  const people = practice()
  people.server.now = () => new Date(`${TODAY}T10:00:00Z`)
  const { store, orgId } = people
  const trained = (client: { id: string }, daysAgo: number, status = 'completed') => {
    const day = shiftIsoDate(TODAY, -daysAgo)
    const place = { org_id: orgId, client_id: client.id, source_workout_session_id: 'w' }
    const planned = { ...place, client_plan_id: null, scheduled_date: day, metadata_json: null }
    store.insert(clientSessions, { ...planned, status } as never)
    if (status === 'completed') store.insert(workoutLogs, { ...place, log_date: day, status, set_logs: [] } as never)
  }
  return { ...people, trained }
}

it('keeps a layout for each person; none is not the same as an empty one', async () => {
  const { owner, restricted, nobody } = practice()
  expect((await owner.get('/dashboard/layout')).data).toEqual({ widgets: null })
  await owner.put('/dashboard/layout', { widgets: [] })
  expect((await owner.get('/dashboard/layout')).data).toEqual({ widgets: [] })
  expect((await restricted.get('/dashboard/layout')).data).toEqual({ widgets: null })
  expect((await owner.put('/dashboard/layout', {})).status).toBe(422)
  expect((await nobody.get('/dashboard/layout')).status).toBe(401)
})

it('lists who has gone quiet until the coach hides them, for that day', async () => {
  const { server, store, owner, restricted, stranger, anna, boris, trained } = onThursday()
  store.update(clients, anna.id, { created_at: `${shiftIsoDate(TODAY, -30)}T08:00:00.000Z` })
  for (const daysAgo of [9, 11, 13, 15, 17]) trained(anna, daysAgo)
  for (const daysAgo of [1, 3, 5, 7]) trained(boris, daysAgo)
  const list = async (person: Person = owner) => (await person.get('/dashboard/needs-you')).data

  const [entry] = (await list()).items
  expect(await list()).toMatchObject({ total_clients: 2, counts: { quiet: 1, drop: 0, body: 0, wins: 0 } })
  expect(entry).toMatchObject({ client_id: anna.id, categories: ['quiet'], since_days: 9, hidden: false })
  // The clients list agrees.
  expect((await owner.get(`/clients/${anna.id}`)).data).toMatchObject({ is_quiet: true, days_since_activity: 9 })

  await owner.post('/dashboard/needs-you/dismiss', { client_id: anna.id, categories: ['quiet'] })
  expect(await list()).toMatchObject({ hidden_count: 1, counts: { quiet: 0 }, items: [{ hidden: true }] })
  expect(await list(restricted)).toMatchObject({ hidden_count: 0, total_clients: 1 })
  await owner.delete(`/dashboard/needs-you/dismiss/${anna.id}`)
  expect((await owner.delete(`/dashboard/needs-you/dismiss/${anna.id}`)).status).toBe(200)
  expect(await list()).toMatchObject({ hidden_count: 0 })

  // Hidden for another reason: they come back the same day.
  await owner.post('/dashboard/needs-you/dismiss', { client_id: anna.id, categories: ['wins'] })
  expect(await list()).toMatchObject({ hidden_count: 0 })
  await owner.post('/dashboard/needs-you/dismiss', { client_id: anna.id, categories: ['quiet'] })
  server.now = () => new Date(`${shiftIsoDate(TODAY, 1)}T10:00:00Z`)
  expect(await list()).toMatchObject({ hidden_count: 0 })
  expect((await stranger.post('/dashboard/needs-you/dismiss', { client_id: anna.id })).status).toBe(404)
})

it('measures each week by what was due', async () => {
  const { owner, anna, trained } = onThursday()
  // Monday done, Wednesday missed, today still to come; last week one of two.
  trained(anna, 3)
  trained(anna, 1, 'scheduled')
  trained(anna, 0, 'scheduled')
  trained(anna, 8)
  trained(anna, 9, 'skipped')
  const { clients, total } = (await owner.get('/dashboard/consistency')).data
  const figures = clients.find((client: { client_id: string }) => client.client_id === anna.id)
  expect(total).toBe(2)
  expect(figures.training).toEqual({ this_week: 50, history: [null, null, null, null, null, 50] })
  expect(figures.nutrition.this_week).toBeNull()
})

it('holds the last seven days against the same usual week that the consistency figures tell', async () => {
  const { owner, anna, trained } = onThursday()
  for (const daysAgo of [17, 15, 10, 8, 3]) trained(anna, daysAgo)
  for (const daysAgo of [6, 2, 1]) trained(anna, daysAgo, 'scheduled')
  const [entry] = (await owner.get('/dashboard/needs-you')).data.items
  const { clients } = (await owner.get('/dashboard/consistency')).data
  const { history } = clients.find((client: { client_id: string }) => client.client_id === anna.id).training
  expect(history.slice(-2)).toEqual([100, 67])
  expect(entry.reasons).toMatchObject([{ text: 'trained **1 of 4** times this past week, usually 84%' }])
})

it('names plans that end within two weeks, and those that ended with nothing after them', async () => {
  const { store, owner, restricted, stranger, orgId, anna, boris } = onThursday()
  const program = (client: { id: string }, start: string, weeks: number, end_date: string | null = null) => {
    const about = { org_id: orgId, client_id: client.id }
    const plan = store.insert(clientPlans, {
      ...about,
      mode: 'copy',
      template_name: `From ${start}`,
      start_date: start,
      end_date,
      is_main: false,
    })
    const phase = { name: 'Base', duration_value: weeks, duration_type: 'weeks' as const, order_index: 0 }
    store.insert(clientPlanPhases, { ...about, ...phase, client_plan_id: plan.id })
  }
  const menu = (client: { id: string }, name: string, end_date: string | null) =>
    store.insert(clientNutritionPlans, {
      org_id: orgId,
      client_id: client.id,
      name,
      end_date,
      status: 'active',
    } as never)

  // Four weeks from Monday 16 February end on Sunday 15 March.
  program(anna, '2026-02-16', 4)
  program(boris, '2026-01-05', 4)
  menu(anna, 'Old menu', '2026-02-01')
  menu(anna, 'Endless menu', null)
  menu(boris, 'Late menu', '2026-03-27')
  const renewal = async (person: Person = owner) => (await person.get(`/org/${orgId}/plans-renewal`)).data
  expect(await renewal()).toMatchObject({
    expiring: [{ client_id: anna.id, plan_type: 'training', days_until: 3 }],
    expired: [{ client_id: boris.id, plan_type: 'training', days_ago: 39 }],
    nutrition_without_end: { count: 1, total: 3, clients: [{ name: 'Endless menu' }] },
  })
  program(boris, '2026-03-02', 12)
  expect((await renewal()).expired).toEqual([])
  expect((await renewal(restricted)).nutrition_without_end.total).toBe(2)
  expect((await stranger.get(`/org/${orgId}/plans-renewal`)).status).toBe(403)
})

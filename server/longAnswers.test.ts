import { expect, test, vi } from 'vitest'
import { clients } from './accounts'
import type { Call } from './app'
import { withTurns } from './longAnswers'
import { chatMessages } from './rooms/chat/records'
import { deliverDueMessages } from './rooms/client-training/activities'
import { clientPlanPhases, clientPlans, scheduledActivities } from './rooms/client-training/records'
import { forms } from './rooms/forms/records'
import { nutritionPlans } from './rooms/nutrition'
import { programPhases } from './rooms/program/records'
import { workouts } from './rooms/workout/records'
import { practice } from './testing'

/** A small server: it reads lists of up to 30 MB. */
vi.mock('node:v8', async (original) => ({
  ...(await original<typeof import('node:v8')>()),
  getHeapStatistics: () => ({ heap_size_limit: 16 * 30_000_000 }),
}))

const names = (plans: { name: string }[]) => plans.map(({ name }) => name)

function withPlans(count: number, length = 1_000_000) {
  const made = practice()
  const { store, orgId: org_id } = made
  const add = (index: number) =>
    store.insert(nutritionPlans, {
      org_id,
      name: `Plan ${index}`,
      plan_type: 'structured',
      status: index % 2 ? 'ready' : 'draft',
      content_json: { days: [], notes: 'x'.repeat(length) },
      updated_at: `2026-01-01T00:00:${10 + index}Z`,
    } as never)
  return { ...made, add, plans: Array.from({ length: count }, (_, index) => add(index)) }
}

test.each([
  [14, 1_000_000],
  [1500, 15_000],
])('who asks for %i plans of %i letters waits, and nobody else; told is what is stored at the end', async (...size) => {
  const { owner, stranger, store, add, plans } = withPlans(...size)
  for (const path of ['/nutrition-plans', '/nutrition-plans?status=draft']) {
    let isAnswered = false
    const asked = owner.get(path).finally(() => {
      isAnswered = true
    })
    for (let others = 0; others < 8; others++) await stranger.get('/me')
    expect(isAnswered).toBe(false)
    store.remove(nutritionPlans, plans.shift()!.id)
    store.update(nutritionPlans, plans[3]!.id, { name: 'Changed', updated_at: '2026-02-01T00:00:00Z' })
    const added = add(40 + plans.length * 2)
    const { data } = await asked
    const stored = store.list(nutritionPlans, {}, { order: '-updated_at' })
    expect(names(data)).toEqual(names(stored.filter(({ status }) => !path.includes('draft') || status === 'draft')))
    expect(names(data)).toEqual(expect.arrayContaining(['Changed', added.name]))
    expect(data[0]).toEqual((await owner.get(`/nutrition-plans/${data[0].id}`)).data)
  }
})

test('what is broken off to read a long list does nothing twice, and finds what it has written itself', async () => {
  const { store, add } = withPlans(14)
  const call = { store, remoteAddress: '' } as Call
  const count = (where = {}) => store.list(nutritionPlans, where).length
  const told: number[] = []
  const write = () => {
    store.afterCommit(() => told.push(count({ plan_type: 'structured' })))
    const ids = Array.from({ length: 11 }, (_, index) => add(index).id)
    return [count(), count({ id: ids })]
  }
  expect(await withTurns(call, () => store.transaction(write))).toEqual([25, 11])
  expect(told).toEqual([25])
  const writeAtOnce = () => {
    add(1)
    return count()
  }
  expect(await withTurns(call, writeAtOnce)).toBe(26)
})

test('a list that would fill the memory is refused to whoever asks for it, and what is asked of it is given', async () => {
  const { owner, stranger, plans } = withPlans(31)
  const { status, body } = await owner.get('/nutrition-plans')
  expect([status, body.message]).toEqual([413, expect.stringContaining('more in this list than the server can read')])
  expect((await owner.get('/nutrition-plans?status=draft')).data).toHaveLength(16)
  expect((await owner.get(`/nutrition-plans/${plans[0]!.id}`)).status).toBe(200)
  expect((await stranger.get('/nutrition-plans')).data).toEqual([])
})

test("nobody's planned messages, however many and long, hold up those of others", async () => {
  const { server, store, anna } = practice()
  const other = store.insert(clients, { org_id: server.coach('Greta').orgId, full_name: 'Gil', status: 'active' })
  const plan = ({ id: client_id, org_id }: typeof anna, scheduled_date: string, config_json: object, count = 1) => {
    const message = { client_id, org_id, activity_type: 'auto_message', status: 'pending', scheduled_date, config_json }
    for (let made = 0; made < count; made++) store.insert(scheduledActivities, message as never)
  }
  plan(other, '2026-06-04', { body: 'x'.repeat(1_000_000) }, 31)
  for (let made = 0; made < 60; made++) plan(other, '2026-05-04', { body: `${made}`, send_time: '07:00' })
  plan(anna, '2026-05-04', { body: 'Ready?', send_time: '09:00' })
  const texts = () => store.list(chatMessages, {}, { order: 'created_at' }).map(({ body }) => body)

  await deliverDueMessages(server.jobContext(new Date('2026-05-04T10:00:00Z')))
  expect([texts().length, texts().at(-1)]).toEqual([51, 'Ready?'])
  await deliverDueMessages(server.jobContext(new Date('2026-05-04T10:01:00Z')))
  expect(texts().length).toBe(61)
})

test('long answers that nobody fetches fill no memory', async () => {
  const { owner } = withPlans(28)
  const ask = () =>
    owner.fetch(
      new Request('http://test.local/api/nutrition-plans', { headers: { authorization: `Bearer ${owner.token}` } }),
    )
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const waiting = [await ask(), await ask(), await ask(), await ask()]
  expect((await ask()).status).toBe(429)
  await waiting[0]!.body!.cancel()
  const next = await ask()
  expect((await next.json()).data).toHaveLength(28)
  vi.advanceTimersByTime(10 * 60_000)
  vi.useRealTimers()
  await expect(waiting[1]!.text()).rejects.toThrow('Nobody fetches')
  for (const answer of [await ask(), await ask(), await ask(), await ask()]) await answer.body!.cancel()
})

test('one request copies no more than others can wait for, and what is refused leaves nothing behind', async () => {
  const { owner, store, orgId: org_id } = practice()
  const long = 'x'.repeat(900_000)
  const program = (await owner.post('/programs', { org_id, name: 'A year', phases: [] })).data
  const plan = store.insert(clientPlans, { org_id, client_id: store.first(clients, {})!.id, is_main: false } as never)
  const phases = [1, 2].flatMap(() => [
    store.insert(programPhases, { org_id, program_id: program.id, weeks: 4 } as never),
    store.insert(clientPlanPhases, { org_id, client_plan_id: plan.id, weeks: 4 } as never),
  ])
  for (const { id: kept_in } of phases) {
    const workout = { org_id, kept_in, program_phase_id: kept_in, name: 'Legs', content_json: { notes: long } }
    for (let count = 0; count < 20; count++) store.insert(workouts, workout as never)
  }
  const client_ids = Array.from(
    { length: 50 },
    (_, index) => store.insert(clients, { org_id, full_name: `Client ${index}` }).id,
  )
  const questions = [{ id: 'a', type: 'text', label: 'How was it?', help: long.slice(0, 450_000) }]
  const form = store.insert(forms, { org_id, name: 'Long', category: 'other', fields_json: questions } as never)

  const before = store.textsLike('*').sort()
  const refused: [string, object, number][] = [
    [`/programs/${program.id}/duplicate`, {}, 413],
    [`/client-plans/${plan.id}/duplicate`, { start_date: '2026-01-05' }, 413],
    [`/forms/${form.id}/assign`, { client_ids }, 422],
    ['/messaging/bulk-message', { org_id, client_ids, body: 'Hi {first name}! '.repeat(21) }, 422],
  ]
  for (const [path, body, status] of refused)
    expect([path, (await owner.post(path, body)).status]).toEqual([path, status])
  expect(store.textsLike('*').sort()).toEqual(before)
  expect((await owner.post(`/forms/${form.id}/assign`, { client_ids: client_ids.slice(40) })).status).toBe(200)
})

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clients } from '../accounts'
import { aiCalls, monthCost } from '../ai/log'
import { TakesTooLong } from '../errors'
import { chatMessages } from '../rooms/chat/records'
import { orgSettings } from '../rooms/settings/orgSettings'
import { practice } from '../testing'

/** Seconds by the clock, and those of them in which the processor worked for this server. */
let clock = 0
let worked = 0
const spend = (seconds: number, share = 1) => {
  clock += seconds
  worked += seconds * share
}
beforeEach(() => {
  vi.spyOn(performance, 'now').mockImplementation(() => clock * 1000)
  vi.spyOn(process, 'cpuUsage').mockImplementation((since) => ({ user: worked * 1e6 - (since?.user ?? 0), system: 0 }))
})
afterEach(() => void vi.restoreAllMocks())

test('what holds up everybody for too long is refused whole, also where one refused record would be left out', async () => {
  const { owner, orgId: org_id, anna, boris, store } = practice()
  const get = store.get.bind(store)
  const takes = { seconds: 0, share: 1 }
  vi.spyOn(store, 'get').mockImplementation((of, id) => {
    if (of.name === clients.name) spend(takes.seconds, takes.share)
    return get(of, id)
  })
  const say = () => owner.post('/messaging/bulk-message', { org_id, client_ids: [anna.id, boris.id], body: 'Hello' })
  takes.seconds = 6
  expect(await say()).toMatchObject({ status: 413, body: { message: expect.stringContaining('too much for one go') } })
  expect(store.count(chatMessages)).toBe(0)
  // Others keep the processor busy.
  takes.share = 0.5
  expect((await say()).data.sent).toBe(2)
})

test('reading may take longer, and so may a setting that moves the weeks of all clients', async () => {
  const { owner, orgId: org_id, store } = practice()
  const list = store.list.bind(store)
  let seconds = 15
  vi.spyOn(store, 'list').mockImplementation((...asked: Parameters<typeof list>) => {
    if (asked[0].name === clients.name) spend(seconds)
    return list(...asked)
  })
  const save = (settings_json: object) => owner.put('/org-settings', { org_id, settings_json })
  expect((await owner.get('/clients')).status).toBe(200)
  expect((await save({ unitSystem: 'imperial' })).status).toBe(413)
  expect(store.count(orgSettings)).toBe(0)
  expect((await save({ weekDisplayCoachView: 'checkin_to_checkin' })).status).toBe(200)
  seconds = 25
  expect((await owner.get(`/clients?org_id=${org_id}`)).status).toBe(413)
})

test('a client whose records take half a minute to remove can be deleted', async () => {
  const { owner, store, anna } = practice()
  const removeAllOf = store.removeAllOf.bind(store)
  vi.spyOn(store, 'removeAllOf').mockImplementation((client) => {
    spend(30)
    return removeAllOf(client)
  })
  expect((await owner.delete(`/clients/${anna.id}`)).status).toBe(200)
})

test('nothing of it is committed where somebody catches every error, and jobs have no limit', () => {
  const { store, anna } = practice()
  const effect = vi.fn()
  const work = () => {
    store.afterCommit(effect)
    store.update(clients, anna.id, { notes: 'New' })
    try {
      store.transaction(() => {
        spend(11)
        store.remove(clients, anna.id)
      })
    } catch {}
  }
  expect(() => store.shortTransaction(work)).toThrow(TakesTooLong)
  expect([store.get(clients, anna.id), effect.mock.calls]).toEqual([anna, []])
  store.transaction(work)
  expect([store.get(clients, anna.id), effect.mock.calls.length]).toEqual([undefined, 1])
})

test('what is refused leaves the records to those who come next, also where a cache reads some when they come back', () => {
  const { store, anna, orgId: org_id } = practice()
  store.insert(aiCalls, { org_id, feature: 'chat', outcome: 'success', cost_usd: 3 } as never)
  expect(monthCost(store, org_id)).toBe(3)
  const work = () => {
    store.removeWhere(aiCalls, { org_id })
    spend(11)
  }
  expect(() => store.shortTransaction(work)).toThrow(TakesTooLong)
  store.transaction(() => store.update(clients, anna.id, { notes: 'New' }))
  expect([monthCost(store, org_id), store.get(clients, anna.id)!.notes]).toEqual([3, 'New'])
})

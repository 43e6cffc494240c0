import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { sessions } from './accounts'
import { hashToken } from './app'
import { isOutsideUrl } from './edge/outside'
import { tieDevicesToSessions } from './migrations/deviceSessions'
import { deliverNotices, devices, notify } from './push'
import { changeCoachSettings } from './rooms/home/coachSettings'
import { endSessionsRunOut } from './sessions'
import { practice } from './testing'
import { pushService } from './testing/push'

let service: Awaited<ReturnType<typeof pushService>>
beforeEach(async () => {
  // The push service of the tests has a local address, which registration refuses without this, as
  // the last test shows.
  vi.stubEnv('ALLOW_LOCAL_SERVICES', 'yes')
  vi.stubEnv('PUBLIC_URL', 'https://coach.example')
  service = await pushService()
})
afterEach(() => {
  vi.unstubAllEnvs()
  service.close()
})

const notice = { title: 'Anna', body: 'Hi!', url: '/messages?c=1', tag: 'msg-1' }

it('tells a coach on every device, unless that kind is switched off', async () => {
  const { server, store, owner, anna } = practice()
  const about = { ...notice, client_id: anna.id }
  const [laptop, tablet] = [service.browser('laptop'), service.browser('tablet')]
  for (const { registration } of [laptop, tablet, laptop]) await owner.post('/push/devices', registration)
  // Devices are keyed by their endpoint, so the laptop's second registration adds none.
  expect((await owner.get('/push/devices')).data).toHaveLength(2)

  notify(store, owner.user!.id, 'message', about)
  await deliverNotices(server.jobContext())
  // Only title, body, url and tag go out, so `client_id` is missing here. The url is unchanged
  // because the owner works in a single practice; with two, `working_in` would be added.
  expect([laptop.messages(), tablet.messages()]).toEqual([[notice], [notice]])

  const changed = await owner.put('/push/settings', { kinds: { message: false } })
  expect(changed.data.kinds).toMatchObject({ message: false, checkin: true })
  expect(changed.data.missed_workout.timing).toBe('day_end')
  changeCoachSettings(store, owner.user!.id, { time_zone: 'America/New_York' })
  const { missed_workout } = (await owner.put('/push/settings', { missed_workout: { timing: 'morning' } })).data
  // Only the timing was sent: the hour is the default, and the zone comes from the coach's
  // settings instead of the default Europe/Athens.
  expect(missed_workout).toEqual({ timing: 'morning', hour: 8, timezone: 'America/New_York' })
  notify(store, owner.user!.id, 'message', about)
  await deliverNotices(server.jobContext())
  expect(laptop.messages()).toHaveLength(1)
})

it('says nothing in the morning to whoever left the team, lost the client or switched the kind off in the evening', async () => {
  const { server, store, orgId, owner, assistant, restricted, anna, boris } = practice()
  const team = [owner, assistant, restricted, server.member('Mia', orgId, 'coach')]
  const phones = team.map((_, index) => service.browser(`phone-${index}`))
  for (const [index, member] of team.entries()) {
    await member.post('/push/devices', phones[index]!.registration)
    // Athens is two hours ahead of UTC in early March, so this comes at 06:00 UTC. The delivery
    // below runs at 07:00 UTC, when it is 09:00 there.
    const morning = { zone: 'Europe/Athens', date: '2026-03-06', time: '08:00' }
    // All eight notices enter the queue, since `notify` asks only for a device and the switch. Who
    // may still see the client is asked again at delivery.
    notify(store, member.user!.id, 'missed_workout', { ...notice, client_id: anna.id }, morning)
    notify(store, member.user!.id, 'missed_workout', { ...notice, client_id: boris.id }, morning)
  }
  await team[3]!.put('/push/settings', { kinds: { missed_workout: false } })
  await owner.patch(`/clients/${boris.id}`, { status: 'archived' })
  const members = (await owner.get(`/team/memberships?org_id=${orgId}`)).data
  const { id } = members.find(({ user_id }: { user_id: string }) => user_id === assistant.user!.id)
  await owner.delete(`/team/memberships/${id}`)
  const team_user_id = restricted.user!.id
  await owner.put('/team/client-assignments', { org_id: orgId, team_user_id, client_ids: [boris.id] })

  await deliverNotices(server.jobContext(new Date('2026-03-06T07:00:00Z')))
  // The owner hears of Anna but not of Boris, who is archived. The assistant has left, the
  // restricted member has only Boris, and Mia has switched the kind off.
  expect(phones.map((phone) => phone.messages().length)).toEqual([1, 0, 0, 0])
})

it('says why a notice could not be sent, and tries again where the service asks for it, as long as it is news', async () => {
  const { server, store, owner, anna } = practice()
  const phone = service.browser('phone')
  const laptop = service.browser('laptop')
  for (const { registration } of [phone, laptop]) await owner.post('/push/devices', registration)
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const start = Date.now()
  // Each round counts from the same start, so the minutes below are points in time and not pauses
  // between rounds.
  const roundAfter = (minutes: number) => deliverNotices(server.jobContext(new Date(start + minutes * 60_000)))
  // 600 seconds: tried at 0.1 minutes, the notice is due again at 10.1, so the round at 5 passes
  // it over and the one at 11 sends it.
  service.busy.set('/phone', { status: 429, retryAfter: '600' })
  notify(store, owner.user!.id, 'message', { ...notice, client_id: anna.id })
  await roundAfter(0.1)
  expect(logged.mock.calls.flat().join()).toContain('"phone on Linux" could not be sent: status 429')
  service.busy.clear()
  await roundAfter(5)
  expect([phone, laptop].map((device) => device.messages().length)).toEqual([0, 1])
  await roundAfter(11)
  await roundAfter(30)
  // What waits names only the devices that were missed, so the laptop isn't told twice. The round
  // at 30 finds an empty queue.
  expect([phone, laptop].map((device) => device.messages().length)).toEqual([1, 1])

  // One that was written the evening before is as new in the morning.
  service.busy.set('/phone', { status: 429, retryAfter: '3' })
  notify(store, owner.user!.id, 'message', { ...notice, client_id: anna.id })
  // The day for which a notice is worth sending counts from its first try, here, and not from when
  // it was queued. The 3 seconds asked for are raised to 10, which have passed by minute 601.
  await roundAfter(600)
  service.busy.clear()
  await roundAfter(601)
  expect(phone.messages()).toHaveLength(2)
  expect(service.contacts[0]).toBe('https://coach.example')

  service.busy.set('/phone', { status: 503 })
  notify(store, owner.user!.id, 'message', { ...notice, client_id: anna.id })
  logged.mockClear()
  // Each wait is at least half the time since the first try. With hourly rounds it is tried at
  // hours 11, 12, 13, 14, 16, 19, 23 and 29. Then 18 hours have passed and 9 more would exceed 24,
  // so it is dropped after eight failures.
  for (let hours = 11; hours < 70; hours++) await roundAfter(60 * hours)
  expect(logged.mock.calls.length).toBeLessThan(10)
  service.busy.clear()
  await roundAfter(60 * 70)
  // The service answers again, but nothing is left in the queue to send.
  expect(phone.messages()).toHaveLength(2)

  // Nobody to write to: Apple's service refuses the signature.
  vi.stubEnv('PUBLIC_URL', 'http://coach.example')
  expect((await owner.post('/push/test')).status).toBe(409)
  expect(logged.mock.calls.flat().join()).toContain('status 403 {"reason":"BadJwtToken"}')
})

it('leaves a removed device alone when it starts the application again, until somebody asks for notices there or signs in', async () => {
  const { server, owner } = practice()
  const { registration } = service.browser('lost')
  const lost = server.person(owner.user)
  const atStart = { ...registration, at_start: true }
  const listed = async () => (await owner.get('/push/devices')).data.length
  const { id } = (await lost.post('/push/devices', atStart)).data
  await owner.delete(`/push/devices/${id}`)
  // Its browser may subscribe anew, too.
  for (const again of [atStart, { ...service.browser('lost-anew').registration, at_start: true }]) {
    // The refusal follows the session and not the endpoint: a new subscription is refused here
    // too, while the old one is accepted below from a new session.
    expect((await lost.post('/push/devices', again)).data).toBeNull()
  }
  expect(await listed()).toBe(0)
  // The first request lacks `at_start`, so somebody has asked for it. After that a start of the
  // application may register again.
  for (const asked of [registration, atStart]) await lost.post('/push/devices', asked)
  expect(await listed()).toBe(1)
  await owner.delete(`/push/devices/${id}`)
  await server.person(owner.user).post('/push/devices', atStart)
  expect(await listed()).toBe(1)
})

it('says nothing more on a device whose session has run out, though nobody has signed out there', async () => {
  const { server, store, owner, anna } = practice()
  const own = server.person(owner.user)
  const later = new Date(Date.now() + 61 * 86_400_000)
  const heard: Record<string, ReturnType<typeof service.browser>> = {}
  // Both are the same user in two sessions, so `user_id` can't tell whose device is whose.
  for (const [name, person] of Object.entries({ lost: owner, used: own })) {
    heard[name] = service.browser(name)
    await person.post('/push/devices', heard[name].registration)
    // As the versions stored it that didn't note the session.
    heard[`${name} earlier`] = service.browser(`${name}-earlier`)
    const { id } = (await person.post('/push/devices', heard[`${name} earlier`]!.registration)).data
    const { created_at } = store.first(sessions, { token_hash: hashToken(person.token!) })!
    store.update(devices, id, { session_id: null as never, created_at })
  }
  const { id } = store.first(sessions, { token_hash: hashToken(own.token!) })!
  // Only this session counts as used lately; the other one has been idle for 61 days by then.
  store.update(sessions, id, { last_used_at: later.toISOString() })

  // This must come before the sessions end: a device goes with its session, and the earlier ones
  // don't name theirs yet.
  tieDevicesToSessions(store)
  await endSessionsRunOut(server.jobContext(later))
  notify(store, owner.user!.id, 'message', { ...notice, client_id: anna.id })
  await deliverNotices(server.jobContext(later))
  const hearing = Object.keys(heard).filter((name) => heard[name]!.messages().length > 0)
  expect(hearing).toEqual(['used', 'used earlier'])
})

it('says nothing about a change that failed', async () => {
  const { server, store, owner, anna } = practice()
  const phone = service.browser('phone')
  await owner.post('/push/devices', phone.registration)
  const failing = () =>
    store.transaction(() => {
      // The queue is a collection of the same store, so the rollback takes the notice with it.
      notify(store, owner.user!.id, 'message', { ...notice, client_id: anna.id })
      throw new Error('no room left')
    })
  expect(failing).toThrow()
  await deliverNotices(server.jobContext())
  expect(phone.messages()).toEqual([])
})

it('gives a browser to whoever signed in there last, and forgets the ones that are gone', async () => {
  const { owner, assistant } = practice()
  const { registration } = service.browser('shared')
  await owner.post('/push/devices', registration)
  // The endpoint is the key, so the device passes to the assistant and the owner has none left to
  // list, test or delete.
  const { data: device } = await assistant.post('/push/devices', registration)
  expect((await owner.get('/push/devices')).data).toEqual([])
  expect((await owner.post('/push/test')).status).toBe(409)
  expect((await owner.delete(`/push/devices/${device.id}`)).status).toBe(404)
  // The endpoint is the assistant's by now, so the owner's request must leave it registered.
  await owner.post('/push/devices/unregister', { endpoint: registration.endpoint })
  expect((await assistant.post('/push/test')).status).toBe(200)

  // An answer that the subscription is gone removes the device instead of having it tried again.
  service.gone.add('/shared')
  expect((await assistant.post('/push/test')).status).toBe(409)
  expect((await assistant.get('/push/devices')).data).toEqual([])
})

it('calls no address within its own network', async () => {
  vi.unstubAllEnvs()
  const { owner } = practice()
  const { registration } = service.browser('inside')
  expect((await owner.post('/push/devices', registration)).status).toBe(422)

  const inside = [
    'http://push.example.com/a',
    'https://localhost/a',
    'https://127.0.0.1/a',
    'https://2130706433/a',
    'https://10.1.2.3/a',
    'https://169.254.169.254/latest',
    'https://[::1]/a',
    'https://[::ffff:10.0.0.1]/a',
    'https://[fd00::1]/a',
    'https://printer/a',
    'https://nas.local/a',
    'file:///etc/passwd',
    'nonsense',
  ]
  expect(inside.filter(isOutsideUrl)).toEqual([])
  expect(isOutsideUrl('https://push.example.com/send/abc')).toBe(true)
})

import { expect, test, vi } from 'vitest'
import { clients } from './accounts'
import { job, jobs, startJobs } from './jobs'
import { practice } from './testing'

test('a long job lets others in, leaves out what is due no more because of them, and begins no second round meanwhile', async () => {
  const { server, owner, store, orgId: org_id } = practice()
  const ids = Array.from({ length: 50 }, () => store.insert(clients, { org_id, full_name: 'Cleo', status: 'lead' }).id)
  let clock = 0
  vi.spyOn(performance, 'now').mockImplementation(() => clock)
  const worked: string[] = []
  const run = job({
    name: 'Long records',
    everySeconds: 3600,
    due: () => store.idsOf(clients, { status: 'lead' }),
    each: (_, id) => {
      clock += 30
      worked.push(id)
    },
  })
  const round = run(server.jobContext())
  await run(server.jobContext())
  expect((await owner.patch(`/clients/${ids.at(-1)}`, { status: 'active' })).status).toBe(200)
  expect(worked.length).toBeLessThan(ids.length - 1)
  await round
  expect(worked).toEqual(ids.slice(0, -1))
})

test('a clock that was ahead for a while holds up no job', async () => {
  const { store, server } = practice()
  const run = vi.fn(async () => {})
  jobs.push({ name: 'Hourly', everySeconds: 3600, run })
  const now = Date.now()
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: now + 30 * 3_600_000 })
  const stop = startJobs(store, server.files)
  await vi.advanceTimersByTimeAsync(60_000)
  vi.setSystemTime(now)
  await vi.advanceTimersByTimeAsync(120_000)
  stop()
  vi.useRealTimers()
  expect(run).toHaveBeenCalledTimes(2)
})

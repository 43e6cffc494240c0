/*
 * Checks which reasons the dashboard gives a coach to look at a client, as far as phases, weight
 * and programs bring them up. Each test starts from one client on a fixed Thursday, changes her
 * data through the routes or straight in the store, and reads the list of reasons again after each
 * step. The steps build on one another, so their order matters. Days are written as offsets from
 * that Thursday.
 */
import { expect, it } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import type { NeedsYouEntry } from '@/lib/home/needsYou'
import { clients } from '../../accounts'
import { practice } from '../../testing'
import { dietStrategies, strategySchedule } from '../client-nutrition/records'
import { clientPlanPhases, clientPlans } from '../client-training/records'
import { followPhases } from '../goals/phases'
import { metricEntries } from '../metrics/entries'

const TODAY = '2026-03-19'
const day = (days: number) => shiftIsoDate(TODAY, days)

/** Anna has been coached since yesterday, so that nothing but what a test gives her is worth a word. */
function onThursday() {
  const people = practice()
  const { server, store, owner, orgId, anna } = people
  store.update(clients, anna.id, { created_at: `${day(-1)}T10:00:00Z`, timezone: 'Europe/Athens' })
  const own = { org_id: orgId, client_id: anna.id }
  const setDay = (days: number) => {
    // At 10:00 UTC it is the same date in Athens, so the offsets hold for the client's local day
    // too.
    server.now = () => new Date(`${day(days)}T10:00:00Z`)
  }
  setDay(0)
  return {
    ...people,
    own,
    goTo: async (days: number) => {
      // The clock has to move first, since the job that follows the phases works by the server's
      // time.
      setDay(days)
      await followPhases(server.jobContext())
    },
    // The fields in more come last and so can override the defaults, as the last test does to get
    // a projected phase.
    phase: async (phase_type: string, start: number, planned_weeks: number | null, more: object = {}) => {
      const body = { phase_type, start_date: day(start), planned_weeks, status: 'active', ...more }
      return (await owner.post(`/clients/${anna.id}/coaching-phases`, body)).data
    },
    reasons: async (): Promise<string[]> => {
      const { items } = (await owner.get('/dashboard/needs-you')).data
      return items.flatMap(({ reasons }: NeedsYouEntry) => reasons.map(({ text }) => text))
    },
  }
}

const STILL = 'weight **stands still** for two weeks of Fat Loss'

it('says that a weight stands still only of who still weighs in, and has not come down to the goal', async () => {
  const { store, owner, anna, own, phase, reasons } = onThursday()
  // Without planned weeks the phase can't run over them, which would add a reason of its own.
  await phase('fat_loss', -60, null)
  const weigh = (from: number, to: number) => {
    for (let at = from; at <= to; at++) {
      const entry = { ...own, metric_key: 'sys-weight', recorded_date: day(at), value: 70.2, source_type: 'daily_log' }
      store.insert(metricEntries, entry as never)
    }
  }
  // The weights are just as level here, but they stop two weeks ago.
  weigh(-50, -14)
  expect(await reasons()).toEqual([])
  weigh(-13, 0)
  expect(await reasons()).toEqual([STILL])

  // The water of one refeed hides what was lost; one in every week doesn't.
  const refeed = { ...own, strategy_type: 'refeed', name: 'Refeed' }
  const { id: strategy_id } = store.insert(dietStrategies, refeed as never)
  const refeedOn = (at: number) =>
    store.insert(strategySchedule, { ...own, strategy_id, scheduled_date: day(at) } as never)
  // The last seven days now hold one refeed and the first week compared holds none, so the
  // standstill is put down to water. The refeed added next, 16 days back, evens the count, and the
  // reason returns.
  refeedOn(-2)
  expect(await reasons()).toEqual([])
  refeedOn(-16)
  expect(await reasons()).toEqual([STILL])

  const goal = { goal_type: 'metric', title: 'Weight', metric_key: 'sys-weight', unit: 'lb', start_value: 180 }
  // 150 lb are about 68.0 kg, still some 3% below the 70.2 kg weighed. The later 154.5 lb are
  // about 70.1 kg, near enough to count as reached.
  const { id } = (await owner.post(`/clients/${anna.id}/overview-goals`, { ...goal, target_value: 150 })).data
  expect(await reasons()).toEqual([STILL])
  await owner.patch(`/clients/${anna.id}/overview-goals/${id}`, { target_value: 154.5 })
  expect(await reasons()).toEqual([])
})

it('knows what stands on the Roadmap after a phase that has run out, and tells of it after a pause', async () => {
  const { owner, anna, goTo, phase, reasons } = onThursday()
  const { id } = await phase('maintenance', 30, 4)
  // Calls the other one off, which is a plan again.
  await phase('fat_loss', 0, 2)
  // The two weeks of Fat Loss have run out by now, but Maintenance still stands ahead, so there is
  // nothing to decide before its start on day 30.
  await goTo(15)
  expect(await reasons()).toEqual([])
  await goTo(30)
  expect(await reasons()).toEqual(['Maintenance waits to be **set as active**'])

  await goTo(10)
  await owner.delete(`/coaching-phases/${id}`)
  await owner.patch(`/clients/${anna.id}`, { status: 'paused' })
  await goTo(15)
  expect(await reasons()).toEqual([])
  // The phase is still active, so its overrun is told however long ago the planned weeks ended.
  await goTo(40)
  await owner.patch(`/clients/${anna.id}`, { status: 'active' })
  expect(await reasons()).toEqual(['Fat Loss is past its **planned weeks**'])
})

it('tells of a program that has ended, unless the coach ended it or a phase brings the next', async () => {
  const { store, owner, own, phase, reasons } = onThursday()
  const program = (start: number, weeks: number) => {
    const about = { mode: 'copy', template_name: 'Strength', start_date: day(start), end_date: null, is_main: true }
    const plan = store.insert(clientPlans, { ...own, ...about })
    const base = { name: 'Base', duration_value: weeks, duration_type: 'weeks' as const, order_index: 0 }
    store.insert(clientPlanPhases, { ...own, ...base, client_plan_id: plan.id })
    return plan
  }
  // Twelve weeks begun 30 days ago are still running, so this program gives no reason until its
  // end is moved.
  const current = program(-30, 12)
  expect(await reasons()).toEqual([])
  // The end is set to yesterday by a change made today. An end that lies before the day of the
  // last change counts as the coach's own decision.
  await owner.patch(`/client-plans/${current.id}`, { end_date: day(-1) })
  expect(await reasons()).toEqual([])

  await owner.delete(`/client-plans/${current.id}`)
  const { id: client_plan_id } = program(-30, 4)
  expect(await reasons()).toEqual(['program **ended**, with nothing after'])
  // A phase about to start that names a program is enough to silence the reason, even though it
  // names the very one that ended.
  await phase('gaining', 3, 4, { status: 'projected', changes: { client_plan_id } })
  expect(await reasons()).toEqual([])
})

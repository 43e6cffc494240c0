/*
 * Plays planned phases through from the day they are entered to the day they begin, by requests to
 * a practice server, and looks at what coaches and client end up with. Each test has a server of
 * its own. A phase for later is entered while the clock still stands before its first day. Then
 * `server.now` is replaced, and where a due phase has to begin, `followPhases` is run by hand. The
 * last test needs neither, since its phase starts today.
 */
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { ANNAS_TIME_ZONE, type Person, practice } from '../../testing'
import { program } from '../../testing/programs'
import { followPhases } from './phases'

test('a phase whose program was deleted is named before, and on its day the coach is told where they look', async () => {
  const { server, owner, orgId, anna } = practice()
  const next = await program(owner, { Next: [4, 'X'] })
  const run = { run_mode: 'calendar', days: [1], sessions_per_week: null, progression_basis: 'week' }
  const start_date = shiftIsoDate(clientLocalDate(ANNAS_TIME_ZONE), 5)
  const begins = { org_id: orgId, phase_type: 'fat_loss', planned_weeks: 4, status: 'active', start_date }
  const changes = { program_template_id: next.id, run, steps: { min: 9000, max: null } }
  await owner.post(`/clients/${anna.id}/coaching-phases`, { ...begins, changes })
  // The ids are split at the comma and one match is enough, so `other`, which belongs to nothing,
  // must not keep the phase out.
  const planned = async (reader: Person) =>
    (await reader.get(`/planned-phases?org_id=${orgId}&brings=other,${next.id}`)).data
  const named = { label: 'Fat Loss', start_date }
  expect(await planned(owner)).toMatchObject([{ ...named, client_name: 'Anna Berg' }])
  // He sees only clients assigned to him, and Anna is not. The phase is still listed for him, with
  // null in place of her name.
  const colleague = server.member('Tom', orgId, 'coach', { permissions: { restrict_to_assigned_clients: true } })
  expect(await planned(colleague)).toMatchObject([{ ...named, client_name: null }])

  await owner.delete(`/programs/${next.id}`)
  // Ten o'clock UTC falls on the same calendar date in every zone from UTC-10 to just short of
  // UTC+14, so the client's own day is `start_date` too.
  server.now = () => new Date(`${start_date}T10:00:00Z`)
  await followPhases(server.jobContext())
  // A reason that doesn't match gives an empty array, which `flatMap` drops, so only the matching
  // texts are left.
  const lacking = async () =>
    (await owner.get('/dashboard/needs-you')).data.items.flatMap((item: any) =>
      item.reasons.flatMap(({ text }: { text: string }) => (text.includes('without') ? text : [])),
    )
  expect(await lacking()).toEqual(['Fat Loss began **without its program**'])
})

test('a phase planned for later that nobody has set as active on its day is named where the coach looks', async () => {
  const { server, owner, orgId, anna } = practice()
  const today = clientLocalDate(ANNAS_TIME_ZONE)
  const start_date = shiftIsoDate(today, 5)
  const phase = { org_id: orgId, phase_type: 'fat_loss', planned_weeks: 4, status: 'active', start_date: today }
  await owner.post(`/clients/${anna.id}/coaching-phases`, phase)
  // `start_date` comes after the spread and so replaces today's date from the running phase.
  const later = { ...phase, phase_type: 'maintenance', status: 'projected', start_date }
  const { id } = (await owner.post(`/clients/${anna.id}/coaching-phases`, later)).data
  const waiting = async () =>
    (await owner.get('/dashboard/needs-you')).data.items.flatMap((item: any) =>
      item.reasons.flatMap(({ text }: { text: string }) => (text.includes('waits') ? text : [])),
    )
  expect(await waiting()).toEqual([])
  // No job runs here: the clock alone has to bring up the reminder, as `bringUpToDate` passes over
  // a projected phase that isn't due.
  server.now = () => new Date(`${start_date}T10:00:00Z`)
  expect(await waiting()).toEqual(['Maintenance waits to be **set as active**'])
  await owner.post(`/coaching-phases/${id}/activate`, { start_date })
  expect(await waiting()).toEqual([])
})

test('phases and diet breaks that are to bring a nutrition plan bring its new version', async () => {
  const { server, owner, orgId, anna } = practice()
  const path = `/clients/${anna.id}`
  const plan = async (name: string) => (await owner.post(`${path}/nutrition-plans`, { name, plan_type: 'pdf' })).data.id
  // Both have the same name, so only the id can show which one the phase brought.
  const [old, next] = [await plan('Bulk'), await plan('Bulk')]
  const start_date = shiftIsoDate(clientLocalDate(ANNAS_TIME_ZONE), 5)
  const changes = { nutrition_plan_id: old, steps: { min: 9000, max: null } }
  const phase = { org_id: orgId, phase_type: 'muscle_gain', planned_weeks: 4, status: 'active', start_date, changes }
  await owner.post(`${path}/coaching-phases`, phase)
  const diet = { client_id: anna.id, strategy_type: 'diet_break', name: 'Holidays', calories: 2500 }
  await owner.post('/diet-strategies', { ...diet, override_plan_id: old })

  // The phase is still to come, so rewriting its planned changes is enough: on its day it brings
  // whichever id stands there by then.
  await owner.post(`/client-nutrition-plans/${old}/hand-over`, { to: next })
  await owner.patch(`/client-nutrition-plans/${old}`, { status: 'archived' })
  expect((await owner.get(`/diet-strategies?client_id=${anna.id}`)).data).toMatchObject([{ override_plan_id: next }])
  server.now = () => new Date(`${start_date}T10:00:00Z`)
  await followPhases(server.jobContext())
  const plans = (await owner.get(`${path}/nutrition-plans`)).data
  expect(plans.filter(({ is_main }: { is_main: boolean }) => is_main)).toMatchObject([{ id: next }])
  // The hand-over replaces only the plan's id within the planned changes. The steps entered beside
  // it must survive.
  expect((await owner.get(`${path}/coaching-phases`)).data[0].target_json.planned_changes).toMatchObject({
    steps: { min: 9000 },
  })
})

test.each(['its new version', 'another plan'])(
  'one plan is the main one after a phase is taken back, be it %s',
  async (since) => {
    const { owner, orgId, anna } = practice()
    const path = `/clients/${anna.id}`
    const plan = async (name: string) =>
      (await owner.post(`${path}/nutrition-plans`, { name, plan_type: 'pdf' })).data.id
    const [former, brought, next] = [await plan('Cut'), await plan('Bulk'), await plan('Next')]
    // Gives the client a main plan before the phase begins, which can come back when the phase is
    // taken back.
    await owner.post(`/client-nutrition-plans/${former}/set-main`, {})
    const begins = {
      org_id: orgId,
      phase_type: 'gaining',
      status: 'active',
      start_date: clientLocalDate(ANNAS_TIME_ZONE),
    }
    const changes = { nutrition_plan_id: brought }
    const phase = (await owner.post(`${path}/coaching-phases`, { ...begins, changes })).data
    // The coach's own choice, made in both cases. They differ only in the hand-over below, which
    // makes `next` the plan of the phase.
    await owner.post(`/client-nutrition-plans/${next}/set-main`, {})
    const isVersion = since === 'its new version'
    if (isVersion) await owner.post(`/client-nutrition-plans/${brought}/hand-over`, { to: next })
    await owner.delete(`/coaching-phases/${phase.id}`)
    const plans = (await owner.get(`${path}/nutrition-plans`)).data
    const main = plans.filter(({ is_main }: { is_main: boolean }) => is_main)
    // With `former` back, two plans are main until `keepOneNutritionPlan` picks one. After the
    // hand-over the phase names `next`, so that goes with it and `former` stays. Without it the
    // phase still names `brought`, so `next` counts as the coach's choice and stays.
    expect(main.map(({ id }: { id: string }) => id)).toEqual([isVersion ? former : next])
  },
)

/*
 * Runs coaching phases through the routes as an owner, a trainer or an assistant would, then reads
 * back the phases, daily step targets, programs and client record. Each test builds its own
 * practice with inMarch, whose helpers share one client and one clock standing at the tenth of
 * March 2026. Tests move that clock with `at`, so what a call does depends on the day set last.
 * The readers boil replies down to short lists, so whole states can be compared before and after a
 * deletion, an undo or a corrected start.
 */
import { expect, test } from 'vitest'
import { LAST_WINS } from '@/lib/base/objects'
import type { OrgPermissions } from '@/lib/core/roles'
import { clients } from '../../accounts'
import { type Person, practice } from '../../testing'
import { assigned, program } from '../../testing/programs'
import { clientNutritionPlans } from '../client-nutrition'
import { followPhases } from './phases'

/**
 * Pads the day to two digits, so that march(5) is 2026-03-05 and the dates also sort rightly as
 * plain strings, which the sorted session list in `training` needs.
 */
const march = (day: number) => `2026-03-${String(day).padStart(2, '0')}`

/** Anna has been there since the first of March; it is the tenth. */
function inMarch() {
  const people = practice()
  const { server, store, owner, anna, orgId } = people
  // Replaces the server's clock with one that stands still at a moment in UTC. The hour matters:
  // late in the evening the client's own calendar is already a day ahead, and phases go by that
  // one.
  const at = (day: number, time = '10:00') => {
    server.now = () => new Date(`${march(day)}T${time}:00Z`)
  }
  at(10)
  // The client's first day is put before the tenth, so that phases can be dated back to days on
  // which she was already there. A start in January still lies before it, which one test relies
  // on.
  store.update(clients, anna.id, { created_at: `${march(1)}T09:00:00Z` })
  const path = `/clients/${anna.id}/coaching-phases`
  const body = { org_id: orgId, phase_type: 'fat_loss', planned_weeks: 4 }
  // Asks for an active phase even when its first day is still to come. `more` is spread last and
  // can therefore override the status, type or length of `body`. Without `changes` the key is left
  // out altogether, whereas an empty object is sent as it is.
  const start = (start_date: string, changes?: object, more: object = {}) =>
    owner.post(path, { ...body, status: 'active', start_date, ...(changes && { changes }), ...more })
  const plan = (start_date: string, changes?: object) => start(start_date, changes, { status: 'projected' })
  const phases = async () => {
    const { data } = await owner.get(`${path}?include_projected=1`)
    return data.map((phase: any) => [phase.start_date, phase.end_date, phase.status])
  }
  // Asks for all of March, so that index + 1 is the day of the month. 8000 on days 1 to 9 and 9000
  // from then on comes back as [[1, 8000], [10, 9000]]. The first day is listed even when it has
  // no target, since null differs from the undefined before it. Only the lower bound is read.
  const steps = async () => {
    const { data } = await owner.get(`/clients/${anna.id}/targets?from=${march(1)}&to=${march(31)}`)
    const from = data.days.map((day: any) => day.steps?.min ?? null)
    // Only the days on which it changes.
    return from.flatMap((min: number | null, index: number) => (min === from[index - 1] ? [] : [[index + 1, min]]))
  }
  const client = async () => (await owner.get(`/clients/${anna.id}`)).data
  // Sets steps on the client's record without any phase, which is how these tests play a target
  // set by hand. Its day is that of the clock, so call `at` first if another day is meant.
  const setSteps = (min: number) =>
    owner.patch(`/clients/${anna.id}`, {
      core_vitals_json: { enabled: ['sys-steps'], targets: { 'sys-steps': { min, max: null } } },
    })
  /** The program that begins with a phase, and one that runs already. */
  const withPrograms = async () => {
    const next = await program(owner, { Next: [4, 'XY'] })
    const running = await program(owner, { Running: [8, 'ABC'] })
    const run = { run_mode: 'calendar', days: [1, 3], sessions_per_week: null, progression_basis: 'week' }
    // Only "Running" is assigned here. "Next" stays in the library until a phase brings it, by way
    // of the returned object, which callers spread into the changes of that phase.
    await assigned(owner, running.id, anna.id, { start_date: march(2), run_mode: 'calendar', days: [1, 3, 5] })
    return { program_template_id: next.id, run }
  }
  /** The workouts that are to come, by their day, and the program that the client follows. */
  const training = async () => {
    // Each entry begins with an ISO date, so sorting the strings orders them by day and then by
    // name. Two states can thus be compared whatever the order of the reply.
    const sessions = (await owner.get(`/clients/${anna.id}/client-sessions?with_names=1`)).data
    const plans = (await owner.get(`/client-plans?client_id=${anna.id}&org_id=${orgId}`)).data
    return {
      days: sessions.map((one: any) => `${one.scheduled_date} ${one.workout_name}`).sort(),
      plans: plans.map((one: any) => [one.phases[0]?.name, one.start_date, one.end_date, one.is_main]),
    }
  }
  return { ...people, at, start, plan, phases, steps, client, path, setSteps, withPrograms, training }
}

test('a phase that starts ends the running one and changes targets from its first day', async () => {
  const { start, phases, steps, client, owner, anna } = inMarch()
  await start(march(2))
  const cardio = { minutes_per_week: 90, minutes_max_per_week: 120, sessions_per_week: 3 }
  // A range without either bound is a change too: it takes the water target away, where leaving
  // out `water` would have kept it. This is why sys-water is missing from the enabled vitals
  // below, and steps stand last there because followTargets removes a key and appends it again.
  const reply = await start(march(10), { steps: { min: 9000, max: null }, water: { min: null, max: null }, cardio })
  expect(reply.data).toMatchObject({ status: 'active', target_json: { planned_changes: { cardio } } })
  expect(await phases()).toEqual([
    [march(2), march(9), 'completed'],
    [march(10), null, 'active'],
  ])
  expect(await steps()).toEqual([
    [1, 8000],
    [10, 9000],
  ])
  expect(await client()).toMatchObject({
    cardio_target_minutes_max_per_week: 120,
    core_vitals_json: { enabled: ['sys-sleep', 'sys-steps'], targets: { 'sys-steps': { min: 9000, max: null } } },
  })
  const { history } = (await owner.get(`/clients/${anna.id}/target-history/cardio`)).data
  expect(history.map((entry: any) => [entry.source, entry.status])).toEqual([
    ['phase_activation', 'in_force'],
    ['initial', 'past'],
  ])
})

test('a phase that is dated back also holds over targets that were set since', async () => {
  const { start, steps, owner, anna } = inMarch()
  const vitals = { enabled: ['sys-steps'], targets: { 'sys-steps': { min: 7000, max: 9000 } } }
  await owner.patch(`/clients/${anna.id}`, { core_vitals_json: vitals })
  // Entered after the 7000 but dated five days before it. The later entry wins on all days it
  // covers, so the tenth doesn't show up as a change back to 7000. A target set by hand after the
  // phase would have stayed.
  await start(march(5), { steps: { min: 10_000, max: 12_000 } })
  expect(await steps()).toEqual([
    [1, 8000],
    [5, 10_000],
  ])
})

test('a phase that began before the client was added is in force in the history too', async () => {
  const { start, owner, anna } = inMarch()
  await start('2026-01-05', { steps: { min: 10_000, max: 12_000 } })
  const { history } = (await owner.get(`/clients/${anna.id}/target-history/steps`)).data
  expect(history).toMatchObject([
    { source: 'phase_activation', status: 'in_force', effective_date: '2026-01-05' },
    { source: 'initial', status: 'past' },
  ])
})

test('with a later start the targets are scheduled, and the record switches on the day where the client lives', async () => {
  const { server, at, start, plan, phases, steps, client, path, owner, anna } = inMarch()
  await start(march(12), { steps: { min: 9000, max: null } })
  expect(await steps()).toEqual([
    [1, 8000],
    [12, 9000],
  ])
  // The phase is entered but its first day is two days off, so only the history knows of the 9000.
  // The record has to stay untouched until the twelfth, as it tells what is in force today.
  expect((await client()).core_vitals_json ?? null).toBe(null)

  // Where Anna lives the twelfth has begun, in Greenwich it has not.
  at(11, '22:30')
  await followPhases(server.jobContext())
  expect((await client()).core_vitals_json.targets['sys-steps'].min).toBe(9000)

  const next = (await plan(march(20), { steps: { min: 5000, max: 6000 } })).data
  await owner.post(`/coaching-phases/${next.id}/activate`, { start_date: march(20) })
  expect(await phases()).toEqual([
    [march(12), march(19), 'completed'],
    [march(20), null, 'active'],
  ])
  // By now it is the twelfth for the client, and the targets of this phase would begin on the
  // twentieth. callOffTargets therefore marks them as cancelled instead of removing them: they no
  // longer count on any day, but the history still shows them first.
  await owner.delete(`/coaching-phases/${next.id}`)
  expect(await steps()).toEqual([
    [1, 8000],
    [12, 9000],
  ])
  expect((await owner.get(`${path}`)).data).toHaveLength(1)
  expect((await owner.get(`/clients/${anna.id}/target-history/steps`)).data.history[0].status).toBe('cancelled')
})

// The weeks run from Monday to Sunday. On the 18th the first phase has touched those of the 2nd,
// 9th and 16th, hence 3. On Sunday the 29th it reaches the end of the week of the 23rd and keeps
// that label, because a projected phase can't be the one a week ends in. The week of the 30th is
// out of its reach and falls to "Health".
test('a running phase that has outlived its plan goes on until today, also beside the next plan', async () => {
  const { owner, anna, at, start } = inMarch()
  await start(march(2), undefined, { planned_weeks: 1 })
  await start(march(23), undefined, { status: 'projected', phase_type: 'health' })
  const labels = async () => {
    const { data } = await owner.get(`/clients/${anna.id}/week-stats?from=${march(9)}&to=${march(31)}`)
    return data.map((week: any) => week.phase_label)
  }
  const weeks = async () => (await owner.get(`/clients/${anna.id}/week-stats/phases`)).data[0].weeks
  at(18)
  expect([await weeks(), await labels()]).toEqual([3, ['Fat Loss', 'Fat Loss', 'Health', 'Health']])
  at(29)
  expect([await weeks(), await labels()]).toEqual([4, ['Fat Loss', 'Fat Loss', 'Fat Loss', 'Health']])
})

test('until the next phase begins it can be moved or called off, and the running one follows', async () => {
  const { start, phases, at, client, owner } = inMarch()
  await start(march(2))
  const { id } = (await start(march(16), { steps: { min: 9000, max: null } })).data
  // The running phase first ended on the 15th, the day before the 16th, and now has to follow to
  // the 19th. It reads as completed although it is only the tenth: having a successor is enough
  // for that, and deleting the successor makes it active again.
  await owner.patch(`/coaching-phases/${id}`, { start_date: march(20) })
  expect(await phases()).toEqual([
    [march(2), march(19), 'completed'],
    [march(20), null, 'active'],
  ])
  const later = (await start(march(25))).data
  at(20)
  expect(await phases()).toContainEqual([march(20), march(24), 'completed'])
  expect((await client()).core_vitals_json.targets['sys-steps']).toEqual({ min: 9000, max: null })
  await owner.delete(`/coaching-phases/${later.id}`)
  expect(await phases()).toEqual([
    [march(2), march(19), 'completed'],
    [march(20), null, 'active'],
  ])
})

test('a phase that was cut short gets its planned end back with the days of the next one', async () => {
  const { start, phases, owner } = inMarch()
  const first = (await start(march(2))).data
  await owner.patch(`/coaching-phases/${first.id}`, { end_date: march(27) })
  const second = (await start(march(16))).data
  const third = (await start(march(30))).data
  // The first phase was given the 27th as its end and was cut to the 15th by the second. When the
  // second goes, it returns to its own 27th and isn't stretched to the 29th to meet the third, so
  // a planned end outweighs closing the gap.
  await owner.delete(`/coaching-phases/${second.id}`)
  expect((await phases())[0]).toEqual([march(2), march(27), 'completed'])
  await owner.delete(`/coaching-phases/${third.id}`)
  await owner.delete(`/coaching-phases/${(await start(march(20))).data.id}`)
  expect(await phases()).toEqual([[march(2), march(27), 'active']])
})

test('of two phases to come, the first can be moved or called off without a gap before it or the second', async () => {
  const { start, phases, owner } = inMarch()
  await start(march(2))
  const { id } = (await start(march(16), { steps: { min: 9000, max: null } })).data
  await start(march(25))
  await owner.patch(`/coaching-phases/${id}`, { start_date: march(20) })
  expect(await phases()).toEqual([
    [march(2), march(19), 'completed'],
    [march(20), march(24), 'completed'],
    [march(25), null, 'active'],
  ])
  // Here the first phase was given no end of its own, so it fills the days of the one taken out,
  // up to the 24th, the day before the last phase begins.
  await owner.delete(`/coaching-phases/${id}`)
  expect(await phases()).toEqual([
    [march(2), march(24), 'completed'],
    [march(25), null, 'active'],
  ])
})

test('a phase that is dated back shortens the one before it, and leaves one that was over within its days', async () => {
  const { start, phases, owner } = inMarch()
  for (const [from, end_date] of [
    [march(1), march(4)],
    [march(5), march(8)],
  ])
    await owner.patch(`/coaching-phases/${(await start(from!)).data.id}`, { end_date })
  // Starting on the 3rd cuts the phase of the 1st to the 4th down to the 2nd. The one from the 5th
  // to the 8th lies wholly inside the new phase and keeps its days, so the two overlap. Moving the
  // start to the 9th gives the first phase its 4th back.
  const { id } = (await start(march(3))).data
  const within = [march(5), march(8), 'completed']
  expect(await phases()).toEqual([[march(1), march(2), 'completed'], [march(3), null, 'active'], within])
  await owner.patch(`/coaching-phases/${id}`, { start_date: march(9) })
  expect(await phases()).toEqual([[march(1), march(4), 'completed'], within, [march(9), null, 'active']])
})

test('a phase ends on the day it is given, at once or when that day is over', async () => {
  const { at, start, phases, owner } = inMarch()
  const { id } = (await start(march(2))).data
  const end = (end_date: string | null) => owner.patch(`/coaching-phases/${id}`, { end_date })
  expect((await end(march(1))).status).toBe(422)
  await end(march(12))
  at(12)
  expect(await phases()).toEqual([[march(2), march(12), 'active']])
  await owner.patch(`/coaching-phases/${id}`, { start_date: march(3) })
  expect(await phases()).toEqual([[march(3), march(12), 'active']])
  // On its last day the phase is still active at ten in the morning. At 23:00 in UTC the 13th has
  // begun for the client, so the phase is over, and the next start on the 13th is one for today.
  at(12, '23:00')
  expect(await phases()).toEqual([[march(3), march(12), 'completed']])
  // "End Phase" was pressed by mistake, or the end was set too early.
  await end(march(20))
  expect(await phases()).toEqual([[march(3), march(20), 'active']])
  const again = (await start(march(13))).data
  // An end that is today closes the phase at once, though the same day had still counted as active
  // when the end had been set beforehand.
  await owner.patch(`/coaching-phases/${again.id}`, { end_date: march(13) })
  expect((await phases())[1]).toEqual([march(13), march(13), 'completed'])
  expect((await end(null)).status, 'another one has followed').toBe(422)
})

test('a planned phase whose plan is archived changes nothing and says why', async () => {
  const { store, plan, phases, steps, owner, restricted, anna, boris, orgId } = inMarch()
  const food = { org_id: orgId, name: 'Lean', plan_type: 'text', status: 'active', is_main: false }
  const [mine, foreign] = [anna, boris].map((client) =>
    store.insert(clientNutritionPlans, { ...food, client_id: client.id } as never),
  )
  const changes = { nutrition_plan_id: mine!.id, steps: { min: 9000, max: null } }
  const { id } = (await plan(march(10), changes)).data
  // The plan was active when the phase was planned, so only a check at activation can notice this.
  // The refusal has to cover the whole phase: its 9000 steps must not be entered either, and it
  // stays projected. A plan that belongs to another client is refused as well.
  store.update(clientNutritionPlans, mine!.id, { status: 'archived' })
  const refused = await owner.post(`/coaching-phases/${id}/activate`, {})
  expect([refused.status, refused.body.message]).toEqual([
    422,
    'The planned nutrition plan is no longer active. Pick another or Keep current.',
  ])
  expect(await phases()).toEqual([[march(10), null, 'projected']])
  expect(await steps()).toEqual([[1, 8000]])
  const foreignPlan = { changes: { nutrition_plan_id: foreign!.id } }
  expect((await owner.post(`/coaching-phases/${id}/activate`, foreignPlan)).status).toBe(422)

  // An empty record means that nothing changes.
  expect((await restricted.post(`/coaching-phases/${id}/activate`, { changes: {} })).data.status).toBe('active')
  // The empty record takes the place of what was planned, so neither the archived plan stands in
  // the way nor do the 9000 steps come.
  expect(await steps()).toEqual([[1, 8000]])
  expect((await owner.post(`/coaching-phases/${id}/activate`, {})).status).toBe(422)
})

// The former program ends on the day before the phase, or sooner if it has run out by then. With
// four weeks it would reach beyond the tenth and is cut to the 9th. The first of March 2026 is a
// Sunday, so with two weeks it is over on the 8th, at the end of the second calendar week, and
// mustn't be drawn out to the 9th.
test.each([
  ['the day before', march(9), 4],
  ['where it was over', march(8), 2],
])('a program from the library becomes the main one, and the former ends %s', async (_, ended, weeks) => {
  const { owner, start, anna, orgId } = inMarch()
  const program = (await owner.post('/programs', { org_id: orgId, name: 'Strength' })).data
  const phase = (await owner.post(`/programs/${program.id}/phases`, { name: 'Base', duration_value: 4 })).data
  expect(phase.id).toBeTruthy()
  const run = { run_mode: 'calendar', days: [1], sessions_per_week: 3, progression_basis: 'week' }
  const former = (await owner.post('/client-plans', { client_id: anna.id, org_id: orgId, start_date: march(1) })).data
  await owner.post(`/client-plans/${former.id}/phases`, { name: 'Base', duration_value: weeks })
  const change = { program_template_id: program.id, run }
  expect((await start(march(10), { ...change, run: { ...run, days: [] } })).status).toBe(422)
  expect((await start(march(10), change)).status).toBe(200)
  const { data: plans } = await owner.get(`/client-plans?client_id=${anna.id}&org_id=${orgId}`)
  expect(
    plans.map((plan: any) => [plan.template_name ?? plan.id, plan.start_date, plan.end_date, plan.is_main]),
  ).toEqual([
    ['Strength', march(10), null, true],
    [former.id, march(1), ended, false],
  ])
})

test('what a phase changes needs the right to change it', async () => {
  const { server, store, orgId, anna, start, path } = inMarch()
  await start(march(2))
  const trainer = server.member('Timo', orgId, 'coach', { permissions: { can_edit_nutrition: false } })
  const body = { phase_type: 'gaining', status: 'active', start_date: march(10) }
  const nutrition_goal = { level: 'calories', calories: 2000, fiber: null }
  expect((await trainer.post(path, { ...body, changes: { nutrition_goal } })).status).toBe(403)
  expect(store.list(clients, { id: anna.id })).toHaveLength(1)
  // The same trainer may start a phase that changes steps. The right is asked for each thing that
  // is changed, not for the phase as a whole.
  expect((await trainer.post(path, { ...body, changes: { steps: { min: 1, max: 2 } } })).status).toBe(200)
})

test('nor does anybody take back, or move with a phase, what they may not change', async () => {
  const { server, orgId, at, start, withPrograms, training } = inMarch()
  const assistant = (name: string, permissions: Partial<OrgPermissions>) =>
    server.member(name, orgId, 'assistant', { permissions: { can_manage_clients: true, ...permissions } })
  const plain = assistant('Mia', {})
  const trainer = assistant('Timo', { can_edit_training: true })
  const nutritionist = assistant('Nils', { can_edit_nutrition: true })
  const nutrition_goal = { level: 'calories', calories: 2000, fiber: null }
  const { id, goes } = (await start(march(10), { ...(await withPrograms()), nutrition_goal })).data
  expect(goes).toEqual(['nutrition_goal', 'program_template_id'])
  const before = await training()
  const remove = async (by: Person) => (await by.delete(`/coaching-phases/${id}`)).status
  const move = async (by: Person, day: number) =>
    (await by.patch(`/coaching-phases/${id}`, { start_date: march(day) })).status
  // Each of the three lacks at least one of the two rights that `goes` calls for: the trainer that
  // for nutrition, the nutritionist that for training, and the third both. One missing right is
  // enough for a refusal.
  for (const one of [plain, trainer, nutritionist]) expect([await remove(one), await move(one, 20)]).toEqual([403, 403])

  // Later on both stay when its first day is corrected, and when it is deleted. Put off, it takes the goal along.
  at(11)
  // The calls run from left to right, so the deletion has to come last. Moving to the 20th would
  // take away a goal already in force and is refused, whereas moving to the 9th and deleting leave
  // goal and program alone and need no more than managing clients.
  expect([await move(trainer, 20), await move(plain, 9), await remove(plain)]).toEqual([403, 200, 200])
  expect(await training()).toEqual(before)
})

test('phases that were called off for another one bring nothing on their days, and come when that one is taken back', async () => {
  const { at, start, phases, steps, withPrograms, training, owner } = inMarch()
  const material = await withPrograms()
  await start(march(2))
  await start(march(16), { steps: { min: 9000, max: null }, ...material })
  await start(march(20), { steps: { min: 5000, max: null } })
  const before = [await phases(), await steps(), await training()]
  // The new phase starts today without an end and turns both later ones back into projected
  // phases. Their ends are emptied, and neither their targets nor the program may come on the 16th
  // or 20th. This is looked at again on the 21st, when both days have passed.
  const { id } = (await start(march(10), { steps: { min: 7000, max: null } })).data
  const called = [
    [march(2), march(9), 'completed'],
    [march(10), null, 'active'],
    [march(16), null, 'projected'],
    [march(20), null, 'projected'],
  ]
  expect(await phases()).toEqual(called)
  await owner.delete(`/coaching-phases/${id}`)
  expect([await phases(), await steps(), await training()]).toEqual(before)

  await owner.post('/deletions/undo', { ids: [id] })
  at(21)
  expect(await phases()).toEqual(called)
  expect(await steps()).toEqual([
    [1, 8000],
    [10, 7000],
  ])
  expect((await training()).plans).toMatchObject([['Running', march(2), null, true]])
})

test('a phase deleted on the day on which it was started takes back all that it brought; "Undo" brings it again', async () => {
  const { at, start, phases, steps, client, withPrograms, training, setSteps, owner, anna } = inMarch()
  const material = await withPrograms()
  await start(march(2), { steps: { min: 6000, max: null } })
  const state = async () => [await phases(), await steps(), await training(), (await client()).core_vitals_json]
  const before = await state()
  // Dated back: what counts is the day on which it was started.
  const changes = { steps: { min: 9000, max: null }, water: { min: 4, max: 5 }, ...material }
  const { id } = (await start(march(8), changes)).data
  const after = await state()
  expect((after[2] as any).plans[0]).toEqual(['Next', march(8), null, true])
  await owner.delete(`/coaching-phases/${id}`)
  expect(await state()).toEqual(before)
  await owner.post('/deletions/undo', { ids: [id] })
  expect(await state()).toEqual(after)

  // What the coach has set by hand since stays.
  await setSteps(7500)
  // The phase goes on the day it was started, so its water target is taken back, but the 7500
  // belongs to no phase and must survive. Hence the steps are compared apart from the phases and
  // the training.
  await owner.delete(`/coaching-phases/${id}`)
  expect([await phases(), await training()]).toEqual([before[0], before[2]])
  expect((await steps()).at(-1)).toEqual([10, 7500])
  const { data } = await owner.get(`/clients/${anna.id}/targets?from=${march(11)}&to=${march(11)}`)
  expect(data.days[0].water).toBe(null)

  // Later on it leaves what is in force, and says so before.
  const lasting = (await start(march(10), changes)).data
  expect(lasting.stays).toEqual([])
  at(11)
  expect((await owner.get(`/clients/${anna.id}/coaching-phases`)).data.at(-1).stays).toEqual([
    'steps',
    'water',
    'program_template_id',
  ])
  await owner.delete(`/coaching-phases/${lasting.id}`)
  expect((await steps()).at(-1)).toEqual([10, 9000])
  // The phase deleted on the 11th had already run for a day, so the one before it keeps its end on
  // the 9th. It is not reopened or stretched to the 14th when the next one starts.
  await start(march(15))
  expect((await phases())[0], 'what was over by then').toEqual([march(2), march(9), 'completed'])
})

const cut = { steps: { min: 9000, max: null } }

test.each([
  ['first', 0],
  ['last', 1],
])('two wrong phases on one day leave nothing behind, the %s one deleted before the other', async (_, firstToGo) => {
  const { start, phases, steps, client, withPrograms, training, owner } = inMarch()
  const material = await withPrograms()
  await start(march(2))
  await start(march(20), { steps: { min: 5000, max: null } })
  const state = async () => [await phases(), await steps(), await training(), (await client()).core_vitals_json ?? null]
  const before = await state()
  // Both phases bring the same program, and the first also calls off the one planned for the 20th.
  // Whichever is deleted first, the remaining one must not take its leftovers for the state to go
  // back to.
  const wrong = [(await start(march(9), { ...cut, ...material })).data.id, (await start(march(10), material)).data.id]
  for (const id of firstToGo === 0 ? wrong : wrong.reverse()) await owner.delete(`/coaching-phases/${id}`)
  expect(await state()).toEqual(before)
})

test('the right phase holds when the wrong one is deleted after it was started', async () => {
  const states = []
  for (const isWrongFirst of [true, false]) {
    const { start, phases, steps, withPrograms, training, owner } = inMarch()
    const material = await withPrograms()
    await start(march(2))
    await start(march(16), { steps: { min: 5000, max: null } })
    const wrong = isWrongFirst && (await start(march(8), { ...cut, ...material })).data.id
    await start(march(10), { steps: { min: 7000, max: null }, ...material })
    if (wrong) await owner.delete(`/coaching-phases/${wrong}`)
    states.push([await phases(), await steps(), await training()])
  }
  expect(states[0]).toEqual(states[1])
  // Deleting the wrong phase must not bring back what it had called off, because the right phase,
  // still running, would have called it off too.
  expect(states[0]![0]).toContainEqual([march(16), null, 'projected'])
})

test.each([
  ['too early', 3, 10],
  ['too late', 10, 3],
  ['into the future', 10, 14],
  ['from the future to the past', 14, 3],
])('a start that was typed %s and corrected leaves everything as if it had been right', async (_, wrong, right) => {
  // One run types the wrong day and corrects it, the other types the right day at once. The 6000
  // set on the 5th lies between the 3rd and the later starts: a phase moved from the 3rd to the
  // 10th has to set it free again for the 5th to the 9th. The second look on the 15th comes after
  // the latest start, so nothing is still waiting.
  const states = []
  for (const typed of [wrong, right]) {
    const { start, phases, steps, client, withPrograms, training, setSteps, at, owner } = inMarch()
    const material = await withPrograms()
    at(5)
    await setSteps(6000)
    at(10)
    await start(march(2))
    const { id } = (await start(march(typed), { ...cut, ...material })).data
    if (typed !== right) await owner.patch(`/coaching-phases/${id}`, { start_date: march(right) })
    const today = [await phases(), await steps(), await training(), (await client()).core_vitals_json]
    at(15)
    states.push([today, await phases(), await training(), (await client()).core_vitals_json])
  }
  expect(states[0]).toEqual(states[1])
})

test('a start that is corrected days later moves the targets, but for what was set by hand since, and leaves the program', async () => {
  const { at, start, steps, withPrograms, training, setSteps, client, owner } = inMarch()
  const material = await withPrograms()
  const { id } = (await start(march(5), { ...cut, ...material })).data
  const given = await training()
  const move = (day: number) => owner.patch(`/coaching-phases/${id}`, { start_date: march(day) })
  at(12)
  await setSteps(7000)
  at(14)
  await move(8)
  const moved = [
    [1, 8000],
    [8, 9000],
    [12, 7000],
  ]
  expect(await steps()).toEqual(moved)
  // Beyond the target that was set by hand, and back.
  await move(13)
  // The phase's target now begins after the 7000 of the 12th, which was set later, so moveTargets
  // marks it as past and it shows on no day. Moving back to the 8th puts it before the 12th again
  // and the mark is lifted. While marked it doesn't count as having waited, or it would become
  // newer than the 7000 and cover it.
  expect(await steps()).toEqual([moved[0], moved[2]])
  await move(8)
  expect(await steps()).toEqual(moved)
  expect((await client()).core_vitals_json.targets['sys-steps'].min).toBe(7000)
  expect(await training()).toEqual(given)
  // It has its program, and doesn't get it again on its new first day.
  await move(20)
  at(20)
  await client()
  expect((await training()).plans).toEqual(given.plans)

  // What was set by hand until a phase began counts no more.
  const later = inMarch()
  const waiting = (await later.start(march(14), cut)).data
  later.at(12)
  await later.setSteps(7000)
  later.at(16)
  // Between its entry on the 10th and its start on the 14th this target waited, and the 7000 was
  // set on the 12th, before it came into force. moveTargets therefore dates it a millisecond after
  // the 7000, so that from the new start on the 11th the 9000 holds on the 12th too.
  await later.owner.patch(`/coaching-phases/${waiting.id}`, { start_date: march(11) })
  expect(await later.steps()).toEqual([moved[0], [11, 9000]])
})

test('a program on which somebody has worked stays when its phase moves on its first day, and the reply says so', async () => {
  const { start, steps, withPrograms, training, anna, owner } = inMarch()
  const material = await withPrograms()
  const { id } = (await start(march(10), { ...cut, ...material })).data
  const given = await training()
  const [session] = (await owner.get(`/clients/${anna.id}/client-sessions?from=${march(11)}`)).data.slice(-1)
  const workout = `/workout-sessions/${session.source_workout_session_id}`
  // Changing a single workout is enough to keep the program. Otherwise it would move along, as the
  // phase is still on its first day. The targets know no such bond and go to the 16th.
  expect((await owner.patch(workout, { name: 'Mine', was: LAST_WINS })).status).toBe(200)
  const moved = (await owner.patch(`/coaching-phases/${id}`, { start_date: march(16) })).data
  expect(moved.stays).toEqual(['program_template_id'])
  expect((await training()).plans).toEqual(given.plans)
  expect(await steps()).toEqual([
    [1, 8000],
    [16, 9000],
  ])
})

test('a refeed that repeats until the end of the phase goes along when that end moves, and ends with the phase', async () => {
  const { start, owner, anna, path } = inMarch()
  const { id } = (await start(march(2))).data
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', calories: 2000, fiber: null })
  const refeed = { client_id: anna.id, strategy_type: 'refeed', name: 'Refeed', calories: 2600 }
  const strategy = (await owner.post('/diet-strategies', refeed)).data
  const saturdays = { scheduled_date: null, is_recurring: true, recurring_day_of_week: 5, starts_on: march(10) }
  const schedule = `/diet-strategies/${strategy.id}/schedule`
  // Four weeks from the second of March.
  await owner.put(schedule, { rows: [{ ...saturdays, ends_on: march(29) }] })
  const end = async () => (await owner.get(`/strategy-schedule?strategy_id=${strategy.id}`)).data[0].ends_on
  await owner.patch(`/coaching-phases/${id}`, { planned_weeks: 5 })
  expect(await end()).toBe('2026-04-05')
  const next = (await start(march(20))).data
  expect(await end()).toBe(march(19))
  await owner.delete(`/coaching-phases/${next.id}`)
  expect(await end()).toBe('2026-04-05')
  expect((await owner.get(path)).data).toHaveLength(1)
})

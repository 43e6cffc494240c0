/*
 * Exercises the undo of imports from end to end: small CSV texts or workbooks go through `review`
 * and `confirm`, a POST to `/imports/<id>/undo` follows, and the store is compared with its
 * earlier state. Each test sets up its own practice, so ids and counts start afresh. What the
 * tests pin down is which records go, which stay because something else uses or changed them, and
 * what `undone.kept` tells the coach about those. Where several imports hold the same things, the
 * tests undo them in more than one order, since what one undo leaves behind depends on which
 * imports still stand.
 */
import { setImmediate } from 'node:timers/promises'
import { expect, test, vi } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import { clients, memberships } from '../../accounts'
import { startJobs } from '../../jobs'
import { toWorkbook } from '../../seed/imports'
import type { Row } from '../../store'
import { type Collection, collections } from '../../store/collection'
import { practice } from '../../testing'
import { importer } from '../../testing/imports'
import { assigned, inMarch, program as template } from '../../testing/programs'
import { kept } from '../../undo'
import { clientNutritionPlans } from '../client-nutrition'
import { clientPlans, clientSessions } from '../client-training/records'
import { exercises } from '../exercises/records'
import { foods } from '../foods/records'
import { formSubmissions, forms } from '../forms/records'
import { metricEntries } from '../metrics/entries'
import { programs } from '../program/records'
import { sectionTemplates } from '../workout/sectionTemplates'

const list = 'Name,Email,Phone\nPetra Lind,p@x.example,\nOskar Hall,o@x.example,5550101'
const answers = 'Date,Name,What went well?,What was hard?\n2026-01-12,Petra Lind,Walks,Sweets'
const foodList = 'Food,kcal,Protein,Carbs,Fat\nOat bar,400,10,60,12'
/**
 * Tests append `Day 1,Sled drag,3,8` to this for a second exercise on the same day, and expect the
 * name "Farmer hold" in messages about what was kept.
 */
const program = 'Day,Exercise,Sets,Reps\nDay 1,Farmer hold,3,8'

test('a client who has another coach by now keeps all that was imported, and the undo says so', async () => {
  const here = practice()
  const { store, owner, restricted, orgId, anna } = here
  // Puts the restricted coach where the import helpers look for `owner`, so that imports and undo
  // run under the same account, while the real owner can still reassign clients.
  const asRita = { ...here, owner: { ...restricted, orgId } }
  const { review, confirm } = importer(asRita)
  await owner.post('/client-plans', { client_id: anna.id, template_name: 'Followed', start_date: '2026-01-05' })
  // Four sorts of import that touch Anna: details, a diary, form answers and a program. The first
  // also makes Cleo, the second adds a weight for her, and so they are undone in reverse below.
  const jobs = [
    await confirm(await review('clients.csv', 'Name,Phone\nAnna Berg,5550101\nCleo Fox,5550102')),
    await confirm(await review('diary.csv', 'Date,Name,Weight (kg)\n2026-01-13,Anna Berg,70\n2026-01-13,Cleo Fox,60')),
    await confirm(await review('answers.csv', answers.replace('Petra Lind', 'Anna Berg'))),
    await given(asRita, 'Next.csv', program),
  ]
  // Taken from the registry of collections, so a newly added kind with a `client` field is covered
  // without a change here. The cast is needed because `filter` with this callback doesn't narrow
  // the optional field.
  const kinds = [...collections.values()].filter((of) => of.client) as (Collection<Row> & { client: string })[]
  const ofAnna = () => [
    store.get(clients, anna.id),
    ...kinds.flatMap((of) => store.list(of, { [of.client]: anna.id } as object)),
  ]
  const cleo = store.first(clients, { full_name: 'Cleo Fox' })!
  // Only Cleo is listed for the restricted coach, which leaves Anna out. This local `assigned`
  // hides the imported helper of the same name within the test.
  const assigned = { org_id: orgId, team_user_id: restricted.user!.id, client_ids: [cleo.id] }
  expect((await owner.put('/team/client-assignments', assigned)).status).toBe(200)
  // The snapshot comes after the reassignment, so the comparison below shows only what the undos
  // do.
  const imported = ofAnna()
  const told: string[][] = []
  for (const job of jobs.toReversed())
    told.push((await restricted.post(`/imports/${job.id}/undo`)).data.result.undone.kept)
  // Whole records are compared, not just ids, so a phone number or note cleared from Anna would
  // fail here too.
  expect(ofAnna()).toEqual(imported)
  for (const kept of told)
    expect(kept).toContainEqual(expect.stringContaining('another coach by now: 1 client (Anna Berg)'))
  // Cleo is still this coach's client, and her removal shows that the undos did work and weren't
  // simply refused as a whole.
  expect(store.get(clients, cleo.id)).toBeUndefined()
})

test('an undo is finished although its coach leaves the team meanwhile, and begun by nobody who lacks a right to it', async () => {
  const here = practice()
  const { store, server, owner, restricted, orgId } = here
  const { review, confirm } = importer({ ...here, owner: { ...restricted, orgId } })
  // The letters repeat after 10 and after 3 names, which have no common factor, so all 30 pairs
  // differ: 0 gives "ax", 10 gives "ay", 20 gives "az".
  const people = Array.from(
    { length: 30 },
    (_, at) => `Petra Lind${'abcdefghij'[at % 10]}${'xyz'[at % 3]},p${at}@x.example`,
  )
  const { id } = await confirm(await review('clients.csv', ['Name,Email', ...people].join('\n')))
  // The 30 imported clients and the two that the practice starts with.
  expect(store.count(clients, { org_id: orgId })).toBe(32)
  // Each step is a part of its own, so that others get their turn after it.
  let now = 0
  // Every reading of the clock is 1000 ms after the last, far beyond the 60 ms of a part. With a
  // first reading of 1000 a part ends at 1060, the next reading is 2000, and so the transaction
  // closes after a single step.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += 1000))
  // Not awaited, because the membership has to disappear while the undo is still running.
  const undoing = restricted.post(`/imports/${id}/undo`)
  // Gives the undo its turns until the first part that removes clients is committed.
  while (store.count(clients, { org_id: orgId }) === 32) await setImmediate()
  store.removeWhere(memberships, { org_id: orgId, user_id: restricted.user!.id })
  // Guards the test itself: were only the two original clients left by now, the undo would have
  // finished before the coach lost the membership, and the next line would prove nothing.
  expect(store.count(clients, { org_id: orgId })).toBeGreaterThan(2)
  expect((await undoing).data.result.undone).toEqual({ entries_deleted: 0, clients_removed: 30 })
  clock.mockRestore()

  const job = await importer(here).confirm(await importer(here).review('a.csv', program))
  // The job holds a program, so a coach without the right to edit training is turned away with
  // 403. The owner's undo afterwards finds everything still there to take back.
  const colleague = server.member('Mona', orgId, 'coach', { permissions: { can_edit_training: false } })
  expect((await colleague.post(`/imports/${job.id}/undo`)).status).toBe(403)
  expect((await owner.post(`/imports/${job.id}/undo`)).data.result.undone).not.toHaveProperty('kept')
})

test('an import deleted from the history comes back and can still be undone, but outlasts no client', async () => {
  const here = practice()
  const { store, owner, boris } = here
  const { review, confirm } = importer(here)
  const { id } = await confirm(await review('clients.csv', list))
  // A deletion is brought back by the id of the deleted record, here that of the import itself.
  const bringBack = () => owner.post('/deletions/undo', { ids: [id] })

  await owner.delete(`/imports/${id}`)
  expect((await owner.post(`/imports/${id}/undo`)).status).toBe(404)
  expect((await bringBack()).status).toBe(200)
  expect((await owner.post(`/imports/${id}/undo`)).data.status).toBe('undone')
  expect(store.first(clients, { full_name: 'Petra Lind' })).toBeUndefined()

  // The same list can be imported afresh, since the undo above has removed the clients it made.
  const again = await confirm(await review('clients.csv', list))
  await owner.delete(`/imports/${again.id}`)
  await owner.delete(`/clients/${boris.id}`)
  // Boris isn't named in the list, yet deleting him also drops the stored copy of the deleted
  // import, so it can't be brought back after a client is gone.
  expect(store.count(kept, { deleted_id: again.id })).toBe(0)
})

test('undoing an import looks once through what can be brought back, not for each client', async () => {
  const here = practice()
  const { store, owner } = here
  const { review, confirm } = importer(here)
  const names = Array.from({ length: 20 }, (_, at) => `Petra Lind${at},p${at}@x.example`)
  const { id } = await confirm(await review('clients.csv', ['Name,Email', ...names].join('\n')))
  // Spied on only after the import, so that just the reads of the undo are counted. The spy still
  // calls the real method.
  const pick = vi.spyOn(store, 'pick')
  expect((await owner.post(`/imports/${id}/undo`)).data.result.undone.clients_removed).toBe(20)
  expect(pick.mock.calls.filter(([of]) => of.name === kept.name)).toHaveLength(1)
})

test('one record of any kind, entered since, keeps an imported client; what comes by itself keeps nobody', async () => {
  const here = practice()
  const { store, owner, orgId, server } = here
  const { review, confirm } = importer(here)
  const fields_json = [{ id: 'q1', type: 'short_text', label: 'How are you?', order: 0 }]
  const form = { org_id: orgId, name: 'Weekly', category: 'check_in', fields_json }
  const { id: defaultFeedbackFormId } = (await owner.post('/forms', { ...form, status: 'active' })).data
  // With a default feedback form set, a new client gets a form without anybody's doing. Such a
  // form must not count as use of the client.
  await owner.put('/org-settings', { org_id: orgId, settings_json: { defaultFeedbackFormId } })
  const kinds = [...collections.values()].filter((of) => of.client) as (Collection<Row> & { client: string })[]
  // One client for each kind of record, named after it, so that a failure shows which kind was
  // judged wrongly. The order matches `kinds`, and the loop below pairs them by index.
  const names = kinds.map(({ name }) => `Petra ${name.replaceAll('_', '')}`)
  const people = [...names, 'Petra Changed', 'Petra New'].map((name, at) => `${name},p${at}@x.example`)
  const job = await confirm(await review('clients.csv', ['Name,Email', ...people].join('\n')))
  const idOf = (full_name: string) => store.first(clients, { full_name })!.id
  expect(store.count(forms, { client_id: idOf('Petra New') })).toBe(1)

  // Eight days later the periodic jobs may add records of their own. Only the date and intervals
  // are faked: other timers and promises stay real, so that asynchronous work goes on.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: Date.now() + 8 * 86_400_000 })
  const stop = startJobs(store, server.files)
  // A little over a minute, so that an interval of up to 60 seconds fires at least once.
  await vi.advanceTimersByTimeAsync(61_000)
  stop()
  vi.useRealTimers()
  // Adds a bare record of each kind to its own client. The organisation is set only where the
  // collection has a field for it, and `never` gets past the differing row types.
  for (const [at, of] of kinds.entries())
    store.insert(of, { [of.client]: idOf(names[at]!), ...(of.org && { [of.org]: orgId }) } as never)
  // The same sort of form that came by itself for "Petra New" counts as use once somebody has
  // edited it.
  const ownForm = store.first(forms, { client_id: idOf('Petra Changed') })!
  store.update(forms, ownForm.id, { name: 'Weekly, for a nurse on night shifts' })

  const { undone } = (await owner.post(`/imports/${job.id}/undo`)).data.result
  const left = store.list(clients, { org_id: orgId }).map(({ full_name }) => full_name)
  // Clients whose only added record is of a kind that doesn't keep them. A new collection with a
  // `client` field is expected to keep its client unless it is named here.
  const byThemselves = ['Petra judgeddays', 'Petra deletedrecords', 'Petra clientpauses', 'Petra checkinbreaks']
  const kept = [...names.filter((name) => !byThemselves.includes(name)), 'Petra Changed']
  expect(left.toSorted()).toEqual([...kept, 'Anna Berg', 'Boris Dahl'].toSorted())
  // The extra one is "Petra New", who got nothing but what came by itself: 4 + 1 = 5 removed. All
  // the others share a single message with their number.
  expect(undone).toMatchObject({
    clients_removed: byThemselves.length + 1,
    kept: [expect.stringContaining(`${kept.length} clients`)],
  })
})

/** Imports a file for Anna, and gives her all plans that it holds as her current ones. */
async function given(here: ReturnType<typeof practice>, name: string, file: string | Uint8Array) {
  // Sends back the mapping from the review with nothing changed but the disposition of each sheet,
  // so the rest of what the review worked out still applies.
  const { review, confirm } = importer(here)
  const job = await review(name, file, { client_name: here.anna.full_name })
  const sheets = job.mapping!.sheets.map((sheet) => ({ ...sheet, disposition: 'assign' as const }))
  return confirm(job, { ...job.mapping!, sheets })
}

// The second column is the name of a collection, the third says where the program can stand when
// such a record is added: among the templates, in a client's plan, or in both.
test.each([
  ['a message', 'program_activities', [programs]],
  ['a progression', 'progressions', [programs, clientPlans]],
  ['a fatigue week', 'fatigue_marks', [programs, clientPlans]],
  ['a day that was trained', 'client_sessions', [clientPlans]],
])('%s that was added since keeps an imported program', async (_, kind, places) => {
  for (const place of places as Collection<Row>[]) {
    // A new practice for each place, so that the first record found there is the one just
    // imported.
    const here = practice()
    const { store, owner, orgId, anna } = here
    const { review, confirm } = importer(here)
    const job =
      place === clientPlans ? await given(here, 'a.csv', program) : await confirm(await review('a.csv', program))
    const [{ id }] = store.list(place, { org_id: orgId } as never) as [Row]
    const of = collections.get(kind)!
    // Sessions come into being with the plan, so one of them is marked as completed. The other
    // kinds are inserted, tied to the program through the field that their collection names as
    // `parent`.
    if (of === clientSessions) store.update(of, store.first(of, { client_id: anna.id })!.id, { status: 'completed' })
    else store.insert(of, { org_id: orgId, [of.parent!]: id })
    const { undone } = (await owner.post(`/imports/${job.id}/undo`)).data.result
    expect(store.get(place, id)).toBeDefined()
    // Two messages, because the exercise has to stay along with the program that still refers to
    // it.
    expect(undone.kept).toEqual([expect.stringContaining('program'), expect.stringContaining('Farmer hold')])
  }
})

test('a template that a client was given since stays, and the undo names it', async () => {
  const here = practice()
  const { store, owner, anna } = here
  const { review, confirm } = importer(here)
  for (const isGiven of [true, false]) {
    const job = await confirm(await review('studio.csv', program))
    const { id, name } = store.list(programs, {})[0]!
    if (isGiven) await assigned(owner, id, anna.id, { start_date: '2026-01-05' })
    const { kept } = (await owner.post(`/imports/${job.id}/undo`)).data.result.undone
    if (isGiven) expect(kept).toEqual([expect.stringContaining(`1 program (${name})`), expect.anything()])
    else expect(kept).toBeUndefined()
    expect(store.count(programs)).toBe(isGiven ? 1 : 0)
    // Clears the template that the first round kept, since the second round takes whichever
    // program comes first in the store for its own.
    store.removeWhere(programs, { id })
  }
})

test('an exercise that a section template uses stays', async () => {
  const here = practice()
  const { store, owner, orgId } = here
  const { review, confirm } = importer(here)
  // Two exercises are imported but only "Sled drag" is used, so the final check also shows that
  // "Farmer hold" goes: each exercise is judged by itself.
  const job = await confirm(await review('a.csv', `${program}\nDay 1,Sled drag,3,8`))
  const { id } = store.first(exercises, { org_id: orgId, name: 'Sled drag' })!
  // The reference sits inside JSON and not in a field of its own, so the undo has to look into the
  // groups to find it.
  const groups_json = [{ exercises: [{ exerciseId: id }] }]
  store.insert(sectionTemplates, { org_id: orgId, name: 'Finisher', groups_json } as never)
  await owner.post(`/imports/${job.id}/undo`)
  expect(store.list(exercises, { org_id: orgId }).map(({ name }) => name)).toEqual(['Sled drag'])
})

const meals = 'Meal,Food,Amount\nLunch,Rice,100 g'
/**
 * Three sheets with the same rows become three plans, "Cut", "Build" and "Peak". Rows are split at
 * every comma, so the texts passed in can't have quoted commas.
 */
const asSheets = (file: string) =>
  toWorkbook(['Cut', 'Build', 'Peak'].map((name) => ({ name, rows: file.split('\n').map((row) => row.split(',')) })))

test.each([
  ['programs', program, clientPlans],
  ['nutrition plans', meals, clientNutritionPlans],
])('after the undo of %s the one before is the main one again', async (_, file, of) => {
  for (const isOldFirst of [true, false]) {
    const here = practice()
    const { store, owner, anna } = here
    const isTraining = of === clientPlans
    const url = isTraining ? '/client-plans' : `/clients/${anna.id}/nutrition-plans`
    const add = (name: string, start_date: string) =>
      owner.post(
        url,
        isTraining ? { client_id: anna.id, template_name: name, start_date } : { name, plan_type: 'structured' },
      )
    // The plan from two weeks ago is made the main one. The planned one starts in a week and is
    // there to show that the undo returns to the former main plan, not just to any that is left.
    const { id } = (await add('Followed', shiftIsoDate(new Date().toISOString().slice(0, 10), -14))).data
    await owner.post(`${isTraining ? url : '/client-nutrition-plans'}/${id}/set-main`)
    await add('Planned', shiftIsoDate(new Date().toISOString().slice(0, 10), 7))
    const undo = async (job: { id: string }) => (await owner.post(`/imports/${job.id}/undo`)).data.result.undone
    // Returns a list, so comparing it with a single id also proves that no second plan is marked
    // as main.
    const main = () => store.list(of as typeof clientPlans, { client_id: anna.id, is_main: true }).map((one) => one.id)

    const older = await given(here, 'Phases.xlsx', asSheets(file))
    const newer = await given(here, 'Next.csv', file)
    const [current] = main()
    expect(current).not.toBe(id)
    await undo(isOldFirst ? older : newer)
    // Undoing the older import leaves the newer one's plan in charge. The undo of the newer then
    // has to go back past the plans already removed, to "Followed".
    if (isOldFirst) expect(main()).toEqual([current])
    expect((await undo(isOldFirst ? newer : older)).kept).toBeUndefined()
    expect(main()).toEqual([id])
    expect(store.count(of as typeof clientPlans, { client_id: anna.id })).toBe(2)
  }
})

test.each([true, false])(
  'an imported program ends the one before, which comes back with the undo (the older first: %s)',
  async (isOldFirst) => {
    const here = inMarch()
    const { store, owner, anna, orgId } = here
    const base = await template(owner, { Build: [4, 'AB'] })
    const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-02-24', days: [1, 3] })
    // One that the coach has placed by hand.
    const { id: source_workout_session_id } = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Hike' }))
      .data
    // Falls after 5 March, from which `comingOf` looks ahead, so this hand-placed session
    // disappears with the others when the import ends the plan, and has to come back with them.
    const hike = { client_id: anna.id, client_plan_id: planId, source_workout_session_id, scheduled_date: '2025-03-08' }
    await owner.post('/client-sessions', hike)
    const before = await here.calendar()
    // A plan runs as long as it has no end date. Sorting by creation keeps the expected order of
    // the sheets stable.
    const running = () =>
      store
        .list(clientPlans, { client_id: anna.id }, { order: 'created_at' })
        .flatMap((plan) => (plan.end_date ? [] : plan.template_name))
    const comingOf = async (id: string) =>
      (await owner.get(`/clients/${anna.id}/client-sessions?client_plan_id=${id}&from=2025-03-05`)).data

    const older = await given(here, 'Blocks.xlsx', asSheets(program))
    // Those of one file don't end one another.
    expect([running(), await comingOf(planId)]).toEqual([['Cut', 'Build', 'Peak'], []])
    const newer = await given(here, 'Next.csv', program)
    expect(running()).toEqual(['Next'])

    const undo = async (job: { id: string }) => (await owner.post(`/imports/${job.id}/undo`)).data.result.undone
    await undo(isOldFirst ? older : newer)
    // With the older import undone, "Base" stays ended because "Next" still follows it. With the
    // newer undone first, the three plans that "Next" had ended run again.
    expect(running()).toEqual(isOldFirst ? ['Next'] : ['Cut', 'Build', 'Peak'])
    expect((await undo(isOldFirst ? newer : older)).kept).toBeUndefined()
    expect([running(), await here.calendar()]).toEqual([['Base'], before])
  },
)

test('notes of a list stand among those of the client, and go with the undo, unless the new client is in use by then', async () => {
  const here = practice()
  const { store, owner, anna } = here
  const { review, confirm } = importer(here)
  const job = await confirm(
    await review(
      'clients.csv',
      'Name,Phone,Notes\nAnna Berg,5550101,Asthma\nCleo Fox,5550102,Hip replacement\nDana Roe,5550103,Allergic to nuts',
    ),
  )
  const dana = store.first(clients, { full_name: 'Dana Roe' })!
  // Gives Dana a plan after the import, which makes her a client in use, unlike Cleo.
  await owner.post('/client-plans', { client_id: dana.id, template_name: 'Followed', start_date: '2026-01-05' })
  // Another import that names the same people, but has nothing to do with their notes.
  const other = await confirm(await review('diary.csv', 'Date,Name,Weight (kg)\n2026-01-12,Anna Berg,68'))
  const cleo = store.first(clients, { full_name: 'Cleo Fox' })!
  const notesOf = async ({ id }: { id: string }) =>
    (await owner.get(`/clients/${id}/notes`)).data.map(({ content }: { content: string }) => content)
  expect([await notesOf(anna), await notesOf(cleo)]).toEqual([['Asthma'], ['Hip replacement']])
  expect((await owner.post(`/imports/${job.id}/undo`)).data.result.undone.kept).toEqual([
    'Kept, because used or changed since the import: 1 client (Dana Roe).',
  ])
  // Anna was there before the import and loses only her note, while Cleo was made by it and goes
  // altogether.
  expect([await notesOf(anna), store.get(clients, cleo.id)]).toEqual([[], undefined])
  // A client who is kept keeps the imported note as well.
  expect(await notesOf(dana)).toEqual(['Allergic to nuts'])
  expect((await owner.post(`/imports/${other.id}/undo`)).data.result.undone).toMatchObject({ entries_deleted: 1 })
})

test('what a list filled in for clients stays as long as another list says the same', async () => {
  const details = 'Name,Phone,Notes\nAnna Berg,5550101,Allergic to nuts'
  for (const isOldFirst of [true, false]) {
    const here = practice()
    const { store, owner, anna } = here
    const { review, confirm } = importer(here)
    const older = await confirm(await review('clients.csv', details))
    const newer = await confirm(await review('clients march.csv', details))
    const undo = async ({ id }: { id: string }) => (await owner.post(`/imports/${id}/undo`)).data.result.undone
    // The three places where the list leaves its mark: two fields of the client and the list of
    // notes. That list holds one note even after both imports, so the same text isn't added twice.
    const now = async () => {
      const { phone, notes } = store.must(clients, anna.id)
      return [phone, notes, (await owner.get(`/clients/${anna.id}/notes`)).data.length]
    }
    await undo(isOldFirst ? older : newer)
    expect(await now()).toEqual(['5550101', 'Allergic to nuts', 1])
    expect((await undo(isOldFirst ? newer : older)).kept).toBeUndefined()
    expect(await now()).toEqual([null, null, 0])
  }
})

// All six orders of three imports. Each digit is an index into `jobs`: "120" undoes the second
// file first, then the third, and the one that made the client last.
test.each(['012', '021', '102', '120', '201', '210'])(
  'a client whom one import made and two others told more about goes with the last of them (undone: %s)',
  async (order) => {
    const here = practice()
    const { store, owner } = here
    const { review, confirm } = importer(here)
    const files = [
      'Date,Name,Weight (kg)\n2026-01-12,Petra Lind,68',
      'Name,Phone,Notes\nPetra Lind,5550102,Asthma',
      'Name,Phone,Birthday\nPetra Lind,5550102,1990-01-01',
    ]
    const jobs: { id: string }[] = []
    for (const file of files) jobs.push(await confirm(await review('data.csv', file)))
    const told: unknown[] = []
    for (const at of order) {
      // Checked before every undo, so she has to survive the first two, even where the import that
      // made her is undone first.
      expect(store.count(clients, { full_name: 'Petra Lind' })).toBe(1)
      told.push((await owner.post(`/imports/${jobs[Number(at)]!.id}/undo`)).data.result.undone.kept)
    }
    // Earlier undos may report her as kept. Only the last has to be silent, as nothing holds her
    // any more.
    expect([told.at(-1), store.count(clients, { full_name: 'Petra Lind' })]).toEqual([undefined, 0])
  },
)

// Every second file names the same things as the first and adds something. The second list, for
// example, gives Petra a phone number and brings in Ines, while Oskar's row stays the same.
test.each([
  ['a list of clients', list, `${list.replace('p@x.example,', 'p@x.example,5550102')}\nInes Duarte,,`],
  ['a list and a diary', list, 'Date,Name,Weight (kg)\n2026-01-12,Petra Lind,68\n2026-01-12,Oskar Hall,88'],
  ['answers', answers, `${answers}\n2026-01-19,Petra Lind,Sleep,Work`],
  ['foods', foodList, `${foodList}\nShake,80,15,2,1`],
  ['a program', program, `${program}\nDay 1,Sled drag,3,8`],
])('what two imports hold of %s goes with the last of them, in any order', async (_, first, second) => {
  for (const isOldFirst of [true, false]) {
    const here = practice()
    const { store, owner, orgId } = here
    const { review, confirm } = importer(here)
    const all = [clients, forms, formSubmissions, foods, exercises, metricEntries]
    // Ids in a fixed order of collections, so two states can be compared directly.
    const left = () => all.flatMap((of) => store.list(of as typeof clients, { org_id: orgId }).map(({ id }) => id))
    const before = left()
    const older = await confirm(await review('data.csv', first))
    const ofOlder = left()
    const newer = await confirm(await review('data.csv', second))
    const ofBoth = left()
    const undo = async ({ id }: { id: string }) => (await owner.post(`/imports/${id}/undo`)).data.result.undone
    await undo(isOldFirst ? older : newer)
    // Undoing the older import removes nothing, as the newer holds all of it too. Undoing the
    // newer first takes away just what it added: with the lists, Ines goes while Petra and Oskar
    // stay.
    expect(left()).toEqual(isOldFirst ? ofBoth : ofOlder)
    expect((await undo(isOldFirst ? newer : older)).kept).toBeUndefined()
    expect(left()).toEqual(before)
  }
})

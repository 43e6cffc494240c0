/*
 * Exercises programs and what hangs on them through their routes, as people with different rights.
 * Each test starts from withProgram, which builds a fresh program of four weeks, and then changes
 * it by requests; the store is touched directly only for a setting, for snapshots and for the
 * clean-up of waiting workouts. Many expected numbers follow from that fixture: Build covers weeks
 * 1 and 2, Peak weeks 3 and 4, and the calendar has A in weeks 1 and 2 and B in week 1.
 */
import { expect, test } from 'vitest'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import type { ClientSession } from '@/lib/client-training/records'
import { copyExerciseRow, newExerciseGroup, newExerciseRow, newSection } from '@/lib/workout/factories'
import type { ExerciseRow } from '@/lib/workout/records'
import { practice } from '../../testing'
import { differences, everything } from '../../testing/everything'
import { orgSettings } from '../settings/orgSettings'
import { removeLongWaiting } from '../workout/records'

/** A program of two phases: A and B in the first, C in the second, A and B on the calendar. */
async function withProgram() {
  const people = practice()
  const { owner, orgId } = people
  const program = (await owner.post('/programs', { org_id: orgId, name: 'Base' })).data
  // Two weeks each, so week 4 is the last of the program.
  const phase = async (name: string, order_index: number) =>
    (await owner.post(`/programs/${program.id}/phases`, { name, duration_value: 2, order_index })).data
  // Made in the wrong order on purpose.
  const second = await phase('Peak', 1)
  const first = await phase('Build', 0)
  const workout = async (name: string, program_phase_id: string) =>
    (await owner.post('/workout-sessions', { org_id: orgId, name, program_phase_id })).data
  // Made one after another, because their order within the phase follows the order of making. The
  // first test checks it: A is 0 and B is 1.
  const [a, b, c] = [await workout('A', first.id), await workout('B', first.id), await workout('C', second.id)]
  // The phase is fixed to the first one, as C is kept off the calendar.
  const entry = (id: string, workout_id: string, week_index: number, day_index: number) => ({
    id,
    workout_id,
    workout_name: '',
    phase_id: first.id,
    week_index,
    day_index,
  })
  const schedule_json = [entry('1', a.id, 1, 0), entry('2', b.id, 1, 2), entry('3', a.id, 2, 0)]
  await owner.patch(`/programs/${program.id}`, { schedule_json })
  return { ...people, program, first, second, a, b, c }
}

test('a program is made, read, changed and deleted by those who edit training', async () => {
  // The assistant belongs to the organisation without the right to edit training; the stranger
  // comes from outside it.
  const { owner, assistant, stranger, orgId, program, first, a } = await withProgram()
  const path = `/programs/${program.id}`
  const read = (await owner.get(path)).body
  expect(read.phases.map((phase: { name: string }) => phase.name)).toEqual(['Build', 'Peak'])
  expect((await owner.get(`/workout-sessions?program_phase_id=${first.id}`)).data).toMatchObject([
    { name: 'A', order_index: 0 },
    { name: 'B', order_index: 1 },
  ])

  // Phases and tags are sent empty to show that they are accepted without being stored: the phase
  // is still there for the requests further down.
  await owner.patch(path, { run_mode: 'in_order', phases: [], program_tags: [] })
  expect((await owner.get(`/programs?org_id=${orgId}`)).data).toMatchObject([{ name: 'Base', run_mode: 'in_order' }])
  // In turn an empty name, too many sessions a week, and a calendar entry that lacks its workout,
  // phase, week and day.
  for (const bad of [{ name: '' }, { sessions_per_week: 15 }, { schedule_json: [{ id: '1' }] }]) {
    expect((await owner.patch(path, bad)).status, JSON.stringify(bad)).toBe(422)
  }
  expect((await owner.post(`${path}/phases`, { name: 'X', duration_value: 53 })).status).toBe(422)
  expect((await assistant.patch(path, { name: 'X' })).status).toBe(403)
  // Someone from outside gets the same answer as for a program that doesn't exist, not a refusal
  // that would confirm it.
  for (const answer of [
    await stranger.get(path),
    await stranger.get(`${path}/phases`),
    await stranger.patch(`${path}/phases/${first.id}`, { name: 'X' }),
    await stranger.delete(path),
  ]) {
    expect(answer.status).toBe(404)
  }
  // Deleting in bulk doesn't fail for a program out of reach. It counts nothing as deleted, and
  // the owner can still delete it next.
  expect((await stranger.post('/programs/bulk-delete', { ids: [program.id] })).body.deleted).toBe(0)

  // An id that matches nothing is passed over, and the rest is deleted.
  expect((await owner.post('/programs/bulk-delete', { ids: [program.id, 'x'] })).body).toMatchObject({
    deleted: 1,
    ids: [program.id],
  })
  expect((await owner.get(path)).status).toBe(404)
  // Workouts made within a phase go with the program.
  expect((await owner.get(`/workout-sessions/${a.id}`)).status).toBe(404)
})

test('activities lie in a phase of their program', async () => {
  const { owner, stranger, program, first } = await withProgram()
  const path = `/programs/${program.id}/activities`
  // The last week of the phase and the last day of the week, so both limits are tried from the
  // inside.
  const photos = { phase_id: first.id, activity_type: 'photos', week_index: 2, day_index: 6 }
  const made = (await owner.post(path, photos)).data
  // Both weeks lie in the same phase, so only the place changes. The type isn't sent and has to
  // stay.
  await owner.patch(`${path}/${made.id}`, { week_index: 1, day_index: 0 })
  expect((await owner.get(path)).data).toMatchObject([{ activity_type: 'photos', week_index: 1, config_json: {} }])
  // This id has no phase behind it and isn't accepted as one still to be saved either.
  expect((await owner.post(path, { ...photos, phase_id: 'other' })).status).toBe(422)
  // Days run from 0 to 6.
  expect((await owner.post(path, { ...photos, day_index: 7 })).status).toBe(422)
  expect((await stranger.get(path)).status).toBe(404)
  await owner.delete(`${path}/${made.id}`)
  expect((await owner.get(path)).data).toEqual([])
})

test('a copy has everything the program has, and shares nothing with it', async () => {
  const { owner, program, a } = await withProgram()
  const path = `/programs/${program.id}`
  // By week, then by exercise row, then by field: 5 sets for the row in week 2.
  const values = { 2: { row: { sets: '5' } } }
  await owner.put(`${path}/progressions`, { workout_session_id: a.id, values })
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_week: 2, notes: 'Easy' })
  const copy = (await owner.post(`${path}/duplicate`)).body
  expect(copy.data.name).toBe('Base (Copy)')
  expect(copy.phases).toHaveLength(2)
  // Phases are answered in their order, so the first is the copy of Build and its first workout
  // the copy of A.
  const workouts = (await owner.get(`/workout-sessions?program_phase_id=${copy.phases[0].id}`)).data
  // The calendar has to name the copied workout and phase, not those it was copied from.
  expect(copy.data.schedule_json[0]).toMatchObject({ workout_id: workouts[0].id, phase_id: copy.phases[0].id })

  // The original goes first. Anything that the copy only borrowed from it would be missing from
  // the table read next.
  await owner.delete(path)
  const table = await owner.get(`/programs/${copy.data.id}/progressions?workout_session_id=${workouts[0].id}`)
  // Week 1 has nothing of its own. Week 2 shows both the copied progression and the copied deload
  // with its notes.
  expect(table.data.columns).toMatchObject([
    { label: 'W1', overrides: {}, modifier_type: null },
    { label: 'W2', overrides: { row: { sets: '5' } }, modifier_type: 'deload', modifier_notes: 'Easy' },
  ])
})

test('progressions keep each basis apart, and an empty text takes a value back', async () => {
  const { owner, assistant, stranger, program, first, second, a, c } = await withProgram()
  const path = `/programs/${program.id}/progressions`
  const table = async (id: string) => (await owner.get(`${path}?workout_session_id=${id}`)).data
  const save = (values: object) => owner.put(path, { workout_session_id: a.id, values })
  // Sets may come as a number or as text.
  await save({ 1: { row: { sets: 4, rest: '90 sec' } }, 2: { row: { sets: '5' } } })
  // Empty text takes back just the field it names: week 1 keeps its rest, while the row in week 2
  // has nothing left and disappears.
  const saved = await save({ 1: { row: { sets: '' } }, 2: { row: { sets: '' } } })
  expect(saved.data.columns.map((column: { overrides: object }) => column.overrides)).toEqual([
    { row: { rest: '90 sec' } },
    {},
  ])
  // Columns carry program weeks, so a workout of the second phase starts at 3. It is shown
  // although it has no place on the calendar.
  expect(await table(c.id)).toMatchObject({ scheduled: false, columns: [{ index: 3 }, { index: 4 }] })

  // The rest saved for week 1 must not turn up in cycle 1. The table only says that the other
  // basis has values.
  await owner.patch(`/programs/${program.id}`, { progression_basis: 'cycle' })
  expect(await table(a.id)).toMatchObject({
    basis: 'cycle',
    other_basis_has_values: true,
    columns: [{ label: 'C1', overrides: {} }, { label: 'C2' }],
  })
  expect((await assistant.put(path, { workout_session_id: a.id, values: {} })).status).toBe(403)
  expect((await stranger.get(`${path}?workout_session_id=${a.id}`)).status).toBe(404)
  // Values are kept by number, so a word as the key is refused.
  expect((await save({ first: {} })).status).toBe(422)

  // The program became shorter than its calendar.
  await owner.patch(`/programs/${program.id}`, { progression_basis: 'week' })
  // With Build cut to one week and Peak gone, the program ends after week 1, yet the calendar
  // still has A in week 2. The table follows the phases and shows a single column.
  await owner.patch(`/programs/${program.id}/phases/${first.id}`, { duration_value: 1 })
  await owner.delete(`/programs/${program.id}/phases/${second.id}`)
  expect((await table(a.id)).columns).toMatchObject([{ index: 1 }])
})

test('a copied exercise has the values that the original has in single weeks, until it gets its own', async () => {
  const { owner, program, a } = await withProgram()
  const [row, path] = [newExerciseRow(0), `/programs/${program.id}/progressions`]
  // Each call replaces the whole content of the workout, so a row left out of the list is removed
  // from it.
  const save = (exercises: ExerciseRow[]) => {
    const sections = [{ ...newSection(0), groups: [{ ...newExerciseGroup(0), exercises }] }]
    return owner.patch(`/workout-sessions/${a.id}`, { content_json: { sections } })
  }
  const set = (id: string, load: string) =>
    owner.put(path, { workout_session_id: a.id, values: { 2: { [id]: { load } } } })
  // The second column is week 2, the one that the values are set for.
  const inWeek2 = async () => (await owner.get(`${path}?workout_session_id=${a.id}`)).data.columns[1].overrides
  await save([row])
  await set(row.id, '85')
  const copy = copyExerciseRow(row)
  // The third row is a copy of the copy. It has to reach the original's load although no value was
  // ever set for either copy.
  await save([row, copy, copyExerciseRow(copy)])
  expect(Object.values(await inWeek2())).toEqual([{ load: '85' }, { load: '85' }, { load: '85' }])
  // From here on the copy has its own load and no longer takes the original's.
  await set(copy.id, '90')
  // The copy is taken out and put back. Its own 90 has to be there again, not the 85 that it would
  // take from the original.
  await save([row])
  await save([row, copy])
  expect(await inWeek2()).toMatchObject({ [row.id]: { load: '85' }, [copy.id]: { load: '90' } })
})

test('fatigue repeats to the end of the program and replaces only what the coach said', async () => {
  const { owner, program } = await withProgram()
  const path = `/programs/${program.id}/fatigue`
  // Stands in the way on purpose: the repeated deload below meets it in week 4.
  await owner.post(path, { type: 'taper', duration: 1, start_week: 4 })
  // From week 2 every second week to the end of four gives weeks 2 and 4.
  const asked = { type: 'deload', duration: 1, start_week: 2, repeat_every: 2 }
  const { targets } = (await owner.post(`${path}/preview`, asked)).data
  expect(targets).toMatchObject([{ number: 2 }, { number: 4, existing: { type: 'taper' } }])
  // Week 2 is free and written; week 4 keeps its taper, as nobody asked to replace it.
  expect((await owner.post(path, asked)).data).toEqual({ written: 1, skipped: 1 })
  // Now week 4 is named by its key and written, while week 2 carries the deload of the request
  // before and is skipped.
  expect((await owner.post(path, { ...asked, replace: [targets[1].key] })).data).toEqual({ written: 1, skipped: 1 })

  const schedule = (await owner.get(path)).data
  expect(schedule).toMatchObject({ total_weeks: 4, entries: [{ weeks: [2] }, { type: 'deload', weeks: [4] }] })
  // The two weeks were written by separate requests, so they are separate groups and can be
  // changed one by one. Notes of blanks alone are stored as none.
  await owner.put(`${path}/group`, { items: schedule.groups[0].items, type: 'devolume', notes: ' ' })
  await owner.post(`${path}/group/delete`, { items: schedule.groups[1].items })
  expect((await owner.get(path)).data.groups).toMatchObject([{ label: 'Week 2', type: 'devolume', notes: null }])
  // The program has four weeks, so a start in the fifth is refused in the preview already.
  expect((await owner.post(`${path}/preview`, { ...asked, start_week: 5 })).body.message).toBe('Outside this program')
})

test('where progressions count cycles, so does fatigue: each round through the workouts of a phase', async () => {
  const { owner, program, first, second } = await withProgram()
  // Without the fixed days, cycles follow from the number of sessions a week instead of the
  // calendar.
  await owner.patch(`/programs/${program.id}`, {
    progression_basis: 'cycle',
    run_mode: 'in_order',
    sessions_per_week: 3,
  })
  const path = `/programs/${program.id}/fatigue`
  const deload = { type: 'deload', duration: 1 }
  // Two workouts, three times a week for two weeks: the second round goes over the weekend.
  await owner.post(path, { ...deload, block_id: first.id, start_cycle: 2 })
  // Build holds 2 times 3 sessions, which make 3 rounds of A and B. Round 2 is the third session
  // of week 1 and the first of week 2, hence both weeks. Peak has one workout, so each of its 6
  // sessions is a round.
  expect((await owner.get(path)).data).toMatchObject({
    basis: 'cycle',
    entries: [{ weeks: [1, 2] }],
    groups: [{ label: 'Build · cycle 2' }],
    blocks: [{ cycles: 3 }, { cycles: 6 }],
  })
  // One past the six cycles of Peak.
  expect((await owner.post(path, { ...deload, block_id: second.id, start_cycle: 7 })).status).toBe(422)
  // A marked cycle has no place without its phase, so it isn't moved but goes away.
  await owner.delete(`/programs/${program.id}/phases/${first.id}`)
  expect((await owner.get(path)).data.groups).toEqual([])
})

test('a deleted phase takes its weeks along: loads, recovery weeks and activities of later ones move, and back again', async () => {
  const { owner, program, first, second, c, store } = await withProgram()
  const path = `/programs/${program.id}`
  // Week 4 is the second week of Peak, so it should become week 2 once Build is gone.
  await owner.put(`${path}/progressions`, { workout_session_id: c.id, values: { 4: { row: { load: '80' } } } })
  // One mark inside the phase to be deleted, and one behind it.
  for (const start_week of [2, 4]) await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_week })
  const photos = { activity_type: 'photos', day_index: 6 }
  await owner.post(`${path}/activities`, { ...photos, phase_id: first.id, week_index: 1 })
  await owner.post(`${path}/activities`, { ...photos, phase_id: second.id, week_index: 3 })
  // Taken after the whole setup and right before the deletion, since undoing has to lead back to
  // exactly this state.
  const before = everything(store)
  await owner.delete(`${path}/phases/${first.id}`)
  const columns = async () => (await owner.get(`${path}/progressions?workout_session_id=${c.id}`)).data.columns
  const moved = [{ overrides: {} }, { index: 2, overrides: { row: { load: '80' } } }]
  expect(await columns()).toMatchObject(moved)
  // This is the mark from week 4. The one that was in week 2 went with its phase, though the
  // number is now the same.
  expect((await owner.get(`${path}/fatigue`)).data.entries).toMatchObject([{ weeks: [2] }])
  // The activity of Build is deleted and the one of Peak moves from week 3 to 1.
  expect((await owner.get(`${path}/activities`)).data).toMatchObject([{ phase_id: second.id, week_index: 1 }])
  // The deletion is undone by the id of the phase, and brings back what went as well as what
  // moved.
  await owner.post('/deletions/undo', { ids: [first.id] })
  expect(differences(before, store)).toEqual([])

  // What follows has kept its weeks when the phase was made longer.
  await owner.patch(`${path}/phases/${first.id}`, { duration_value: 4 })
  // By its own length the phase would now take weeks 1 to 4, and the load in week 4 with them. The
  // query says that only two weeks go, so the load moves to week 2 as before.
  await owner.delete(`${path}/phases/${first.id}?first_week=1&weeks=2`)
  expect(await columns()).toMatchObject(moved)
})

test('a phase takes up the workouts made for it before it was saved, and nobody else sees them', async () => {
  const { owner, stranger, orgId, program, a, store } = await withProgram()
  // Chosen by the caller and used before any phase is stored under it.
  const phaseId = crypto.randomUUID()
  const make = (who: typeof owner, name: string) =>
    who.post('/workout-sessions', { name, program_phase_id: phaseId, ...(who === owner && { org_id: orgId }) })
  const early = (await make(owner, 'Early')).data
  // The same phase id from another organisation, which must not slip into the program later.
  const foreign = (await make(stranger, 'Foreign')).data
  const copy = (await owner.post(`/workout-sessions/${a.id}/duplicate`, { program_phase_id: phaseId })).data
  // The week lies behind the four of the program as well, because the phase it is meant for would
  // follow them.
  const activity = { phase_id: phaseId, activity_type: 'photos', week_index: 5, day_index: 1 }
  expect((await owner.post(`/programs/${program.id}/activities`, activity)).status).toBe(200)
  const names = async (query: string) =>
    (await owner.get(`/workout-sessions?org_id=${orgId}${query}`)).data.map((one: { name: string }) => one.name)
  // A waiting workout shows up neither among those without a phase nor in the full list.
  expect(await names('&program_phase_id=null')).toEqual([])
  expect((await names('')).sort()).toEqual(['A', 'B', 'C'])

  // Moves the clock of the clean-up by whole days, 86,400,000 milliseconds each. The cast allows a
  // call object that has just a store and a time.
  const later = (days: number) => ({ store, now: new Date(Date.now() + days * 86_400_000) }) as never
  // After 13 days the workouts have to be there still.
  await removeLongWaiting(later(13))
  // Saving the phase ends the waiting, so the clean-up two days further on no longer concerns its
  // workouts.
  await owner.post(`/programs/${program.id}/phases`, { id: phaseId, name: 'New', order_index: 2 })
  await removeLongWaiting(later(15))
  // Both workouts of the owner are taken up, the copied one too, and the foreign one isn't among
  // them.
  expect(await names(`&program_phase_id=${phaseId}`)).toEqual([early.name, copy.name])
  // It was never taken up, and by now it is gone for the person who made it as well.
  expect((await stranger.get(`/workout-sessions/${foreign.id}`)).status).toBe(404)
})

test('an activity belongs to the phase in whose weeks it lies', async () => {
  const { owner, program, first, second } = await withProgram()
  const path = `/programs/${program.id}/activities`
  const made = (await owner.post(path, { phase_id: first.id, activity_type: 'photos', week_index: 1, day_index: 0 }))
    .data
  // Only the week is sent. Week 3 belongs to Peak, so the phase changes with it.
  expect((await owner.patch(`${path}/${made.id}`, { week_index: 3 })).data.phase_id).toBe(second.id)
  await owner.delete(`/programs/${program.id}/phases/${first.id}`)
  // Deleting Build takes the activities stored under it. This one survives because the move had
  // put it under Peak.
  expect((await owner.get(path)).data).toHaveLength(1)
})

// On the calendar Build has two cycles; in order it has 6 sessions for 2 workouts, which makes 3.
// Each run asks for the number in three places: fatigue, progressions and an assigned plan.
test.each([
  ['calendar', null, 2],
  // The calendar doesn't count: two workouts, three times a week for two weeks.
  ['in_order', 3, 3],
])('run as %s, grid, panel and sessions count the same cycles', async (run_mode, sessions_per_week, cycles) => {
  const { owner, anna, program, first, a } = await withProgram()
  await owner.patch(`/programs/${program.id}`, { run_mode, sessions_per_week, progression_basis: 'cycle' })
  const blocks = (await owner.get(`/programs/${program.id}/fatigue`)).data.blocks
  expect(blocks.find((block: { id: string }) => block.id === first.id).cycles).toBe(cycles)
  const path = `/programs/${program.id}/progressions`
  expect((await owner.get(`${path}?workout_session_id=${a.id}`)).data.columns).toHaveLength(cycles)

  // The plan has phases of its own, so its count is worked out anew and has to agree with the
  // program's.
  const plan = (await owner.post(`/programs/${program.id}/assign`, { client_ids: [anna.id] })).body.results[0]
  const phase = (await owner.get(`/client-plans/${plan.client_plan_id}/fatigue`)).data.blocks[0]
  expect(phase.cycles).toBe(cycles)
})

test('the client gets each week’s values, and the activities that the dialog promises', async () => {
  const { owner, orgId, anna, store, program, first, a } = await withProgram()
  // The row measures reps, which decides below which of the two values for metric1 reaches the
  // client.
  const row = { ...newExerciseRow(), id: 'row', exerciseId: 'x', metric1Type: 'reps' }
  const sections = [{ ...newSection(), groups: [{ ...newExerciseGroup(), exercises: [row] }] }]
  await owner.patch(`/workout-sessions/${a.id}`, { content_json: { notes: '', sections } })
  // Values for two kinds of the same metric. Only the one for reps fits the row.
  const values = { 2: { row: { sets: '5', 'metric1:reps': '6', 'metric1:time': '40' } } }
  await owner.put(`/programs/${program.id}/progressions`, { workout_session_id: a.id, values })
  const content = {
    name: 'Weekly',
    category: 'check_in',
    status: 'active',
    fields_json: [{ id: 'q', type: 'text', label: 'How was it?' }],
  }
  const form = (await owner.post('/forms', { org_id: orgId, ...content })).data
  // The check-in activity names no form itself, so the organisation's default is set for it.
  store.put(orgSettings, { id: orgId, org_id: orgId, settings_json: { defaultCheckInFormId: form.id } })
  const add = (activity_type: string, week_index: number, more = {}) =>
    owner.post(`/programs/${program.id}/activities`, {
      phase_id: first.id,
      activity_type,
      week_index,
      day_index: 2,
      ...more,
    })
  await add('checkin', 2)
  await add('body_stats', 2)
  await add('auto_message', 2, { config_json: { notes: 'Well done' } })
  // Week 9 lies behind the end of the program, so no photos may be scheduled.
  await add('photos', 9)

  // A Monday, so day 0 of week 1 falls on the start itself.
  const start_date = '2040-01-02'
  const { results } = (await owner.post(`/programs/${program.id}/assign`, { client_ids: [anna.id], start_date })).body
  const sessions = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  // A on Monday, B on Wednesday and A again a week later. Only that last session lies in week 2
  // and carries values, with the reps under the plain name of the metric.
  expect(sessions.map((one: ClientSession) => [one.scheduled_date, one.metadata_json?.overrides])).toEqual([
    ['2040-01-02', undefined],
    ['2040-01-04', undefined],
    ['2040-01-09', { row: { sets: '5', metric1: '6' } }],
  ])
  const items = (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  // Week 2 and day 2 make Wednesday the 11th for all three. They are sorted here, so the order of
  // the answer doesn't matter.
  expect(items.map((one: ScheduledActivity) => [one.activity_type, one.scheduled_date]).sort()).toEqual([
    ['auto_message', '2040-01-11'],
    ['body_stats', '2040-01-11'],
    ['checkin', '2040-01-11'],
  ])
  for (const item of items) expect(item.client_plan_id).toBe(results[0].client_plan_id)
  const message = items.find((one: ScheduledActivity) => one.activity_type === 'auto_message')
  // What the coach wrote as notes in the program arrives as the body of the message, in the name
  // of the person who assigned it.
  expect(message).toMatchObject({ config_json: { body: 'Well done' }, created_by: owner.user!.id })
})

test('a start in the middle of the first week loses no message and no first measurement', async () => {
  const { owner, anna, program, first } = await withProgram()
  // Day 0 is the Monday and day 1 the Tuesday before the start; day 2 is the start itself.
  for (const [activity_type, day_index] of [
    ['auto_message', 0],
    ['body_stats', 0],
    ['body_stats', 2],
    ['cardio', 1],
    ['rest_day', 1],
  ]) {
    const config_json = { notes: 'Welcome' }
    const activity = { phase_id: first.id, activity_type, week_index: 1, day_index, config_json }
    await owner.post(`/programs/${program.id}/activities`, activity)
  }
  // A Wednesday, in the week that begins on Monday the 2nd.
  await owner.post(`/programs/${program.id}/assign`, { client_ids: [anna.id], start_date: '2040-01-04' })
  const items = (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  // The message and the measurement from Monday are caught up on the first day. The measurement
  // planned for that day doesn't add a second one, and cardio and rest day of the Tuesday before
  // are dropped.
  expect(items.map((one: ScheduledActivity) => [one.activity_type, one.scheduled_date]).sort()).toEqual([
    ['auto_message', '2040-01-04'],
    ['body_stats', '2040-01-04'],
  ])
})

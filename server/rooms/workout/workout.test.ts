/*
 * Checks workouts through their routes: who may read and change them, which lists they show up in,
 * how tags behave and what remains after deletion. Each test starts from its own `practice()`,
 * which supplies an organisation, its clients and people with different rights. The later tests
 * cover the two cases where a workout's place matters most: a deleted library workout that a day
 * still needs, and a phase that is gone from a client's plan.
 */
import { expect, test } from 'vitest'
import { newId } from '@/lib/base/ids'
import { practice } from '../../testing'

/**
 * The id is made here and sent along, as the server accepts one from the editor.
 */
const WORKOUT = newId()

const row = (id: string, exerciseId: string) => ({ id, exerciseId, sets: [] })
/**
 * The smallest document in which exercises are found: they are counted inside a group of a
 * section.
 */
const content = (...rows: ReturnType<typeof row>[]) => ({
  notes: '',
  sections: [{ id: 's', groups: [{ id: 'g', type: 'single', exercises: rows }] }],
})

test('a workout is made, read, changed and deleted by those who edit training', async () => {
  const { owner, assistant, stranger, orgId } = practice()
  const sent = { id: WORKOUT, org_id: orgId, name: ' Push ', content_json: content(row('r', 'bench')) }
  const made = (await owner.post('/workout-sessions', sent)).data
  expect(made).toMatchObject({ id: WORKOUT, name: 'Push', workout_type: 'structured', workout_session_tags: [] })
  // The usage is noted as part of the write, so it can be read straight after creation.
  expect((await owner.get(`/exercises/usage?org_id=${orgId}`)).data.org.bench.uses).toBe(1)

  // A cardio workout's schedule lies in the same document; editors that don't know it must not lose it.
  await owner.patch(`/workout-sessions/${WORKOUT}`, { content_json: { scheduling: { mode: 'day', dayOfWeek: 2 } } })
  // `scheduling` is not sent here and must come through, while the empty `sections` replaces the
  // row with "bench".
  const changed = await owner.patch(`/workout-sessions/${WORKOUT}`, { content_json: { notes: 'Slow', sections: [] } })
  expect(changed.data.content_json).toEqual({ notes: 'Slow', sections: [], scheduling: { mode: 'day', dayOfWeek: 2 } })
  expect(changed.data.name).toBe('Push')

  // The name is trimmed before its length is checked, so a blank one counts as empty.
  expect((await owner.patch(`/workout-sessions/${WORKOUT}`, { name: ' ' })).body.errors).toHaveProperty('name')
  expect((await owner.post('/workout-sessions', { name: 'X', program_phase_id: 'gone' })).status).toBe(422)
  expect((await assistant.get(`/workout-sessions/${WORKOUT}`)).status).toBe(200)
  expect((await assistant.patch(`/workout-sessions/${WORKOUT}`, { name: 'X' })).status).toBe(403)
  // By its id the workout looks nonexistent to a stranger, whereas a list names the organisation
  // openly and is refused with 403.
  expect((await stranger.get(`/workout-sessions/${WORKOUT}`)).status).toBe(404)
  expect((await stranger.get(`/workout-sessions?org_id=${orgId}`)).status).toBe(403)
  expect((await stranger.delete(`/workout-sessions/${WORKOUT}`)).status).toBe(404)

  await owner.delete(`/workout-sessions/${WORKOUT}`)
  expect((await owner.get(`/workout-sessions/${WORKOUT}`)).status).toBe(404)
  // No day or log points at this workout, so its record goes altogether, and its exercises no
  // longer count as used.
  expect((await owner.get(`/exercises/usage?org_id=${orgId}`)).data.org).toEqual({})
})

test('the library shows neither programs’ workouts nor clients’ own', async () => {
  const { owner, restricted, orgId, anna, boris } = practice()
  const add = async (name: string, more = {}) =>
    (await owner.post('/workout-sessions', { org_id: orgId, name, ...more })).data
  const plan = (await owner.post('/client-plans', { client_id: boris.id })).data
  await add('Library')
  // It names a plan, so its client is taken from there and the library must leave it out.
  const cardio = await add('Own cardio', { workout_type: 'cardio', client_plan_id: plan.id })

  const names = (answer: { data: { name: string }[] }) => answer.data.map((one) => one.name)
  expect(names(await owner.get(`/workout-sessions?org_id=${orgId}&program_phase_id=null`))).toEqual(['Library'])
  const ofPlan = `/workout-sessions?org_id=${orgId}&client_plan_id=${plan.id}`
  expect(names(await owner.get(`${ofPlan}&type=cardio`))).toEqual(['Own cardio'])
  expect(names(await owner.get(`${ofPlan}&exclude_type=cardio`))).toEqual([])

  // Somebody who sees only Anna sees nothing of Boris's plan, also by its ids.
  expect(names(await restricted.get(ofPlan))).toEqual([])
  expect((await restricted.get(`/workout-sessions/${cardio.id}`)).status).toBe(404)
  expect((await restricted.post('/workout-sessions', { name: 'X', client_plan_id: plan.id })).status).toBe(404)
  expect(anna.id).not.toBe(boris.id)

  // Bulk deletion is limited to the library, so a workout in a client's plan is passed over just
  // like an unknown id.
  const bulk = await owner.post('/workout-sessions/bulk-delete', { ids: [cardio.id, 'unknown'] })
  expect(bulk.body).toMatchObject({ deleted: 0, ids: [] })
})

test('tags are one set, however they are sent', async () => {
  const { owner, stranger, orgId } = practice()
  const tag = async (person: typeof owner | typeof stranger, name: string) =>
    (await person.post('/tags', { org_id: person.orgId, name, category: 'workout' })).data.id
  const [heavy, home, foreign] = [await tag(owner, 'Heavy'), await tag(owner, 'Home'), await tag(stranger, 'Theirs')]
  // Of these three, only the organisation's own tag remains. Unknown and foreign ids are dropped
  // when they come with a workout.
  const sent = { org_id: orgId, name: 'Push', tags_json: [heavy, foreign, 'gone'] }
  const { id } = (await owner.post('/workout-sessions', sent)).data
  expect((await owner.get(`/workout-sessions/${id}/tags`)).data).toEqual([heavy])

  // "Heavy" is linked already; adding it again must not show it twice.
  await owner.post('/workout-sessions/bulk-tags', { ids: [id], add_tag_ids: [heavy, home], remove_tag_ids: [] })
  // A change that says nothing of tags leaves them alone.
  await owner.patch(`/workout-sessions/${id}`, { name: 'Pull' })
  const read = (await owner.get(`/workout-sessions/${id}`)).body
  // Sorted because the order of the tags is not part of what is checked.
  expect(read.workout_session_tags.map((one: { tag: { name: string } }) => one.tag.name).sort()).toEqual([
    'Heavy',
    'Home',
  ])
  // The route for tags is stricter than creation: here a foreign tag fails the request.
  expect((await owner.put(`/workout-sessions/${id}/tags`, { tag_ids: [foreign] })).status).toBe(404)

  const copy = (await owner.post(`/workout-sessions/${id}/duplicate`)).data
  expect(copy).toMatchObject({ name: 'Pull (Copy)', tags_json: expect.arrayContaining([heavy, home]) })
  expect((await stranger.post(`/workout-sessions/${id}/duplicate`)).status).toBe(404)
})

test('a library workout that clients have on their calendar stays readable there after it is deleted', async () => {
  const { owner, orgId, anna } = practice()
  const { id } = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Push' })).data
  // This day points straight at the library workout, with no copy between them. `removeWorkout`
  // counts such days and then keeps the record on the shelf "removed".
  const day = { client_id: anna.id, source_workout_session_id: id, scheduled_date: '2025-03-03' }
  await owner.post('/client-sessions', day)
  await owner.delete(`/workout-sessions/${id}`)
  expect((await owner.get(`/workout-sessions?org_id=${orgId}&program_phase_id=null`)).data).toEqual([])
  // The workout names neither phase nor plan, so `isGoneForClient` does not treat it as gone and
  // the day goes on showing its name.
  expect((await owner.get(`/clients/${anna.id}/client-sessions?with_names=1`)).data).toMatchObject([
    { workout_name: 'Push', workout_deleted: false },
  ])
  // The record is still stored, yet `beforeWrite` answers as if it were not.
  expect((await owner.patch(`/workout-sessions/${id}`, { name: 'X' })).status).toBe(404)
})

test('a phase that somebody has deleted from a client’s program takes no new workout', async () => {
  const { owner, orgId, anna } = practice()
  const plan = (await owner.post('/client-plans', { client_id: anna.id })).data
  const addPhase = async (name: string) => (await owner.post(`/client-plans/${plan.id}/phases`, { name })).data
  const [gone, kept] = [await addPhase('Build'), await addPhase('Peak')]
  const place = { program_phase_id: gone.id, client_plan_id: plan.id }
  const stored = (await owner.post('/workout-sessions', { name: 'Push', ...place })).data
  // The phase decides the place when both are named, and the plan's id is then cleared.
  expect(stored.client_plan_id).toBeNull()
  const library = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Pull' })).data

  await owner.delete(`/client-plans/${plan.id}/phases/${gone.id}`)
  // Because the plan is named too, the missing phase is not taken for one that is still to be
  // saved, and the workout gets no place.
  expect((await owner.post('/workout-sessions', { name: 'Legs', ...place })).status).toBe(422)
  // Duplicating checks the place in the same way as creating, so the copy is refused as well.
  expect((await owner.post(`/workout-sessions/${library.id}/duplicate`, place)).status).toBe(422)
  // The same plan with a phase that still exists shows that the refusal came from the deleted
  // phase.
  const other = { program_phase_id: kept.id, client_plan_id: plan.id }
  expect((await owner.post(`/workout-sessions/${library.id}/duplicate`, other)).status).toBe(200)
})

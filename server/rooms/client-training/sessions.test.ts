import { expect, test } from 'vitest'
import { newId } from '@/lib/base/ids'
import { practice } from '../../testing'

const SESSION = newId()

const day = '2025-03-05'

async function withWorkout() {
  const people = practice()
  people.server.now = () => new Date(`${day}T10:00:00Z`)
  const { owner, orgId, anna } = people
  const push = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Push' })).data
  const sent = { id: SESSION, client_id: anna.id, source_workout_session_id: push.id, scheduled_date: day }
  const session = (await owner.post('/client-sessions', sent)).data
  const list = async (query = '') => (await owner.get(`/clients/${anna.id}/client-sessions?${query}`)).data
  return { ...people, push, sent, session, list }
}

test('a workout on a client’s calendar is placed, moved, skipped and removed by those who edit training', async () => {
  const { owner, restricted, assistant, stranger, anna, boris, sent, session, list } = await withWorkout()
  expect(session).toMatchObject({ id: SESSION, status: 'scheduled', client_plan_id: null })
  expect((await owner.post('/client-sessions', sent)).status).toBe(422)
  expect((await owner.post('/client-sessions', { ...sent, id: newId(), scheduled_date: '5 March' })).status).toBe(422)
  expect(
    (await owner.post('/client-sessions', { ...sent, id: newId(), source_workout_session_id: 'gone' })).status,
  ).toBe(422)
  expect((await restricted.post('/client-sessions', { ...sent, id: newId(), client_id: boris.id })).status).toBe(404)
  expect((await assistant.patch(`/client-sessions/${SESSION}`, { status: 'completed' })).status).toBe(403)
  expect((await assistant.post(`/client-sessions/${SESSION}/skip`)).status).toBe(403)
  expect((await stranger.delete(`/client-sessions/${SESSION}`)).status).toBe(404)
  expect((await restricted.get(`/clients/${boris.id}/client-sessions`)).status).toBe(404)

  await owner.patch(`/client-sessions/${SESSION}`, { scheduled_date: '2025-03-07' })
  expect(await list('from=2025-03-06&to=2025-03-08')).toMatchObject([{ id: SESSION, moved_by: 'coach' }])
  expect(await list(`to=${day}`)).toEqual([])
  expect((await owner.post(`/client-sessions/${SESSION}/skip`)).data).toMatchObject({
    status: 'skipped',
    skipped_by: 'coach',
  })
  expect((await owner.post(`/client-sessions/${SESSION}/unskip`)).data.status).toBe('scheduled')

  await owner.patch(`/client-sessions/${SESSION}`, { status: 'completed' })
  const moved = await owner.patch(`/client-sessions/${SESSION}`, { scheduled_date: day })
  expect([moved.status, moved.body.message]).toEqual([409, expect.stringMatching(/^Already done: /)])
  await owner.patch(`/client-sessions/${SESSION}`, { status: 'scheduled' })
  await owner.delete(`/client-sessions/${SESSION}`)
  expect(await list()).toEqual([])
  expect(anna.id).not.toBe(boris.id)
})

test('the calendar shows what was logged, with and without a place on it', async () => {
  const { owner, anna, push, list } = await withWorkout()
  const log = { client_id: anna.id, client_session_id: SESSION, status: 'completed' }
  const { id } = (await owner.post('/workout-logs', log)).data
  await owner.post(`/workout-logs/${id}/reactions`, { emoji: '🔥' })
  const asked = 'with_names=1&with_logs=1'
  expect(await list(asked)).toMatchObject([
    { id: SESSION, status: 'completed', workout_name: 'Push', logged: true, logged_by: 'coach', has_feedback: true },
  ])
  expect((await owner.patch(`/client-sessions/${SESSION}`, { status: 'scheduled' })).status).toBe(409)

  await owner.delete(`/client-sessions/${SESSION}`)
  expect(await list(asked)).toMatchObject([
    { id: `log:${id}`, log_only: true, scheduled_date: day, source_workout_session_id: push.id, workout_name: 'Push' },
  ])
})

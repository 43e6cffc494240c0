/*
 * Drives the task and cycle-settings routes as several people of one practice and a stranger, each
 * test starting from its own store. The tasks are followed through creating, reordering, editing
 * and deleting, so each step builds on the order the one before has left.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'

test('a coach’s tasks are their own, newest first, in the order they give them', async () => {
  const { owner, restricted, stranger, orgId } = practice()
  const add = async (title: string) =>
    (await owner.post('/coach-tasks', { org_id: orgId, title, coach_id: 'x' })).data.id
  const [a, b, c] = [await add('A'), await add('B'), await add('C')]
  const titles = async (person = owner) =>
    (await person.get(`/coach-tasks?org_id=${orgId}`)).data.map((task: { title: string }) => task.title)
  // Each new task goes one above the top: A gets -1, B -2 and C -3, and the lowest is listed
  // first.
  expect(await titles()).toEqual(['C', 'B', 'A'])
  // The list shows only two of them: B stays where it is.
  await owner.post('/coach-tasks/reorder', { task_ids: [a, c, 'unknown'] })
  // A and C trade places around B, and the unknown id changes nothing.
  expect(await titles()).toEqual(['A', 'B', 'C'])

  expect((await owner.patch(`/coach-tasks/${b}`, { completed: true })).data).toMatchObject({
    title: 'B',
    completed: true,
  })
  expect((await owner.post('/coach-tasks', { org_id: orgId, title: ' ' })).status).toBe(422)
  expect((await restricted.get(`/coach-tasks?org_id=${orgId}`)).data).toEqual([])
  for (const answer of [
    await restricted.patch(`/coach-tasks/${a}`, { title: 'X' }),
    await restricted.delete(`/coach-tasks/${a}`),
    await stranger.delete(`/coach-tasks/${a}`),
  ]) {
    // The same answer as for a task that doesn't exist, so nobody learns that it does.
    expect(answer.status).toBe(404)
  }
  await owner.delete(`/coach-tasks/${a}`)
  expect(await titles()).toEqual(['B', 'C'])
})

test('cycle settings keep what a request doesn’t name', async () => {
  const { owner, restricted, anna, boris } = practice()
  const path = `/clients/${anna.id}/cycle-settings`
  expect((await owner.get(path)).data).toBeNull()
  await owner.put(path, { average_cycle_length: 30 })
  // The second request names only is_enabled, so the 30 must come from the first.
  expect((await owner.put(path, { is_enabled: true })).data).toMatchObject({
    client_id: anna.id,
    is_enabled: true,
    average_cycle_length: 30,
  })
  expect((await owner.put(path, { average_cycle_length: 0 })).status).toBe(422)
  expect((await restricted.put(`/clients/${boris.id}/cycle-settings`, {})).status).toBe(404)
})

/*
 * Plans one library workout for two clients, reads its reach as the owner and as a restricted
 * coach, then moves the clock on to show that days already over no longer count.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'

test('a library workout names whose calendars it stands on, as far as the coach sees them', async () => {
  const { server, owner, restricted, orgId: org_id, anna, boris } = practice()
  server.now = () => new Date('2026-03-10T10:00:00Z')
  const { id } = (await owner.post('/workout-sessions', { org_id, name: 'Legs' })).data
  const items = [
    [anna, '2026-03-20', 'scheduled'],
    [boris, '2026-03-20', 'scheduled'],
    [boris, '2026-03-21', 'scheduled'],
  ].map(([client, scheduled_date, status]) => ({
    org_id,
    client_id: (client as typeof anna).id,
    source_workout_session_id: id,
    scheduled_date,
    status,
  }))
  await owner.post('/client-sessions', { items })
  const reach = async (person = owner as Pick<typeof owner, 'get'>) =>
    (await person.get(`/workout-sessions/${id}/reach`)).data
  expect(await reach()).toEqual({ names: ['Anna Berg', 'Boris Dahl'], others: 0 })
  expect(await reach(restricted)).toEqual({ names: ['Anna Berg'], others: 1 })
  // Anna's one day, the 20th, is over by now. Boris still has the 21st, which is today and counts,
  // so his name alone is left.
  server.now = () => new Date('2026-03-21T10:00:00Z')
  expect(await reach(), 'days that are over keep what they had').toEqual({ names: ['Boris Dahl'], others: 0 })
})

/*
 * Plays the digest through from 27 to 31 March 2026 for a coach in New York with two quiet
 * clients, and for a second coach who works in the same organisation. A helper runs the job at a
 * given moment and reads what then stands in the first coach's thread. The steps build on each
 * other: expected numbers of messages carry over from day to day, so none can be moved or left out
 * alone.
 */
import { expect, test, vi } from 'vitest'
import type { AssistantThread } from '@/lib/assistant/records'
import { clients, memberships } from '../../accounts'
import { practice } from '../../testing'
import { workoutLogs } from '../training-log/records'
import { sendDigests } from './digest'

test('the digest comes once a day at the coach’s time, with those who need them, and longer on its weekday', async () => {
  const { server, store, owner, stranger, orgId, anna, boris } = practice()
  // Both trained every other day until the end of February.
  for (const client of [anna, boris]) {
    store.update(clients, client.id, { created_at: '2026-02-01T08:00:00.000Z' })
    // The last workout, on 28 February, leaves four weeks of quiet by the first digest.
    for (const day of ['14', '16', '18', '20', '22', '24', '26', '28'])
      store.insert(workoutLogs, {
        org_id: orgId,
        client_id: client.id,
        log_date: `2026-02-${day}`,
        set_logs: [],
      } as never)
  }
  // Eight in the morning in New York, which is at UTC−4 by then: half an hour past the wished
  // 07:30.
  server.now = () => new Date('2026-03-27T12:00:00Z')
  await owner.get('/dashboard/your-day?tz=America/New_York')
  // Day 6 is Saturday, as 28 March is. With one item at most, the second client has to end up in
  // the line about more.
  const wishes = { enabled: true, send_at: '07:30', weekly_dow: 6, max_items: 1 }
  await owner.put('/ai/digest/preferences', wishes)
  // With an empty practice of their own besides.
  store.insert(memberships, { org_id: orgId, user_id: stranger.user!.id, role: 'coach' })
  await stranger.put('/ai/digest/preferences', wishes)

  // Runs the job for all coaches but reads as the owner; without a thread there are no messages.
  async function digests(moment: string) {
    await sendDigests(server.jobContext(new Date(moment)))
    const [thread] = (await owner.get('/ai/assistant/threads')).data as AssistantThread[]
    return thread
      ? ((await owner.get(`/ai/assistant/threads/${thread.id}`)).data.messages as { content: string }[])
      : []
  }
  // Switched on at eight in New York, it begins the next day.
  expect(await digests('2026-03-27T20:00:00Z')).toEqual([])
  // One minute early, then on the minute: 11:30 UTC is 07:30 in New York.
  expect(await digests('2026-03-28T11:29:00Z')).toEqual([])
  const [first] = await digests('2026-03-28T11:30:00Z')
  // Both clients are equally quiet, so either may be the one named.
  expect(first!.content).toMatch(
    /^Good morning, Olga\. 2 clients to look at today\.\n\n• (Anna Berg|Boris Dahl): quiet for .*\n• and 1 more on the dashboard\n/,
  )
  expect(first!.content).toContain('Suggestions saved you 0 min this week.')
  expect((await stranger.get(`/ai/assistant/threads?working_in=${orgId}`)).data).toMatchObject([{ org_id: orgId }])
  // Their own practice has no clients, and so brings no digest even on the weekly day.
  expect((await stranger.get('/ai/assistant/threads')).data).toEqual([])
  expect(await digests('2026-03-28T18:00:00Z')).toHaveLength(1)
  const [, second] = await digests('2026-03-29T11:30:00Z')
  // Sunday's message lacks the weekly part.
  expect(second!.content).not.toContain('saved you')

  // Whoever no longer sees these clients doesn't read of them there, either.
  const [{ id }] = (await stranger.get(`/ai/assistant/threads?working_in=${orgId}`)).data
  const told = async () => (await stranger.get(`/ai/assistant/threads/${id}`)).data.messages.length
  expect(await told()).toBe(2)
  const rights = { org_id: orgId, user_id: stranger.user!.id, restrict_to_assigned_clients: true }
  await owner.put('/team/permissions', rights)
  expect(await told()).toBe(0)

  // Moved to a time that has passed, and then to one that is still to come.
  server.now = () => new Date('2026-03-30T11:00:00Z')
  // It is 07:00 in New York, so 06:00 has passed and today brings nothing more; 07:45 is still
  // ahead and brings the third message.
  await owner.put('/ai/digest/preferences', { send_at: '06:00' })
  expect(await digests('2026-03-30T11:10:00Z')).toHaveLength(2)
  await owner.put('/ai/digest/preferences', { send_at: '07:45' })
  expect(await digests('2026-03-30T11:45:00Z')).toHaveLength(3)

  await owner.put('/ai/digest/preferences', { enabled: false })
  // Past 07:45 on the next day, the number stays at three because the digest is switched off.
  expect(await digests('2026-03-31T12:00:00Z')).toHaveLength(3)
  vi.unstubAllEnvs()
})

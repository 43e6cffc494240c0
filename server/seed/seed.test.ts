import { expect, test } from 'vitest'
import type { Client } from '@/lib/client/records'
import { isAwaitingReply } from '@/lib/forms/checkInReply'
import type { FormSubmission } from '@/lib/forms/records'
import { memberships, organizations, users } from '../accounts'
import { TestServer } from '../testing'
import { DEMO_EMAIL, seedIfEmpty } from './index'
import { PEOPLE } from './people'

test('the demonstration practice tells one story in every room, up to today', { timeout: 60_000 }, async () => {
  const today = new Date('2026-06-10T15:00:00Z')
  const server = new TestServer()
  server.now = () => today
  server.store.removeWhere(organizations, {})
  await seedIfEmpty({ store: server.store, files: server.files, password: 'secret', today })

  const owner = server.store.first(users, { email: DEMO_EMAIL })!
  const org_id = server.store.first(memberships, { user_id: owner.id })!.org_id
  const maria = server.person(owner)
  const read = async <T>(path: string): Promise<T> => (await maria.get(`${path}?org_id=${org_id}`)).data

  const storyOf = new Map(PEOPLE.map((person) => [person.name, person.story]))
  for (const client of await read<Client[]>('/clients')) {
    const story = storyOf.get(client.full_name)!
    expect(client.days_since_activity ?? 0, client.full_name).toBeGreaterThanOrEqual(0)
    if (story === 'thriving') expect(client.is_quiet, client.full_name).toBe(false)
    if (story === 'quiet') expect(client.is_quiet, client.full_name).toBe(true)
    if (story === 'lead') expect(client, client.full_name).not.toHaveProperty('days_since_activity')
  }
  const submissions = await read<FormSubmission[]>('/form-submissions')
  const waiting = submissions.filter(isAwaitingReply)
  expect(submissions[0]!.submitted_at < today.toISOString()).toBe(true)
  expect(waiting.length).toBeGreaterThan(2)
  expect(waiting.length).toBeLessThan(submissions.length / 10)
  expect((await read<{ unread_total: number }>('/messaging/sync')).unread_total).toBeGreaterThan(0)
  expect((await read<unknown[]>('/groups')).length).toBeGreaterThan(1)
})

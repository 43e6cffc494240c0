/*
 * Checks how client requests are shared, when that sharing ends, and how list filters and new
 * drafts behave. A fake fetch records each request and leaves it open, so a test decides in which
 * order the answers arrive. The map of pending reads in api.ts outlives a single test, so a read
 * left open here would be joined by the next test that asks for the same client.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { fetchClient, fetchClients, updateClient } from './api'
import { newClientDraft } from './draft'

vi.stubGlobal('localStorage', { getItem: () => null })

/** Requests stay open until the test answers them. */
function openRequests() {
  const requests: { url: string; method?: string; answer: (data: unknown, status?: number) => void }[] = []
  vi.stubGlobal('fetch', (url: string, options: RequestInit) => {
    return new Promise((resolve) => {
      const answer = (data: unknown, status = 200) =>
        resolve(Response.json({ success: status === 200, data }, { status }))
      requests.push({ url, method: options.method, answer })
    })
  })
  return requests
}

afterEach(() => vi.restoreAllMocks())

test('readers of one client share a request and get copies of their own', async () => {
  const requests = openRequests()
  const both = [fetchClient('a'), fetchClient('a'), fetchClient('b')]
  expect(requests.map((request) => request.url)).toEqual(['/api/clients/a', '/api/clients/b'])
  requests[0]!.answer({ id: 'a', full_name: 'Anna' })
  requests[1]!.answer({ id: 'b' })
  const [first, second] = await Promise.all(both)
  expect(first).toEqual(second)
  // Equal but separate objects: a caller that changes its own record leaves the other's alone.
  expect(first).not.toBe(second)

  // The first read has settled, so this one sends a new request; after its failure the next call
  // must send one too, not receive the old error again.
  const later = fetchClient('a')
  expect(requests).toHaveLength(3)
  requests[2]!.answer(null, 500)
  await expect(later).rejects.toMatchObject({ status: 500 })
  void fetchClient('a').catch(() => {})
  expect(requests).toHaveLength(4)
  // Settles the last read, so that client "a" is no longer pending when the next test asks for it.
  requests[3]!.answer({})
})

test('a read after a change never joins one that began before it', async () => {
  const requests = openRequests()
  const before = fetchClient('a')
  const change = updateClient('a', { full_name: 'New', was: { full_name: 'Old' } })
  requests[1]!.answer({ id: 'a', full_name: 'New' })
  await change
  const after = fetchClient('a')
  expect(requests.map((request) => request.method)).toEqual(['GET', 'PATCH', 'GET'])

  // The old read settles late: it must not end the sharing of the newer one.
  requests[0]!.answer({ id: 'a', full_name: 'Old' })
  await before
  // Joins the read behind `after`, which is still open, so the count stays at 3.
  void fetchClient('a')
  expect(requests).toHaveLength(3)
  requests[2]!.answer({ id: 'a', full_name: 'New' })
  expect(await after).toMatchObject({ full_name: 'New' })
})

test('an empty filter is not sent', () => {
  const requests = openRequests()
  void fetchClients('org', { status: '' })
  expect(requests[0]!.url).toBe('/api/clients?org_id=org')
})

test('rows of the Add Clients dialog share nothing', () => {
  const [one, other] = [newClientDraft(), newClientDraft()]
  one.selectedGroupIds.add('g')
  expect(other.selectedGroupIds.size).toBe(0)
  expect(one.id).not.toBe(other.id)
})

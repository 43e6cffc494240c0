/*
 * Checks how bulk requests add up their outcomes: the count they return, the one toast they show,
 * and the result for each client. The toasts are mocked, and small fake servers refuse certain
 * names or lose the first answer. Failures are TypeErrors, which stand for a broken connection and
 * lead to a second attempt.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { assignCopies, requestForEach } from './bulkRequests'
import { toast } from './toast'

vi.mock('./toast', () => ({ toast: { success: vi.fn(), error: vi.fn(), warning: vi.fn() } }))
// Calls recorded by one test would otherwise still count in the next.
beforeEach(() => void vi.clearAllMocks())

const WORDS = { done: 'Deleted', item: 'recipe', failed: 'Failed to delete recipes' }
const named = (...names: string[]) => names.map((name) => ({ id: name, name }))

/** A server that refuses some names. */
const without =
  (...refused: string[]) =>
  async ({ name }: { name: string }) => {
    if (refused.includes(name)) throw new TypeError('offline')
  }

const HINT = 'Check the connection and try again.'

test('many requests end in one message, which names what failed', async () => {
  expect(await requestForEach(named('Toast'), without(), WORDS)).toBe(1)
  expect(toast.success).toHaveBeenCalledWith('Deleted 1 recipe')

  expect(await requestForEach(named('Toast', 'Soup', 'Salad'), without('Soup'), WORDS)).toBe(2)
  expect(toast.warning).toHaveBeenCalledWith('Deleted 2 of 3 recipes, 1 failed', { description: `Soup: ${HINT}` })

  const four = named('A', 'B', 'C', 'D')
  expect(await requestForEach(four, without('A', 'B', 'C', 'D'), WORDS)).toBe(0)
  // All four share one reason and so one sentence, which names three of them and counts the last.
  expect(toast.error).toHaveBeenCalledWith(WORDS.failed, { description: `A, B, C and 1 more: ${HINT}` })
})

test('clients get what is stored; one whose copy fails goes without the rest, and the others get theirs', async () => {
  const given: string[] = []
  // The stored name differs from the one in the list, which shows below that clients are given
  // what was read.
  const read = async (id: string) => ({ id, name: `${id} 2` })
  const items = named('Cut', 'Bulk', 'Rest')
  const results = await assignCopies(['anna', 'boris'], items, read, async (client, { id, name }) => {
    given.push(`${client} ${name}`)
    if (client === 'anna' && id === 'Bulk') throw new TypeError('offline')
  })
  // Bulk appears twice for anna because a lost connection is tried once more. After that her Rest
  // is skipped, while boris still gets all three.
  expect(given).toEqual(['anna Cut 2', 'anna Bulk 2', 'anna Bulk 2', 'boris Cut 2', 'boris Bulk 2', 'boris Rest 2'])
  expect(results).toEqual([
    { client_id: 'anna', success: false, created: 1, error: `Bulk: ${HINT}` },
    { client_id: 'boris', success: true, created: 3 },
  ])
})

test('what only lost its answer is not told as missing: it would be given again', async () => {
  const items = named('Cut', 'Bulk')
  const heard = new Set<string>()
  // The first call for a name is noted and then fails; the second finds the name and succeeds.
  const loseFirst = async (name: string) => {
    if (heard.has(name)) return
    heard.add(name)
    throw new TypeError('Failed to fetch')
  }
  const give = (client: string, { name }: { name: string }) => loseFirst(`${client} ${name}`)
  const results = await assignCopies(['anna'], items, async (id) => ({ id, name: id }), give)
  expect(results).toEqual([{ client_id: 'anna', success: true, created: 2 }])
  // These names lack the client in front, so they are new to `heard` and each loses its first
  // answer again.
  expect(await requestForEach(items, ({ name }) => loseFirst(name), WORDS)).toBe(2)
})

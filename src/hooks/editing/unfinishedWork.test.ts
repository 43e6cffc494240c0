// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UnfinishedWork } from './unfinishedWork'

// The fake clock also drives `Date.now()`, from which `edited` works out how long a write may
// still wait.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  localStorage.clear()
  sessionStorage.clear()
})

/**
 * Each call makes a new key in the same group, so a second instance stands for another tab or a
 * reopened editor.
 */
const editor = (userId = 'maria') => new UnfinishedWork<string>(userId, 'workout:new')
const left = async (userId?: string) => (await editor(userId).leftByAnyTab()).map(({ work }) => work)

test('typing without a pause is written all the same, and only for the person who typed it', async () => {
  const unfinished = editor()
  for (let letters = 1; letters <= 30; letters++) {
    unfinished.edited(() => 'a'.repeat(letters))
    vi.advanceTimersByTime(200)
  }
  // The first edit sets the deadline to 5000 ms. Letter 25 comes at 4800 ms, so its write waits
  // min(500, 200) = 200 ms. Letters 26 to 30 begin a new wait, still running at 6000 ms.
  expect(await left()).toEqual(['a'.repeat(25)])
  expect(await left('somebody else')).toEqual([])
})

test('work that is brought back stays where it was when the browser refuses the new copy', async () => {
  const closed = editor()
  closed.edited(() => 'typed')
  closed.close()
  const next = editor()
  const offered = await next.leftByAnyTab()
  const { setItem } = Storage.prototype
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    // Only the old key can be written, so the new copy fails after `takeOver` has removed the old
    // one, which must then be put back.
    if (key !== offered[0]?.key) throw new Error('Storage is full')
    setItem.call(this, key, text)
  })
  for (const work of offered) next.takeOver(work)
  expect(await left()).toEqual(['typed'])
})

test('after an update, work that an earlier version left under another name comes back to its tab and is offered to others', async () => {
  const before = editor()
  before.edited(() => 'typed before')
  before.close()
  const after = () => new UnfinishedWork<string>('maria', 'workout:new:northside', ['workout:new'])
  expect(after().leftByThisTab()?.work).toBe('typed before')
  // Without the key in `sessionStorage` this is like another tab: the work is found only by
  // searching `localStorage` for both names.
  sessionStorage.clear()
  const next = after()
  const [offered] = await next.leftByAnyTab()
  next.takeOver(offered!)
  next.close()
  expect((await after().leftByAnyTab()).map(({ work }) => work)).toEqual(['typed before'])
  // The `#` that ends a group keeps `workout:new` from matching `workout:new:northside`, so this
  // shows that the old copy is gone.
  expect(await left()).toEqual([])
})

test('the type check refuses what would be lost, however deep it lies', async () => {
  const rows = [{ since: new Date(), groups: { chosen: new Set(['runners']), byName: new Map([['Runners', 1]]) } }]
  type Row = (typeof rows)[number]
  // @ts-expect-error
  type _Date = UnfinishedWork<Pick<Row, 'since'>[]>
  // @ts-expect-error
  type _Map = UnfinishedWork<{ rows?: Pick<Row['groups'], 'byName'>[] | null }>
  // @ts-expect-error
  const closed = new UnfinishedWork<typeof rows>('maria', 'groups')
  closed.edited(() => rows)
  closed.close()
  const [found] = await new UnfinishedWork<unknown[]>('maria', 'groups').leftByAnyTab()
  // JSON turns a Date into a string, and a Set or Map into an empty object.
  expect(found!.work).toEqual([{ since: expect.any(String), groups: { chosen: {}, byName: {} } }])
})

// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UnfinishedWork } from './unfinishedWork'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  localStorage.clear()
  sessionStorage.clear()
})

const editor = (userId = 'maria') => new UnfinishedWork<string>(userId, 'workout:new')
const left = async (userId?: string) => (await editor(userId).leftByAnyTab()).map(({ work }) => work)

test('typing without a pause is written all the same, and only for the person who typed it', async () => {
  const unfinished = editor()
  for (let letters = 1; letters <= 30; letters++) {
    unfinished.edited(() => 'a'.repeat(letters))
    vi.advanceTimersByTime(200)
  }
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
    if (key !== offered[0]?.key) throw new Error('Storage is full')
    setItem.call(this, key, text)
  })
  for (const work of offered) next.takeOver(work)
  expect(await left()).toEqual(['typed'])
})

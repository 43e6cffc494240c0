// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { queryClient } from './cache'

test('a query that reads through another one fails with it, and does not begin all of its tries again', async () => {
  vi.useFakeTimers()
  const read = vi.fn(() => Promise.reject(new Error('The server is busy')))
  const poses = { queryKey: ['poses'], queryFn: read }
  const photos = queryClient.fetchQuery({ queryKey: ['photos'], queryFn: () => queryClient.fetchQuery(poses) })
  // The expectation is attached before the timers run, so the rejection already has a handler when
  // it comes.
  const failed = expect(photos).rejects.toThrow('The server is busy')
  await vi.runAllTimersAsync()
  await failed
  // One round of four tries; a photos query retrying as often would make 16.
  expect(read).toHaveBeenCalledTimes(4)
})
